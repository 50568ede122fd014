/*
 * Checks how Reward turns table presets into items, materials, pets, vehicles, points and
 * experience. The fixture fills small tables and a character; many tests then put in their own
 * RewardTable, roll its presets through Reward, and compare the text from shown() with the
 * expected contents. The fixture's generators have fixed seeds, so exact results can be expected,
 * but these also depend on the number and order of the draws. Tests that expect warnings or errors
 * collect them with LogLines around the calls.
 */
#include "KelvoBattleLib/model/Reward.h"

#include <gmock/gmock.h>

#include <set>
#include <thread>

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/items/HarvestTables.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum RewardType;

// Puts the row into a single group, so a group with one such row has only one possible result.
template <class Row>
Ref<Row> inGroup(const Text& id, const Text& group) {
  auto row = make<Row>();
  row->id = id;
  row->groups = {group};
  return row;
}

// Returns the contents of a reward by kind, such as "sword ring, 5 ore, Gold 3".
std::string shown(const Ref<RewardInfo>& reward) {
  // Keeps a missing reward apart from an empty one, which gives an empty string. Expectations
  // below rely on the difference.
  if (!reward) return "none";
  // The item type is the index, so the order must follow the type constants from sword as 1 to
  // potion as 5.
  constexpr std::string_view names[] = {"", "sword", "ring", "hat", "ore", "potion"};
  std::vector<std::string> kinds;
  // Extends the last kind or starts a new one: two swords and 5 ore become "sword sword, 5 ore".
  // Extending needs an earlier kind, which is there because the first element of each list starts
  // its own.
  auto add = [&](std::string what, bool another) {
    if (another)
      kinds.back() += " " + what;
    else
      kinds.push_back(what);
  };
  for (auto& item : reward->items) add(std::string(names[item->type]), item != reward->items.first());
  // Each stack starts its own kind, so stacks that were not merged stay visible, as in "1 ore, 1
  // ore".
  for (auto& stack : reward->materials) add(format("{0} {1}", stack->num, names[stack->subId]), false);
  for (auto& pet : reward->pets) add(pet->type.str(), pet != reward->pets.first());
  for (auto& vehicle : reward->vehicles) add(vehicle->type.str(), vehicle != reward->vehicles.first());
  for (auto& point : reward->points->vals) add(format("{0} {1}", point->type, point->point), false);
  for (auto& support : reward->systemSupports)
    add(format("{0} {1}", support->curType, support->supportValueInt), false);
  if (reward->exp->gainExp) add(format("Exp {0}", reward->exp->gainExp), false);
  return join(kinds, ", ");
}

// Holds a level 1 character and groups small enough to predict: blades has only the sword and
// metals only ore, while worn and gear need a draw between items. The potion is in no group.
class RolledRewards : public WithCharacter {
 protected:
  RolledRewards() {
    row(sword).groups = {"blades", "gear"};
    row(ring).groups = {"worn", "gear"};
    row(hat).groups = {"worn", "gear"};
    row(ore).groups = {"metals"};
    put(table<ItemTable>());
    put<ChrTable>("Crusader,true\n");
    auto pets = make<PetTable>();
    pets->Add(inGroup<PetData>("cat", "pets"));
    put(pets);
    auto vehicles = make<VehicleTable>();
    vehicles->Add(inGroup<VehicleData>("horse", "stable"));
    put(vehicles);
    // Levels 1 to 30 all have the value 100, so a share of 50% is worth 50 experience.
    std::string curve = "monsterV2\n";
    for (int level = 1; level <= 30; ++level) curve += format(",{0},100\n", level);
    put<LevelTable>(curve);
    character->team->level = 1;
  }
  static Ptr<const RewardData> preset(const Text& id) { return Data::row<RewardTable>(id); }
  // Rolls the preset with a new generator.
  std::string picked(const Text& id, int count, int seed = 5) {
    // A generator for each call makes the result independent of earlier rolls. The member random,
    // in contrast, carries its state from one call to the next within a test.
    MersenneTwister random(seed);
    auto out = make<RewardInfo>();
    Reward::Roll{character->raceType, random, *out}.pickRewardItemsFromPreset(*preset(id), count);
    return shown(out);
  }
  MersenneTwister random{5};
};

