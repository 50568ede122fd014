/*
 * Exercises what a character keeps about its progress: store purchases with their reset periods,
 * tickets, event records, collections and field guides. The fixture tests change the character
 * through its own methods and read the result back, often with the clock moved or a period number
 * raised in between. Two tests first fill content tables, as the expected numbers come from those
 * rows. The steps within a test build on each other, so a changed or moved step alters the numbers
 * expected further down. The time zone test uses no character and checks the reset times by
 * themselves.
 */
#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

// Gives the fixture tests their own suite name; character and clock are inherited.
class CharacterProgress : public WithCharacter {};

// Follows four purchase records, one for each reset type, over several dates. A count is valid
// only within the period of its last purchase, and None has no period, so its count just grows.
TEST_F(CharacterProgress, PurchaseCountsResetWithTheirPeriod) {
  using enum StoreRestrictResetType;
  clock.set(DateTime(2020, 1, 30, 12, 0, 0));
  auto buy = [&](StoreRestrictResetType type) {
    // The id is the formatted name of the type, so each type gets its own record, and
    // findPurchase("Month") below can find one by name.
    auto id = format("{0}", type);
    // The record that AddPurchase returns must agree with a fresh read, so a reset can't be
    // applied in one and missed in the other.
    EXPECT_EQ(character->AddPurchase(id, type, 2)->count, character->GetPurchaseCount(id, type));
  };
  auto counts = [&] {
    std::vector<int> list;
    for (auto type : {None, Day, Week, Month}) list.push_back(character->GetPurchaseCount(format("{0}", type), type));
    return list;
  };
  EXPECT_THAT(counts(), ElementsAre(0, 0, 0, 0));
  for (auto type : {None, Day, Week, Month}) buy(type);
  EXPECT_THAT(counts(), ElementsAre(2, 2, 2, 2));
  clock.set(DateTime(2020, 1, 31, 12, 0, 0));
  // The day changed, so the old 2 is dropped before the new 2 is added; without that the count
  // would be 4. Week and Month stay at 2 because neither period has ended by January 31.
  buy(Day);  // without asking for the count first, which would reset it
  EXPECT_THAT(counts(), ElementsAre(2, 2, 2, 2));
  clock.set(DateTime(2020, 2, 15, 12, 0, 0));
  EXPECT_THAT(counts(), ElementsAre(2, 0, 0, 0));
  // The stored record itself is 0 by now, not just the value that GetPurchaseCount returned.
  EXPECT_EQ(character->findPurchase("Month")->count, 0);
  buy(None);
  EXPECT_THAT(counts(), ElementsAre(4, 0, 0, 0));
  clock.set(DateTime(2030, 2, 15, 23, 59, 59));
  for (auto type : {Day, Week}) buy(type);
  EXPECT_THAT(counts(), ElementsAre(4, 2, 2, 0));
  // One second later a new day begins, which is enough to end the daily count.
  clock.set(DateTime(2030, 2, 16, 0, 0, 0));
  EXPECT_EQ(character->GetPurchaseCount("Day", Day), 0);
}

// The server is in Seoul, and the device in different time zones.
TEST(Purchases, ResetWhenTheServersDayBegins) {
  using enum StoreRestrictResetType;
  // In these zone strings the sign is the reverse of the usual one: KST-9 is nine hours ahead of
  // UTC, and PST8 is eight hours behind.
  for (auto* zone : {"KST-9", "UTC0", "PST8"}) {
    FixedClock phone(zone);
    // Reads the given time as Seoul time, nine hours ahead, and converts it to UTC: midnight on
    // February 1 becomes 15:00 on January 31.
    auto inSeoul = [](const DateTime& time) { return DateOffset(time, 9 * 60).utc().as(DateKind::Utc); };
    auto usec = [&](int month, int day) { return TimeUtil::ToUSec(toOffset(inSeoul(DateTime(2020, month, day)))); };
    // Init is repeated for each zone because phone lives for only one pass of the loop. January 4,
    // 2017 is a Wednesday, as is February 5, 2020, the weekly reset expected below.
    TimeUtil::Init(&phone, DateKind::Utc, inSeoul(DateTime(2017, 1, 4)));
    phone.set(inSeoul(DateTime(2020, 1, 31, 23, 59, 55)));
    EXPECT_EQ(StoreRules::nextResetTime(Day), usec(2, 1)) << zone;
    EXPECT_EQ(StoreRules::nextResetTime(Week), usec(2, 5)) << zone;
    EXPECT_EQ(StoreRules::nextResetTime(Month), usec(2, 1)) << zone;
    auto bought = TimeUtil::GetCurrentUSec();
    for (auto type : {Day, Week, Month}) EXPECT_FALSE(isLimitReset(type, bought)) << zone;
    // Lands exactly on midnight in Seoul, so the first moment of a period already counts as the
    // new one. The week goes on until February 5.
    phone.pass(5);
    EXPECT_TRUE(isLimitReset(Day, bought)) << zone;
    EXPECT_FALSE(isLimitReset(Week, bought)) << zone;
    EXPECT_TRUE(isLimitReset(Month, bought)) << zone;
    // At the boundary itself the next reset is a month ahead, not the current moment again.
    EXPECT_EQ(StoreRules::nextResetTime(Month), usec(3, 1)) << zone;
  }
}

