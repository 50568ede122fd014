#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/Timing.h"
#include "engine/scene/Node.h"

namespace engine {

class Voice;

// Sound from a WAV, Ogg, FLAC or MP3 file. It stays compressed in memory and is decoded during playback.
class SoundClip : public Object {
 public:
  explicit SoundClip(Bytes file);                        // throws if the file can't be decoded
  explicit SoundClip(float length) : length_(length) {}  // silent clip

  Text name = "";
  float length() const { return length_; }  // in seconds
  const Bytes& file() const { return file_; }

 private:
  Bytes file_;
  float length_;
};

// Controls the volumes of groups of sources. Loaded from a file "x.mixer":
//   {"groups": ["Music", "Voices"], "snapshots": [{"name": "Normal"}, {"name": "Talk", "volumes": {"Music": 0.3}}]}
// The first snapshot applies at the start. Groups that a snapshot doesn't list have a volume of 1.
class SoundMixer : public Record {
 public:
  struct Snapshot {
    Text name;
    Dict<Text, float> volumes;
    FIELDS(name, volumes)
  };
  Text name = "";
  List<Text> groups = empty;
  List<Snapshot> snapshots = empty;
  FIELDS(groups, snapshots)

  void fadeTo(std::string_view snapshot, float seconds);  // no-op if the snapshot is unknown
  float volume(const Text& group) const;                  // current volume, also during a fade

 private:
  Dict<Text, float> from_;  // volumes at the start of the fade
  int target_ = 0;
  double start_ = 0;
  float seconds_ = 0;
};

// Position from which the scene is heard. If there are several, the first active one counts.
class SoundListener : public Component {
 public:
  static Live<SoundListener> current();
  void onEnable() override;
  void onDisable() override;
};

// Plays one clip at a time. Its time also advances if there is no audio output.
class SoundSource : public Component {
 public:
  static constexpr int frameOrder = -1000;  // runs early, so that isPlaying() is up to date for other components

  Asset<SoundClip> clip;
  float volume = 1, pitch = 1;  // a pitch of 2 plays twice as fast
  bool loop = false, mute = false;
  float spatial = 0;                         // 0 sounds the same everywhere, 1 is located at the node
  float minDistance = 1, maxDistance = 500;  // the volume decreases between these distances
  int32_t priority = 128;                    // if too many sounds play, those with the highest numbers are muted
  Asset<SoundMixer> mixer;
  Text group;                // group in the mixer
  bool playsAtOnce = false;  // plays whenever the component is activated
  FIELDS(clip, volume, pitch, loop, mute, spatial, minDistance, maxDistance, priority, mixer, group, playsAtOnce)

  void play();  // from the start, or from where it was paused
  void playDelayed(float seconds);
  void pause();
  void stop();
  bool isPlaying() const { return state_ == State::Playing; }  // also true during a delay
  float time() const { return float(std::max(time_, 0.0)); }
  void setTime(float time);

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 private:
  friend void feedSpeaker();
  enum class State { Stopped, Playing, Paused };
  void stopVoice();
  void updateVoice();

  State state_ = State::Stopped;
  Ref<SoundClip> playing_;
  double time_ = 0;  // negative during a delay
  double from_ = 0;  // start position for a new Voice, which may be created later in the frame
  StartFrame start_;
  Ref<Voice> voice_;  // audible playback; null if there is none
};

// Returns the seconds of a clock that continues while game time is stopped, but not while the application is suspended.
double soundTime();
void stepSound();    // called at the start of each frame
void feedSpeaker();  // called when all positions and volumes of the frame are final

void loadSoundFile(AssetFile& file);  // loads ".wav", ".ogg", ".flac" and ".mp3" files

}  // namespace engine
