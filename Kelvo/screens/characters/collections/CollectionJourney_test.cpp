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

  // Adds one item for each slot, both to the server's copy of the character and to the client's.
  void giveWhatFits(const CollectionData& collection) {
    std::atomic done = false;
    auto give = [&](TeamInfo& to) {
      uint64_t id = 100;
      for (auto& slot : collection.materials) {
        auto item = make<ItemSchema>(++id, to.Id());
        item->type = int(slot->getItemType());
        to.inventory->addItem(item);
      }
    };
    server->loop.post([&] {
      give(*server->sessions.front()->team);
      done = true;
    });
    wait([&] { return done.load(); });
    give(team());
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
  ASSERT_TRUE(wait([&] { return team().getCollectionImprinteds(clothes.id).get(0) == 1; })) << lastLines();

  press("Btn_FillAll");
  press("Btn_GiveAll");
  ASSERT_TRUE(wait([&] { return team().isCollectionCompleted(clothes.id); })) << lastLines();
  EXPECT_TRUE(wait([&] { return hero()->getMaxHp() > health; })) << "the hero in the field must have the bonus";
  EXPECT_LT(team().getPoint(RewardType::Gold), gold);
  std::atomic<int64_t> left = -1;
  server->loop.post([&] { left = server->sessions.front()->team->getPoint(RewardType::Gold); });
  wait([&] { return left >= 0; });
  EXPECT_EQ(left, team().getPoint(RewardType::Gold)) << "server and client must have the same amount";
}

}  // namespace
}  // namespace Kelvo
