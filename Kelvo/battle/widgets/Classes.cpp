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

// Returns the row for the UI of a mode, whose template has the name of its class.
template <class T>
static ComponentRow dungeonUI() {
  static const auto path = std::string("UI/DungeonUI/").append(typeName<T>()) + ".template";
  return {&componentClass<T>(), path};
}

void addBattleWidgetClasses() {
  addComponentClasses({
      &componentClass<BattleGameMenuWidget>(),
      &componentClass<BattleMonsterInfoWidget>(),
      &componentClass<BattleScoreWidget>(),
      &componentClass<BattleStageAreaEffect>(),
      &componentClass<BattleTimer>(),
      {&componentClass<BattleWavePopup>(), "Ui/PopUps/BattleWavePopup.template"},
      {&componentClass<BossWarningPopUp>(), "Ui/PopUps/BossWarningPopUp.template"},
      &componentClass<CastleBattleScoreListItem>(),
      &componentClass<DamageRankingByNationListItem>(),
      &componentClass<DamageRankingByNationWidget>(),
      &componentClass<DamageRankingListItem>(),
      &componentClass<DamageRankingWidget>(),
      {&componentClass<DiePopUp>(), "Ui/PopUps/DiePopUp.template"},
      {&componentClass<DieHelpPopUp>(), "Ui/PopUps/DieHelpPopUp.template"},
      window<DungeonResult>(),
      dungeonUI<ArenaUI>(),
      dungeonUI<BossDungeonUI>(),
      dungeonUI<CastleBattleUI>(),
      dungeonUI<ChaosDungeonUI>(),
      dungeonUI<DailyDungeonUI>(),
      dungeonUI<DatingDungeonUI>(),
      dungeonUI<ExpDungeonUI>(),
      dungeonUI<GlobalFieldUI>(),
      dungeonUI<GuildBattleFieldUI>(),
      dungeonUI<GuildExpDungeonUI>(),
      dungeonUI<GuildPvPUI>(),
      dungeonUI<GuildRaidDungeonUI>(),
      dungeonUI<InfTowerUI>(),
      dungeonUI<NormalDungeonUI>(),
      dungeonUI<QuestDungeonUI>(),
      dungeonUI<ResourceDungeonUI>(),
      dungeonUI<ShowDownSingleUI>(),
      &componentClass<ShowDownSingleKillPopUp>(),
      dungeonUI<TutorialDungeonUI>(),
      dungeonUI<WorldBossUI>(),
      {&componentClass<ReadyStart>(), "Ui/PopUps/ReadyStart.template"},
      &componentClass<WaveWidget>(),
  });
}

}  // namespace Kelvo
