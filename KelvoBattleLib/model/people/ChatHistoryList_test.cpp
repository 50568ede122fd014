/*
 * Adds numbered entries up to and past the limit of 200 and checks what is kept and in which order
 * it can be read.
 */
#include "KelvoBattleLib/model/people/ChatHistoryList.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

TEST(ChatHistoryList, DropsOldEntriesOneBucketAtATime) {
  // Entry 201 first cuts the 200 held to 180, so 181 remain; 181 % 20 is 1, which gives 1 + 20
  // latest ones.
  const struct {
    int added, held, latest;
  } cases[] = {{0, 0, 0},    {1, 1, 1},      {20, 20, 20},   {21, 21, 21},   {40, 40, 40},
               {45, 45, 25}, {200, 200, 40}, {201, 181, 21}, {220, 200, 40}, {221, 181, 21}};
  for (auto& c : cases) {
    ChatHistoryList<int> chats;
    for (int i = 1; i <= c.added; ++i) chats.Add(i);
    EXPECT_EQ(chats.Count(), c.held) << c.added;
    EXPECT_EQ(chats.GetAt(0), c.added);
    EXPECT_EQ(chats.GetAt02(0), c.held ? c.added - c.held + 1 : 0) << c.added;
    EXPECT_EQ(chats.GetAt(c.held - 1), chats.GetAt02(0));
    // Indexes past either end read as 0.
    EXPECT_EQ(chats.GetAt(c.held) + chats.GetAt02(c.held) + chats.GetAt(-1), 0);
    auto latest = chats.GetLatestChats();
    EXPECT_EQ(latest.size(), c.latest) << c.added;
    EXPECT_EQ(latest.get(c.latest - 1), c.added);
    chats.Clear();
    chats.Add(7);
    EXPECT_EQ(chats.Count(), 1);
    EXPECT_EQ(chats.GetAt02(0), 7);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