// The number after the content type is a period: the free tickets are refilled when it changes,
// while paid ones are carried over.
TEST_F(CharacterProgress, TicketsAreCreatedOnFirstUse) {
  constexpr auto dungeon = ContentType::Battle_ExpDungeon, arena = ContentType::Battle_Arena;
  auto row = make<ContentsUnlockData>();
  row->id = dungeon;
  row->defaultTickets = 3;
  table<ContentsUnlockTable>()->Add(row);
  auto& info = *character;

  EXPECT_EQ(info.GetTicketRemain(dungeon, 5), 3);
  // Reading the remaining count gives the default of 3 without creating a record; UseSimpleTicket
  // below is what creates it.
  EXPECT_FALSE(info.FindTicket(dungeon));
  info.UseSimpleTicket(dungeon, 5, 2);
  EXPECT_EQ(info.GetTicketRemain(dungeon, 5), 1);
  info.AddTicketPaid(dungeon, 5, 10);
  EXPECT_EQ(info.GetTicketRemain(dungeon, 5), 11);
  // In period 5 there are 1 free and 10 paid tickets, so 11. In period 6 the 3 free ones are back,
  // so 13, and the recharge count starts again from 0.
  EXPECT_EQ(info.GetTicketRemain(dungeon, 6), 13);
  EXPECT_EQ(info.GetTicketRechargedCount(dungeon, 5), 1);
  EXPECT_EQ(info.GetTicketRechargedCount(dungeon, 6), 0);

  auto now = TimeUtil::GetCurrentUSec();
  // The balance is 3 free and 10 paid. A span of 13 uses it up exactly and is still covered, 14 is
  // too long, and using 14 yields 13.
  EXPECT_FALSE(info.IsOutOfTimedTicket(dungeon, now, now + 13));
  EXPECT_TRUE(info.IsOutOfTimedTicket(dungeon, now, now + 14));
  EXPECT_EQ(info.UseTimedTicket(dungeon, now, now + 14).second, 13);

  auto sent = make<TicketSchema>(7, dungeon, 8);
  sent->remainPaid = 20;
  info.SetTicket(sent);
  // The paid count is replaced, not added to: 3 free and 20 sent make 23.
  EXPECT_EQ(info.GetTicketRemain(dungeon, 8), 23);
  // The values are copied into the record the character already has, so pointers to that record
  // stay valid.
  EXPECT_NE(info.FindTicket(dungeon), sent);
  info.SetTicket(make<TicketSchema>(7, arena, 8));
  EXPECT_EQ(info.tickets.size(), 2);
}

// Records are matched by their second key, 3 here. The first one is stored as it is, and a later
// one only passes its values on, so the stored object and its Id of 7 remain.
TEST_F(CharacterProgress, EventUpdatesKeepTheExistingRecord) {
  auto first = make<EventDataSchema>(7, 3), later = make<EventDataSchema>(8, 3);
  later->day = 5;
  later->progress[27] = 6;
  EXPECT_FALSE(character->updateEventDataSchema(nullptr));
  EXPECT_EQ(character->updateEventDataSchema(first), first);
  EXPECT_EQ(character->updateEventDataSchema(later), first);
  EXPECT_EQ(first->day, 5);
  EXPECT_EQ(first->progress[27], 6);
  EXPECT_EQ(first->Id, 7u);
}

