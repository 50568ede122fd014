/*
 * Checks the exact queue IDs and log-style texts that messages from several headers produce. The
 * strings are compared whole, so a changed label, separator or default value has to be changed
 * here too.
 */
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

namespace KelvoBattleLib {
namespace {

TEST(DungeonMessages, CreateTheIdsOfTheirQueues) {
  EXPECT_EQ(DungeonQueue_Enqueue::makeQueueId("cave"), "dungeon.queue.cave");
  // The guild and showdown test battles are expected to give the same ID for the same field and
  // difficulty.
  EXPECT_EQ(GuildPvP_TestBattle::makeQueueId("cave", 2), "bossdungeon.queue.cave.2");
  EXPECT_EQ(ShowDownSingle_TestBattle::makeQueueId("cave", 2), "bossdungeon.queue.cave.2");
}

TEST(DungeonMessages, AreConvertedToText) {
  // Nothing is set on this message, so 30 and the text come from the defaults in
  // ResourceDungeonDefinition.
  EXPECT_EQ(toText(ResourceDungeon_Alarm_TimeLeft()), "timeLeft=30, message=Alarm_TimeLeft");
  EXPECT_EQ(toText(ResourceDungeon_Alarm_KickOut()), "message=Alarm_KickOut");
  EXPECT_EQ(toText(ResourceDungeon_BreakItems()), "Break item ids: count=0");
  EXPECT_EQ(toText(ResourceDungeon_AcquireDenialNotify()), "Acquire denial: amount=0");
  ResourceDungeon_AcquisitionNotify gathered;
  // The two counts differ so that swapping them in the text would fail the test.
  gathered.acquisitionCurrentCount = 3;
  gathered.acquisitionMaxCount = 50;
  EXPECT_EQ(toText(gathered), "Acquisition notify: currentCount=3, MaxCount=50");
  ResourceDungeon_AcquisitionDailyReset reset;
  // Only the maximum is set, so the current count must show its default of 0.
  reset.acquisitionMaxCount = 50;
  EXPECT_EQ(toText(reset), "Acquisition daily reset: currentCount=0, MaxCount=50");
}

}  // namespace
}  // namespace KelvoBattleLib
