#pragma once
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/world/field/FieldSettings.h"

namespace Kelvo {

class FieldTriggerManager;
class WorldProxy;

// Watches one point of a field. It reports when the hero comes near, and again when all its conditions hold.
class FieldTrigger : public Component {
 public:
  void Init(Ref<WorldProxy> worldProxy, Ref<TriggerPoint> pointData, FieldTriggerManager& manager);
  const Ref<TriggerPoint>& pointData() const { return pointData_; }
  Vector3 getPos() const { return node().worldPos(); }
  Live<Combatant> hero() const;
  bool isActive() const { return !triggered_; }

  void startTrigger();
  void stopTrigger();  // it may fire again, unless it is for one time
  void SetDisable();

 private:
  Routine watch();
  bool isHeroInRange();
  bool isMonsterInRange() const;
  void fireTrigger();
  void unfireTrigger();
  void onEnterTrigger() { report(); }
  void report();

  Ref<WorldProxy> worldProxy_;
  Ref<TriggerPoint> pointData_;
  Live<FieldTriggerManager> manager_;
  bool triggered_ = false;  // fired, and not released since
  bool isInRange_ = false;  // the hero was, when it looked last
  Handle checkCoroutine_;
};

// The triggers of a field, and the next one to go to.
class FieldTriggerManager : public Component, public IPathData {
 public:
  void Init(WorldProxy& worldProxy, const List<Live<FieldSettingTrigger>>& triggerSettings);
  const List<Live<FieldTrigger>>& triggers() const { return triggers_; }
  const Ref<TriggerPoint>& nextTriggerPoint() const { return nextTriggerPoint_; }
  Ref<TriggerPoint> getNextTrigger(int selfIndex) const;  // none when all have fired
  void onTriggeredPoint(Monster& monster, const TriggerPoint& point);
  void onTriggeredPoint(Monster& monster, int triggerIndex);  // somebody else was there
  std::optional<Vector3> GetNextPosition(const Vector3& heroPos) override;

 private:
  FieldTrigger& create(const FieldSettingTrigger& setting);

  Ref<WorldProxy> worldProxy_;
  List<Live<FieldTrigger>> triggers_ = empty;
  Ref<TriggerPoint> nextTriggerPoint_;
};

}  // namespace Kelvo
