#include "TovakCoreLib/base/Event.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {
namespace {

struct Listener : Object {
  std::string heard;
  bool left = false;
  void hear(int n) { heard += std::to_string(n); }
  void hearTwice(int n) { heard += std::to_string(n) + std::to_string(n); }
  bool gone() const override { return left; }
};

TEST(Event, KeepsOrderAndRemovesTheLastEqualHandler) {
  Event<int> event;
  auto a = make<Listener>();
  std::string order;
  event.add(*a, &Listener::hear);
  event.add([&](int) { order += "x" + a->heard; });
  event.add(*a, &Listener::hear);
  EXPECT_FALSE(event.remove(*a, &Listener::hearTwice));
  EXPECT_TRUE(event.remove(*a, &Listener::hear));
  event.raise(1);
  EXPECT_EQ(order, "x1");
  EXPECT_EQ(a->heard, "1");
}

TEST(Event, ARaiseWorksOnTheListAsItStoodAndOutlivesAFailure) {
  Event<int> event;
  auto late = make<Listener>();
  Callback<int> once;
  once = [&](int) {
    event.remove(once);
    event.add(*late, &Listener::hear);
    throw Error("one bad handler");
  };
  event.add(once);
  auto steady = make<Listener>();
  event.add(*steady, &Listener::hear);
  event.raise(1);
  event.raise(2);
  EXPECT_EQ(late->heard, "2");
  EXPECT_EQ(steady->heard, "12");
}

TEST(Event, HandlersGoWithTheirObjectOrToken) {
  Event<int> event;
  auto a = make<Listener>();
  event.add(*a, &Listener::hear);
  a->left = true;
  event.raise(1);
  EXPECT_EQ(a->heard, "");

  Listener local;
  {
    auto token = event.listen(local, &Listener::hear);
    event.raise(2);
    auto moved = std::move(token);
    event.raise(3);
  }
  event.raise(4);
  EXPECT_EQ(local.heard, "23");
  EXPECT_EQ(a->refCount(), 1);  // a change dropped the handler of the one that left

  Subscription longer;
  {
    Event<int> shorter;
    longer = shorter.listen(local, &Listener::hear);
    shorter.add(*a, &Listener::hear);
  }
  EXPECT_EQ(a->refCount(), 1);  // the token keeps nobody else
}

TEST(Event, ATokenThatGoesDuringARaiseTakesItsHandlerAlong) {
  struct Window : Listener {
    Subscription token;
  };
  Event<int> event;
  auto window = make<Window>();
  event.add([&](int) { window = nullptr; });
  window->token = event.listen(*window, &Window::hear);
  event.raise(1);  // the sanitizer sees a call to the closed window
  EXPECT_FALSE(window);

  int heard = 0;
  Subscription second;
  Event<> pair;
  auto first = pair.listen([&] { second.end(); });
  second = pair.listen([&] { ++heard; });
  pair.raise();
  EXPECT_EQ(heard, 0);

  Callback<> count = [&] { ++heard; };
  pair.add(count);
  pair.listen(count).end();  // ends its own handler, not the equal one
  pair.raise();
  EXPECT_EQ(heard, 1);
}

}  // namespace
}  // namespace TovakCoreLib
