#include "host/Announcements.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace host {

TEST_F(LocalServer, AnnouncesRareItemsToAllPlayers) {
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6);
  auto team = play(*ann, create(*ann, "Ann")->teamId);
  play(*ben, create(*ben, "Ben")->teamId);
  GachaSystemMsgNotify wish;
  wish.itemUid = team->inventory->items[0]->Id;
  ann->send(wish);
  EXPECT_EQ(ben->next<SystemMsgNotify>()->msg.as<GetItem>()->avt->teamName, "Ann");
}

}  // namespace host
