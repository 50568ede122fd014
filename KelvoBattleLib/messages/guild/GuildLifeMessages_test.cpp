/*
 * Tests the decoding of chat lines and the building of the contribution notice. Both work on plain
 * message objects, without sending anything.
 */
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/time/TimeZone.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {
namespace {

TEST(GuildChatItem, IsATextOrAnEmotion) {
  // The near misses differ from the mark by a capital letter or the missing slash and must stay
  // texts. A message that is absent altogether must also count as a text.
  struct {
    Text msg;
    bool isEmotion;
    Text emotion;
  } cases[] = {
      {"/e:smile", true, "smile"}, {"/e:", true, ""}, {"/E:smile", false, {}}, {"e:smile", false, {}}, {{}, false, {}},
  };
  for (auto& [msg, isEmotion, emotion] : cases) {
    GuildChatItem item;
    item.msg = msg;
    EXPECT_EQ(item.isEmotion(), isEmotion) << msg.view();
    EXPECT_EQ(item.emotion(), emotion) << msg.view();
  }
}

TEST(GuildChatItem, SendTimeIsContainedInItsId) {
  // 3661 seconds make the time 01:01:01, so hour, minute and second are all nonzero and losing one
  // would show.
  DateTime spring = DateTime(2021, 4, 5).addSeconds(3661).as(DateKind::Local);
  GuildChatItem item;
  item.chatNid = Uid::genUnique(spring);
  EXPECT_EQ(item.sendTime(), TimeUtil::ToUSec(toOffset(spring)));
}

TEST(GuildMemberContributionNotify, FirstMemberCreatesTheList) {
  GuildMemberContributionNotify message;
  EXPECT_EQ(message.Count(), 0);
  // Before the first Add() the list is absent rather than empty, and Count() must cope with that.
  EXPECT_TRUE(message.list.isAbsent());
  // Five different values, so that two swapped parameters would be noticed.
  message.Add(7, 1, 2, 3, 4);
  ASSERT_EQ(message.Count(), 1);
  auto& member = *message.list[0];
  EXPECT_EQ(member.memberId, 7);
  EXPECT_EQ(member.thisWeek, 1);
  EXPECT_EQ(member.contributionOfWeek, 2);
  EXPECT_EQ(member.totalContribution, 3);
  EXPECT_EQ(member.totalSkylight, 4);
}

}  // namespace
}  // namespace KelvoBattleLib
