/*
 * Tests the field guide with small tables written as text and a fixed clock. The fixture supplies
 * four entries in two weeks; tests that need other weeks or pools replace the table. The cases
 * cover sorting and clearing records, limits of counts, the cycle of weeks, and the exact result
 * of the random draws.
 */
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using enum FieldGuideType;
using testing::ElementsAre;

// Counts left out of the braces are 0, so {4} stands for {4, 0, 0, 0, 0}.
Ref<FieldGuideInfoSchema> record(int id, int week, std::array<int, 5> counts, bool rewarded = false) {
  auto info = make<FieldGuideInfoSchema>(1, id);
  info->week = week;
  info->counts = counts;
  info->rewarded = rewarded;
  return info;
}

class FieldGuide : public WithTables {
 protected:
  FieldGuide() {
    // Entries 1 to 3 are hunts of week 1, the third with a special reward. Entry 4 belongs to week
    // 2, which makes the cycle two weeks long.
    put<FieldGuideTable>(
        "1,1,,Hunt,,,Wolf,3,Bear,2\n"
        "2,1,,Hunt,,,Wolf,5\n"
        "3,1,,Hunt,true,2,Wolf,1\n"
        "4,2,,Acquisition,,,Gold,1\n");
    // Day 1 gives 1 / 7 % 2 + 1, that is week 1.
    clock.set(DateTime(2017, 1, 5));  // game day 1
  }

  FixedClock clock;
  FieldGuideInfo guide;
};

TEST_F(FieldGuide, SeparatesTheRecordsOfTheCurrentWeek) {
  // Record 4 is of another week, and 9 has no row in the table.
  FieldGuideInfo info({record(1, 1, {3, 2}), record(2, 1, {4}, true), record(3, 1, {1}, true), record(4, 2, {1}),
                       record(9, 1, {7}, true)});
  EXPECT_TRUE(info.infos.isEmpty());
  info.UpdateSeasonInfo({5, 0});
  EXPECT_EQ(info.infos.size(), 4);
  ASSERT_EQ(info.expiredList.size(), 1);
  EXPECT_EQ(info.expiredList[0]->subId, 4);
  EXPECT_EQ(info.completed, (Set<int>{1, 3}));
  EXPECT_TRUE(info.GetSchema(1)->completed);
  // Wolves are at 4 of 5, so entry 2 is the only one still open.
  EXPECT_EQ(info.completing, (Dict<int, List<int>>{{2, {4, 0, 0, 0, 0}}}));
  EXPECT_EQ(info.elementRewarded, (Set<int>{2, 3, 9}));
  EXPECT_EQ(info.specialRewarded, Set<int>{3});
  // Only entry 2 counts: 3 has a special reward, and 9 has no row that could tell its type.
  EXPECT_EQ(info.GetElementRewardedCount(Hunt), 1);
  // Unlike the count of rewards, this one includes entry 3 with its special reward.
  EXPECT_EQ(info.GetCompletedCount(Hunt), 2);
  EXPECT_FALSE(info.IsMatchWeek(4));

  info.UpdateDatas(empty);
  EXPECT_EQ(info.infos.size(), 4);

  // This claim exists only in the set, not in the record, so it would be lost if ClearMission()
  // merely rebuilt the sets.
  info.AddElementRewarded(1);
  auto cleared = info.ClearMission(1, 2);
  EXPECT_TRUE(info.IsElementRewarded(1));
  EXPECT_EQ(cleared->counts, (std::array<int, 5>{5}));
  EXPECT_EQ(info.GetSchema(2), cleared);
  EXPECT_TRUE(info.IsCompleted(2) && !info.IsCompleting(2));
  // Record 4 wasn't passed on when the sets were rebuilt.
  EXPECT_TRUE(info.expiredList.isEmpty());
  EXPECT_FALSE(info.ClearMission(1, 77));

  info.weeks = 2;  // the week ends while the player is signed in
  EXPECT_EQ(info.GetCompletedCount(Hunt) + info.GetElementRewardedCount(Hunt), 0);
}

