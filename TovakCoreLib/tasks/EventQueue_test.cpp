/*
 * Checks order, lateness and clock conversion; each callback appends its name and its delay to one
 * string, which shows both.
 */
#include "TovakCoreLib/tasks/EventQueue.h"

#include <gtest/gtest.h>

#include <string>

namespace TovakCoreLib {
namespace {

struct EventQueueTest : testing::Test {
  EventQueue queue;
  std::string ran;
  void add(int64_t time, std::string name) {
    queue.add(time, [=, this](int64_t late) { ran += name + std::to_string(late) + " "; });
  }
};

TEST_F(EventQueueTest, RunsDueCallbacksInOrderAndPassesTheDelay) {
  add(300, "c");
  add(100, "a");
  add(200, "b");
  add(200, "B");
  queue.update(250);
  EXPECT_EQ(ran, "a150 b50 B50 ");
  queue.update(300);
  queue.update(900);
  EXPECT_EQ(ran, "a150 b50 B50 c0 ");
}

TEST_F(EventQueueTest, CallbacksMayAddEvents) {
  queue.add(100, [this](int64_t) {
    // Already past when it is added, this still runs in the same update, before the one for 200,
    // and is 200 - 50 = 150 late.
    add(50, "past");
    add(400, "later");
  });
  add(200, "next");
  queue.update(200);
  EXPECT_EQ(ran, "past150 next0 ");
  queue.update(400);
  EXPECT_EQ(ran, "past150 next0 later0 ");
}

TEST_F(EventQueueTest, ConvertsTheFrameClock) {
  EXPECT_EQ(EventQueue::toMSec(1.5f), 1500);
  // -1.5 ms is cut off towards zero, not rounded down to -2.
  EXPECT_EQ(EventQueue::toMSec(-0.0015f), -1);
  EXPECT_EQ(EventQueue::toSec(2500), 2.5f);
}

}  // namespace
}  // namespace TovakCoreLib
