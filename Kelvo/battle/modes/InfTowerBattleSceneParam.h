#pragma once
#include "Kelvo/battle/modes/DungeonModes.h"

namespace Kelvo {

class InfTowerUI;

// The tower dungeon: a series of stages with a shared time limit.
class InfTowerBattleSceneParam : public DungeonBattleSceneParam {
 public:
  int battlePowerRecommended = 100, limitTime = 60;
  FIELDS(base<DungeonBattleSceneParam>(this), battlePowerRecommended, limitTime)

  BattleType battleType() const override { return BattleType::InfTowerDungeon; }
  void doInit() override;
  void doStart() override;
  void onMonsterDie(Monster& monster) override;
  void onMonsterRevive(Monster& monster) override;
  Routine doPrepareArea(int area, Ref<AreaPreparedNotify> notify) override;
  Routine doEndArea(int area, Ref<AreaEndedNotify> notify, bool fromServer) override;
  int getTotalWaveNum(int area) const override;
  int getCurWaveNum(int) const override { return 0; }
  static int getStageNum(int area);  // 1 if the area belongs to no stage
  void save(FieldData& data) const override;
  Routine initTest(Text fieldId) override;

 private:
  void OnStageNotify(InfTower_StageNotify& message);
  void OnGameResult(InfTower_Result::Result& message);
  void stopSearching();
  Live<InfTowerUI> ui_;
  Handle searching_;  // the running watchOtherPlayer()
};

}  // namespace Kelvo
