#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct GlobalFieldData;
}

namespace Kelvo {

class BattleTimer;
class DamageRankingByNationWidget;

// Panel of the field that several servers share, with the remaining time and the damage ranking.
class GlobalFieldUI : public DungeonUI {
 public:
  Live<BattleTimer> playTimer;
  Live<DamageRankingByNationWidget> damageRankWidget;
  FIELDS(base<DungeonUI>(this), playTimer, damageRankWidget)
  void plain(Node& node);

  bool started() const { return started_; }
  void init(Ref<BattleSimulation> simul) override;
  void OnExit() override;
  void StartGame() override;
  void EndGame() override;
  void onFrame() override;

 private:
  void UpdateBattleTimer();
  bool started_ = false;
  Ptr<const GlobalFieldData> globalFieldData_;
};

}  // namespace Kelvo
