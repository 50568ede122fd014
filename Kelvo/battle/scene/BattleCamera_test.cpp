/*
 * Checks the battle camera from the outside: tests set a target, feed touches, effects or options,
 * advance frames and compare the camera's position, zoom or render target. The fixture loads the
 * real camera resource and makes it the global instance that the static functions use. A frame
 * lasts 0.1 seconds unless a test passes its own length, so counts of frames stand for times. The
 * last test covers LowFrameRate alone, with a clock of its own.
 */
#include "Kelvo/battle/scene/BattleCamera.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "engine/view/ImageEffect.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/looks/CameraBlendingTransition.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/battle/BattleChecks.h"

namespace Kelvo {
namespace {

// A fighter whose position and uid a test can set directly. The uid matters because the zoom is
// stored per hero.
struct Hero : Combatant {
  Vector3 at;
  uint64_t uid = 7;
  Vector3 getPos() const override { return at; }
  uint64_t getUid() const override { return uid; }
};

struct BattleCameraTest : KelvoTest {
  BattleCameraTest()
      : camera(*ResourceLoadHelper::LoadByPath("misc/BattleCamera", true, nullptr)->get<BattleCamera>()),
        hero(create("hero").add<Hero>()) {
    BattleCamera::instance = camera;
    // With an angle of 0 the camera stands on the positive x side of its target, which keeps the
    // expected positions simple.
    camera.defaultViewConfig.angle = 0;
    StayOnGround::groundHeight = 0;
    camera.startUpdate(true);
    camera.setMainTarget(hero);
  }
  // The instance is global, so a proxy set during one test would otherwise still be there in the
  // next.
  ~BattleCameraTest() override { WorldProxy::instance = nullptr; }
  Vector3 eye() { return camera.node().worldPos(); }
  Vector3 ahead() { return camera.node().worldRot() * Vector3::forward; }

  // Moves two fingers from 500 to 380 pixels apart within half a second.
  void pinch(int framesPerSecond) {
    input().fingerDown(0, {100, 300});
    input().fingerDown(1, {600, 300});
    frame(1.f / float(framesPerSecond));
    for (int i = 1, steps = framesPerSecond / 2; i <= steps; ++i) {
      input().fingerMove(1, {600 - 120 * float(i) / float(steps), 300});
      frame(1.f / float(framesPerSecond));
    }
    lift();
  }
  void lift() {
    input().releaseAll();
    frame();
    frame();
  }

