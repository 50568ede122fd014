#pragma once
#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// The music of a place: one piece in the background, and others now and then. One track plays at a time.
class Soundtrack : public Component {
 public:
  List<SoundPath> clipPaths = empty;  // of one that stands in a scene
  bool playRandom = false, playOnAwake = false;
  FIELDS(clipPaths, playRandom, playOnAwake)

  // Make the track that `Get` finds from then on, and play it in place of any other. None without a sound player.
  static Live<Soundtrack> PlaySoundTrack(const FieldData& field);
  static Live<Soundtrack> PlaySoundTrack(const Text& trackName, const List<SoundPath>& paths, bool random);
  static Live<Soundtrack> PlaySoundTrack(const Text& trackName, const List<Text>& paths, bool random = false);
  static Live<Soundtrack> PlaySoundTrack(const Text& trackName, List<Ref<SoundClip>> clips, bool random);
  static bool IsPlaying(const Text& trackName);
  static Live<Soundtrack> Get(const Text& trackName);

  bool lastClipLoop = false;  // in their order: the last one plays on

  Text trackName() const { return node().name; }
  void SetFieldData(const FieldData& field);
  void Set(List<Ref<SoundClip>> clips, bool random);
  void Play();
  void Stop();  // begins nothing more; what sounds goes on

  void onEnable() override;

 private:
  Routine play();
  int nextAmbient();

  Ref<SoundClip> bgmTrack_;
  List<Ref<SoundClip>> ambientTracks_ = empty;
  Handle playing_;
  int ambientIndex_ = -1;
  bool randomPlay_ = false, bgmLoop_ = false;
  float ambientInterval_ = 0;  // seconds between them
};

}  // namespace Kelvo
