/*
 * Tests the travel behaviours on the row of fields town, road and lake, without a server.
 * Traveller and Warper divert requests for a field to a Border, which records them and keeps the
 * callback for a refusal. Each test plays the server where needed: it calls enter() to let the
 * hero into a field, or border.refuse() to turn a request down. The behaviour stays in place
 * across enter(), so a journey goes on with the new hero.
 */
#include "Kelvo/battle/control/MoveToBehaviour.h"

#include <gmock/gmock.h>

#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace Kelvo {
namespace {

using Status = HeroBehaviour::Status;

// Stands in for the server when a field is entered.
struct Border {
  std::vector<Text> asked;
  Callback<> refuse;
  bool open = true;
  bool ask(const Text& fieldId, Callback<> refused) {
    asked.push_back(fieldId);
    refuse = std::move(refused);
    return open;
  }
};
template <class T>
struct Traveller : T {
  template <class... A>
  explicit Traveller(Border& b, A&&... args) : T(std::forward<A>(args)...), border(b) {}
  bool goToField(const Text& fieldId, Callback<> refused) override { return border.ask(fieldId, std::move(refused)); }
  // As this is a reference, a test can reset its Border by assignment and a running behaviour
  // still reports to it.
  Border& border;
};
struct Warper : Traveller<MoveToFieldBehaviour> {
  using Traveller::Traveller;
  bool warpToField(const Text& fieldId, const Text& npcId, Callback<> refused) override {
    return border.ask(fieldId + "." + npcId, std::move(refused));
  }
};

struct TravelTest : HeroTest {
  Callback<bool> finish() {
    // Appends a word for each call, so a second end would show up in the text too.
    return [this](bool completed) { ended += completed ? "there " : "failed "; };
  }
  std::string ended;
  Border border;
  // The base constructor has already added the points, and point() made this id from the field and
  // the argument.
  const uint64_t shop = fields->Get("lake")->findNpc("lake_shop")->uid();
};

TEST_F(TravelTest, WalksToAShopTwoFieldsAway) {
  auto horse = make<VehicleSchema>();
  horse->Id = team->team->selectedVehicleId = 5;
  horse->type = "horse";
  team->vehicleList = {horse};

  enter("town");
  controller->moveDir({-1, 0, 0}, 1);
  run(1);
  EXPECT_LT(hero->getPos().x, -0.5f);
  controller->moveDir({}, 1);
  int headed = 0;
  auto walk = make<Traveller<MoveToBehaviour>>(border, "lake", shop, 2.f, [&headed] { ++headed; }, finish());
  EXPECT_EQ(walk->alertAutoWarpToField(), "lake");
  controller->Behave(walk);
  EXPECT_TRUE(runUntil([&] { return border.asked.size() == 1; }));
  EXPECT_LE(distTo({HeroTest::border, 0, 0}), 2);
  EXPECT_TRUE(hero->isRiding());
  // At least one call for the walk and one for the request at the warp point.
  EXPECT_GE(headed, 2);
  // These are about 60 updates of 0.05 seconds with the request pending. The comparison of
  // border.asked at the end shows that none of them sent another.
  run(3);  // the server is slow to respond

  enter("road", {-HeroTest::border, 0, 0});
  // From x = -25 to the warp point at x = 25 makes 50. The way through the lake isn't counted yet.
  EXPECT_FLOAT_EQ(walk->GetAutoMoveRemainDist(*hero), 2 * HeroTest::border);
  EXPECT_TRUE(runUntil([&] { return border.asked.size() == 2; }));
  enter("lake", {-HeroTest::border, 0, 0});
  EXPECT_TRUE(runUntil([&] { return !ended.empty(); }));
  EXPECT_EQ(ended, "there ");
  EXPECT_LE(distTo({10, 0, 10}), 3);
  EXPECT_EQ(border.asked, (std::vector<Text>{"road", "lake"}));
}

TEST_F(TravelTest, FailsIfTheServerRefuses) {
  auto go = [&](bool open) {
    // Starts at x = 24, which is 1 from the warp point and so within the distance of 2: the
    // request needs no walk.
    enter("town", {HeroTest::border - 1, 0, 0});
    border = {.open = open};
    controller->Behave(make<Traveller<MoveToBehaviour>>(border, "lake", shop, 2.f, Callback<>(), finish()));
    run(1.5f);
    return std::exchange(ended, {});
  };
  EXPECT_EQ(go(false), "failed ");
  EXPECT_EQ(go(true), "");
  border.refuse();
  run(0.2f);
  EXPECT_EQ(ended, "failed ");
  // The second go() replaced the Border, so this counts only its own request.
  EXPECT_EQ(border.asked.size(), 1u);
}

TEST_F(TravelTest, FailsWithoutAPath) {
  auto island = make<FieldData>();
  island->id = "island";
  island->type = BattleType::Field;
  fields->Add(island);
  enter("town");
  auto first = [&](HeroBehaviour& behaviour) { return behaviour.update(*hero, *handler); };
  // No warp point leads to the island, the moon isn't in the table, and the last id is empty.
  for (auto* goal : {"island", "moon", ""}) {
    EXPECT_EQ(first(*make<MoveToBehaviour>(goal, Vector3(), 1.f, false, Callback<>(), Callback<bool>())),
              Status::Failed);
    EXPECT_EQ(first(*make<MoveToFieldBehaviour>(goal, "", false)), Status::Failed);
  }
  EXPECT_EQ(first(*make<MoveToBehaviour>("town", 77, 1.f, Callback<>(), Callback<bool>())), Status::Failed);
  EXPECT_TRUE(handler->sent.empty());
  // Completes without a step if the hero is already close enough.
  EXPECT_EQ(first(*make<MoveToBehaviour>("town", Vector3(1, 0, 1), 0.f, false, Callback<>(), Callback<bool>())),
            Status::Completed);
  EXPECT_TRUE(handler->sent.empty());
}

TEST_F(TravelTest, OpensTheWindowOfADungeon) {
  auto cave = make<ResourceDungeonData>();
  cave->id = "cave";
  cave->type = BattleType::ResourceDungeon;
  fields->Add(cave);
  enter("town");
  MoveToBehaviour walk("cave", Vector3(), 1, false, {}, {});
  // The walk counts as failed although the window opens, since the hero doesn't get to the cave
  // this way.
  EXPECT_EQ(walk.update(*hero, *handler), Status::Failed);
  EXPECT_TRUE(MoveToFieldBehaviour::OpenDungeonMenu("cave"));
  EXPECT_FALSE(MoveToFieldBehaviour::OpenDungeonMenu("town"));
}

TEST_F(TravelTest, EntersTheNextField) {
  enter("town");
  controller->Behave(make<Traveller<MoveToFieldBehaviour>>(border, "lake", "", false));
  auto crossing = HeroController::getBehaviour();
  crossing->onFinished = finish();
  EXPECT_TRUE(runUntil([&] { return !border.asked.empty(); }));
  run(1);
  EXPECT_EQ(border.asked, std::vector<Text>{"road"});
  enter("road");
  run(2);
  // Entering the road is enough, though the goal was the lake.
  EXPECT_EQ(ended, "there ");

  border = {};
  auto warp = make<Warper>(border, "town", "smith", true);
  controller->Behave(warp);
  run(1);
  EXPECT_EQ(border.asked, std::vector<Text>{"town.smith"});
  border.refuse();
  EXPECT_EQ(warp->update(*hero, *handler), Status::Failed);
}

TEST_F(TravelTest, FollowsAPartyMember) {
  auto state = partyOf({9}).GetState(9);
  enter("town");
  auto follow = make<Traveller<FollowBehaviour>>(border, 9, 3.f, Callback<>(), finish());
  controller->Behave(follow);
  state->fieldId = "";
  run(2);
  EXPECT_TRUE(HeroController::getBehaviour());
  EXPECT_EQ(hero->getPos(), Vector3());
  state->fieldId = "town";
  // Unit 9 isn't in this world, so its position comes from the party. At 12 away, with a distance
  // of 3 to keep, the hero has to walk.
  state->setPosition({12, 0, 0});
  run(30);
  EXPECT_LE(distTo({12, 0, 0}), 3);
  state->setPosition({-12, 0, 0});
  run(30);
  EXPECT_LE(distTo({-12, 0, 0}), 3);
  state->fieldId = "lake";
  EXPECT_TRUE(runUntil([&] { return !border.asked.empty(); }));
  EXPECT_EQ(ended, "");
  // There is neither a party state nor a unit for 8, so this fails, while the empty field above
  // only made the hero wait.
  EXPECT_EQ(make<FollowBehaviour>(8, 3.f, Callback<>(), Callback<bool>())->update(*hero, *handler), Status::Failed);
}

}  // namespace
}  // namespace Kelvo
