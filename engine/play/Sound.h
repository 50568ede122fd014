#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/Timing.h"
#include "engine/scene/Node.h"

namespace engine {

class Voice;

// Sound from a file: WAV, Ogg, FLAC or MP3. It stays packed and is unpacked while it sounds.
class SoundClip : public Object {
 public:
  explicit SoundClip(Bytes file);                        // throws when it can't be read
  explicit SoundClip(float length) : length_(length) {}  // silence

  Text name = "";
  float length() const { return length_; }  // in seconds
  const Bytes& file() const { return file_; }

 private:
  Bytes file_;
  float length_;
};

// Groups of sources whose volumes change together, from a file "x.mixer":
//   {"groups": ["Music", "Voices"], "snapshots": [{"name": "Normal"}, {"name": "Talk", "volumes": {"Music": 0.3}}]}
// It begins with the first snapshot; a group that one doesn't name has the volume 1.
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

  void fadeTo(std::string_view snapshot, float seconds);  // nothing changes for an unknown one
  float volume(const Text& group) const;                  // at this moment

 private:
  Dict<Text, float> from_;  // volumes as the fade began
  int target_ = 0;
  double start_ = 0;
  float seconds_ = 0;
};

// Ears of the scene: the first active one counts.
class SoundListener : public Component {
 public:
  static Live<SoundListener> current();
  void onEnable() override;
  void onDisable() override;
};

// Plays one clip at a time. It keeps time also where nothing can be heard.
class SoundSource : public Component {
 public:
  static constexpr int frameOrder = -1000;  // who asks whether it plays learns it as of this frame

  Asset<SoundClip> clip;
  float volume = 1, pitch = 1;  // a pitch of 2 plays twice as fast
  bool loop = false, mute = false;
  float spatial = 0;                         // 0: the same from everywhere, 1: as from the place of its node
  float minDistance = 1, maxDistance = 500;  // it grows weaker between the two
  int32_t priority = 128;                    // when there is too much to hear, the highest ones are left out
  Asset<SoundMixer> mixer;
  Text group;                // of the mixer
  bool playsAtOnce = false;  // whenever it is switched on
  FIELDS(clip, volume, pitch, loop, mute, spatial, minDistance, maxDistance, priority, mixer, group, playsAtOnce)

  void play();  // from the start, or from where it was paused
  void playDelayed(float seconds);
  void pause();
  void stop();
  bool isPlaying() const { return state_ == State::Playing; }  // also while a delay runs
  float time() const { return float(std::max(time_, 0.0)); }
  void setTime(float time);

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 private:
  friend void feedSpeaker();
  enum class State { Stopped, Playing, Paused };
  void silence();
  void sound();

  State state_ = State::Stopped;
  Ref<SoundClip> playing_;
  double time_ = 0;  // negative while a delay runs
  double from_ = 0;  // where the listener has to begin, however late in the frame that is
  StartFrame start_;
  Ref<Voice> voice_;  // where it can be heard
};

double soundTime();  // seconds of a clock that runs on while the game is halted, but not while the application sleeps
void stepSound();    // a frame begins with it
void feedSpeaker();  // and does this when everything has its place and volume

void loadSoundFile(AssetFile& file);  // the loader of ".wav", ".ogg", ".flac" and ".mp3"

}  // namespace engine
