/*
 * Checks which elements the picking functions return and how many draws they take, because an
 * additional draw would change all later results of the same seed. drawsOf() counts by replaying
 * the sequence in std::mt19937. The functions of RandomPicks.h get a generator as an argument, but
 * RandomSelector::select() uses the thread's own, which a test has to seed through
 * RandomSelector::random().
 */
#include "TovakCoreLib/random/RandomPicks.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

namespace TovakCoreLib {
namespace {

constexpr int32_t seed = 7;
constexpr int32_t seedOfOne = 14784396;  // its first NextFloat is exactly 1

// Returns the number of draws since the generator was seeded. Takes one more draw.
int drawsOf(MersenneTwister& random) {
  // Works only for generators seeded with a single number, since Seed() can't give back a longer
  // key.
  std::mt19937 reference{uint32_t(random.Seed())};
  uint32_t next = random.genrand_int32();
  for (int draws = 0; draws < 1000; ++draws)
    if (reference() == next) return draws;
  // Matches none of the expected counts, so the test fails.
  return -1;
}

struct Drop {
  int id;
  int frequency;
  float chance;
};
const List<Drop> none = empty;
// Both columns give the shares 1/4, 0 and 3/4. The ids start at 1, so an id of 0 means that a
// default value was returned.
const List<Drop> drops = {{1, 1, 0.25f}, {2, 0, 0}, {3, 3, 0.75f}};
const List<Drop> worthless = {{1, 0, 0}, {2, 0, 0}, {3, 0, 0}};

TEST(RandomPicks, TakeAFixedNumberOfDraws) {
  auto any = [](const Drop&) { return true; };
  auto nothing = [](const Drop&) { return false; };
  // `id` is compared with whatever `pick` returns, which is a size or a number in some cases.
  // "PickN of few" takes 6 draws for 5 elements: each of its three rounds shuffles both elements,
  // even though the last keeps only one.
  struct {
    const char* what;
    std::function<int(MersenneTwister&)> pick;
    int id, draws;
  } cases[] = {
      {"Pick none", [&](auto& r) { return Pick(none, r).id; }, 0, 0},
      {"Pick", [&](auto& r) { return Pick(drops, r).id; }, 1, 1},
      {"PickByProb none", [&](auto& r) { return PickByProb(none, r, &Drop::chance).id; }, 0, 0},
      {"PickByProb worthless", [&](auto& r) { return PickByProb(worthless, r, &Drop::chance).id; }, 3, 1},
      {"PickCascade none", [&](auto& r) { return PickCascade(none, r, &Drop::chance).id; }, 0, 0},
      {"PickCascade worthless", [&](auto& r) { return PickCascade(worthless, r, &Drop::chance).id; }, 3, 3},
      {"PickIf none", [&](auto& r) { return PickIf(none, r, any).id; }, 0, 0},
      {"PickIf nothing", [&](auto& r) { return PickIf(drops, r, nothing).id; }, 0, 1},
      {"Shuffle none", [&](auto& r) { return Shuffle(none, r).size(); }, 0, 0},
      {"Shuffle one", [&](auto& r) { return Shuffle(List<int>{5}, r)[0]; }, 5, 1},
      {"PickN of few", [&](auto& r) { return PickN(List<int>{1, 2}, r, 5).size(); }, 5, 6},
      {"PickN of none", [&](auto& r) { return PickN(none, r, 5).size(); }, 0, 0},
      {"PickN negative", [&](auto& r) { return PickN(drops, r, -1).size(); }, 0, 0},
  };
  for (auto& [what, pick, id, draws] : cases) {
    MersenneTwister random(seed);
    EXPECT_EQ(pick(random), id) << what;
    // Has to come after the pick, and only once, since it takes a draw itself.
    EXPECT_EQ(drawsOf(random), draws) << what;
  }
}

TEST(RandomPicks, FollowWeightsAndChances) {
  MersenneTwister random(seed);
  RandomSelector::random().Initialize(seed);
  std::map<int, int> byProb, cascade, byFrequency, byWeight;
  for (int i = 0; i < 4000; ++i) {
    ++byProb[PickByProb(drops, random, &Drop::chance).id];
    // Counts indices, not ids, so -1 stands for no winner.
    ++cascade[RandomSelector::PickCascade(random, drops, &Drop::chance)];
    ++byFrequency[RandomSelector::select(drops, &Drop::frequency).id];
    ++byWeight[RandomSelector::select(drops, &Drop::chance).id];
  }
  for (auto& counts : {byProb, byFrequency, byWeight}) {
    // The standard deviation is about 27, so the tolerance is wide. With fixed seeds the counts
    // are the same in each run anyway.
    EXPECT_NEAR(counts.at(1), 1000, 100);
    EXPECT_NEAR(counts.at(3), 3000, 100);
  }
  EXPECT_NEAR(cascade[0], 1000, 100);
  // The last element is tested only if the first has lost: 4000 * 0.75 * 0.75 = 2250. Both lose in
  // 4000 * 0.75 * 0.25 = 750 rounds.
  EXPECT_NEAR(cascade[2], 2250, 100);
  EXPECT_NEAR(cascade[-1], 750, 100);
}

TEST(RandomPicks, ShuffleKeepsAllElements) {
  MersenneTwister random(0);
  const List<int> numbers = {0, 1, 2, 3, 4};
  // The draws pick the positions 2, 3, 4, 4 and 4, each from the part not yet shuffled.
  EXPECT_EQ(Shuffle(numbers, random), (List<int>{2, 3, 4, 0, 1}));
  // Two full rounds of 5 and 2 elements of a third, so two numbers appear three times and the
  // others twice.
  List<int> picked = PickN(numbers, random, 12);
  for (int number : numbers) {
    int times = picked.count([&](int p) { return p == number; });
    EXPECT_TRUE(times == 2 || times == 3) << times;
  }
  // starts at a random element and wraps around
  for (int i = 0; i < 20; ++i) EXPECT_EQ(PickIf(numbers, random, [](int n) { return n == 1; }), 1);
}

TEST(RandomSelector, TakesNoDrawIfAllChancesAreZero) {
  auto& random = RandomSelector::random();
  random.Initialize(seed);
  EXPECT_EQ(RandomSelector::select(List<float>{0, 0}), -1);
  EXPECT_EQ(RandomSelector::select(worthless, &Drop::frequency).id, 0);
  EXPECT_EQ(RandomSelector::select(worthless, &Drop::chance).id, 0);
  EXPECT_EQ(drawsOf(random), 0);
}

TEST(RandomSelector, DrawOfExactlyOneSelectsNothing) {
  auto& random = RandomSelector::random();
  random.Initialize(seedOfOne);
  // The draw becomes 1 * 2 = 2, and the running sum ends at 2, which isn't larger.
  EXPECT_EQ(RandomSelector::select(List<float>{1, 1}), -1);
  random.Initialize(seedOfOne);
  // Here 1 is left at first, and subtracting 0.25, 0 and 0.75 ends at exactly 0, never below.
  EXPECT_THROW(RandomSelector::select(drops, &Drop::chance), Error);
  random.Initialize(seedOfOne);
  // Even a chance of 1 loses against a draw of 1. The second element wins with the next draw.
  EXPECT_EQ(RandomSelector::PickCascade(random, List<float>{1, 1}), 1);
}

}  // namespace
}  // namespace TovakCoreLib
