/*
 * Registers the battle widgets in three groups: windows, screens with the path they belong to, and
 * components. A class declared elsewhere in this folder isn't covered until it is added to one of
 * the lists.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/battle/widgets/BattleGameMenuWidget.h"
#include "Kelvo/battle/widgets/BattleScoreWidget.h"
#include "Kelvo/battle/widgets/BattleStageAreaEffect.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/battle/widgets/BossWarningPopUp.h"
#include "Kelvo/battle/widgets/CastleBattleUI.h"
#include "Kelvo/battle/widgets/DamageRankingByNationWidget.h"
#include "Kelvo/battle/widgets/DamageRankingWidget.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DuelUIs.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/GlobalFieldUI.h"
#include "Kelvo/battle/widgets/GuildBattleUIs.h"
#include "Kelvo/battle/widgets/InfTowerUI.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"
#include "Kelvo/battle/widgets/TutorialDungeonUI.h"
#include "Kelvo/battle/widgets/WaveWidget.h"
#include "Kelvo/battle/widgets/WorldBossUI.h"

namespace Kelvo {

void addBattleWidgetClasses() {
  addWindows<DungeonResult>();
  // A derived class needs its own entry: DieHelpPopUp is listed although its base DiePopUp is too.
  addScreens<BattleWavePopup, BossWarningPopUp, DiePopUp, DieHelpPopUp, ReadyStart>("ui/popups/");
  // These are the panels of the different battle modes, kept under another path than the pop-ups.
  addScreens<ArenaUI, BossDungeonUI, CastleBattleUI, ChaosDungeonUI, DailyDungeonUI, DatingDungeonUI, ExpDungeonUI,
             GlobalFieldUI, GuildBattleFieldUI, GuildExpDungeonUI, GuildPvPUI, GuildRaidDungeonUI, InfTowerUI,
             NormalDungeonUI, QuestDungeonUI, ResourceDungeonUI, ShowDownSingleUI, TutorialDungeonUI, WorldBossUI>(
      "ui/dungeonui/");
  // Components take no path, as they are parts of other nodes: CastleBattleScoreListItem, for
  // example, is the row that CastleBattleUI shows in its scoreboard grid.
  addComponents<BattleGameMenuWidget, BattleMonsterInfoWidget, BattleScoreWidget, BattleStageAreaEffect, BattleTimer,
                CastleBattleScoreListItem, DamageRankingByNationListItem, DamageRankingByNationWidget,
                DamageRankingListItem, DamageRankingWidget, ShowDownSingleKillPopUp, WaveWidget>();
}

}  // namespace Kelvo
