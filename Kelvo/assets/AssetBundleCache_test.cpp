/*
 * Tests lookups and sweeps of the cache with a clock that moves only when told to, so that ages
 * are exact. Lookups through has() change what later sweeps remove, so the order of the calls
 * matters.
 */
#include "Kelvo/assets/AssetBundleCache.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

struct Thing : Object {
  bool destroyed = false;
  bool isDestroyed() const override { return destroyed; }
};
struct Other : Object {};

struct AssetBundleCacheTest : testing::Test {
  AssetBundleCacheTest() { cache.SetFieldId("camp"); }
  bool has(const Text& key) { return bool(cache.getCache<Thing>(key)); }
  void sweep() { cache.collectCaches(TimeUtil::SecondsToTicks(100), true); }
  FixedClock clock;
  AssetBundleCache cache;
};

TEST_F(AssetBundleCacheTest, RemovesOldEntriesAtTheSecondSweep) {
  cache.addCache("used", make<Thing>());
  cache.addCache("left", make<Thing>());
  clock.pass(100);
  sweep();  // not old yet
  clock.pass(1);
  // Both entries are now 101 old, which only marks them.
  sweep();
  // This lookup also renews the stamp, which saves "used" from the next sweep while "left" goes.
  EXPECT_TRUE(has("used"));
  sweep();
  clock.pass(101);
  EXPECT_FALSE(has("left"));
  sweep();  // still marked by an earlier sweep
  EXPECT_FALSE(has("used"));
}

TEST_F(AssetBundleCacheTest, RemovesDestroyedAssetsAndThoseOfOtherFields) {
  // No time passes here, so collectCachesAll() must remove entries by their state alone.
  for (bool all : {false, true}) {
    cache.clearCaches();
    cache.SetFieldId("camp");
    auto broken = make<Thing>();
    cache.addCache("broken", broken);
    cache.addCache("away", make<Thing>());
    cache.addCache("taken along", make<Thing>());
    broken->destroyed = true;
    EXPECT_FALSE(has("broken"));
    cache.SetFieldId("lake");
    // Looked up after the change of field, this entry now belongs to the lake, while "away" still
    // belongs to the camp.
    EXPECT_TRUE(has("taken along"));
    all ? cache.collectCachesAll(TimeUtil::SecondsToTicks(100), true) : cache.collectCaches();
    EXPECT_FALSE(has("away"));
    EXPECT_TRUE(has("taken along"));
  }
}

TEST_F(AssetBundleCacheTest, ReturnsTheNewestEntryOfAKey) {
  auto second = make<Thing>();
  cache.addCache("sword", nullptr);
  EXPECT_FALSE(has("sword"));
  cache.addCache("sword", second);
  EXPECT_EQ(cache.getCache<Thing>("sword"), second);
  EXPECT_THROW(cache.getCache<Other>("sword"), Error);
  cache.clearCaches();
  EXPECT_FALSE(has("sword"));
}

}  // namespace
}  // namespace Kelvo
