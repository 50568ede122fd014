/*
 * Tests the collector on small presets that contain groups, nested presets, a cycle and a
 * reference to a preset that isn't defined. The fixture sets groups and grades on the item rows,
 * and adds one pet.
 */
#include "KelvoBattleLib/model/RebuyRewardCollector.h"

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/units/PetTable.h"

namespace KelvoBattleLib {
namespace {

class RebuyRewards : public WithItems {
 protected:
  RebuyRewards() {
    for (auto type : {sword, ring, hat, ore}) row(type).groups = {"all"};
    for (auto type : {sword, ring, hat}) row(type).grade = GradeType::RS;
    // Ore shares the group "all" but has another grade, so it must be filtered out.
    row(ore).grade = GradeType::U;
    row(potion).groups = {"poor"};
    row(potion).grade = GradeType::S;
    put(table<ItemTable>());
    auto pets = make<PetTable>();
    auto cat = make<PetData>();
    cat->id = "cat";
    cat->grade = GradeType::RS;
    pets->Add(cat);
    put(pets);
    // "box" and "inner" contain each other, so collecting must stop at the cycle. "lost" has no
    // rows.
    put<RewardTable>(
        "box\n,ItemGroup,all,0.2\n,ItemGroup,poor,1\n,Reward,inner,0.5\n,Reward,lost,1\n"
        "inner\n,Pet,cat,0.4\n,Reward,box,1\n"
        "poor\n,ItemGroup,poor,1\n");
  }
  static Ptr<const RewardData> preset(const Text& id) { return Data::row<RewardTable>(id); }
};

TEST_F(RebuyRewards, CollectAllOfTheGradeFromNestedPresets) {
  RebuyItemCollector items(&row(ring), GradeType::RS);
  items.Collect(preset("box"));
  // Of the four rows in "all", ring is the source and ore has the wrong grade, which leaves sword
  // and hat.
  ASSERT_EQ(items.entries().size(), 2);
  EXPECT_EQ(items.entries()[1].datas[0]->id, hat);
  EXPECT_EQ(items.entries()[1].prob, 0.2f);
  for (int i = 0; i < 20; ++i) EXPECT_NE(items.Pick()->items[0]->itemType(), ring);

  RebuyPetCollector pets(nullptr, GradeType::RS);
  pets.Collect(preset("box"));
  ASSERT_EQ(pets.entries().size(), 1);
  // The chance of "inner" within "box" times that of the cat within "inner": 0.5 * 0.4 = 0.2.
  EXPECT_EQ(pets.entries()[0].prob, 0.5f * 0.4f);
  EXPECT_TRUE(pets.Pick()->pets[0]->IsRebought());

  // The only pet of the grade is now the source itself, so nothing is left to pick.
  RebuyPetCollector others(Data::GetPetData("cat"), GradeType::RS);
  others.Collect(preset("box"));
  EXPECT_FALSE(others.Pick());

  EXPECT_TRUE(RebuyItemCollector::IsIncluded(preset("box")));
  EXPECT_FALSE(RebuyItemCollector::IsIncluded(preset("poor")));
  EXPECT_FALSE(RebuyItemCollector::IsIncluded(preset("lost")));
  // "box" has RS items and an RS pet, but a vehicle collector must ignore both.
  EXPECT_FALSE(RebuyVehicleCollector::IsIncluded(preset("box")));
}

}  // namespace
}  // namespace KelvoBattleLib
