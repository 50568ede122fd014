/*
 * Checks the starting values of event records, the limits of their bits and progress slots, and
 * the merging of a sent record into a held one. Several checks combine small fields into one
 * decimal number, so that a single comparison covers them all.
 */
#include "KelvoBattleLib/model/progress/EventRecords.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

TEST(EventDataSchema, StartsAccordingToTheEventType) {
  FixedClock clock;
  EventDataInfo event;
  event.eventId = 8;
  event.serverIdx = 2;
  for (auto [type, rewarded] : {std::pair(EventDataType::PremiumPass, -1),
                                {EventDataType::Achievement, -1},
                                {EventDataType::Attendance_7, 0}}) {
    event.eventType = type;
    EventDataSchema record(5, event);
    EXPECT_EQ(record.rewardedDay, rewarded) << nameOf(type);
    // Id 5, event 8 and server 2 form 582.
    EXPECT_EQ(record.Id * 100 + record.eventId * 10 + record.serveridx, 582u);
    EXPECT_EQ(record.day, 1);
    EXPECT_EQ(record.startTime, TimeUtil::GetCurrentUSec());
  }
}

TEST(EventDataSchema, StoresClaimedRewardsAndHighestProgress) {
  EventDataSchema record;
  record.passRewardInfoBit(5);
  // Day 69 uses the bit of day 5, since 69 & 63 is 5.
  EXPECT_TRUE(record.checkRewardInfoBit(5) && record.checkRewardInfoBit(69) && !record.checkRewardInfoBit(4));
  record.passRewardInfoBit(63);
  // Bit 63 is the sign bit of rewardInfoBit, so the value turns negative.
  EXPECT_LT(record.rewardInfoBit, 0);

  record.setProgressByPos(2, 10);
  // Neither the lower value nor the negative addition may change the 10.
  record.setProgressByPos(2, 5);
  record.addProgressByPos(2, -3);
  EXPECT_EQ(record.getProgressByPos(2), 10);
  record.addProgressByPos(2, 2'147'483'647);
  EXPECT_EQ(record.getProgressByPos(2), 2'147'483'647);
  // The slots run from 0 to 27, so both positions are ignored on writing and read as 0.
  for (int outside : {-1, 28}) {
    record.setProgressByPos(outside, 7);
    EXPECT_EQ(record.getProgressByPos(outside), 0);
  }

  record.applyByQuestInfo(QuestInfo(7, 1, 3));
  auto quest = record.BuildQuestInfo();
  EXPECT_EQ(quest->questId * 100 + quest->taskIdx * 10 + quest->cur, 713);
}

TEST(EventUserInfo, UpdatesTheExistingRecord) {
  EventUserInfo info;
  auto held = make<EventDataSchema>(5, 8);
  EXPECT_EQ(info.updateEventDataSchema(held), held);
  // Same event but another Id: the held record takes over the data, up to the last slot, and keeps
  // Id 5.
  auto sent = make<EventDataSchema>(6, 8);
  sent->progress[27] = 4;
  sent->startTime = 9;
  EXPECT_EQ(info.updateEventDataSchema(sent), held);
  EXPECT_EQ(held->Id, 5u);
  EXPECT_EQ(held->progress[27], 4);
  EXPECT_EQ(held->startTime, 9u);
  EXPECT_FALSE(info.updateEventDataSchema(nullptr));
  EXPECT_EQ(info.eventList.size(), 1);
}

}  // namespace
}  // namespace KelvoBattleLib
