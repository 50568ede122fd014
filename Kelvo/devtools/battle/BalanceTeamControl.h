#pragma once
#include <array>
#include <string>

#include "Kelvo/devtools/battle/TestGame.h"

namespace Kelvo {

// Creates the teams that two text files describe in a test battle, and makes them fight.
class BalanceMonsterSpawn : public Component {
 public:
  struct UnitTeam {
    List<SpawnUnit> unitList = empty;
    Live<Node> objTeamSpawnPos;  // start position of the team
    FIELDS(objTeamSpawnPos)
  };
  List<UnitTeam> unitTeamList = empty;  // the black team, then the white one
  FIELDS(unitTeamList)
  std::array<std::string, 2> teamFiles = {"data/BalanceTool/TeamBlack.txt", "data/BalanceTool/TeamWhite.txt"};

  void Init(Ref<WorldProxy> worldProxy, Ref<TeamBattle> battle);
  void LoadData();
  void Reset();  // reads the files again and removes all units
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

// A test battle between two teams, with buttons to create, remove and start them.
class BalanceTeamControl : public TestGame {
 public:
  Live<BalanceMonsterSpawn> balanceMonsterSpawn;
  Live<Button> btnCreateMonster, btnClearMonster, btnFightMonster;
  bool fightsAtOnce = false;  // starts the fight without waiting for the button
  FIELDS(base<TestGame>(this), balanceMonsterSpawn, btnCreateMonster, btnClearMonster, btnFightMonster, fightsAtOnce)

  BalanceTeamControl() { strongHero = false; }
  void OnClickCreateMonsters() { balanceMonsterSpawn->CreateUnits(); }
  void OnClickClearMonsters() { balanceMonsterSpawn->ClearUnits(); }
  void OnClickFightMonsters() { balanceMonsterSpawn->FightUnits(); }

  void onWake() override;
  void onBegin() override { start(Init()); }

 protected:
  void onBattleReady() override;
};

}  // namespace Kelvo