TEST_F(CharacterProgress, CollectionsCountImprintedMaterials) {
  CollectionData hats;
  hats.id = 4;
  for (auto [name, count] : {std::pair{"a", 3}, {"b", 5}}) {
    auto& material = asMutable(hats.materials.add(make<CollectionMaterial>()));
    material.matId = name;
    material.count = count;
  }
  character->setCollectionImprinteds(4, {1});
  // The list has one entry, so it grows to reach index 1. Amounts are added to what is there:
  // index 0 goes from 1 to 3 in the next line.
  EXPECT_THAT(character->setCollectionImprint(4, 1, 2), ElementsAre(1, 2));
  EXPECT_THAT(character->setCollectionImprint(4, 0, 2), ElementsAre(3, 2));
  EXPECT_EQ(character->getCollectionImprinted(hats, *hats.materials[1]), 2);
  character->addCollectionsCompleted(4);
  // Once the collection is completed, the material counts as fully imprinted: the required 5
  // instead of the recorded 2.
  EXPECT_EQ(character->getCollectionImprinted(hats, *hats.materials[1]), 5);
  EXPECT_EQ(character->getCollectionImprinted(hats, 2), 0);
  CollectionMaterial other;
  other.matId = "A";
  // "A" differs from "a" only in case, and gives 0 although the collection is completed.
  EXPECT_EQ(character->getCollectionImprinted(hats, other), 0);
}

// Guide 1 needs 10 wolves and 1 bear. A gain that would pass the required count is dropped whole,
// not cut down to fit.
TEST_F(CharacterProgress, FieldGuideCountsAllOrNothing) {
  put<FieldGuideTable>(
      "1,1,,Hunt,,,Wolf,10,Bear,1\n"
      "2,2,,Hunt,,,Wolf,10\n"
      "3,1,,Hunt,true,1,Fox,1\n");
  auto& info = *character;
  // Only guides of the current week take part, so guide 2, which also asks for wolves, never
  // appears in the calls.
  info.fieldGuideInfo->weeks = 1;
  std::vector<std::string> calls;
  auto record = [&](const char* what) {
    return [&calls, what](int id, FieldGuideType, int weeks, const List<int>& counts) {
      calls.push_back(format("{0} {1} {2} {3}", what, id, weeks, counts.sum()));
    };
  };
  auto hunt = [&](const char* tid, int count) {
    return info.applyFieldGuideCompletingCount(FieldGuideType::Hunt, tid, count, record("on"), record("done"));
  };
  EXPECT_FALSE(hunt("Cat", 1));
  EXPECT_TRUE(hunt("Wolf", 9));
  // 9 and 2 would exceed 10, so the count stays at 9 and no callback runs. The result is still
  // true, since it tells that the target belongs to a guide, not that a count moved.
  EXPECT_TRUE(hunt("Wolf", 2));
  EXPECT_EQ(info.getFieldGuideCompletingCount(1, 0), 9);
  EXPECT_TRUE(hunt("Bear", 1));
  // Counts finished entries: the bear is done, while the wolves are at 9 of 10.
  EXPECT_EQ(info.getFieldGuideCompletedCount(1, Data::row<FieldGuideTable>(1)->thumbnails), 1);
  EXPECT_FALSE(info.isFieldGuideCompleted(1, FieldGuideType::Hunt));
  EXPECT_TRUE(hunt("Wolf", 1));
  EXPECT_TRUE(hunt("Wolf", 1));
  // The last number is the sum over both entries: 9 and 0, 9 and 1, then 10 and 1. The final gain
  // calls "done" instead of "on", and the wolf after it calls nothing.
  EXPECT_THAT(calls, ElementsAre("on 1 1 9", "on 1 1 10", "done 1 1 11"));
  EXPECT_TRUE(info.isFieldGuideCompleted(1));
  // True although the fox of guide 3 was never hunted.
  EXPECT_TRUE(info.isFieldGuideCompleted(1, FieldGuideType::Hunt));
  EXPECT_FALSE(info.isFieldGuideCompleted(2, FieldGuideType::Hunt));  // a week without a special reward
}

}  // namespace
}  // namespace KelvoBattleLib
