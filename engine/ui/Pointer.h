#pragma once
#include <vector>

#include "engine/platform/Input.h"
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class Camera;
class Canvas;

// Touch by a finger or the mouse, as handlers get it. The same object lasts from the press to the release.
struct PointerEvent {
  int finger = 0;
  Vector2 pos, pressPos;  // on the screen
  Vector2 moved;          // since the last event
  Live<Node> target;      // what is under it
  Live<Node> pressed;     // whose handler took the press
  Live<Node> dragged;     // whose handler takes the drag, if one begins
  Live<Camera> camera;    // that saw the target; none on an overlay
  Live<Camera> pressCamera;
  bool dragging = false;  // who takes the press may set it, and gets each movement from the first one on
  bool click = false;     // a release will be a click; who takes the finger for something else clears it
  bool used = false;      // true for each handler; who clears it leaves the event to the next one upwards
};

// Handlers are interfaces of components. An event goes to the nearest node upwards from its target that has one
// switched on. What belongs together stays together: who took the press gets the release, wherever the finger is by
// then, and a drag ends where it began.
struct DownHandler {
  virtual void onPointerDown(PointerEvent&) = 0;
};
struct UpHandler {
  virtual void onPointerUp(PointerEvent&) = 0;  // also when a drag takes the finger away
};
// Down and up on the same handler, with less movement than the drag threshold.
struct ClickHandler {
  virtual void onPointerClick(PointerEvent&) = 0;
};
// A finger on a node is on all above it, too: each of them is told.
struct EnterHandler {
  virtual void onPointerEnter(PointerEvent&) = 0;
};
struct ExitHandler {
  virtual void onPointerExit(PointerEvent&) = 0;  // a finger that leaves the screen leaves everything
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
// A press selects the nearest one upwards, or none.
struct SelectHandler {
  virtual void onSelected(bool selected) = 0;
};
// Gets the keys while it is selected.
struct KeyHandler {
  virtual void onKey(Key key) = 0;
  virtual void onText(const Text& text) = 0;
};

struct Hit {
  Live<Node> node;
  Live<Camera> camera;
};

// Finds what is under a finger. Its hits answer in the order in which it appends them; between raycasters the canvas on
// top comes first.
class Raycaster : public Component, public Listed<Raycaster> {
 public:
  virtual void raycast(const PointerEvent& event, std::vector<Hit>& hits) = 0;
};

// Finds the graphics of the canvas on its node.
class CanvasRaycaster : public Raycaster {
 public:
  void raycast(const PointerEvent& event, std::vector<Hit>& hits) override;
};

// Takes touches and keys to the components; the first active one counts.
class EventSystem : public Component, public Listed<EventSystem> {
 public:
  float dragThreshold = 10;  // pixels that a finger may move without dragging
  FIELDS(dragThreshold)

  static Live<EventSystem> current();
  Live<Node> selected() const { return selected_; }  // the control pressed last
  void select(Node* node);

  void onDisable() override;

 private:
  friend void takeInput();
  struct Press;
  bool isTyping() const;
  void run();
  void press(const Touch& touch);
  void follow(Press& press, const Touch& touch);
  void release(Press& press, bool cancelled);
  void takeKeys();

  static std::vector<Ref<Press>> presses_;  // go on when another system takes over
  Live<Node> selected_;
};

Live<Node> nodeAt(const Vector2& screen);  // what a finger finds there

void takeInput();  // a frame begins with it

}  // namespace engine
