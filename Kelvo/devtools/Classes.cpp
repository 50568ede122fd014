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
#include "Kelvo/devtools/TestSelectWindow.h"

namespace Kelvo {

void addDevtoolsClasses() {
  addComponentClasses({
      &componentClass<BalanceMonsterSpawn>(),
      &componentClass<BalanceTeamControl>(),
      {&componentClass<Console>(), "misc/Console"},
      &componentClass<Console::Line>(),
      &componentClass<ConsoleMenu>(),
      &componentClass<DebugTile>(),
      {&componentClass<HUDFPS>(), "misc/HUDFPS"},
      &componentClass<ItemCheatPad>(),
      &componentClass<TestBattleSceneParam>(),
      &componentClass<TestEquipment>(),
      &componentClass<TestGame>(),
      &componentClass<TestGrassUI>(),
      {&componentClass<TestSelectWindow>(), "ui/TestSelectWindow"},
      &componentClass<TestSelectWindow::Cell>(),
  });
}

}  // namespace Kelvo
