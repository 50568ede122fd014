/*
 * Checks how Ref counts, converts and guards access to objects. Thing counts its living instances
 * in a static member, so a leak or a second deletion shows up as a count other than 0. The tests
 * share that counter, so each must release its objects before it ends.
 */
#include "TovakCoreLib/base/Ref.h"

#include <gtest/gtest.h>

#include <thread>

namespace TovakCoreLib {
namespace {

struct Thing : Object {
  inline static int alive = 0;
  int value = 0;
  Ref<Thing> self;
  explicit Thing(int v = 0, bool keepsItself = false) : value(v) {
    ++alive;
    if (keepsItself) self = this;
  }
  ~Thing() override { --alive; }
  Ref<Thing> me() { return this; }
};
struct Special : Thing {};
struct SaysGoodbye : Thing {
  // The count was set to `unshared` before the destructor runs, so releasing this temporary Ref
  // doesn't bring it to 0.
  ~SaysGoodbye() override { me()->value = 0; }
};

struct Declared;
struct Holder {
  Ref<Declared> member;  // a declaration of the type is sufficient
};

TEST(Ref, ObjectsCanCreateRefsToThemselves) {
  {
    auto thing = make<Thing>(7);
    auto other = thing->me();
    EXPECT_EQ(thing->refCount(), 2);
    thing = nullptr;
    EXPECT_EQ(other->value, 7);
  }
  EXPECT_EQ(Thing::alive, 0);

  auto kept = make<Thing>(1, true);  // a Ref taken in the constructor counts
  // The constructor's Ref raises the count to unshared + 1, and make() subtracts unshared - 1,
  // which gives 2.
  EXPECT_EQ(kept->refCount(), 2);
  // The object holds a Ref to itself, so without this step the count would stay at 1 and the
  // object would leak.
  kept->self = nullptr;
  kept = nullptr;
  EXPECT_EQ(Thing::alive, 0);

  make<SaysGoodbye>();  // a Ref created in the destructor doesn't destroy the object again
  EXPECT_EQ(Thing::alive, 0);

  {
    Thing local;
    auto ref = local.me();  // releasing it must not delete a local variable
  }
  EXPECT_EQ(Thing::alive, 0);
}

TEST(Ref, AccessThroughNullThrowsWithTheTypeName) {
  Ref<Thing> none;
  try {
    none->value = 1;
    FAIL();
  } catch (const Error& e) {
    EXPECT_STREQ(e.what(), "Thing is null");
    EXPECT_FALSE(e.stack().empty());
  }
  EXPECT_THROW((void)Ptr<const Thing>()->value, Error);
}

TEST(Ref, ConvertsToBaseAndDerivedTypes) {
  Ref<Thing> thing = make<Special>();
  EXPECT_TRUE(thing.as<Special>());
  EXPECT_FALSE(make<Thing>().as<Special>());
  EXPECT_TRUE(thing == thing.as<Special>());
  Holder a, b = a;
  EXPECT_FALSE(b.member);
}

TEST(Ref, CountsAcrossThreads) {
  {
    auto thing = make<Thing>();
    std::thread threads[4];
    for (auto& t : threads)
      t = std::thread([thing] {
        for (int i = 0; i < 10000; ++i) Ref<Thing> copy = thing;
      });
    for (auto& t : threads) t.join();
    // The captured Refs end with their threads, so only `thing` remains. An update lost among the
    // 40,000 copies would change this count.
    EXPECT_EQ(thing->refCount(), 1);
  }
  EXPECT_EQ(Thing::alive, 0);
}

}  // namespace
}  // namespace TovakCoreLib
