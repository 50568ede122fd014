#pragma once
#include <vector>

#include "engine/platform/Input.h"
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class Camera;
class Canvas;

// Touch of a finger or the mouse, as passed to handlers. The same object is used from press to release.
struct PointerEvent {
  int finger = 0;
  Vector2 pos, pressPos;  // screen positions, now and at the press
  Vector2 moved;          // movement since the last event
  Live<Node> target;      // node under the finger
  Live<Node> pressed;     // node that handled the press
  Live<Node> dragged;     // node that handles the drag, if one begins
  Live<Camera> camera;    // camera that shows the target; null for an overlay
  Live<Camera> pressCamera;
  bool dragging = false;  // a press handler may set it to receive all movement without a drag threshold
  bool click = false;     // the release will be a click; handlers may clear it to prevent that
  bool used = false;      // true before each handler call; clearing it passes the event on to the node's ancestors
};

// Components implement these interfaces to handle touches. An event is sent to the nearest node with an active handler,
// from its target upwards. Related events go to the same node: the one that handled the press receives the release,
// wherever the finger is by then, and the one where a drag began receives its end.
struct DownHandler {
  virtual void onPointerDown(PointerEvent&) = 0;
};
struct UpHandler {
  virtual void onPointerUp(PointerEvent&) = 0;  // also called when a drag takes over the touch
};
// Press and release on the same handler, with less movement than the drag threshold.
struct ClickHandler {
  virtual void onPointerClick(PointerEvent&) = 0;
};
// A finger that enters a node also enters its ancestors, and each of them is notified.
struct EnterHandler {
  virtual void onPointerEnter(PointerEvent&) = 0;
};
struct ExitHandler {
  virtual void onPointerExit(PointerEvent&) = 0;  // also called when the finger is lifted
};
struct DragBeginHandler {
  virtual void onDragBegin(PointerEvent&) = 0;
};
struct DragMoveHandler {
  virtual void onDrag(PointerEvent&) = 0;
};
struct DragEndHandler {
  virtual void onDragEnd(PointerEvent&) = 0;
};
// A press selects the nearest node with this handler, from the target upwards, or clears the selection.
struct SelectHandler {
  virtual void onSelected(bool selected) = 0;
};
// Receives keys while its node is selected.
struct KeyHandler {
  virtual void onKey(Key key) = 0;
  virtual void onText(const Text& text) = 0;
};

struct Hit {
  Live<Node> node;
  Live<Camera> camera;
};

// Finds the nodes under a finger. Implementations append hits from front to back. Among several raycasters, the one
// with the frontmost canvas wins.
class Raycaster : public Component, public Listed<Raycaster> {
 public:
  virtual void raycast(const PointerEvent& event, std::vector<Hit>& hits) = 0;
};

// Finds the graphics of the canvas on the same node.
class CanvasRaycaster : public Raycaster {
 public:
  void raycast(const PointerEvent& event, std::vector<Hit>& hits) override;
};

// Sends touches and keys to components. If there are several, only the first active one is used.
class EventSystem : public Component, public Listed<EventSystem> {
 public:
  float dragThreshold = 10;  // distance in pixels that a finger may move before a drag begins
  FIELDS(dragThreshold)

  static Live<EventSystem> current();
  Live<Node> selected() const { return selected_; }  // the control pressed last
  void select(Node* node);

  void onDisable() override;

 private:
  friend void processInput();
  struct Press;
  bool isTyping() const;
  void run();
  void press(const Touch& touch);
  void follow(Press& press, const Touch& touch);
  void release(Press& press, bool cancelled);
  void processKeys();

  static std::vector<Ref<Press>> presses_;  // shared, so that touches continue when another EventSystem takes over
  Live<Node> selected_;
};

Live<Node> nodeAt(const Vector2& screen);  // node that a touch at this position would hit

void processInput();  // called at the start of each frame

}  // namespace engine
