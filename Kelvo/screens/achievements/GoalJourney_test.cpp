/*
 * Plays one goal through client and server together: the kills are counted on the server, the
 * reward is claimed through the menu, and then potions, level and experience are compared on both
 * sides.
 */
#include "host/Goals.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

struct GoalJourney : PlayTest {
  // Calls the function with the server's record of the character.
  template <class F>
  auto onServer(F ask) {
    // Runs the function within the server's loop and hands back its result, so the record is not
    // read while the server is working on it.
    return server->loop.call([&] { return ask(*server->accounts.character(Session::teamId())); });
  }
};

TEST_F(GoalJourney, ReachedGoalShowsABadgeAndPaysItsReward) {
  constexpr int monsters = 1;
  enter();
  auto count = [](TeamInfo& team) { return team.inventory->countMaterial(ItemType::HPPotion_01); };
  auto before = count(*Session::getTeamInfo());
  // Counted on the server alone; the badge can appear only after the client has been told.
  onServer([](TeamInfo& team) { host::Goals::count(team, AchievementTaskType::KillMonsterAny, 10); });
  press("tabMainMenu");
  EXPECT_TRUE(wait([] { return bool(seen("Btn_Achievement/Icon")); })) << lastLines();
  press("Btn_Achievement");
  press("Btn_Receive");
  EXPECT_TRUE(wait([] { return Session::getTeamInfo()->achievement->getStep(monsters) == 1; })) << lastLines();
  EXPECT_EQ(count(*Session::getTeamInfo()), before + 5);
  EXPECT_EQ(onServer(count), before + 5);
  // Level and experience are compared as a pair, since a gain can move both.
  auto growth = [](TeamInfo& team) { return std::pair(team.level(), team.team->exp); };
  auto grown = growth(*Session::getTeamInfo());
  EXPECT_EQ(onServer(growth), grown);
  EXPECT_GT(grown.first, 1);
  EXPECT_TRUE(wait([&] { return hero()->Level() == grown.first; })) << "the new level must show in the field";
  auto& log = *SystemMsgStore::Instance;
  // Adds up the log entries for this potion, so a gain reported twice would give 10 instead of 5.
  int potions = 0;
  for (int i = 0; i < log.GetCount(); ++i)
    if (auto got = log.GetAt(i)->msg.as<LocalGetMaterialLog>(); got && got->mat->type() == ItemType::HPPotion_01)
      potions += got->mat->num;
  EXPECT_EQ(potions, 5);
}

}  // namespace
}  // namespace Kelvo
