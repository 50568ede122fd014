#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct FieldData;
}

namespace Kelvo {

// Music of several pieces, under a name. One plays at a time.
class Soundtrack : public Living {
 public:
  // Makes the track that `Get` finds from then on, and plays it in place of any other. Nothing without a sound player.
  static void PlaySoundTrack(const Text& trackName, const List<Text>& clips, bool random = false) {
    if (player) player->play(trackName, clips, random);
  }
  static void PlaySoundTrack(const FieldData& field) {
    if (player) player->play(field);
  }
  static bool IsPlaying(const Text& trackName) { return player && player->isPlaying(trackName); }
  static void continueSoundTrack() {}  // after something else has played
  static Live<Soundtrack> Get(const Text& trackName) { return player ? player->find(trackName) : nullptr; }
  virtual void Play() = 0;
  virtual void Stop() = 0;
  bool lastClipLoop = false;

  struct Player : Living {
    virtual void play(const Text& trackName, const List<Text>& clips, bool random) = 0;
    virtual void play(const FieldData& /*field*/) {}  // the music of that field
    virtual Live<Soundtrack> find(const Text& trackName) = 0;
    virtual bool isPlaying(const Text& trackName) = 0;
  };
  static inline Live<Player> player;
};

}  // namespace Kelvo
