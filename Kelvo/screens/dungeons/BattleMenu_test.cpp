/*
 * Checks that the badge on a battle button follows the tickets left: shown while some remain,
 * hidden once they are used up or if the mode needs none.
 */
#include "Kelvo/screens/dungeons/BattleMenu.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/mainscreen/MenuNotifiers.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

TEST_F(ScreenTest, BattlesWithTicketsLeftAreMarked) {
  WithTables tables;
  // The 2 at the end matches the two tickets used below, after which the mark must be gone.
  tables.put<ContentsUnlockTable>("Battle_ExpDungeon,Level,1,,,,,,Entrance,2\n");
  module<ContentsUnlockStore>();
  team->team->level = 1;
  canvas.node().setActive(false);  // as while a template is created
  auto& menu = addPlain<BattleMenu>(canvas.node(), "menu");
  // Switches the canvas off and on and runs a frame, so that the badge is up to date when it is
  // read.
  auto isMarked = [&](const Live<Button>& battle) {
    canvas.node().setActive(false);
    canvas.node().setActive(true);
    frame();
    return battle->node().getBelow<ContentNotifierWidget>(true).front()->notifyIcon->active();
  };
  EXPECT_TRUE(isMarked(menu.Btn_EXP));
  EXPECT_FALSE(isMarked(menu.Btn_PVP)) << "needs no tickets";
  team->UseSimpleTicket(ContentType::Battle_ExpDungeon, TimeUtil::getGameDay(), 2);
  EXPECT_FALSE(isMarked(menu.Btn_EXP));
}

}  // namespace Kelvo
