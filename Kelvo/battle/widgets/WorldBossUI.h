#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace Kelvo {

class DamageRankingWidget;

// Panel of the battle against a world boss: the time until its start, and then until its end.
class WorldBossUI : public DungeonUI {
 public:
  Live<BattleTimer> readyTimer, playTimer;
  Live<DamageRankingWidget> damageRankWidget;
  FIELDS(base<DungeonUI>(this), readyTimer, playTimer, damageRankWidget)
  void plain(Node& node);

  void init(Ref<BattleSimulation> simul) override;
  void StartGame() override;
  void EndGame() override;
  void OnExit() override { confirmReturn("confirm_exit_worldboss", "WorldBossWindow"); }
  void onFrame() override;

 private:
  void UpdateBattleTimer();
  bool startGame_ = false, ended_ = false;
  uint32_t startSec_ = 0, endSec_ = 0;  // Unix seconds
};

}  // namespace Kelvo
