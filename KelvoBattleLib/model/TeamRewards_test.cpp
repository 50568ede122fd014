/*
 * Tests checking and granting rewards on a character prepared by WithCharacter. The first test
 * lets a single reward grow step by step and asks for the verdict after each step, and the second
 * looks at slots for craft materials. The others apply rewards and then read the character, its
 * inventories and the reward itself, since granting changes all of them.
 */
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace KelvoBattleLib {
namespace {

using Result = ApplyRewardResult;

// The test framework creates a new fixture for each test, so every test starts with an empty
// reward.
class CharacterRewards : public WithCharacter {
 protected:
  static Ref<SystemSupport> more(SystemSupport::SupportType type, int slots) {
    auto support = make<SystemSupport>();
    support->curType = type;
    support->supportValueInt = slots;
    return support;
  }
  // With the default of 0, the stack goes straight to the inventory when granted. Any test that
  // wants it in the temporary inventory passes another value, such as 99.
  static Ref<MaterialSchema> stack(ItemType type, int num, uint32_t expires = 0) {
    auto material = make<MaterialSchema>(0, type, num);
    material->expiredTick = expires;
    return material;
  }
  Ref<RewardInfo> reward = make<RewardInfo>();
};

// Each case adds a reason for refusal that takes precedence over the previous ones.
TEST_F(CharacterRewards, AreRefusedForTheReasonWithTheHighestPriority) {
  using enum SystemSupport::SupportType;
  auto& info = *character;
  // One event, one pet and one vehicle: the last two already reach the maximum, so that a second
  // one is refused.
  info.teamEvents = {make<EventDataSchema>(7, 3)};
  info.petList = {make<PetSchema>()};
  info.vehicleList = {make<VehicleSchema>()};
  // Three swords fill the bag. The costume and the craft material below still fit, as neither
  // takes a bag slot, but the ring doesn't.
  for (uint64_t id : {1, 2, 3}) info.inventory->addItem(item(id, sword));
  // The changes add up, because all of them work on the same reward and character, so the order of
  // the cases can't be altered. For example, the first storage expansion just reaches the maximum
  // and the verdict stays VehicleFull, while the second brings the sum to 2 and exceeds it.
  const struct {
    const char* name;
    std::function<void()> change;
    // The expected verdicts without and with the temporary inventory. They differ only while the
    // bag is full and the temporary inventory still has room.
    Result result, withTemp;
  } cases[] = {
      {"empty", [] {}, Result::Success, Result::Success},
      {"points", [&] { reward->points->Add(RewardType::Gold, 5); }, Result::Success, Result::Success},
      {"a costume", [&] { reward->items = {item(9, hat)}; }, Result::Success, Result::Success},
      {"craft material", [&] { reward->materials = {stack(ore, 1)}; }, Result::Success, Result::Success},
      {"an item", [&] { reward->items.add(item(8, ring)); }, Result::InventoryFull, Result::Success},
      {"temporary inventory full", [&] { info.tempInventory->addItem(item(4, ring)); }, Result::InventoryFull,
       Result::InventoryFull},
      {"a second pet", [&] { reward->pets = {make<PetSchema>()}; }, Result::PetFull, Result::PetFull},
      {"a second vehicle", [&] { reward->vehicles = {make<VehicleSchema>()}; }, Result::VehicleFull,
       Result::VehicleFull},
      {"maximum storage size", [&] { reward->systemSupports = {more(ExpandWarehouse, 1)}; }, Result::VehicleFull,
       Result::VehicleFull},
      {"storage", [&] { reward->systemSupports.add(more(ExpandWarehouse, 1)); }, Result::MaxWarehouseSize,
       Result::MaxWarehouseSize},
      {"bag", [&] { reward->systemSupports.add(more(ExpandInventory, 3)); }, Result::MaxInventorySize,
       Result::MaxInventorySize},
      {"another event", [&] { reward->contentOpen->eventSchemas = {make<EventDataSchema>(7, 4)}; },
       Result::MaxInventorySize, Result::MaxInventorySize},
      {"an event", [&] { reward->contentOpen->eventSchemas.add(make<EventDataSchema>(7, 3)); },
       Result::AlreadyHasContents, Result::AlreadyHasContents},
  };
  // A missing reward has nothing that could fail to fit.
  EXPECT_EQ(info.checkApplyReward(nullptr, false), Result::Success);
  for (auto& c : cases) {
    c.change();
    EXPECT_EQ(info.checkApplyReward(reward, false), c.result) << c.name;
    EXPECT_EQ(info.checkApplyReward(reward, true), c.withTemp) << c.name;
  }
}

TEST_F(CharacterRewards, NeedSlotsForNewCraftMaterials) {
  character->inventory->addMaterial(ore, 1);
  // Ore is already held, so 9 more join that stack and no slot is needed.
  reward->materials = {stack(ore, 9)};
  EXPECT_EQ(character->checkApplyReward(reward, false), Result::Success);
  // Turns the potion into a craft material. As it isn't held yet, it needs a craft slot of its
  // own, and the ore has taken the last one.
  row(potion).kindType = ItemKindType::Material;
  reward->materials.add(stack(potion, 1));
  EXPECT_EQ(character->checkApplyReward(reward, false), Result::InventoryFull);
  EXPECT_EQ(character->checkApplyReward(reward, true), Result::Success);
}

TEST_F(CharacterRewards, ThatExpireStayInTheTemporaryInventoryForSixHours) {
  // Taken before the reward is applied and compared exactly below, so the clock must give the same
  // value in both places.
  auto sixHours = TimeUtil::GetCurrentUSec() + 6 * 3600;
  reward->items = {item(1, sword), item(2, ring)};
  // The 99 only marks the ring as expiring. Once it is in the temporary inventory, the six hours
  // count instead.
  reward->items[1]->expiredTick = 99;
  reward->materials = {stack(ore, 2), stack(potion, 3, 99)};
  character->applyReward(reward);
  EXPECT_TRUE(character->findItem(1));
  // By default, findItem() doesn't look into the temporary inventory. The second argument includes
  // it.
  EXPECT_FALSE(character->findItem(2));
  EXPECT_EQ(character->findItem(2, true)->ExpirationTime(), sixHours);
  EXPECT_EQ(character->inventory->countMaterial(ore), 2);
  EXPECT_EQ(reward->materials[1]->ExpirationTime(), sixHours);

  // With ignoreTempInven, the stack in the temporary inventory is moved, too.
  auto more = make<RewardInfo>();
  more->materials = {stack(potion, 4, 99)};
  TeamInfo::PointLog log;
  character->applyReward(more, log, true);
  // The 3 potions that were waiting and the 4 new ones.
  EXPECT_EQ(character->inventory->countMaterial(potion), 7);
  EXPECT_FALSE(character->tempInventory->findMaterial(potion));
}

TEST_F(CharacterRewards, AreAddedToTheCharacter) {
  // Level 1 takes 100 experience and level 2 takes 200. The 150 gained below thus lead to level 2
  // with 50 left over, which is 50 / 200 = 0.25 of that level.
  put<LevelTable>("monsterV2\n,1,100\n,2,200\n,3,300\n");
  character->scrollQuest = make<ScrollQuestInfo>();
  reward->exp->gainExp = 150;
  reward->points->Add(RewardType::Gold, 5);
  reward->cashPurchased = make<CashPurchaseInfo>();
  reward->cashPurchased->crystal = 6;
  reward->pets = {make<PetSchema>(1, 7, "cat")};
  reward->vehicles = {make<VehicleSchema>(2, 7, "horse")};
  reward->questScroll = {make<QuestScrollSchema>(7, 40)};
  reward->questScroll[0]->num = 2;
  TeamInfo::PointLog log;
  EXPECT_EQ(character->applyReward(reward, log, false), reward);
  EXPECT_TRUE(reward->exp->isLevelUp);
  EXPECT_EQ(character->level(), 2);
  EXPECT_EQ(character->expRate(), 0.25f);
  // Only the gold is logged. The purchased crystals are added without an entry.
  EXPECT_EQ(log.size(), 1);
  EXPECT_EQ(character->getPoint(RewardType::Gold), 5);
  EXPECT_EQ(character->getPoint(RewardType::Crystal), 6);
  EXPECT_TRUE(character->findPet(1) && character->findVehicle(2));
  EXPECT_EQ(character->scrollQuest->GetCount(40), 2);

  // Values that a server has computed are used unchanged.
  auto computed = make<RewardInfo>();
  computed->exp->gainExp = 1;
  // The table above has no level 9, so these numbers can only come from the reward. A newExp other
  // than 0 is what prevents the computation.
  computed->exp->newExp = 900;
  computed->exp->newLevel = 9;
  character->applyReward(computed);
  EXPECT_EQ(character->level(), 9);
  EXPECT_EQ(character->team->exp, 900);
  EXPECT_FALSE(character->applyReward(nullptr));
}

}  // namespace
}  // namespace KelvoBattleLib
