/*
 * Plays a costume collection from the main menu to the bonus on the hero. Both sides get the items
 * directly, and the rest is done by pressing buttons: one slot is filled by hand, then two buttons
 * do the remaining work. At the end health must have risen, gold must have fallen, and client and
 * server must agree.
 */
#include "host/ClientSession.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {
namespace {

struct CollectionJourney : PlayTest {
  CollectionJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }

  // Adds one item for each slot.
  void giveWhatFits(const CollectionData& collection) {
    onBothSides([&](TeamInfo& to) {
      // Starts again at 100 for each side, so client and server give matching items the same ids:
      // 101, 102 and so on.
      uint64_t id = 100;
      for (auto& slot : collection.materials) {
        auto item = make<ItemSchema>(++id, to.Id());
        item->type = int(slot->getItemType());
        to.inventory->addItem(item);
      }
    });
  }
};

TEST_F(CollectionJourney, CompletedCostumeCollectionRaisesAbilities) {
  enter();
  auto& clothes = *Data::table<CollectionTable>()->get(CollectionType::Costume)[0];
  giveWhatFits(clothes);
  float health = hero()->getMaxHp();
  auto gold = team().getPoint(RewardType::Gold);
  press("tabMainMenu");
  press("Btn_Collection");
  press("detail/slots/Item_00");
  press("things/Item_00");
  press("Btn_Imprint");
  // The imprint needs a reply, so the test waits for the client's data to change instead of
  // checking it at once.
  ASSERT_TRUE(wait([&] { return team().getCollectionImprinteds(clothes.id).get(0) == 1; })) << lastLines();

  press("Btn_FillAll");
  press("Btn_GiveAll");
  ASSERT_TRUE(wait([&] { return team().isCollectionCompleted(clothes.id); })) << lastLines();
  EXPECT_TRUE(wait([&] { return hero()->getMaxHp() > health; })) << "the hero in the field must have the bonus";
  EXPECT_LT(team().getPoint(RewardType::Gold), gold);
  auto owned = [](const TeamInfo& team) {
    return std::pair(team.getPoint(RewardType::Gold),
                     team.inventory->FindAllItems([](auto&) { return true; }, true).size());
  };
  // The server's team is read on the server's own loop, so that the read does not run alongside
  // its other work.
  EXPECT_EQ(server->loop.call([&] { return owned(*server->sessions.front()->team); }), owned(team()))
      << "server and client must have the same gold and as many items";
}

}  // namespace
}  // namespace Kelvo
