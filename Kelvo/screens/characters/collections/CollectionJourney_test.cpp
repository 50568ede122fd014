#include "host/Visitor.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/PetRecords.h"

namespace Kelvo {
namespace {

struct CollectionJourney : PlayTest {
  CollectionJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }

  // Of the character as the server has it, and of the client's.
  void givePets(const std::vector<const char*>& kinds) {
    std::atomic done = false;
    auto give = [&](TeamInfo& to) {
      uint64_t id = 100;
      for (auto* kind : kinds) to.addPet(make<PetSchema>(++id, to.Id(), kind));
    };
    server->loop.post([&] {
      give(*server->visitors.front()->team);
      done = true;
    });
    wait([&] { return done.load(); });
    give(team());
  }
};

TEST_F(CollectionJourney, PetsMakeTheHeroStronger) {
  constexpr int goodCompany = 4;
  enter();
  givePets({"wolfcub", "wolfcub", "littlewisp"});
  float health = hero()->getMaxHp();
  auto gold = team().getPoint(RewardType::Gold);
  press("tabMainMenu");
  press("Btn_Collection");
  press("types/Tab 2");
  press("slots/Item_00");
  press("things/Item_00");
  press("Btn_Imprint");
  ASSERT_TRUE(wait([] { return team().getCollectionImprinteds(goodCompany).get(0) == 1; })) << lastLines();

  press("Btn_FillAll");
  press("Btn_GiveAndComplete");
  ASSERT_TRUE(wait([] { return team().isCollectionCompleted(goodCompany); })) << lastLines();
  EXPECT_TRUE(wait([&] { return hero()->getMaxHp() > health; })) << "he fights without it";
  EXPECT_LT(team().getPoint(RewardType::Gold), gold);
  std::atomic<int64_t> left = -1;
  server->loop.post([&] { left = server->visitors.front()->team->getPoint(RewardType::Gold); });
  wait([&] { return left >= 0; });
  EXPECT_EQ(left, team().getPoint(RewardType::Gold)) << "the server has it otherwise";
}

}  // namespace
}  // namespace Kelvo
