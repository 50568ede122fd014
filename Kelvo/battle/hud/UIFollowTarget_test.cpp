/*
 * Tests when followers of world positions are shown, where they are placed and how long they stay
 * listed. The first test checks screenRegionOf() alone with a table of cases. The others run whole
 * frames with a Plate on the canvas and a walker in the world, and compare the plate's viewport
 * position as text. Since place() and frame() both run the late update, the number of such calls
 * matters wherever updates are counted.
 */
#include "Kelvo/battle/hud/UIFollowTarget.h"

#include "engine/view/Screen.h"
#include "Kelvo/battle/hud/HudTest.h"

namespace Kelvo {
namespace {

TEST(ScreenRegion, DependsOnFootAndTop) {
  struct {
    Vector3 foot, top;
    ScreenRegion perspective, orthographic;
  } cases[] = {
      {{0.5f, 0.4f, 10}, {0.5f, 0.6f, 10}, ScreenRegion::On, ScreenRegion::On},
      {{-0.1f, 0.4f, 10}, {0.1f, 0.6f, 10}, ScreenRegion::Beside, ScreenRegion::Beside},  // x is the mean of both
      {{-0.1f, 0.4f, 10}, {0.2f, 0.6f, 10}, ScreenRegion::On, ScreenRegion::On},
      {{0.9f, 0.4f, 10}, {1.1f, 0.6f, 10}, ScreenRegion::Beside, ScreenRegion::Beside},
      {{0.5f, -0.3f, 10}, {0.5f, 0, 10}, ScreenRegion::Beside, ScreenRegion::Beside},
      {{0.5f, -0.3f, 10}, {0.5f, 0.1f, 10}, ScreenRegion::On, ScreenRegion::On},  // the foot may be below the edge
      {{0.5f, 0.9f, 10}, {0.5f, 1, 10}, ScreenRegion::Above, ScreenRegion::Above},
      {{1.5f, 0.9f, 10}, {1.5f, 1, 10}, ScreenRegion::Beside, ScreenRegion::Beside},
      {{0.5f, 0.4f, -3}, {0.5f, 0.6f, 3}, ScreenRegion::Behind, ScreenRegion::On},
      {{0.5f, 0.4f, -3}, {0.5f, 0.6f, 4}, ScreenRegion::On, ScreenRegion::On},
  };
  // Each case is checked with both projections. They differ only where the mean depth isn't
  // positive, as with -3 and 3.
  for (auto& [foot, top, perspective, orthographic] : cases) {
    EXPECT_EQ(screenRegionOf(foot, top, false), perspective) << top.x << " " << top.y << " " << top.z;
    EXPECT_EQ(screenRegionOf(foot, top, true), orthographic) << top.x << " " << top.y << " " << top.z;
  }
}

// Counts its updates and lets a test fail checkVisible() at will, while the real update still
// runs.
struct Plate : UIFollowTargetHandlerBase {
  int updates = 0;
  bool wanted = true;
  bool checkVisible() override { return wanted; }
  bool update(BattleCamera& gameCamera, const Camera* uiCamera) override {
    ++updates;
    return UIFollowTargetHandlerBase::update(gameCamera, uiCamera);
  }
};

struct UIFollowTargetTest : HudTest {
  // Needed because shouldShow_ starts as false, which would keep the plate hidden after any change
  // of visibility.
  UIFollowTargetTest() { plate.setShouldShow(true); }
  // Returns the viewport position of the plate, or "-" while it is inactive.
  std::string place() {
    // The frame comes first, so that the result reflects what the test has just changed.
    frame();
    if (!plate.node().active()) return "-";
    auto at = ui->uiCamera->worldToViewport(plate.node().worldPos());
    return format("{0:F2} {1:F2}", at.x, at.y);
  }
  Plate& plate = create("plate", &canvas.node()).add<Plate>();
  Node& walker = create("walker");
};

TEST_F(UIFollowTargetTest, HidesBeyondEachEdgeAndReturns) {
  // The offset of 1 raises the plate from 0.50 to 0.59. Further down, one unit to the side moves
  // it only from 0.50 to 0.55, as the screen is wider than high.
  UIFollowTarget::StartFollow(walker, Vector3(0, 1, 0), plate);
  EXPECT_EQ(place(), "0.50 0.59");
  // Beyond the left side, beyond the right side and behind the camera, which stands at z = -10.
  for (auto& away : {Vector3(-30, 0, 0), Vector3(30, 0, 0), Vector3(0, 0, -20)}) {
    walker.setPos(away);
    EXPECT_EQ(place(), "-") << away.x << " " << away.z;
    walker.setPos({1, 0, 0});
    EXPECT_EQ(place(), "0.55 0.59") << away.x << " " << away.z;
  }
  for (float height : {-9.f, 9.f}) {  // camera heights that put the walker beyond the upper and the lower edge
    eye.setPos({0, height, -10});
    EXPECT_EQ(place(), "-");
    eye.setPos({0, 0, -10});
    EXPECT_EQ(place(), "0.55 0.59");
  }
  // The walker is still on the screen here, so only checkVisible() can hide the plate.
  plate.wanted = false;
  EXPECT_EQ(place(), "-");
  plate.wanted = true;
  EXPECT_EQ(place(), "0.55 0.59");
  // Without a UI camera the plate is placed in pixels. The tolerance of 5 below allows for the
  // position being rounded to two decimals.
  auto seen = screen.size() * Vector2(0.55f, 0.59f);
  canvas.mode = CanvasMode::Overlay;  // drawn directly on the screen
  ui->uiCamera = nullptr;
  frame();
  EXPECT_LT((Vector2(plate.node().worldPos()) - seen).magnitude(), 5);
  // Restored before the next place(), which needs the UI camera to convert the position back.
  ui->uiCamera = canvas.camera;
  plate.setShouldShow(false);
  EXPECT_EQ(place(), "-");
  plate.setShouldShow(true);
  EXPECT_EQ(place(), "0.55 0.59");
}

TEST_F(UIFollowTargetTest, IsCloserToItsTargetWhenZoomedIn) {
  UIFollowTarget::StartFollow(walker, [] { return Vector3(0, 1, 0); }, plate);
  BattleCamera::instance->zoomRate = 0;
  // At zoomRate 0 only 0.8 of the offset is left, which lifts the plate by 0.07 instead of 0.09.
  EXPECT_EQ(place(), "0.50 0.57");
  walker.setPos({0, 5, 0});  // a jump doesn't raise the plate
  EXPECT_EQ(place(), "0.50 0.57");
}

TEST_F(UIFollowTargetTest, RemovesStoppedHandlersFromItsList) {
  auto updates = [&] {
    // StartFollow() updates the handler immediately, so the count is reset to cover just the one
    // frame.
    plate.updates = 0;
    frame();
    return plate.updates;
  };
  UIFollowTarget::StartFollow(Vector3(1, 0, 0), plate);
  EXPECT_EQ(place(), "0.55 0.50");
  // The plate is still being followed, so this call adds a second entry; only a stopped handler's
  // entry is reused.
  UIFollowTarget::StartFollow(Vector3(1, 0, 0), plate);
  EXPECT_EQ(updates(), 2);
  UIFollowTarget::StopFollow(plate);
  // Hidden by StopFollow() itself, before a frame has passed.
  EXPECT_FALSE(plate.node().active());
  EXPECT_EQ(updates(), 2);  // both entries are updated once more
  EXPECT_EQ(updates(), 0);
  EXPECT_FALSE(UIFollowTarget::ContainsFollowTargetHandler(plate));

  // The first round adds an entry and the later ones find it still listed. The final StartFollow()
  // reuses it too, hence a single update.
  for (int i = 0; i < 5; ++i) {  // a text that is shown and removed within one frame
    UIFollowTarget::StartFollow(Vector3(1, 0, 0), plate);
    UIFollowTarget::StopFollow(plate);
  }
  UIFollowTarget::StartFollow(walker, Vector3(), plate);
  EXPECT_EQ(updates(), 1);
  destroy(walker);
  EXPECT_EQ(place(), "0.50 0.50");  // only the offset remains
  // The frame after this meets an entry whose handler is gone and must drop it without an error.
  destroy(plate.node());
  frame();

  auto& other = create("other", &canvas.node()).add<Plate>();
  UIFollowTarget::StartFollow(Vector3(1, 0, 0), other);
  ModuleManager::OnBattleStageRelease(SceneType::Battle, nullptr);
  // Releasing the module empties its list without clearing the handlers, so the node stays active.
  EXPECT_TRUE(other.node().active());
  EXPECT_FALSE(UIFollowTarget::ContainsFollowTargetHandler(other));
}

TEST_F(UIFollowTargetTest, WaitsForTheCameras) {
  destroy(eye);
  UIFollowTarget::StartFollow(Vector3(1, 0, 0), plate);
  frame();
  // With no camera, the update stops before it reaches the handler, which nevertheless remains
  // listed.
  EXPECT_EQ(plate.updates, 0);
  auto& next = create("eye");
  next.setPos({0, 0, -10});
  next.add<Camera>();
  BattleCamera::instance = next.add<BattleCamera>();
  // This frame only stores the new camera. The plate is placed in the following one, which place()
  // runs.
  frame();  // finds the new camera
  EXPECT_EQ(place(), "0.55 0.50");
  EXPECT_EQ(UIFollowTarget::FindCameraForLayer(3).get(), next.get<Camera>().get());
}

}  // namespace
}  // namespace Kelvo
