#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class BattleStage;

// Finds the stage of the field among those that stand on its map, and starts it.
class BattleStageSelector : public Component {
 public:
  static inline Text fieldId;          // of the battle that is being loaded, until its stage is found
  static inline Text exploredFieldId;  // of a stage that comes next and is only looked at, without a battle
  static void StaticInit();
  static void init();

  static Live<BattleStage> GetBattleStage();
  static void SetMainCamera(BattleStage& selected);

  void onBegin() override;

 private:
  Routine findStage();
  static void explore(BattleStage& stage);
  static inline Live<BattleStageSelector> inst;
};

}  // namespace Kelvo