// The expected values come from an independent implementation of the generator and the rules.
TEST_F(RolledRewards, AreDeterminedByTheSeed) {
  // The numbers are the chance and the smallest and largest amount. The worn entry is for Orc and
  // does not apply to the Crusader rolled here, so the rings and hats in the results come from
  // gear.
  std::string entries =
      ",ItemGroup,blades,0.5,1,3\n"
      ",ItemGroup,metals,0.3,2,5\n"
      ",ItemGroup,worn,0.4,1,1,,,,,,,,Orc\n"
      ",ItemGroup,gear,0.6,1,2\n";
  std::string csv;
  // Gives each pick type a preset of the same name with the same entries, so results for one seed
  // differ only by the way of picking.
  for (auto& type : enumNames<RewardPickType>().entries()) csv += type.name + ",,,,,,,," + type.name + "\n" + entries;
  put<RewardTable>(csv);
  const struct {
    const char* type;
    int seed;
    const char* reward;
  } cases[] = {
      {"EachProb", 5, "sword sword sword sword hat sword sword sword, 5 ore"},
      {"EachProb", 6, "hat sword ring ring hat ring, 4 ore"},
      {"PickEach", 5, "sword ring ring sword"},
      {"PickEach", 6, "sword sword sword, 2 ore"},
      {"PickOneForAll", 6, "sword sword hat sword sword ring"},
      {"PickOneForAll", 8, "hat sword hat"},
      {"EachProbMin1", 7, "sword sword sword sword sword sword, 5 ore"},
      {"Undefined", 5, "sword sword sword sword hat sword sword sword, 5 ore"},
  };
  // Undefined is expected to roll like EachProb, which the equal results for seed 5 show.
  for (auto& [type, seed, reward] : cases) EXPECT_EQ(picked(type, 3, seed), reward) << type << " " << seed;
}

TEST_F(RolledRewards, GiveAtLeastOneEntryWithEachProbMin1) {
  // A chance of 1.1 is above 1 and wins every roll, so "sure" gives one ore for each of 3 rolls.
  // The guaranteed entry is given once, whatever the count: "one" has chance 0 and yields its 2
  // ore for a count of 3 as well as 0. PickOneForAll multiplies instead, 3 times 2 ore. A preset
  // without entries has nothing to guarantee.
  put<RewardTable>(
      "two,,,,,,,,EachProbMin1\n,ItemGroup,blades\n,ItemGroup,metals,0.0001\n"
      "alike,,,,,,,,EachProbMin1\n,ItemGroup,blades,0.0001\n,ItemGroup,metals,0.0001\n"
      "one,,,,,,,,EachProbMin1\n,ItemGroup,metals,0,2,2\n"
      "sure,,,,,,,,EachProbMin1\n,ItemGroup,metals,1.1\n"
      "all,,,,,,,,PickOneForAll\n,ItemGroup,metals,1,2,2\n"
      "nothing,,,,,,,,EachProbMin1\n");
  EXPECT_EQ(picked("two", 3), "sword");
  EXPECT_EQ(picked("one", 3), "2 ore");
  EXPECT_EQ(picked("one", 0), "2 ore");
  EXPECT_EQ(picked("sure", 3), "3 ore");
  EXPECT_EQ(picked("all", 3), "6 ore");
  EXPECT_EQ(picked("nothing", 3), "");
  // With equal tiny chances the guaranteed entry must vary with the seed. The set is sorted, so "1
  // ore" comes before "sword".
  std::set<std::string> either;
  for (int seed = 0; seed < 20; ++seed) either.insert(picked("alike", 1, seed));
  EXPECT_THAT(either, ElementsAre("1 ore", "sword"));
}

