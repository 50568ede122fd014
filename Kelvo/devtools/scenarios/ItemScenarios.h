#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Gear for those who try the game.
namespace Kelvo {

class DressingScenario : public TestScenarioBase {
 protected:
  Routine SellWorse();  // than what he wears, of what the bag shows; and all costumes
};

// Gives him the best that he can wear, and potions that he drinks by himself.
class TestScenario_CheatEquips : public DressingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine GetPotionAndSet(ItemType itemType, int count, int slotIdx, bool autoUse);
  Routine GetGear(Ref<Context> context);
  Routine Wear();
  List<uint64_t> received_ = empty;
};

// Scenario that puts on the best things of the bag.
class TestScenario_AutoEquip : public DressingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

}  // namespace Kelvo
