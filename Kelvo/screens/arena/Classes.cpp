/*
 * Adds the arena, showdown and ranking classes in one call. The types go as template arguments to
 * addWindows or addComponents, and the includes supply their declarations.
 */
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
  // The suffix of a name does not tell which list a class belongs to: RankRewardWidget is added as
  // a window, ArenaHistoryWindow as a component below.
  addWindows<ArenaWindow, ArenaResultWindow, ArenaVSWindow, ArenaRuleHelpWindow, ArenaOpponentWindow, ArenaStoreWindow,
             ShowDownSingleWindow, ShowDownSingleResultWindow, ShowDownSingleVSWindow, RankWindow, RankRewardWidget,
             ArenaRankWindow>();
  addComponents<ArenaGradeWidget, ArenaHistoryItem, ArenaHistoryWindow, ArenaOpponentWidget, ArenaRuleHelpRewardWidget,
                ArenaStateWidget, ArenaVSWidget, ClearRewardItem_ShowDownSingle, ClearRewardItem_ShowDownSingleByRank,
                ClearRewardWidget_Arena, ClearRewardWidget_ShowDownSingle, RankingWidget, RankListItem,
                ShowDownSingleStateWidget, ShowDownSingleVSWidget>();
}

}  // namespace Kelvo