TEST_F(RolledRewards, HandleEachTypeOfEntry) {
  // The fourteen entries of "all" are added one by one below, so the expected results follow their
  // order. PetGroup and VehicleGroup give a single pet or vehicle despite the amount of 3, while
  // Pet and Vehicle respect the amount.
  put<RewardTable>(
      "all\n"
      ",Pet,cat,1,3,3\n"
      ",PetGroup,pets,1,3,3\n"
      ",VehicleGroup,stable,1,3,3\n"
      ",Vehicle,horse,1,2,2\n"
      ",ItemGroupQuest,worn,1,2,2\n"
      ",ItemGroupStore,metals\n"
      ",ItemGroup,lost\n"
      ",PetGroup,lost\n"
      ",VehicleGroup,lost\n"
      ",SystemSupport,expandinventory,1,5,5\n"
      ",SystemSupport,lost\n"
      ",Reward,lost\n"
      ",Reward,inner,1,2,2\n"
      ",Pet,cat,1,0,0\n"
      "inner,,,,7,7\n"
      ",ItemGroup,metals,1.1\n");
  auto entries = preset("all")->items;
  // These four are appended last and so account for the last four results. Exp and None add
  // nothing here.
  for (auto type : {RewardItemType::Gold, RewardItemType::Exp, RewardItemType::Item, RewardItemType::None}) {
    auto entry = make<RewardItem>();
    entries.add(entry);
    entry->type = type;
    entry->min = entry->max = 5;
    entry->itemType = ore;
  }
  LogLines lines;
  std::vector<std::string> rewards;
  // A separate output per entry keeps the results apart. The generator is shared, so a new entry
  // placed before the worn group can change which items that group gives.
  for (auto& entry : entries) {
    auto out = make<RewardInfo>();
    bool added = Reward::Roll{character->raceType, random, *out}.addItemReward(*entry);
    rewards.push_back(added ? shown(out) : "nothing");
    // The return value must be true exactly when the entry has added something.
    EXPECT_EQ(added, shown(out) != "");
  }
  // The "inner" preset is rolled twice, which gives 2 ore, but its 7 gold is added only once.
  EXPECT_THAT(rewards, ElementsAre("cat cat cat", "cat", "horse", "horse horse", "hat hat", "nothing", "nothing",
                                   "nothing", "nothing", "ExpandInventory 5", "nothing", "nothing", "2 ore, Gold 7",
                                   "nothing", "Gold 5", "nothing", "5 ore", "nothing"));
  // Only six of the nine entries without a result are logged; the pet with amount 0, Exp and None
  // stay silent.
  EXPECT_THAT(lines.take(),
              ElementsAre("W ItemGroup(metals + Crusader) is empty ", "W ItemGroup(lost + Crusader) is empty ",
                          "E PetGroup(lost) is empty ", "E VehicleGroup(lost) is empty ",
                          "E SystemSupport(lost) is Notable ", "E Reward(lost) is empty "));
}

// The outer roll still gives its ore. The nested roll of the same preset is refused with an error
// instead of recursing without end.
TEST_F(RolledRewards, StopAtPresetsThatContainThemselves) {
  put<RewardTable>("snake\n,ItemGroup,metals,1.1\n,Reward,snake,1.1\n");
  LogLines lines;
  EXPECT_EQ(picked("snake", 1), "1 ore");
  EXPECT_THAT(lines.take(), ElementsAre("E Reward(snake) contains itself"));
}

TEST_F(RolledRewards, OfMonstersDependOnTheLevelDifference) {
  // The blades entry would win every roll, but it is for Orc, so no sword may appear in the
  // rewards below.
  put<RewardTable>("wolf,,40,,100,100\n,ItemGroup,metals,0.5\n,ItemGroup,blades,1.1,1,1,,,,,,,,Orc\n");
  character->team->level = 20;
  // The team has level 20. Against level 9, chance and gold are halved and no experience is given,
  // not even the extra 5. The second bonus raises the chance and the third the gold: 0.5 * 0.5 *
  // 1.5 = 0.375, and 100 * 0.5 * 1.25 = 62.5, cut to 62.
  const struct {
    int level;
    Reward::BonusInfo bonus;
    float chance;
    const char* points;
  } cases[] = {{20, {}, 0.5f, "Gold 100, Exp 45"},
               {9, {}, 0.25f, "Gold 50"},
               {20, {0, 0.5f, 0.5f}, 0.75f, "Gold 150, Exp 45"},
               {9, {0, 0.5f, 0.25f}, 0.375f, "Gold 62"}};
  for (auto& [level, bonus, chance, points] : cases)
    for (int seed = 0; seed < 30; ++seed) {
      // The twin generator predicts the roll for the ore. This works only while createRewardInfo()
      // uses its first draw for that entry.
      MersenneTwister dice(seed), same(seed);
      bool wins = same.NextFloat() < chance;
      // The null preset in the list must be skipped without an effect on the result.
      auto reward = Reward::createRewardInfo(dice, *character, level, bonus, {preset("wolf"), nullptr}, 5);
      EXPECT_EQ(shown(reward), (wins ? "1 ore, " : "") + std::string(points)) << level << " " << seed;
    }
  // Extra experience alone is enough for a reward; with neither presets nor experience the result
  // is null.
  EXPECT_EQ(shown(Reward::createRewardInfo(random, *character, 20, {}, List<Ptr<const RewardData>>(), 5)), "Exp 5");
  EXPECT_FALSE(Reward::createRewardInfo(random, *character, 20, {}, List<Ptr<const RewardData>>()));
}

