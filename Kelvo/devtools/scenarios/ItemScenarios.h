#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Scenarios that provide gear.
namespace Kelvo {

class DressingScenario : public TestScenarioBase {
 protected:
  Routine SellWorse();  // sells visible items that are worse than the worn ones, and all costumes
};

// Gives the hero the best gear that he can wear, and potions that are used automatically.
class TestScenario_CheatEquips : public DressingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine GetPotionAndSet(ItemType itemType, int count, int slotIdx, bool autoUse);
  Routine GetGear(Ref<Context> context);
  Routine Wear();
  List<uint64_t> received_ = empty;
};

// Scenario that equips the best items of the bag.
class TestScenario_AutoEquip : public DressingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

}  // namespace Kelvo
