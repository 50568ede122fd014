/*
 * Checks the order in which the heap hands out elements, its repair after changes and its text
 * form.
 */
#include "KelvoBattleLib/battle/path/PriorityQueue.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

struct Tagged {
  int order = 0;
  char tag = 0;
  bool operator<(const Tagged& other) const { return order < other.order; }
};

TEST(PriorityQueue, PopsTheSmallestFirstWithoutSwappingEqualOnes) {
  PriorityQueueB<Tagged> queue;
  // Peek() on an empty heap returns a default element, whereas Pop() throws.
  EXPECT_EQ(queue.Peek().tag, 0);
  EXPECT_THROW(queue.Pop(), Error);
  EXPECT_EQ(queue.Push({3, 'a'}), 0);
  EXPECT_EQ(queue.Push({1, 'b'}), 0);
  EXPECT_EQ(queue.Push({1, 'c'}), 2);
  // 'd' starts at index 3 and rises past 'a' (3) at index 1, but not past 'b' (1).
  EXPECT_EQ(queue.Push({2, 'd'}), 1);
  std::string order;
  while (queue.Count() > 0) order += queue.Pop().tag;
  EXPECT_EQ(order, "bcda");
}

TEST(PriorityQueue, ReordersChangedElements) {
  PriorityQueueB<int> queue;
  for (int number : {1, 4, 2, 6, 5, 3}) queue.Push(number);
  // 9 sinks from the root and 2 moves up; the 0 set below rises instead, so Update() is tested
  // both ways.
  queue.set(0, 9);
  EXPECT_EQ(queue.Peek(), 2);
  queue.set(queue.Count() - 1, 0);
  EXPECT_EQ(queue.Peek(), 0);
  queue.RemoveLocation(0);
  // No element equals 100, so the count stays at 5.
  queue.RemoveLocation(100);
  EXPECT_EQ(queue.Peek(), 2);
  EXPECT_EQ(queue.Count(), 5);
}

TEST(PriorityQueue, PrintsItsHeap) {
  PriorityQueue<int> queue;
  EXPECT_EQ(toText(queue), "count = 0");
  EXPECT_TRUE(queue.IsConsistent());
  for (int number : {5, 3, 4, 1}) queue.Enqueue(number);
  // This is heap order, which happens to be sorted for these numbers.
  EXPECT_EQ(toText(queue), "1 3 4 5 count = 4");
  EXPECT_TRUE(queue.IsConsistent());
  EXPECT_EQ(queue.Dequeue(), 1);
  EXPECT_EQ(queue.Peek(), 3);
  EXPECT_TRUE(queue.IsConsistent());
}

}  // namespace
}  // namespace KelvoBattleLib
