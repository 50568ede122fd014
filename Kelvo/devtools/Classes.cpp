/*
 * Registers the screens and components of the developers' tools, and fills
 * TestScenarioBase::classes with the scenarios. All of it happens in addDevtoolsClasses(), so
 * nothing is registered until that is called.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/devtools/battle/BalanceTeamControl.h"
#include "Kelvo/devtools/battle/BattleDebugRenderer.h"
#include "Kelvo/devtools/battle/SkillRange.h"
#include "Kelvo/devtools/battle/TestBattleSceneParam.h"
#include "Kelvo/devtools/battle/TestSession.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/devtools/console/ConsoleMenu.h"
#include "Kelvo/devtools/console/ItemCheatPad.h"
#include "Kelvo/devtools/HUDFPS.h"
#include "Kelvo/devtools/scenarios/BattleScenarios.h"
#include "Kelvo/devtools/scenarios/ButtonScenarios.h"
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"
#include "Kelvo/devtools/scenarios/ItemScenarios.h"
#include "Kelvo/devtools/scenarios/TestScenarioConsole.h"
#include "Kelvo/devtools/scenarios/WanderingScenarios.h"
#include "Kelvo/devtools/TestSelectWindow.h"

namespace Kelvo {

void addDevtoolsClasses() {
  // The text is the folder of the screens' templates: HUDFPS belongs to misc/HUDFPS, and
  // TestSelectWindow below to ui/TestSelectWindow.
  addScreens<Console, HUDFPS, TestScenarioConsole>("misc/");
  addScreens<TestSelectWindow>("ui/");
  // Classes that are given no folder. Parts of a screen, such as Console::Line and
  // TestSelectWindow::Cell, have their own entry beside the screen's.
  addComponents<BalanceMonsterSpawn, BalanceTeamControl, Console::Line, ConsoleMenu, DebugTile, ItemCheatPad,
                TestConfigWindow, TestScenarioLogItem, TestBattleSceneParam, TestEquipment, TestGame, TestGrassUI,
                TestSelectWindow::Cell>();
  // Assigned, not appended, so a second call leaves no duplicates. The list holds pointers to the
  // class objects from componentClass(), not instances of scenarios. A new scenario has to be
  // entered here to be in it; the entries are sorted by name.
  TestScenarioBase::classes = {
      &componentClass<TestScenario_AutoBattle>(),
      &componentClass<TestScenario_AutoEquip>(),
      &componentClass<TestScenario_Chat>(),
      &componentClass<TestScenario_CheatEquips>(),
      &componentClass<TestScenario_CreateChr>(),
      &componentClass<TestScenario_DoCreateChr>(),
      &componentClass<TestScenario_Field>(),
      &componentClass<TestScenario_GetReady>(),
      &componentClass<TestScenario_InfTowerDungeon>(),
      &componentClass<TestScenario_MoveField>(),
      &componentClass<TestScenario_MoveToAutoBattleField>(),
      &componentClass<TestScenario_Quest>(),
      &componentClass<TestScenario_Recorder>(),
      &componentClass<TestScenario_SimulateAutoBattleAllRace>(),
      &componentClass<TestScenario_SimulateBattlePowerAllRace>(),
      &componentClass<TestScenario_SimulateMainQuestAllRace>(),
      &componentClass<TestScenario_SkillWindow>(),
      &componentClass<TestScenario_Store>(),
      &componentClass<TestScenario_UpgradeSkill>(),
  };
}

}  // namespace Kelvo
