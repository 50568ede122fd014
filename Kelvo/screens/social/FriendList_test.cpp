/*
 * Checks the list of relations on its own, and then the short lock of the screen after a friend
 * request.
 */
#include "Kelvo/screens/social/FriendList.h"

#include "engine/ui/Image.h"
#include "engine/ui/TestFinger.h"
#include "Kelvo/ScreenTest.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"

namespace Kelvo {

TEST(FriendListTest, KeepsPlayersMetRecently) {
  auto tie = [](uint64_t id, FriendType type) {
    auto entry = make<FriendInfo>();
    entry->id = id;
    entry->type = type;
    return entry;
  };
  FriendList::set(make<FriendList>(List{tie(1, FriendType::Friend), tie(2, FriendType::Requested)}));
  int heard = 0;
  // Appends the size of each reported list as a digit: 2 at once, 2 after the replacement, 1 after
  // the removal and 0 for the new list give 2210. Remove(9) finds nobody and adds no digit.
  auto listening = FriendList::Subscribe([&](auto& list) { heard = heard * 10 + list.size(); });
  auto& list = *FriendList::instance;
  list.Add(tie(2, FriendType::Friend));
  list.Remove(9);
  EXPECT_EQ(list.Friends()[1]->id, 2u);
  // The 21st player pushes out player 1, which leaves 21 down to 2. Player 5 then only changes
  // place, so the last is still player 2, by now a friend.
  for (uint64_t id = 1; id <= 21; ++id) list.AddNearBy(id, "");
  EXPECT_EQ(list.NearBys()[0]->id, 21u);
  list.AddNearBy(5, "");
  ASSERT_EQ(list.NearBys().size(), 20);
  EXPECT_EQ(list.NearBys()[0]->id, 5u);
  EXPECT_EQ(list.NearBys().last()->type, FriendType::Friend);
  list.Remove(1);
  FriendList::set(make<FriendList>(nullptr));  // as after a reconnect
  EXPECT_EQ(heard, 2210);
  FriendList::set(nullptr);
}

struct FriendRequestTest : ScreenTest {};

TEST_F(FriendRequestTest, DoubleTapDoesNotReachTheNextPlayer) {
  auto& next = create("next", &canvas.node());
  next.add<Image>();
  frame();
  ASSERT_TRUE(nodeAt(screenPlace(next)));
  FriendList::request(8);
  EXPECT_EQ(sent<FriendListAddRequest>()->friendId, 8u);
  EXPECT_FALSE(nodeAt(screenPlace(next)));
  // Longer than the 0.5 seconds of the lock.
  frame(0.6f);
  EXPECT_TRUE(nodeAt(screenPlace(next)));
}

}  // namespace Kelvo
