/*
 * Covers the three things that other code relies on in a reward: point balances with one entry for
 * each type, merging, and the way through a mail. The merge test sets every part of the second
 * reward, so that a part dropped by Merge() shows up. The mail test follows the real order of
 * calls: prepare, write JSON, read JSON, create ids, merge.
 */
#include "KelvoBattleLib/model/RewardRecords.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(PointReward, HasOneEntryForEachType) {
  PointReward points;
  points.Add(RewardType::Gold, 0);
  EXPECT_TRUE(points.vals.isEmpty());
  points.Add(RewardType::Gold, 5);
  points.Add(RewardType::Topaz, 1);
  // Brings gold back to 0 without removing its entry, hence the size of 2 below.
  points.Add(RewardType::Gold, -5);
  EXPECT_EQ(points.vals.size(), 2);
  EXPECT_EQ(points.Gold(), 0);
  EXPECT_EQ(points.Get(RewardType::Crystal), 0);
  EXPECT_EQ(points.Clone()->vals[1], points.vals[1]);
}

class RewardBundle : public testing::Test {
 protected:
  // Builds a reward from an experience gain, a level and pairs of material type and amount.
  static Ref<RewardInfo> bundle(int64_t exp, int level, std::initializer_list<std::pair<int, int>> materials) {
    auto reward = make<RewardInfo>();
    reward->exp->gainExp = exp;
    reward->exp->newLevel = level;
    for (auto [type, num] : materials) reward->materials.add(make<MaterialSchema>(7, type, num));
    return reward;
  }
};

TEST_F(RewardBundle, MergesIntoAnother) {
  auto reward = bundle(50, 10, {{100, 2}, {200, 1}}), other = bundle(70, 12, {{100, 3}, {300, 4}});
  // Event 1 is on both sides and must be listed once after the merge, which leaves events 1 and 2.
  reward->contentOpen->eventSchemas = {make<EventDataSchema>(7, 1)};
  other->contentOpen->eventSchemas = {make<EventDataSchema>(7, 1), make<EventDataSchema>(7, 2)};
  // An absent list, as in a reward read from JSON, must still take in the other reward's pets.
  reward->pets = nullptr;
  other->pets = {make<PetSchema>(1, 7, "cat")};
  other->vehicles = {make<VehicleSchema>(2, 7, "horse")};
  other->questScroll = {make<QuestScrollSchema>(7, 40)};
  other->systemSupports = {make<SystemSupport>()};
  other->exp->isLevelUp = other->checkProbMaterials = true;
  other->points->Add(RewardType::Gold, 9);
  // The same recipe twice, merged into a reward whose recipe list is absent: this covers both the
  // creation of the list and the removal of repeats.
  other->craftRecipes = {ItemType(5), ItemType(5)};
  other->cashPurchased = make<CashPurchaseInfo>();
  other->cashPurchased->crystal = 3;
  // Set to show that the store id isn't carried over with the crystals.
  other->cashPurchased->storeId = "crystals";
  reward->Merge(other);
  reward->Merge(nullptr);

  EXPECT_EQ(reward->exp->gainExp, 120);
  EXPECT_EQ(reward->exp->newLevel, 12);
  EXPECT_TRUE(reward->exp->isLevelUp && reward->checkProbMaterials);
  // Type 100 grows from 2 to 5, type 200 keeps its 1, and type 300 is appended with 4.
  EXPECT_THAT(reward->materials.convertAll(&MaterialSchema::num), ElementsAre(5, 1, 4));
  EXPECT_EQ(reward->contentOpen->eventSchemas.size(), 2);
  EXPECT_EQ(reward->pets, other->pets);
  EXPECT_EQ(reward->vehicles, other->vehicles);
  EXPECT_EQ(reward->questScroll, other->questScroll);
  EXPECT_EQ(reward->systemSupports, other->systemSupports);
  EXPECT_EQ(reward->points->Gold(), 9);
  EXPECT_THAT(reward->craftRecipes, ElementsAre(ItemType(5)));
  EXPECT_EQ(reward->cashPurchased->crystal, 3);
  EXPECT_TRUE(reward->cashPurchased->storeId.isAbsent());
}

TEST_F(RewardBundle, SurvivesAMailRoundTrip) {
  auto reward = make<RewardInfo>();
  reward->points->Add(RewardType::Gold, 9);
  reward->prepareToSendMail();
  // Experience is gone because its gain was 0, and the empty lists are gone because they became
  // absent. contentOpen isn't cleared, so it appears with its empty list.
  EXPECT_EQ(
      JsonSerialize::serializeToJson(*reward, {.ignoreNull = true, .enumNumbers = true}),
      R"({"points":{"vals":[{"type":1,"point":9}]},"contentOpen":{"eventSchemas":[]},"_checkProbMaterials":false})");

  reward->items = {make<ItemSchema>(5, 7), make<ItemSchema>(6, 7)};
  reward->craftRecipes = {ItemType(5)};
  reward->prepareToSendMail();
  auto json = JsonSerialize::serializeToJson(*reward, {.enumNumbers = true});
  EXPECT_THAT(json, HasSubstr(R"("craftRecipes":[5])"));
  auto back = JsonSerialize::deserializeFromJson<RewardInfo>(json);
  ASSERT_TRUE(back);
  ASSERT_EQ(back->items.size(), 2);
  // A sum of 0 checks both item ids and an owner at once.
  EXPECT_EQ(back->items[0]->Id + back->items[1]->Id + back->items[0]->teamId, 0u);
  back->prepareToReceiveMail();
  EXPECT_NE(back->items[0]->Id, 0u);
  EXPECT_NE(back->items[0]->Id, back->items[1]->Id);
  // Merge() has to create the experience part here, since prepareToSendMail() removed it before
  // the JSON was written.
  back->Merge(bundle(1, 1, {}));  // the mail contains no experience
  EXPECT_EQ(back->exp->gainExp, 1);
  EXPECT_EQ(toText(*back), "Reward");
}

}  // namespace
}  // namespace KelvoBattleLib
