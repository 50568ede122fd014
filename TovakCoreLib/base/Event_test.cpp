#include "TovakCoreLib/base/Event.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {
namespace {

struct Listener : Object {
  std::string received;
  void onEvent(int n) { received += std::to_string(n); }
  void onEventTwice(int n) { received += std::to_string(n) + std::to_string(n); }
};

TEST(Event, KeepsOrderAndRemovesTheLastEqualHandler) {
  Event<int> event;
  auto a = make<Listener>();
  using Handler = Callback<int>;
  std::string order;
  event.add(Handler(*a, &Listener::onEvent));
  auto note = event.listen([&](int) { order += "x" + a->received; });
  event.add(Handler(*a, &Listener::onEvent));
  EXPECT_FALSE(event.remove(Handler(*a, &Listener::onEventTwice)));
  EXPECT_TRUE(event.remove(Handler(*a, &Listener::onEvent)));
  event.raise(1);
  EXPECT_EQ(order, "x1");
  EXPECT_EQ(a->received, "1");
}

TEST(Event, IgnoresChangesAndErrorsDuringARaise) {
  Event<int> event;
  Listener late, steady;
  Subscription lateToken;
  Callback<int> once;
  once = [&](int) {
    event.remove(once);
    lateToken = event.listen(late, &Listener::onEvent);
    throw Error("one bad handler");
  };
  event.add(once);
  auto token = event.listen(steady, &Listener::onEvent);
  event.raise(1);
  event.raise(2);
  EXPECT_EQ(late.received, "2");
  EXPECT_EQ(steady.received, "12");
}

TEST(Event, HandlerIsRemovedWithItsSubscription) {
  Event<int> event;
  Listener local;
  auto held = make<Listener>();
  {
    auto token = event.listen(local, &Listener::onEvent);
    event.raise(2);
    auto moved = std::move(token);
    event.raise(3);
  }
  event.raise(4);
  EXPECT_EQ(local.received, "23");

  auto token = event.listen([held](int) {});
  token.end();
  EXPECT_EQ(held->refCount(), 1);  // even though the token still exists

  Subscription longer;
  {
    Event<int> shorter;
    longer = shorter.listen(local, &Listener::onEvent);
    shorter.add(Callback<int>(*held, &Listener::onEvent));
  }
  EXPECT_EQ(held->refCount(), 1);  // the token doesn't keep other handlers in memory
}

TEST(Event, SubscriptionEndedDuringARaiseIsNotCalled) {
  struct Window : Listener {
    Subscription token;
  };
  Event<int> event;
  auto window = make<Window>();
  auto close = event.listen([&](int) { window = nullptr; });
  window->token = event.listen(*window, &Window::onEvent);
  event.raise(1);  // the sanitizer would report a call to the destroyed window
  EXPECT_FALSE(window);

  int received = 0;
  Subscription second;
  Event<> pair;
  auto first = pair.listen([&] { second.end(); });
  second = pair.listen([&] { ++received; });
  pair.raise();
  EXPECT_EQ(received, 0);

  Callback<> count = [&] { ++received; };
  pair.add(count);
  pair.listen(count).end();  // only ends its own handler, not the equal one
  pair.raise();
  EXPECT_EQ(received, 1);

  auto bystander = make<Listener>();
  Subscription self;
  self = pair.listen([&, bystander] {
    self.end();
    received += bystander->refCount();  // captures of a running handler are kept until it returns
  });
  pair.raise();
  EXPECT_EQ(received, 4);
  EXPECT_EQ(bystander->refCount(), 1);
}

}  // namespace
}  // namespace TovakCoreLib