  BattleCamera& camera;
  Hero& hero;
};

// The eye lies between the zoomed and the far values of the view config, measured from the ground
// at 2 and not from the hero's height of 9. At zoom 1, x is 10 + 35 and y is 2 + 30.57. At zoom 0,
// x is 10 + 10 and y is 2 + 2.66 + 0.4, where 0.4 comes from the vehicle offset, which fades out
// towards zoom 1. At zoom 0.5, y is 2 + 16.615 + 0.2 = 18.815.
TEST_F(BattleCameraTest, IsPlacedByItsViewConfig) {
  StayOnGround::groundHeight = 2;
  hero.at = {10, 9, 20};
  camera.vehicleLinkOffset = 2;
  struct Case {
    float zoom;
    Vector3 eye, lookAt;
  };
  for (auto& [zoom, eyePos, lookAt] : {Case{1, {45, 32.57f, 20}, {10, 3.1f, 20}},
                                       {0, {20, 5.06f, 20}, {10, 3.5f, 20}},
                                       {0.5f, {32.5f, 18.815f, 20}, {10, 3.3f, 20}}}) {
    camera.zoomRate = zoom;
    frame();
    EXPECT_EQ(eye(), eyePos) << zoom << toText(eye());
    EXPECT_NEAR(Vector3::Angle(ahead(), lookAt - eyePos), 0, 0.1) << zoom;
    EXPECT_NEAR(camera.distanceFromTarget(), Vector3::Distance(eyePos, lookAt), 1e-3);
    EXPECT_NEAR(camera.tanTheta(), (eyePos.y - lookAt.y) / (eyePos.x - lookAt.x), 1e-3);
  }
  // With updates of the position off, the target stays where the hero was last followed.
  camera.setUpdatePosition(false);
  hero.at = {};
  frame();
  EXPECT_EQ(camera.targetPos(), Vector3(10, 2, 20));
}

TEST_F(BattleCameraTest, ShowsTheHeroAndTheGroundButNoTreesInFrontOfIt) {
  for (float zoom : {0.f, 0.5f, 1.f}) {
    camera.zoomRate = zoom;
    frame();
    // A point 40% of the way to the hero must lie in front of the near plane, which hides whatever
    // stands there.
    EXPECT_FALSE(camera.cam()->sees(Vector3::Lerp(eye(), hero.at, 0.4f), 1)) << zoom;
    EXPECT_TRUE(camera.cam()->sees(hero.at, 1)) << zoom;
    // The ray through the bottom centre starts on the near plane. Were it below the ground, the
    // lower part of the picture would lack the ground.
    EXPECT_GT(camera.cam()->screenRay({640, 0}).origin().y, 0) << zoom;
  }
}

// Moving the fingers 120 pixels closer adds 120 * 3 / 720 = 0.5 to the zoom, in 15 steps at 30
// frames per second or 60 steps at 120, so the result must not depend on the frame rate.
TEST_F(BattleCameraTest, PinchZoomIsStoredForEachHero) {
  for (int rate : {30, 120}) {
    camera.zoomRate = 0.25f;
    pinch(rate);
    EXPECT_NEAR(camera.zoomRate, 0.75f, 1e-3) << rate;
  }
  Hero& other = create("other").add<Hero>();
  other.uid = 8;
  camera.setMainTarget(other);
  EXPECT_NEAR(camera.zoomRate, 0.75f, 1e-3);  // no zoom is stored for this hero yet
  pinch(30);
  // 0.75 + 0.5 is limited to 1.
  EXPECT_EQ(camera.zoomRate, 1);
  camera.setMainTarget(hero);
  EXPECT_NEAR(camera.zoomRate, 0.75f, 1e-3);

  input().fingerDown(2, {900, 300});  // three fingers don't zoom
  frame();
  pinch(30);
  EXPECT_NEAR(camera.zoomRate, 0.75f, 1e-3);

  // One thumb moves the hero. The joystick receives touches on a larger area, but only those on its pad prevent
  // zooming.
  auto& canvas = create("ui").add<Canvas>();
  canvas.node().add<CanvasRaycaster>();
  auto& area = create("stick", &canvas.node()).add<Image>().rect();
  area.fill();
  auto& stick = area.node().add<Joystick>();
  stick.pad = create("pad", &area.node()).add<Rect>();
  // On a screen 1280 pixels wide, the pad covers 0 to 320 at first and holds the finger at 100, so
  // nothing zooms. From 960 to 1280 it holds neither finger, and the pinch works although the
  // larger area still receives both.
  for (float left : {0.f, 0.75f}) {
    stick.pad->setAnchors({left, 0}, {left + 0.25f, 1});
    stick.pad->setSize({320, 720});
    camera.zoomRate = 0.25f;
    frame();
    pinch(30);
    EXPECT_NEAR(camera.zoomRate, left > 0 ? 0.75f : 0.25f, 1e-3);
  }

  // A stored value that isn't a number leaves the current zoom as it is.
  ClientSaveData::HeroDependency::Set(7, "BattleCamera.ZoomRate", "far");
  camera.setMainTarget(hero);
  EXPECT_NEAR(camera.zoomRate, 0.75f, 1e-3);
}

// Dragging right by 60 pixels lowers the zoom by 60 * 3 / 720 = 0.25. The second drag starts
// without Shift and must change nothing.
TEST_F(BattleCameraTest, ZoomsByMouse) {
  camera.zoomRate = 0.5f;
  input().keyDown(Key::Shift);
  input().fingerDown(0, {500, 0});
  frame();
  input().keyUp(Key::Shift);  // Shift is only needed to start the zoom
  frame();
  input().fingerMove(0, {560, 0});
  frame();
  EXPECT_NEAR(camera.zoomRate, 0.25f, 1e-3);
  lift();
  input().fingerDown(0, {500, 0});
  frame();
  input().fingerMove(0, {300, 0});
  frame();
  EXPECT_NEAR(camera.zoomRate, 0.25f, 1e-3);
}

// Showing a winner forces the zoom to 1 and ignores pinches. After one second the camera still
// looks at the winner from a distance of 6.5; after three, it has swung by 20 degrees and looks at
// a point 1.8 ahead of the winner. On an upright screen that sideways shift is dropped.
TEST_F(BattleCameraTest, SwingsAroundTheWinner) {
  camera.zoomRate = 0;
  auto& winner = create("winner");
  winner.setPos({5, 1, 5});
  winner.setRot(Quaternion::Euler(0, 90, 0));
  camera.setVictoryTarget(winner);
  EXPECT_EQ(camera.zoomRate, 1);
  pinch(10);
  EXPECT_EQ(camera.zoomRate, 1);

  // Clearing the target first makes the swing start again from its beginning, since the pinch
  // above has already used up some of its time.
  camera.setVictoryTarget(nullptr);
  frame();
  camera.setVictoryTarget(winner);
  auto away = [&] { return eye() - camera.targetPos(); };
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(camera.targetPos(), winner.pos());
  EXPECT_EQ(away(), Vector3(0, 1, -6.5f)) << toText(away());
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_EQ(camera.targetPos(), winner.toWorld({0, 0, 1.8f}));
  EXPECT_NEAR(Vector3::Angle({away().x, 0, away().z}, Vector3::back), 20, 0.1);
  std::swap(screen.width, screen.height);
  frame();
  EXPECT_EQ(camera.targetPos(), winner.toWorld({0, -0.3f, 0})) << "the winner would be beside a narrow screen";
  EXPECT_GT(camera.cam()->screenRay({360, 0}).origin().y, winner.pos().y) << "the ground would be cut off";
  std::swap(screen.width, screen.height);
  frame();
  camera.setUpdatePosition(false);
  frame();
  EXPECT_EQ(camera.targetPos(), winner.toWorld({0, 0, 1.8f}));
}

TEST_F(BattleCameraTest, ShakesForEffectsAndForSkillsOfTheHero) {
  frame();
  auto still = eye();
  // One character per frame of 0.1 seconds: x if the camera is displaced.
  auto shaken = [&] {
    std::string story;
    for (int i = 0; i < 8; ++i) {
      frame();
      story += eye() == still ? '.' : 'x';
    }
    return story;
  };
  camera.shake({{.time = 0.15f, .intensity = 1, .duration = 0.2f}, {.time = 0.55f, .intensity = 1, .duration = 0.1f}});
  // Frames end at 0.1, 0.2 and so on. The first shake lasts from 0.15 to 0.35 and covers those at
  // 0.2 and 0.3; the second, from 0.55 to 0.65, covers the one at 0.6.
  EXPECT_EQ(shaken(), ".xx..x..");

  WithBattle units;
  auto &self = units.add("Crusader"), &other = units.add("Crusader");
  camera.init(make<WorldProxy>(WorldProxy::Setup{.myTeamId = self.Id()}));
  CameraShake blow;
  blow.intensity = 1;
  blow.duration = 0.22f;
  // A blow between two other units must not shake the camera. It does so when the player's own
  // unit strikes, or is among the targets as in the list further down.
  camera.shake(other, blow);
  camera.shake(other, &other, blow);
  EXPECT_EQ(shaken(), "........");
  camera.shake(self, blow);
  EXPECT_EQ(shaken(), "xx......");
  blow.timings = {0.25f, 0.35f};  // the second shake replaces the first
  camera.shake(other, List<Ref<Monster>>{&self}, blow);
  // The shakes last from 0.25 to 0.47 and from 0.35 to 0.57, so together they cover the frames at
  // 0.3, 0.4 and 0.5.
  EXPECT_EQ(shaken(), "..xxx...");

  module<OptionManager>().options().cameraShake.set(0);
  camera.shake(self, blow);
  EXPECT_EQ(shaken(), "........");
}

// Of the four combinations, just the one of a foreign effect marked myChrOnly leaves the camera
// still.
TEST_F(BattleCameraTest, EffectsOfOthersShakeItOnlyIfTheirDataAllowsIt) {
  frame();
  auto still = eye();
  auto data = make<EffectData>();
  data->cameraShakeOn = true;
  data->cameraShakes = {{.time = 0, .intensity = 1, .duration = 0.2f}};
  for (bool own : {true, false})
    for (bool ownOnly : {true, false}) {
      data->myChrOnly = ownOnly;
      auto spawner = make<EffectSpawner>(own, false);
      spawner->Play(hero, nullptr, 0, data);
      spawner->update();
      frame();
      EXPECT_EQ(eye() != still, own || !ownOnly) << own << ownOnly;
      // Lets the shake of 0.2 seconds run out, so that the next combination starts from the still
      // position.
      for (int i = 0; i < 4; ++i) frame();
    }
}

TEST_F(BattleCameraTest, MakesRoomForAWindow) {
  frame();
  auto before = eye();
  auto turn = camera.node().worldRot();
  // The distance times the tangent of half the angle is half the visible height. So width is half
  // the visible width too, and the expected shift of width / 4 is an eighth of the whole picture.
  float height = camera.distanceFromTarget() * std::tan(camera.cam()->fieldOfView / 2 * 3.14159f / 180);
  float width = height * screen.size().x / screen.size().y;
  camera.SetSideMode(true);
  for (int i = 0; i < 17; ++i) frame(0.01f);
  EXPECT_EQ(camera.node().worldRot(), turn);
  EXPECT_NEAR(Vector3::Distance(eye(), before), width / 4, 1e-2);
  camera.SetSideMode(false);
  for (int i = 0; i < 17; ++i) frame(0.01f);
  EXPECT_EQ(eye(), before);
}

TEST_F(BattleCameraTest, FliesToAFighterAndBack) {
  frame();
  auto before = eye();
  auto focused = [&] { return layerNames()[hero.node().layer] == "focused"; };
  camera.SetFocus(hero);
  // After one second the approach is over and the camera rests 5 units from the hero; 1.3 seconds
  // later it has flown back and the highlight is gone.
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_NEAR(eye().magnitude(), 5, 1e-3);
  EXPECT_TRUE(focused());
  EXPECT_TRUE(camera.darken->active());
  for (int i = 0; i < 13; ++i) frame();
  EXPECT_EQ(eye(), before);
  EXPECT_FALSE(focused());

  camera.SetFocus(hero);
  frame();
  camera.setVictoryTarget(nullptr);  // called for each new stage; ends the focus
  EXPECT_FALSE(focused());
  EXPECT_FALSE(camera.darken->active());
  EXPECT_FALSE(camera.focusedTarget());

  // Without lerpToInit the orbit doesn't lead back by itself. The camera returns because it
  // follows its target again once the Flight has ended.
  camera.start(camera.DoCameraRotEffect({}, {.lerpToInit = false}));
  frame();
  EXPECT_EQ(eye(), Vector3(0, 4, 10)) << toText(eye());
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_NEAR(eye().z, 0, 2);
  for (int i = 0; i < 12; ++i) frame();
  EXPECT_EQ(eye(), before);
}

TEST_F(BattleCameraTest, BlursOnlyWhileAsked) {
  for (bool on : {true, false, true}) {
    camera.showBlur(on);
    EXPECT_EQ(camera.node().get<ImageEffect>()->isActiveAndEnabled(), on);
  }
}

TEST_F(BattleCameraTest, LowersTheResolutionAtLowFrameRates) {
  settings().set("enable_render_target_2", 1);
  module<OptionManager>();
  frame();
  auto target = [] { return BattleCamera::CameraRenderTarget(); };
  ASSERT_TRUE(target());
  EXPECT_EQ(target()->width(), screen.width * 3 / 4);
  EXPECT_EQ(target()->height(), screen.height * 3 / 4);
  auto centre = BattleCamera::ScreenPointRenderTargetToRay(screen.size() * 0.5f);
  EXPECT_NEAR(Vector3::Angle(centre->direction(), ahead()), 0, 0.1);
  std::swap(screen.width, screen.height);
  frame();
  EXPECT_EQ(target()->height(), screen.height * 3 / 4);
  std::swap(screen.width, screen.height);
  // At 50 frames per second, a little over a second is enough to fill one measurement and return
  // to full resolution.
  for (int i = 0; i < 51; ++i) frame(0.02f);
  EXPECT_FALSE(target());
  // Two measurements are needed. The first still contains about 11 fast frames from before and
  // averages about (11 * 50 + 8 * 10) / 19 = 33; the second has slow frames alone and averages 10.
  for (int i = 0; i < 21; ++i) frame(0.1f);
  EXPECT_TRUE(target());
  OptionManager::options().enableRenderTarget.set(0);
  frame();
  EXPECT_FALSE(target());
}

// The transition renders the old field to a texture for a moment.
TEST_F(BattleCameraTest, DrawsToTheScreenAfterAFieldTransition) {
  // The second transition starts while the camera still draws into the texture of the first. It
  // must not restore that texture at its end.
  for (int links = 2; links > 0; --links) CameraBlendingTransition::Show({camera.cam()}, 0.5f, false);
  ASSERT_TRUE(camera.cam()->target);
  for (int i = 0; i < 10; ++i) frame(0.1f);
  EXPECT_FALSE(camera.cam()->target);
}

// Nine slow seconds aren't enough for a long period, but twelve are. The next 1700 seconds bring
// no second report, since less than half an hour has passed. After 1900 seconds at a good rate
// both kinds may appear again, and 9 seconds at 5 plus 4 at 0.5 frames per second make one slow
// period of 13.
TEST(LowFrameRate, ReportsAtMostTwiceAnHour) {
  LowFrameRate rate;
  std::string story;
  double now = 0;
  auto run = [&](float seconds, float fps) {
    for (double end = now + seconds; now < end;) {
      now += 1 / fps;
      auto found = rate.step(now, fps);
      if (found.longPeriod) story += "long ";
      if (found.critical) story += "critical ";
    }
    return std::exchange(story, "");
  };
  EXPECT_EQ(run(60, 30), "");
  EXPECT_EQ(run(9, 8), "");
  EXPECT_EQ(run(1, 30), "");
  EXPECT_EQ(run(12, 8), "long ");
  EXPECT_EQ(run(1700, 8), "");
  EXPECT_EQ(run(100, 30), "");
  EXPECT_EQ(run(4, 0.5f), "critical ");
  EXPECT_EQ(run(1900, 30), "");
  EXPECT_EQ(run(9, 5), "");
  EXPECT_EQ(run(4, 0.5f), "long critical ");
}

}  // namespace
}  // namespace Kelvo
