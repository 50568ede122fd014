#pragma once
#include "Kelvo/effects/IEffectHolder.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct EffectData;

ENUM(VisibleEffect, My, Party, All);  // whose effects the player wants to see

// Plays the effects of one owner, who updates it once a frame. An id of -1 stands for nothing; to stop one twice does
// no harm. All repeats of an effect have its id.
class EffectSpawner : public Object {
 public:
  // By id, the first two only reach effects that end with their cause, and end them at once; Leave lets alone what is
  // ending already. Terminate reaches all, and lets them fade.
  ENUM(Stop, Leave, Stop, Terminate);
  static inline bool disableEffect = false;
  static inline VisibleEffect visibleEffectState = VisibleEffect::All;
  static inline bool vibration = true;  // of the device, with hard blows
  static constexpr uint64_t noStarter = ~uint64_t(0);
  static bool myEffectOnly() { return visibleEffectState == VisibleEffect::My; }
  static bool partyEffectOnly() { return visibleEffectState == VisibleEffect::Party; }
  static bool effectSkip(uint64_t starterId, bool isMy);  // the player doesn't want to see it

  EffectSpawner(bool isMyChr, bool isBoss);
  ~EffectSpawner() override;
  const bool myChr, boss;

  // By its id an effect needs a target. `isFlagHolder`: everybody sees it.
  int Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId, const EffectId& effect,
           bool isFlagHolder = false);
  int Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId, Ref<EffectData> effect,
           bool isFlagHolder = false);
  List<int> PlayAll(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                    const EffectPath& effects);
  void update();
  void destroy(int id, Stop how);  // only the first that still plays of a repeated one
  // With `forceAll` also those that don't end with their cause. What has not appeared yet never will.
  void destroyAll(Stop how, bool forceAll);
  Live<Node> getEffObj(int id) const;  // only of one that ends with its cause
  List<Live<Node>> effObjs() const;    // of all that plays
  void setTimeScale(float scale);
  void setLayer(int layer);

 private:
  class Element;
  bool isMine() const { return myChr || boss; }
  bool UpdateElement(Element& element, float seconds);

  int idSeed_ = 0;
  List<Ref<Element>> elements_ = empty;  // those that are over go with the next update
};

}  // namespace Kelvo