TEST_F(RolledRewards, OfQuestsStoresAndExchanges) {
  put<RewardTable>(
      "quest,,40,2,5,5\n,ItemGroup,metals,1.1\n,Exp,,,60,60\n"
      "share,,50%\n"
      "nothing\n,ItemGroup,lost,0\n");
  // No row has the id "lost", so this stands for a missing preset in the checks at the end.
  auto quest = preset("quest"), none = preset("lost");
  // Experience adds up from the preset, its Exp entry and the extra amount: 40 + 60 + 10 = 110.
  // That passes the 100 of level 1, hence the new level 2.
  auto info = Reward::createRewardInfo(random, *character, -1, {}, quest, 10);
  EXPECT_EQ(shown(info), "1 ore, Topaz 2, Gold 5, Exp 110");
  EXPECT_EQ(info->exp->newLevel, 2);
  EXPECT_EQ(shown(Reward::createRewardInfo(random, *character, -1, {}, preset("share"))), "Exp 50");
  EXPECT_EQ(shown(Reward::createRewardInfoNoTeam(random, {}, quest)), "1 ore, Topaz 2, Gold 5");
  // a draw in the store keeps only the last experience gain
  EXPECT_EQ(shown(Reward::gotchaItemInStore(random, *character, quest, 3)), "3 ore, Topaz 2, Gold 5, Exp 60");
  EXPECT_FALSE(Reward::gotchaItemInStore(random, *character, preset("nothing"), 3));
  EXPECT_EQ(shown(Reward::createRebuyReward(random, *character, quest)), "1 ore");
  EXPECT_EQ(Reward::createItems(random, quest, character->raceType).size(), 1);
  EXPECT_TRUE(Reward::createItems(random, preset("share"), character->raceType).isAbsent());
  Ref<RewardInfo> one;
  // The first call gets a null reward and creates it; the second adds to the same one.
  for (int i = 0; i < 2; ++i) Reward::createRewardItem(*character, random, *quest->items[0], one);
  EXPECT_EQ(shown(one), "2 ore");

  EXPECT_FALSE(Reward::createRewardInfo(random, *character, -1, {}, none));
  EXPECT_FALSE(Reward::createRewardInfoNoTeam(random, {}, none));
  EXPECT_FALSE(Reward::gotchaItemInStore(random, *character, none, 1));
}

TEST_F(RolledRewards, OfFishingFavourLowLevelFish) {
  auto reward = make<RewardData>();
  for (auto type : {ore, potion}) {
    auto fish = make<RewardItem>();
    reward->items.add(fish);
    fish->type = RewardItemType::Item;
    fish->itemType = type;
  }
  row(ore).level = 1;
  row(potion).level = 100;
  FishingJobData job;
  job.constVal = 0.5f;
  job.fishSelect = 0.1f;  // weights of 2.3 and 0.3
  int small = 0;
  for (int i = 0; i < 1000; ++i) small += shown(Reward::createFishRewardInfo(random, job, reward.get())) == "1 ore";
  // The expected share is 2.3 / 2.6, about 884 of 1000 draws. The margin of 40 is about four
  // standard deviations.
  EXPECT_NEAR(small, 884, 40);
  // Without fish the reward is empty, not null.
  EXPECT_EQ(shown(Reward::createFishRewardInfo(random, job, make<RewardData>().get())), "");
}

