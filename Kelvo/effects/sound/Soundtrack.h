#pragma once
#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// The sounds of a field: background music and, from time to time, an ambient clip. Only one soundtrack plays at a time.
class Soundtrack : public Component {
 public:
  List<SoundPath> clipPaths = empty;  // for a soundtrack that belongs to a scene
  bool playRandom = false, playOnAwake = false;
  FIELDS(clipPaths, playRandom, playOnAwake)

  // These play a soundtrack in place of the current one. From then on, Get() finds it by its name. They return null if
  // there is no sound player.
  static Live<Soundtrack> PlaySoundTrack(const FieldData& field);
  static Live<Soundtrack> PlaySoundTrack(const Text& trackName, const List<SoundPath>& paths, bool random);
  static Live<Soundtrack> PlaySoundTrack(const Text& trackName, const List<Text>& paths, bool random = false);
  static Live<Soundtrack> PlaySoundTrack(const Text& trackName, List<Ref<SoundClip>> clips, bool random);
  static bool IsPlaying(const Text& trackName);
  static Live<Soundtrack> Get(const Text& trackName);

  bool lastClipLoop = false;  // without `random`, repeats the last clip

  Text trackName() const { return node().name; }
  void SetFieldData(const FieldData& field);
  void Set(List<Ref<SoundClip>> clips, bool random);
  void Play();
  void Stop();  // starts no further clips; the current ones continue

  void onEnable() override;

 private:
  Routine play();
  int nextAmbient();

  Ref<SoundClip> bgmTrack_;
  List<Ref<SoundClip>> ambientTracks_ = empty;
  Handle playing_;
  int ambientIndex_ = -1;
  bool randomPlay_ = false, bgmLoop_ = false;
  float ambientInterval_ = 0;  // seconds between two ambient clips
};

}  // namespace Kelvo
