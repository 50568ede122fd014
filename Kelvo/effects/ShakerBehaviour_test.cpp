/*
 * Checks the wave functions at single points, then shakes a node frame by frame. A shake must move
 * just the expected axes, put the node back exactly where it began and wait for its delay.
 */
#include "Kelvo/effects/ShakerBehaviour.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

TEST(Waves, RiseAndFade) {
  EXPECT_NEAR(Waves::CalcSineBiWave(0.5f, 2, 1, 0.5f), 2, 1e-5f);
  // A quarter of the single wave is its crest, 2, and three quarters of the fade are left: 2 *
  // 0.75 = 1.5.
  EXPECT_NEAR(Waves::CalcSineWave(1, 2, 1, 0.25f), 1.5f, 1e-5f);
  EXPECT_NEAR(Waves::CalcSineCurve(1, 3, 2, 2), 3, 1e-5f);
  EXPECT_NEAR(Waves::CalcSineBiCurve(1, 3, 2, 2), 1, 1e-5f);
}

struct ShakerTest : KelvoTest {
  using W = ShakerBehaviour::Wavelet;
  void run(float duration) {
    // The margin absorbs rounding in the sum of the steps: 0.3 gives three frames, not four.
    for (float t = 0; t < duration - 0.01f; t += 0.1f) frame();
  }
  Node& shaken = create("camera");
  ShakerBehaviour& shaker = shaken.add<ShakerBehaviour>();
};

TEST_F(ShakerTest, StopsWhereItBegan) {
  shaken.setPos({1, 2, 3});
  shaker.amplitude = 1;
  for (auto [shape, x, y, z] : {std::tuple(W::RANDOM_XYZ, true, true, true),
                                {W::RANDOM_XY, false, true, false},
                                {W::SINE_X, true, false, false},
                                {W::ANIMATION_Z, false, false, true}}) {
    shaker.wavelet = shape;
    shaker.Shake(0.5f);
    run(0.3f);
    auto pos = shaken.pos();
    EXPECT_EQ(pos.x != 1, x) << int(shape);
    EXPECT_EQ(pos.y != 2, y) << int(shape);
    EXPECT_EQ(pos.z != 3, z) << int(shape);
    // Makes 0.7 seconds in all, past the 0.5 of the shake.
    run(0.4f);
    EXPECT_FALSE(shaker.IsShaking());
    EXPECT_EQ(shaken.pos(), Vector3(1, 2, 3));
  }
}

TEST_F(ShakerTest, StartsAfterItsDelay) {
  shaker.startDelay = 0.3f;
  shaker.Shake(true);
  run(0.2f);
  EXPECT_FALSE(shaker.IsShaking());
  run(0.3f);
  EXPECT_TRUE(shaker.IsShaking());
  shaker.setEnabled(false);
  EXPECT_FALSE(shaker.IsShaking());
}

}  // namespace
}  // namespace Kelvo
