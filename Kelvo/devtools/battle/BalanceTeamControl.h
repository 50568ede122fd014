#pragma once
#include "Kelvo/devtools/battle/TestGame.h"

namespace Kelvo {

// Brings the teams of two text files into a test battle, and lets them fight.
class BalanceMonsterSpawn : public Component {
 public:
  struct UnitTeam {
    List<SpawnUnit> unitList = empty;
    Live<Node> objTeamSpawnPos;  // marks where the team begins
    FIELDS(objTeamSpawnPos)
  };
  List<UnitTeam> unitTeamList = empty;  // the black team, then the white one
  FIELDS(unitTeamList)

  void Init(Ref<WorldProxy> worldProxy, Ref<TeamBattle> battle);
  void LoadData();
  void Reset();  // reads the files anew, and takes everybody away
  void CreateUnits();
  void ClearUnits();
  void FightUnits();
  static int GetIndexToTeamFlag(int index);

 private:
  Routine CoFightUnitsCheck();

  Ref<WorldProxy> worldProxy_;
  Ref<TeamBattle> battle_;
  Handle coFightUnitsCheck_;
};

// A test battle between two teams, with its three buttons.
class BalanceTeamControl : public TestGame {
 public:
  Live<BalanceMonsterSpawn> balanceMonsterSpawn;
  Live<Button> btnCreateMonster, btnClearMonster, btnFightMonster;
  bool fightsAtOnce = false;  // before anybody presses a button
  FIELDS(base<TestGame>(this), balanceMonsterSpawn, btnCreateMonster, btnClearMonster, btnFightMonster, fightsAtOnce)

  BalanceTeamControl() { strongHero = false; }
  void OnClickCreateMonsters() { balanceMonsterSpawn->CreateUnits(); }
  void OnClickClearMonsters() { balanceMonsterSpawn->ClearUnits(); }
  void OnClickFightMonsters() { balanceMonsterSpawn->FightUnits(); }

  void onWake() override;
  void onBegin() override { start(Init()); }

 protected:
  void onBattleStands() override;
};

}  // namespace Kelvo
