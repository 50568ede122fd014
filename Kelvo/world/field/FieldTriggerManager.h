#pragma once
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/world/field/FieldSettings.h"

namespace Kelvo {

class FieldTriggerManager;
class WorldProxy;

// Checks the conditions of a trigger point. Reports to the server when the hero enters its range, and again when all
// conditions are met.
class FieldTrigger : public Component {
 public:
  void Init(Ref<WorldProxy> worldProxy, Ref<TriggerPoint> pointData, FieldTriggerManager& manager);
  const Ref<TriggerPoint>& pointData() const { return pointData_; }
  Vector3 getPos() const { return node().worldPos(); }
  Live<Combatant> hero() const;
  bool isActive() const { return !triggered_; }

  void startTrigger();
  void stopTrigger();  // allows the trigger to fire again, unless it is oneTime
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
  bool triggered_ = false;  // has fired, and wasn't stopped since
  bool isInRange_ = false;  // result of the last check
  Handle checkCoroutine_;
};

// The triggers of a field. As IPathData, leads to the next one.
class FieldTriggerManager : public Component, public IPathData {
 public:
  void Init(WorldProxy& worldProxy, const List<Live<FieldSettingTrigger>>& triggerSettings);
  const List<Live<FieldTrigger>>& triggers() const { return triggers_; }
  const Ref<TriggerPoint>& nextTriggerPoint() const { return nextTriggerPoint_; }
  Ref<TriggerPoint> getNextTrigger(int selfIndex) const;  // null if all triggers have fired
  void onTriggeredPoint(Monster& monster, const TriggerPoint& point);
  void onTriggeredPoint(Monster& monster, int triggerIndex);  // called for triggers that other players have reached
  std::optional<Vector3> GetNextPosition(const Vector3& heroPos) override;

 private:
  FieldTrigger& create(const FieldSettingTrigger& setting);

  Ref<WorldProxy> worldProxy_;
  List<Live<FieldTrigger>> triggers_ = empty;
  Ref<TriggerPoint> nextTriggerPoint_;
};

}  // namespace Kelvo
