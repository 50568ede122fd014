/*
 * Checks how arrows are spaced along a path, and when they appear, turn and vanish as the hero's
 * goal changes. The fixture switches the indicator off after its first frame and then calls
 * updatePath() itself, with a grid of 100 by 100 or with null for a fight, so the tests decide
 * when the path is looked at.
 */
#include "Kelvo/battle/scene/PathIndicator.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/battle/path/WorldGrid.h"

namespace Kelvo {
namespace {

TEST(PathArrows, AreEvenlySpaced) {
  // Turns segment lengths into a path along x, with the pivot at 0. A length of 10 is split into
  // three steps of 3.33. Four segments of 1 give no arrows although they add up to 4, and 75 gives
  // no more than ARROW_EFFECT_COUNT.
  auto placesOf = [](const List<float>& steps) {
    List<Vector3> path = empty;
    float at = 0;
    for (float step : steps) path.add({at += step, 0, 0});
    return PathIndicator::CalcArrowPoints({}, path).convertAll([](auto& pos) { return std::round(pos.x * 100) / 100; });
  };
  using Places = List<float>;
  EXPECT_EQ(placesOf({10}), (Places{3.33f, 6.67f, 10}));
  EXPECT_EQ(placesOf({5}), (Places{2.5f, 5}));
  EXPECT_EQ(placesOf({3.5f}), (Places{3.5f}));
  EXPECT_EQ(placesOf({1.2f}), Places(empty));
  EXPECT_EQ(placesOf({1, 1, 1, 1}), Places(empty));
  EXPECT_EQ(placesOf({2, 2, 2}), (Places{2, 4, 6}));
  EXPECT_EQ(placesOf({75}).size(), 20);
}

struct Goal : Living, IPathData {
  std::optional<Vector3> GetNextPosition(const Vector3&) override { return place; }
  std::optional<Vector3> place;
};

struct PathIndicatorTest : KelvoTest {
  PathIndicatorTest() {
    module<AssetLoader>();
    hero = create("hero").add<Combatant>();
    indicator = PathIndicator::create(*hero);
    indicator->SetPathData(goal);
    frame();
    indicator->setEnabled(false);  // the test calls updatePath() itself
  }
  void run(float seconds, bool fighting = false) {
    // A pass counts as 0.1 s. Comparing with 0.01 instead of 0 keeps a rounding remainder from
    // adding a pass, so 0.3 gives three.
    for (; seconds > 0.01f; seconds -= 0.1f) {
      frame();
      indicator->updatePath(fighting ? nullptr : &world);
    }
  }
  Node& arrows() { return indicator->node().child(0); }
  int shown() {
    int count = 0;
    for (auto* arrow : arrows().children()) count += arrow->activeInScene();
    return count;
  }
  WorldGrid world{"field", {}, 100, 100};
  Goal goal;
  Live<Combatant> hero;
  Live<PathIndicator> indicator;
};

TEST_F(PathIndicatorTest, LeadsToTheGoal) {
  run(3);
  EXPECT_EQ(shown(), 0);
  goal.place = {0, 0, 36};
  run(1.4f);
  EXPECT_EQ(shown(), 0);
  run(0.3f);
  // The arrows appear between 1.4 and 1.7 s after the goal. A path of 36 gives 12 arrows 3 apart,
  // so arrow 3 stands at 9.
  EXPECT_EQ(shown(), 12);
  EXPECT_EQ(arrows().child(0).worldPos(), Vector3(0, 0, 0.5f));
  EXPECT_EQ(arrows().child(3).worldPos(), Vector3(0, 0, 9));
  EXPECT_NEAR(arrows().child(5).scale().x, 0.5f, 1e-5);
  EXPECT_EQ(arrows().child(11).scale(), Vector3::zero);

  goal.place = {9, 0, 0};  // the arrows turn towards a new goal
  PathIndicator::SkipRefreshUpdateTime();
  run(0.1f);
  EXPECT_EQ(shown(), 3);
  run(5);
  EXPECT_NEAR(Vector3::Angle(arrows().child(1).worldRot() * Vector3::forward, Vector3::right), 0, 1);

  // Null hides the arrows at once, and the delay before they return starts anew.
  run(0.1f, true);
  EXPECT_EQ(shown(), 0);
  run(1.4f);
  EXPECT_EQ(shown(), 0);
  run(0.3f);
  EXPECT_EQ(shown(), 3);
  goal.place = {};
  run(0.1f);
  EXPECT_EQ(shown(), 0);
}

}  // namespace
}  // namespace Kelvo
