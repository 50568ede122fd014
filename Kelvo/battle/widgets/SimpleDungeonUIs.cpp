#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DailyDungeonUI, DatingDungeonUI)

static void goBack() { FieldBattleSceneParam::GoBackToField({}); }
void DailyDungeonUI::OnExit() { confirmExit("confirm_exit_dungeon", goBack); }
void DatingDungeonUI::OnExit() { confirmExit("confirm_exit_dungeon", goBack); }

}  // namespace Kelvo