TEST_F(FieldGuide, CountsWithinLimits) {
  // Setting index 1 of an entry without counts fills index 0 with 0.
  EXPECT_THAT(guide.AddCompletings(1, 1, 5, 100, 0), ElementsAre(0, 5));
  EXPECT_THAT(guide.AddCompletings(1, 1, -9, 100, 0), ElementsAre(0, 0));
  EXPECT_THAT(guide.AddCompletings(1, 0, 2'000'000'000, 100, 0), ElementsAre(100, 0));
  EXPECT_TRUE(guide.IsCompleting(1));
  // Target 0 has 100 of 3 and is done, target 1 is at 0 and hasn't been started, and target 7
  // doesn't exist.
  EXPECT_FALSE(guide.IsCompleting(1, 0) || guide.IsCompleting(1, 1) || guide.IsCompleting(1, 7));
  guide.AddCompletings(1, 1, 1, 100, 0);
  EXPECT_TRUE(guide.IsCompleting(1, 1));
  guide.AddCompleted(1);
  EXPECT_TRUE(guide.IsCompleted(1) && guide.GetCompletings(1).isAbsent());

  EXPECT_TRUE(guide.UpdateSchema(1, 1, {3, 2})->completed);
  // The record exists already, so week 9 is ignored.
  auto info = guide.UpdateSchema(1, 9, {3, 0});
  EXPECT_FALSE(info->completed);
  EXPECT_EQ(info->week, 1);
  EXPECT_EQ(guide.infos.size(), 1);
}

TEST_F(FieldGuide, RepeatsTheWeeksOfTheCurrentTable) {
  // The biggest week determines the cycle, even though weeks 2 and 3 have no entries.
  put<FieldGuideTable>("1,1\n2,4\n");
  for (auto [day, week] : {std::pair(0, 1), {6, 1}, {7, 2}, {27, 4}, {28, 1}})
    EXPECT_EQ(FieldGuideInfo::CheckWeek(day), week) << day;
  put<FieldGuideTable>("1,2\n");
  // 14 / 7 % 2 + 1 is 1.
  EXPECT_EQ(FieldGuideInfo::CheckWeek(14), 1);
  for (auto* rows : {"", "1,0\n"}) {
    put<FieldGuideTable>(rows);
    EXPECT_EQ(FieldGuideInfo::CheckWeek(14), 1) << rows;
  }
  guide.weeks = 1;
  EXPECT_TRUE(guide.CheckWeeks());
}

// Returns the indices that the 10000 draws have missed.
List<int> missing(const List<int>& pool, int count) {
  List<int> ids = empty;
  for (int i = 0; i < count; ++i)
    if (!pool.contains(i)) ids.add(i);
  return ids;
}

TEST_F(FieldGuide, DrawsTheSamePoolsAsTheServer) {
  constexpr int count = 2000;
  std::string hunts, items;
  for (int i = 0; i < count; ++i) {
    // Ids of hunts run from 1 to 2000 and those of acquisitions from 2001, so that no row replaces
    // another.
    hunts += format("{0},1,,Hunt,,,Wolf,1\n", i + 1);
    items += format("{0},1,,Acquisition,,,Gold,1\n", i + 1 + count);
  }
  // Wolves of level 15 and gold of rank 3, which needs 3 * 5, both become available at exactly
  // level 15.
  put<SpawnInfoTable>("f,Wolf,,,15\n");
  auto gold = make<ItemData>();
  gold->id = ItemType::Gold;
  gold->rank = 3;
  table<ItemTable>()->Add(gold);

  // References to the pools themselves, so they show the result of each later UpdateSeedData() on
  // this thread.
  auto& [hunt, acquisition] = FieldGuideInfo::GetFieldguideIndexList();
  put<FieldGuideTable>(hunts + items);
  FieldGuideInfo::UpdateSeedData(12, 15);
  EXPECT_TRUE(FieldGuideInfo::IsAvailableSeed());
  // With 10000 draws from 2000 entries, about 2000 / e^5, or 13, are expected to be missed. The
  // exact indices depend on the generator, the seed, and the number and order of draws, so a
  // change to any of these shows up here.
  EXPECT_THAT(missing(hunt, count), ElementsAre(31, 260, 480, 519, 525, 717, 1391));
  auto left = ElementsAre(130, 515, 680, 862, 956, 969, 1205, 1365, 1895, 1998);
  EXPECT_THAT(missing(acquisition, count), left);

  // Draws for hunts are made even if there is nothing to hunt.
  put<FieldGuideTable>(items);
  FieldGuideInfo::UpdateSeedData(12, 15);
  EXPECT_TRUE(hunt.isEmpty());
  EXPECT_THAT(missing(acquisition, count), left);

  // Pools exclude entries above the character's level, and monsters that don't spawn anywhere.
  put<FieldGuideTable>("1,1,,Hunt,,,Wolf,1\n2,1,,Hunt,,,Ghost,1\n3,1,,Hunt\n4,1,,Acquisition,,,Gold,1\n");
  FieldGuideInfo::UpdateSeedData(12, 15);
  // Only the wolf at index 0 remains: the ghost at 1 has no spawn, and the entry at 2 lists no
  // target.
  EXPECT_THAT(hunt, ElementsAre(0));
  EXPECT_THAT(acquisition, ElementsAre(0));
  FieldGuideInfo::UpdateSeedData(12, 14);
  EXPECT_TRUE(hunt.isEmpty() && acquisition.isEmpty());
}

}  // namespace
}  // namespace KelvoBattleLib
