/*
 * Checks with two players on a local server that wishing for a rare item is announced to the other
 * player, and wishing for a common one isn't.
 */
#include "host/Announcements.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace host {

TEST_F(LocalServer, AnnouncesOnlyRareItemsToAllPlayers) {
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6);
  auto team = play(*ann, create(*ann, "Ann")->teamId);
  play(*ben, create(*ben, "Ben")->teamId);
  auto& items = team->inventory->items;
  auto rare = items.getIf([](auto& item) { return item->data()->grade >= GradeType::RS; });
  ASSERT_TRUE(rare);
  // The rare item comes second. If the first one were announced too, Ben would receive that
  // message first, and the item type below wouldn't match.
  for (auto& item : {items[0], rare}) {
    GachaSystemMsgNotify wish;
    wish.itemUid = item->Id;
    ann->send(wish);
  }
  auto news = ben->next<SystemMsgNotify>()->msg.as<GetItem>();
  EXPECT_EQ(news->avt->teamName, "Ann");
  EXPECT_EQ(news->itemType, rare->itemType());
}

}  // namespace host
