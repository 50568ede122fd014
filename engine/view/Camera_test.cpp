#include "engine/view/Camera.h"

#include "engine/scene/SceneTest.h"
#include "engine/view/Screen.h"

namespace engine {
namespace {

struct CameraTest : SceneTest {
  CameraTest() {
    screen = {200, 100};
    camera.node().setPos({10, 0, 0});
    camera.node().setRot(Quaternion::Euler(0, 90, 0));  // looks along x
    camera.fieldOfView = 90;
  }
  ~CameraTest() override { screen = {}; }
  Camera& camera = create("Main Camera").add<Camera>();
};

TEST_F(CameraTest, ConvertsBetweenWorldAndScreen) {
  // At a distance of 10, the camera sees 10 units up and down, and 20 to each side. Its right is the world's back.
  EXPECT_EQ(camera.worldToViewport({20, 5, 0}), (Vector3{0.5f, 0.75f, 10}));
  EXPECT_EQ(camera.worldToScreen({20, 0, -10}), (Vector3{150, 50, 10}));
  EXPECT_LT(camera.worldToViewport({0, 0, 0}).z, 0);
  EXPECT_EQ(camera.worldToViewport({10, 3, 0}), (Vector3{0.5f, 0.5f, 0}));

  camera.viewport = {0.5f, 0, 0.5f, 1};  // the right half, a square
  EXPECT_EQ(camera.worldToScreen({20, 0, -10}), (Vector3{200, 50, 10}));
  for (bool orthographic : {true, false}) {
    camera.orthographic = orthographic;
    EXPECT_EQ(camera.screenToWorld(camera.worldToScreen({17, 2, 3})), (Vector3{17, 2, 3}));
    auto ray = camera.screenRay(camera.worldToScreen({17, 2, 3}));
    EXPECT_LT(Vector3::Cross(Vector3{17, 2, 3} - ray.origin(), ray.direction()).magnitude(), 1e-4f);
    EXPECT_NEAR(ray.origin().x, 10 + camera.nearPlane, 1e-5f);
  }

  camera.cropsFullScreen = true;  // objects stay where a full-screen image would show them
  EXPECT_EQ(camera.worldToScreen({20, 0, -10}), (Vector3{150, 50, 10}));
  EXPECT_EQ(camera.worldToViewport({20, 0, -10}), (Vector3{0.5f, 0.5f, 10}));
  EXPECT_EQ(camera.screenToWorld({150, 50, 10}), (Vector3{20, 0, -10}));
  camera.cropsFullScreen = false;

  camera.minAspect = 2;  // as wide as the whole screen, so this square shows twice the height
  EXPECT_EQ(camera.worldToViewport({20, 5, -10}), (Vector3{0.75f, 0.625f, 10}));

  Bytes pixels;
  pixels.resize(4 * 50 * 100);
  camera.target = make<Texture>(50, 100, pixels);
  EXPECT_EQ(camera.aspect(), 0.25f);
  camera.fixedAspect = 3;
  EXPECT_EQ(camera.aspect(), 3);
}

TEST_F(CameraTest, SeesSpheresThatMayBeVisible) {
  // The camera sees 45 degrees upwards, or 5 units in orthographic mode.
  struct {
    Vector3 centre;
    bool seen, seenFlat;
  } cases[] = {{{20, 0, 0}, true, true},     {{20, 11.3f, 0}, true, false}, {{20, 11.5f, 0}, false, false},
               {{12, 5.9f, 0}, false, true}, {{9.4f, 0, 0}, true, true},    {{9, 0, 0}, false, false},
               {{1100, 0, 0}, false, false}, {{20, 0, -21}, true, false}};
  for (auto& [centre, seen, seenFlat] : cases) {
    camera.orthographic = false;
    EXPECT_EQ(camera.sees(centre, 1), seen) << toText(centre);
    camera.orthographic = true;
    EXPECT_EQ(camera.sees(centre, 1), seenFlat) << toText(centre);
  }
}

TEST_F(CameraTest, ActiveCamerasDrawInOrder) {
  auto& above = create("above").add<Camera>();
  above.order = 1;
  auto& second = create("Main Camera").add<Camera>();
  second.order = -1;
  EXPECT_EQ(Camera::main(), Live(camera));
  EXPECT_EQ(Camera::drawing(), (std::vector{&second, &camera, &above}));
  camera.node().setActive(false);
  EXPECT_EQ(Camera::main(), Live(second));
  destroy(second.node());
  EXPECT_FALSE(Camera::main());
  EXPECT_EQ(Camera::drawing(), std::vector{&above});

  above.layers = 1 << 3;
  EXPECT_FALSE(above.sees(above.node()));
  above.node().layer = 3;
  EXPECT_TRUE(above.sees(above.node()));
}

}  // namespace
}  // namespace engine
