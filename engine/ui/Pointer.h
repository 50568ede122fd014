#pragma once
#include <vector>

#include "engine/scene/Node.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class Camera;
class Canvas;

// What a finger, or the mouse, does. The same object lasts from the press to the release.
struct PointerEvent {
  int finger = 0;
  Vector2 pos, pressPos;  // on the screen
  Vector2 moved;          // since the last event
  Live<Node> target;      // what is under it
  Live<Node> pressed;     // whose handler took the press
  Live<Node> dragged;     // whose handler takes the drag
  Live<Camera> camera;    // that saw the target; none on an overlay
  Live<Camera> pressCamera;
  bool dragging = false;
  bool click = false;  // a release will be a click; who takes the finger for something else clears it
  bool used = false;
};

// Handlers are interfaces of components. An event goes to the nearest one upwards from its target that is switched on.
struct DownHandler {
  virtual void onPointerDown(PointerEvent&) = 0;
};
struct UpHandler {
  virtual void onPointerUp(PointerEvent&) = 0;
};
struct ClickHandler {
  virtual void onPointerClick(PointerEvent&) = 0;
};
struct EnterHandler {
  virtual void onPointerEnter(PointerEvent&) = 0;
};
struct ExitHandler {
  virtual void onPointerExit(PointerEvent&) = 0;
};
struct HoldHandler {
  virtual void onPointerHold(PointerEvent&) = 0;
};  // pressed for long without moving
struct DragBeginHandler {
  virtual void onDragBegin(PointerEvent&) = 0;
};
struct DragHandler {
  virtual void onDrag(PointerEvent&) = 0;
};
struct DragEndHandler {
  virtual void onDragEnd(PointerEvent&) = 0;
};

struct Hit {
  Live<Node> node;
  Live<Camera> camera;
};

// Finds what is under a finger. Its hits answer in the order in which it appends them; between raycasters the canvas on
// top comes first.
class Raycaster : public Component {
 public:
  virtual void raycast(const PointerEvent& event, std::vector<Hit>& hits) = 0;
};

// Finds the graphics of the canvas on its node.
class CanvasRaycaster : public Raycaster {
 public:
  void raycast(const PointerEvent& event, std::vector<Hit>& hits) override;
};

// Takes touches and keys to the components; the first active one counts.
class EventSystem : public Component {
 public:
  float dragThreshold = 10;  // pixels that a finger may move without dragging
  FIELDS(dragThreshold)

  static Live<EventSystem> current();
  Live<Node> selected() const { return selected_; }  // the control pressed last
  void select(Node* node);

 private:
  Live<Node> selected_;
};

}  // namespace engine
