/*
 * Registers the classes of the dungeon screens by type, windows in one list and components in the
 * other. The lists name the concrete lobbies, not their shared base BattleWindow.
 */
#include "Kelvo/Classes.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/dungeons/BossDungeonWindow.h"
#include "Kelvo/screens/dungeons/Countdown.h"
#include "Kelvo/screens/dungeons/DailyDungeonWindow.h"
#include "Kelvo/screens/dungeons/DungeonDifficulties.h"
#include "Kelvo/screens/dungeons/ExpDungeonWindow.h"
#include "Kelvo/screens/dungeons/GlobalFieldWindow.h"
#include "Kelvo/screens/dungeons/NormalDungeonResult.h"
#include "Kelvo/screens/dungeons/NormalDungeonWindow.h"
#include "Kelvo/screens/dungeons/ResourceDungeonWindow.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"

namespace Kelvo {

void addDungeonClasses() {
  addWindows<NormalDungeonWindow, ResourceDungeonWindow, ExpDungeonWindow, BossDungeonWindow,
             BossDungeonStageListWindow, DailyDungeonWindow, DatingDungeonWindow, GlobalFieldWindow,
             NormalDungeonResult>();
  // BattleMenu is listed here with the cells and panels although it derives from WidgetWindow.
  // DungeonDifficultyBtn and the other cells are parts used inside the windows above.
  addComponents<BattleMenu, Countdown, DungeonDifficultyBtn, BossDungeonLevel, BossDungeonStage, BossDungeonDifficulty,
                DailyDungeonBattleWidget, DatingDungeonBattleWidget, NormalDungeonStage, ResourceDungeonStage,
                ExpDungeonStage, RewardPreviewPanel, RewardCategoryCell>();
}

}  // namespace Kelvo