TEST_F(RolledRewards, ApplyOptionsToCreatedItems) {
  put<ItemTierProbByGotchaTable>("10,B,0,0,5\n");
  // Level and grade match the row of the tier table above, from which items without a given tier
  // draw theirs.
  row(sword).reqLvMin = 10;
  row(sword).grade = GradeType::B;
  auto now = TimeUtil::GetCurrentUSec();
  using enum ItemFlag;
  auto made = [&](Reward::NewItemOptions how) { return Reward::createRewardItem(sword, 2, how)->items; };

  auto items = made({7, 3, OptionSlotNum::Num3, 24, {Gotcha, Locked}});
  ASSERT_EQ(items.size(), 2);
  EXPECT_NE(items[0]->Id, items[1]->Id);
  auto& item = *items[0];
  // Packs three values into one number: strengthen 7, tier 3 and slot grade 2 for Num3 make 732.
  EXPECT_EQ(item.strengthen * 100 + item.tier * 10 + item.optionSlotGrade, 732);
  // The period is given in hours and stored in seconds: 24 * 3600 = 86400.
  EXPECT_EQ(item.periodEndTime, now + 86400);
  // Gotcha is set without a flagProb, but Locked is not; the next check sets its flags with a
  // flagProb above 1.
  EXPECT_EQ(item.flag, int(Gotcha));
  EXPECT_EQ(made({.flags = {Locked, NoSell}, .flagProb = 1.1f})[0]->flag, int(Locked) + int(NoSell));
  // items with the Gotcha flag are always identified
  auto identified = made({.flags = {Gotcha, Unidentified}, .flagProb = 1.1f})[0];
  EXPECT_EQ(identified->flag, int(Gotcha));
  EXPECT_EQ(identified->tier, 2);

  // Disabling the row empties the single-item reward, whereas an unknown type gives null. The list
  // form still gives the disabled sword, skips the unknown type and leaves equal materials
  // unmerged.
  row(sword).disabled = true;
  EXPECT_EQ(shown(Reward::createRewardItem(sword, 1)), "");
  EXPECT_EQ(shown(Reward::createRewardInfo({sword, unknown, ore, ore})), "sword, 1 ore, 1 ore");
  EXPECT_FALSE(Reward::createRewardItem(unknown, 1));

  auto pet = Reward::createPet("cat", true)->pets[0];
  EXPECT_TRUE(pet->IsRebought() && pet->Id != 0 && pet->periodEndTime == 0u);
  EXPECT_FALSE(Reward::createVehicle("horse", false)->vehicles[0]->IsRebought());
  RewardInfo rented;
  Reward::doAddPet(rented, "cat", 2);
  EXPECT_EQ(rented.pets[0]->periodEndTime, now + 7200);
}

TEST_F(RolledRewards, OfPointsApplyBonusAndLevelDifference) {
  // Only gold gets this bonus: 101 * 1.5 = 151.5, cut to 151. Points of type None or amount 0 are
  // dropped, and of several Exp entries the last one counts.
  const Reward::BonusInfo half{.goldDropBonus = 0.5f};
  EXPECT_EQ(shown(Reward::createPointReward(*character, 1, half, {{Gold, 101}, {None, 100}, {Topaz, 0}, {Crystal, 3}})),
            "Gold 151, Crystal 3");
  EXPECT_EQ(shown(Reward::createPointReward(*character, 1, half, {{Exp, 50}, {Exp, 20}})), "Exp 20");
  // Eleven levels above the source, the character gets no experience, but the party reward ignores
  // the difference.
  character->team->level = 12;
  EXPECT_EQ(shown(Reward::createPointReward(*character, 1, half, {{Exp, 50}})), "");
  EXPECT_EQ(shown(Reward::createPartyPointReward(*character, 1, {{Exp, 50}, {Gold, 100}})), "Gold 100, Exp 50");
  LogLines lines;
  // This overload refuses Exp with an error and still gives the rest.
  EXPECT_EQ(shown(Reward::createRewardInfo({{Exp, 5}, {Gold, 5}}, {{ore, 3}, {ring, 2}})), "ring ring, 3 ore, Gold 5");
  EXPECT_THAT(lines.take(), ElementsAre("E Exp reward should be used by AddExpReward()"));
}

TEST(RandomRewards, DifferOnThreadsThatStartTogether) {
  std::set<uint32_t> draws;
  // Each thread is joined before the next one starts, so the set needs no lock. Two generators in
  // the same state would repeat a draw and leave fewer than nine values.
  for (int i = 0; i < 3; ++i)
    std::thread([&] {
      for (auto* random : {&MersenneTwister::instance(), &RandomSelector::random(), &Reward::randomStatic()})
        draws.insert(random->genrand_int32());
    }).join();
  EXPECT_EQ(draws.size(), 9u);
}

}  // namespace
}  // namespace KelvoBattleLib
