#include "Kelvo/Classes.h"

#include "Kelvo/screens/arena/ArenaBoards.h"
#include "Kelvo/screens/arena/ArenaHistoryWindow.h"
#include "Kelvo/screens/arena/ArenaResultWindow.h"
#include "Kelvo/screens/arena/ArenaWindow.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/screens/arena/RankRewardWidget.h"
#include "Kelvo/screens/arena/RankWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleResultWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleRewards.h"
#include "Kelvo/screens/arena/ShowDownSingleWindow.h"
#include "Kelvo/screens/arena/VersusWindows.h"

namespace Kelvo {

void addArenaClasses() {
  addComponentClasses({
      window<ArenaWindow>(),
      window<ArenaResultWindow>(),
      window<ArenaVSWindow>(),
      window<ArenaRuleHelpWindow>(),
      window<ArenaOpponentWindow>(),
      window<ArenaStoreWindow>(),
      window<ShowDownSingleWindow>(),
      window<ShowDownSingleResultWindow>(),
      window<ShowDownSingleVSWindow>(),
      window<RankWindow>(),
      {&componentClass<RankRewardWidget>(), "ui/windows/rankrewardwidget.template"},
      {&componentClass<ArenaRankWindow>(), "ui/windows/arenarankwindow.template"},
      &componentClass<ArenaGradeWidget>(),
      &componentClass<ArenaHistoryItem>(),
      &componentClass<ArenaHistoryWindow>(),
      &componentClass<ArenaOpponentWidget>(),
      &componentClass<ArenaRuleHelpRewardWidget>(),
      &componentClass<ArenaStateWidget>(),
      &componentClass<ArenaVSWidget>(),
      &componentClass<ClearRewardItem_ShowDownSingle>(),
      &componentClass<ClearRewardItem_ShowDownSingleByRank>(),
      &componentClass<ClearRewardWidget_Arena>(),
      &componentClass<ClearRewardWidget_ShowDownSingle>(),
      &componentClass<RankingWidget>(),
      &componentClass<RankListItem>(),
      &componentClass<ShowDownSingleStateWidget>(),
      &componentClass<ShowDownSingleVSWidget>(),
  });
}

}  // namespace Kelvo
