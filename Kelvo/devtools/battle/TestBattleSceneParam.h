#pragma once
#include "Kelvo/battle/modes/BattleSceneParam.h"

namespace Kelvo {

// Scene parameters of a test battle, which has no rules of its own and never ends.
class TestBattleSceneParam : public BattleSceneParam {
 public:
  BattleType battleType() const override { return BattleType::Test; }
  Live<DungeonUI> getUI() const override { return nullptr; }
};

}  // namespace Kelvo
