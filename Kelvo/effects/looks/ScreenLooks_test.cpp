/*
 * Tests what the player sees on screen: transparent scenery, touch marks, bloom, blur in cut
 * scenes and rim colours. Each test builds its own small scene, changes one input at a time and
 * reads the result from materials, components or positions. Several steps depend on the state left
 * by earlier ones, so their order matters.
 */
#include "engine/platform/Input.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/view/Camera.h"
#include "engine/view/Light.h"
#include "engine/view/StandIn.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/looks/CameraObstacleManager.h"
#include "Kelvo/effects/looks/MoodConfig.h"
#include "Kelvo/effects/looks/ScreenEffectMgr.h"
#include "Kelvo/effects/looks/ShaderSettings.h"
#include "Kelvo/effects/Signals.h"
#include "Kelvo/ScreenTest.h"

namespace Kelvo {
namespace {

struct ScreenLooksTest : ScreenTest {};

TEST_F(ScreenLooksTest, SceneryInFrontOfTheHeroBecomesTransparent) {
  auto& pillar = create("pillar");
  auto& body = addStandIn(pillar, StandIn::Object, {1, 0, 0});
  auto& obstacle = pillar.add<CameraObstacle>();
  struct Case {
    Vector3 target, camera;
    float tan;
    bool hides;
  };
  // The pillar stands at the origin, and it hides the target if it lies between target and camera
  // on the ground.
  for (auto& [target, camera, tan, hides] : {Case{{0, 0, 5}, {0, 8, -8}, 1, true},
                                             {{0, 0, 5}, {0, 8, 4}, 1, false},    // camera and target are behind it
                                             {{4, 0, 5}, {0, 8, -8}, 1, false},   // too far to the side
                                             {{0, 50, 5}, {0, 8, -8}, 1, true},   // heights are ignored
                                             {{0, 0, 5}, {0, 16, -8}, 2, false},  // the camera looks over it
                                             {{0, 0, 0}, {0, 8, -8}, 1, false},   // the target is at its centre
                                             {{0, 0, -5}, {0, 8, 8}, 1, true}})
    EXPECT_EQ(obstacle.hides(target, camera, tan), hides) << toText(target) << toText(camera);
  // With its centre at z = -10, the pillar is beyond the camera at z = -8 and no longer between it
  // and the target.
  obstacle.offset.z = -10;  // moves the centre, too
  EXPECT_FALSE(obstacle.hides({0, 0, 5}, {0, 8, -8}, 1));
  obstacle.offset.z = 0;

  auto& obstacles = module<CameraObstacleManager>();
  auto& eye = create("eye").add<BattleCamera>();
  BattleCamera::instance = eye;
  eye.node().setPos({0, 8, -8});
  eye.setTargetPos({0, 0, 5});
  frame();
  // The pillar is in the way already, but nothing fades before the battle stage has been
  // initialized.
  EXPECT_EQ(body.ownMaterial()->get<Colour>(Material::mainColour).a, 1);
  obstacles.OnBattleStageInit(nullptr);
  frame();
  EXPECT_EQ(body.ownMaterial()->get<Colour>(Material::mainColour).a, 0.2f);
  // With the target this far away, the pillar has to become opaque again.
  eye.setTargetPos({0, 0, 50});
  frame();
  EXPECT_EQ(body.ownMaterial()->get<Colour>(Material::mainColour).a, 1);
}

TEST_F(ScreenLooksTest, ElevenTouchesShowTenMarks) {
  auto& touches = module<ScreenEffectMgr>();
  ASSERT_TRUE(touches.controlUI);
  // The marks exist before the first touch, so the empty result below shows that hidden ones are
  // not counted.
  auto marks = [&] {
    std::vector<Vector2> seen;
    for (auto& mark : findAll<ScreenEffectEle>()) seen.push_back(screenPlace(mark->node()));
    return seen;
  };
  EXPECT_TRUE(marks().empty());
  // The eleventh touch comes round to the first mark, which is still visible and ignores it. That
  // is why the front mark stays at x = 100 instead of moving to 1100.
  for (int i = 1; i <= 11; ++i) tap(Vector2{i * 100.f, 50});
  ASSERT_EQ(marks().size(), 10);
  EXPECT_NEAR(marks().front().x, 100, 0.1f);
  EXPECT_NEAR(marks().front().y, 50, 0.1f);
  for (int i = 0; i < 11; ++i) frame();
  EXPECT_TRUE(marks().empty());
  // The ignored touch still advanced the ring, so the mark at index 1 is next.
  tap(Vector2{700, 300});  // uses the second mark
  ASSERT_EQ(marks().size(), 1);
  EXPECT_EQ(marks().front().x, 700);
  EXPECT_EQ(touches.controlUI->touchEffectParent->child(1).active(), true);
}

TEST_F(ScreenLooksTest, OnlyTheHighestGraphicsQualityHasBloom) {
  auto& eye = create("eye").add<BattleCamera>();
  eye.node().add<Camera>();
  BattleCamera::instance = eye;
  auto& stage = create("stage");
  stage.add<BloomCtrlOption>();
  auto glows = [&] {
    frame();
    auto bloom = eye.node().get<Bloom>();
    return bloom && bloom->isActiveAndEnabled();
  };
  module<OptionManager>();
  // Starts and ends with 2, so that bloom must also come back after it has been switched off.
  for (int quality : {2, 1, 0, 2}) {
    OptionManager::options().grapicQuality.set(quality);
    EXPECT_EQ(glows(), quality == 2) << quality;
  }
  // The quality is still 2 here, so it is the inactive stage that turns the bloom off.
  stage.setActive(false);
  EXPECT_FALSE(glows());
}

TEST_F(ScreenLooksTest, CutSceneBlursWhatIsOutOfFocus) {
  auto& lens = create("eye").add<DepthOfFieldComponent>();
  // Computes the blur at a distance the way a depth of field shader would: a term in 1 / distance,
  // limited to 1 and scaled by the size.
  auto blurAt = [&](float distance) {
    auto blur = lens.blur();
    return blur.size * std::min(std::abs(blur.base + blur.inverse / distance), 1.f);
  };
  DepthOfFieldClip clip;
  clip.module = lens;
  clip.focus = {.distance = 6, .aperture = 4, .focalLength = 100};
  TimelineTrack track;
  clip.onBuild(track);
  // Building the track must not blur anything yet; that starts with onEnter().
  EXPECT_EQ(blurAt(100), 0);
  clip.onEnter(track);
  // The blur vanishes at the focus distance of 6 and grows towards both sides.
  EXPECT_NEAR(blurAt(6), 0, 1e-6f);
  EXPECT_GT(blurAt(3), blurAt(5));
  EXPECT_GT(blurAt(20), blurAt(8));
  float before = blurAt(20);
  // Aperture is an f-number, so going from 4 to 8 halves the opening and with it the blur.
  lens.focus.aperture = 8;
  EXPECT_NEAR(blurAt(20), before / 2, 1e-6f);
  clip.onLeave(track);
  EXPECT_EQ(blurAt(100), 0);
}

TEST_F(ScreenLooksTest, ModelsHaveTheRimColoursOfTheirField) {
  auto mood = MoodConfig::instance();
  ASSERT_TRUE(mood);
  auto& skin = create("model").add<SkinnedMeshRenderer>();
  skin.materials.add(make<Material>("Model"));
  auto& receiver = skin.node().add<RimLightReceiver>();
  // The unusual default tells a colour that was never set from one that was set to black.
  auto rim = [&] { return skin.ownMaterial()->get<Colour>("_RimColor", {9, 9, 9}); };
  EXPECT_EQ(rim(), Colour(0, 0, 0, 1));
  mood->rimColors = {{1, 0, 0}, {0, 1, 0}};
  mood->ambientLight = {0.5f, 0, 0};
  mood->applyAmbient = false;
  // Cleared so that the next check can tell whether apply() touched the ambient light although
  // applyAmbient is off.
  environment.ambient = {};
  mood->apply();
  EXPECT_EQ(environment.ambient, Colour());
  EXPECT_EQ(rim(), Colour(1, 0, 0));
  receiver.setType(1);
  EXPECT_EQ(rim(), Colour(0, 1, 0));
  // There are two colours, so type 5 is out of range and falls back to the first.
  receiver.setType(5);
  EXPECT_EQ(rim(), Colour(1, 0, 0));
  // Marks the material by hand. As the colours do not change, the next apply() leaves this mark in
  // place but still sets the ambient light.
  skin.ownMaterial()->set("_RimColor", Colour());
  mood->applyAmbient = true;
  mood->apply();  // the next field has the same colours
  EXPECT_EQ(rim(), Colour());
  EXPECT_EQ(environment.ambient, Colour(0.5f, 0, 0));
}

}  // namespace
}  // namespace Kelvo
