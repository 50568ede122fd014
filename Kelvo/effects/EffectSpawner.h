#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/effects/IEffectHolder.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct EffectData;

ENUM(VisibleEffect, My, Party, All);  // whose effects the player wants to see

// Plays the effects of one owner, which calls update() each frame. An id of -1 means that nothing was played. Stopping
// an effect twice is harmless. All repetitions of an effect have the same id.
class EffectSpawner : public Object {
 public:
  // destroy() with Leave or Stop only affects effects that end with their cause, and ends them without a fade-out;
  // Leave also ignores those that are already ending. Terminate affects all effects, and lets them fade out.
  ENUM(Stop, Leave, Stop, Terminate);
  static inline bool& disableEffect = resetAtStart(false);
  static inline VisibleEffect& visibleEffectState = resetAtStart(VisibleEffect::All);
  static inline bool& vibration = resetAtStart(true);  // whether strong camera shakes may vibrate the device
  static constexpr uint64_t noStarter = ~uint64_t(0);
  static bool myEffectOnly() { return visibleEffectState == VisibleEffect::My; }
  static bool partyEffectOnly() { return visibleEffectState == VisibleEffect::Party; }
  static bool effectSkip(uint64_t starterId, bool isMy);  // whether the player's options hide the effect

  EffectSpawner(bool isMyChr, bool isBoss);
  ~EffectSpawner() override;
  const bool myChr, boss;

  // An effect that is given by its id needs a target. With `isFlagHolder`, it is shown whatever the player's options
  // are.
  int Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId, const EffectId& effect,
           bool isFlagHolder = false);
  int Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId, Ref<EffectData> effect,
           bool isFlagHolder = false);
  List<int> PlayAll(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                    const EffectPath& effects);
  void update();
  void destroy(int id, Stop how);  // of a repeated effect, stops the first one that still plays
  // With `forceAll`, also stops effects that don't end with their cause. Effects that are still delayed will never
  // appear.
  void destroyAll(Stop how, bool forceAll);
  Live<Node> getEffObj(int id) const;  // null for effects that don't end with their cause
  List<Live<Node>> effObjs() const;    // of all playing effects
  void setTimeScale(float scale);
  void setLayer(int layer);

 private:
  class Element;
  bool isMine() const { return myChr || boss; }
  bool UpdateElement(Element& element, float seconds);

  int idSeed_ = 0;
  List<Ref<Element>> elements_ = empty;  // finished ones are removed by the next update()
};

}  // namespace Kelvo
