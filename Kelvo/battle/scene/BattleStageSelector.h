#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class BattleStage;

// Finds the stage of the field among those on the loaded map, and starts it.
class BattleStageSelector : public Component {
 public:
  static inline Text& fieldId = resetAtStart();          // the field being loaded, until its stage is found
  static inline Text& exploredFieldId = resetAtStart();  // set to show the next stage without a battle
  static void init();
  static void stop();

  static Live<BattleStage> GetBattleStage();
  static void SetMainCamera(BattleStage& selected);

  void onBegin() override;

 private:
  Routine findStage();
  static void explore(BattleStage& stage);
  static inline Live<BattleStageSelector> inst;
};

}  // namespace Kelvo
