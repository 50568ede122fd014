#pragma once
#include "Kelvo/battle/modes/BattleSceneParam.h"

namespace Kelvo {

// A battle to try things out has no rules of its own, and no end.
class TestBattleSceneParam : public BattleSceneParam {
 public:
  BattleType battleType() const override { return BattleType::Test; }
  Live<DungeonUI> getUI() const override { return nullptr; }
};

}  // namespace Kelvo
