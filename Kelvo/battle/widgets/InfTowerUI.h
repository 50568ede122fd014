#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace Kelvo {

// Panel of the tower: the current stage, and the time limit for all stages together.
class InfTowerUI : public DungeonUI {
 public:
  Live<BattleTimer> timer;
  Live<Node> clearEff, enterEff;  // shown when a stage is cleared or entered
  Live<Label> tmp_clearStage, tmp_enterStage, tmp_curStage;
  Live<Node> watching;
  Live<TextWithBg> tmp_watching;
  FIELDS(base<DungeonUI>(this), timer, clearEff, tmp_clearStage, enterEff, tmp_enterStage, tmp_curStage, watching,
         tmp_watching)
  void plain(Node& node);

  void SetStageAndLimitTime(int limitTime, int stage);  // limitTime is in seconds
  void ShowStageStartEff(int stage);
  void ShowStageClearEff(int stage);
  void onWatchingChanged(Live<Combatant> combatant) override { showWatched(combatant, watching, tmp_watching); }
  void OnExit() override;
  void onFrame() override;

 private:
  void countDown();
  float limitTime_ = 0;
};

}  // namespace Kelvo
