/*
 * Checks the lobby camera's zoom limits, easing and pinch gesture, and the smoothed rotation of a
 * dragged model. Both tests feed finger input and step frames by hand, so the expected values
 * follow from the default speeds.
 */
#include "Kelvo/world/field/LobbyCamera.h"

#include "engine/platform/Mouse.h"
#include "engine/view/Screen.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct LobbyTest : KelvoTest {};

TEST_F(LobbyTest, ZoomingMovesTheCameraNearer) {
  auto& camera = create("camera").add<LobbyCamera>();
  auto& model = create("model");
  camera.dist = {0, 1, 0};
  camera.distDown = {0, 0, 1};
  camera.targetAddMax = 3;
  camera.transition = Curve::line(0, 0, 1, 1);
  // Clamped to the minimum of 3, where the direction is distDown and the height targetAddMin.
  camera.setDist(1);
  EXPECT_EQ(camera.addPos(), Vector3(0, 0, 3));
  EXPECT_EQ(camera.targetAdd().y, 1);
  camera.setDist(99);
  EXPECT_EQ(camera.addPos(), Vector3(0, 10, 0));
  EXPECT_EQ(camera.targetAdd().y, 3);

  camera.target = model;
  // The camera starts 10 away from its goal and covers a tenth of the gap per frame.
  for (float left : {9.f, 8.1f}) {
    frame();
    EXPECT_NEAR(Vector3::Distance(camera.node().pos(), {0, 10, 0}), left, 1e-4);
  }
  input().fingerDown(0, {100, 0});
  input().fingerDown(1, {200, 0});
  // Lets the gesture see both fingers 100 pixels apart before they move.
  frame();
  for (float x : {204.f, 206.f, 206.f}) {
    input().fingerMove(1, {x, 0});
    frame();
  }
  // The fingers spread by 6 pixels in all, at 0.5 per pixel: 10 - 3 = 7.
  EXPECT_NEAR(camera.curDist, 7, 1e-4);
  EXPECT_TRUE(camera.wasZooming());
  input().releaseAll();
  // Enough frames to outlast zoomingDuration.
  for (int i = 0; i < 7; ++i) frame();
  EXPECT_FALSE(camera.wasZooming());
}

TEST_F(LobbyTest, DraggingRotatesTheModel) {
  auto& turner = create("turner").add<LobbyChrRotate>();
  auto& model = create("model");
  turner.Set(model);
  input().fingerDown(0, {0, 0});
  frame(0.02f);
  turner.startDrag();
  input().fingerMove(0, {screen.size().x / 10, 0});
  frame(0.02f);
  EXPECT_NEAR(turner.modelRotation.y, -300, 0.1);
  EXPECT_GT(model.rot().eulerAngles().y, 270);  // the rotation is smoothed
  for (int i = 0; i < 100; ++i) frame(0.02f);
  // The target of -300 degrees is the same angle as 60.
  EXPECT_NEAR(model.rot().eulerAngles().y, 60, 0.1);

  input().keyDown(leftMouseButton);
  input().fingerMove(0, {screen.size().x / 5, 0});
  frame(0.02f);
  // Another tenth of the width adds 600 degrees instead of 300.
  EXPECT_NEAR(turner.modelRotation.y, -900, 0.1) << "must rotate twice as fast with a mouse";
}

}  // namespace
}  // namespace Kelvo
