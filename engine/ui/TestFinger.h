#pragma once
#include "engine/scene/SceneTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"

// Touches and keys for tests. The functions also run the frames that they need.
namespace engine {

constexpr float fingerFrame = 0.02f;

inline Vector2 screenPlace(const Node& node) {
  layoutMarked();  // the position must include pending layout updates
  auto canvas = node.getAbove<Canvas>();
  auto camera = canvas ? canvas->viewCamera() : Camera::main();
  auto place = node.worldPos();
  if (auto* rect = node.rect()) place = node.toWorld(rect->box().centre());
  return camera ? camera->worldToScreen(place) : place;
}

inline void tap(const Vector2& pos) {
  input().fingerDown(0, pos);
  Engine::get().step(fingerFrame);
  input().fingerUp(0, pos);
  Engine::get().step(fingerFrame);
}
// Fails if the touch would hit another node.
inline void tap(const Node& node) {
  auto place = screenPlace(node);
  auto found = nodeAt(place);
  EXPECT_TRUE(found && found->isBelow(node))
      << "a touch on " << node.name << " hits " << (found ? found->name : "nothing");
  tap(place);
}

inline void drag(const Vector2& from, const Vector2& to) {
  constexpr int steps = 10;
  input().fingerDown(0, from);
  Engine::get().step(fingerFrame);
  for (int i = 1; i <= steps; ++i) {
    input().fingerMove(0, Vector2::Lerp(from, to, float(i) / steps));
    Engine::get().step(fingerFrame);
  }
  input().fingerUp(0, to);
  Engine::get().step(fingerFrame);
}
inline void drag(const Node& from, const Node& to) { drag(screenPlace(from), screenPlace(to)); }

inline void type(const Text& text) {
  input().type(text);
  Engine::get().step(fingerFrame);
}
inline void type(Key key) {
  input().keyDown(key);
  Engine::get().step(fingerFrame);
  input().keyUp(key);
  Engine::get().step(fingerFrame);
}

// Fixture with a canvas of 1280 x 720 that receives touches.
struct FingerTest : SceneTest {
  FingerTest() {
    canvas.node().add<CanvasRaycaster>();
    engine.step(fingerFrame);
  }
  // Creates a visible node in the centre of its parent that receives touches.
  static Node& addGraphic(const char* name, Node& parent, const Vector2& size) {
    auto& node = create(name, &parent);
    node.add<Graphic>().rect().setSize(size);
    return node;
  }
  EventSystem& events = create("events").add<EventSystem>();
  Canvas& canvas = create("canvas").add<Canvas>();
  const Vector2 centre{640, 360};
};

}  // namespace engine
