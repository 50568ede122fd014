#include "engine/ui/Pointer.h"

#include <algorithm>
#include <numbers>

#include "engine/platform/Mouse.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/StrayTap.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

RECORDS(EventSystem)

namespace {

template <class... Handlers>
Live<Node> nearest(Live<Node> from) {
  for (; from; from = from->parent())
    for (auto* component : from->components())
      if (component->isActiveAndEnabled() && (dynamic_cast<Handlers*>(component) || ...)) return from;
  return nullptr;
}

// Logs exceptions of handlers, so that they don't interrupt the touch.
template <class F>
void guarded(const Component& component, const F& call) {
  try {
    call();
  } catch (...) {
    Logger::exception("In a handler of " + component.hostName());
  }
}

// Sends the event to the handlers of the nearest node that has any, then to those of its ancestors until one uses it.
// Returns the node that used it, or null.
template <class Handler>
Live<Node> send(Live<Node> from, void (Handler::*call)(PointerEvent&), PointerEvent& event) {
  while (auto node = nearest<Handler>(from)) {
    from = node->parent();
    bool used = false;
    for (auto* component : node->components()) {
      auto* handler = dynamic_cast<Handler*>(component);
      if (!handler || !component->isActiveAndEnabled()) continue;
      event.used = true;
      guarded(*component, [&] { (handler->*call)(event); });
      used |= event.used;
    }
    if (used) return node;
  }
  return nullptr;
}

// Sends a later event of a touch to the node that used an earlier one. Returns null if the node has no such handler.
template <class Handler>
Live<Node> sendBack(Live<Node> to, void (Handler::*call)(PointerEvent&), PointerEvent& event) {
  return nearest<Handler>(to) == to ? send(to, call, event) : nullptr;
}

}  // namespace

// Hit testing

void CanvasRaycaster::raycast(const PointerEvent& event, std::vector<Hit>& hits) {
  auto canvas = node().get<Canvas>();
  if (!canvas) return;
  auto camera = canvas->viewCamera();
  if (!(camera ? camera->viewport : Box{0, 0, 1, 1}).contains(event.pos / screen.size())) return;
  DrawList list(canvas->root());
  for (auto part = list.parts().rbegin(); part != list.parts().rend(); ++part)
    for (auto item = part->items.rbegin(); item != part->items.rend(); ++item)
      if (item->canvas == canvas.get() && item->graphic->hitTarget && list.isHit(*item, event.pos, camera.get()))
        hits.push_back({item->graphic->node(), camera});
}

namespace {

// First hit of a raycaster, with the values that decide which hit is in front.
struct Found {
  Hit hit;
  Live<Canvas> canvas;
  float cameraOrder;
  std::vector<int> rootPlace;  // child indices from the root of the tree
  int depth;

  friend bool operator<(const Found& a, const Found& b) {
    if (a.cameraOrder != b.cameraOrder) return a.cameraOrder > b.cameraOrder;
    if (!a.canvas || !b.canvas) return a.canvas && !b.canvas;
    // An overlay is drawn as a whole, so the order of canvases within it doesn't count against other overlays.
    auto &rootA = a.canvas->root(), &rootB = b.canvas->root();
    if (&rootA != &rootB && rootA.mode == CanvasMode::Overlay && rootB.mode == CanvasMode::Overlay) {
      if (rootA.isOver(rootB)) return true;
      if (rootB.isOver(rootA)) return false;
    }
    if (a.canvas->isOver(*b.canvas)) return true;
    if (b.canvas->isOver(*a.canvas)) return false;
    return std::tie(a.rootPlace, a.depth) > std::tie(b.rootPlace, b.depth);
  }
};

std::vector<int> placeOf(const Node& node) {
  std::vector<int> place;
  for (auto* at = &node; at; at = at->parent().get()) place.insert(place.begin(), at->index());
  return place;
}

Hit findHit(const PointerEvent& event) {
  std::vector<Found> found;
  for (auto* raycaster : Raycaster::all()) {
    if (!raycaster->isActiveAndEnabled()) continue;
    std::vector<Hit> hits;
    guarded(*raycaster, [&] { raycaster->raycast(event, hits); });
    std::erase_if(hits, [](auto& hit) { return !hit.node; });
    if (hits.empty()) continue;
    auto& first = hits.front();
    auto graphic = first.node->get<Graphic>();
    auto canvas = raycaster->node().getAbove<Canvas>();
    found.push_back({first, canvas, first.camera ? first.camera->order : INFINITY,
                     canvas ? placeOf(canvas->root().node()) : std::vector<int>(), graphic ? graphic->depth() : -1});
  }
  auto top = std::min_element(found.begin(), found.end());
  return top == found.end() ? Hit() : top->hit;
}

}  // namespace

Live<Node> nodeAt(const Vector2& screen) {
  PointerEvent event;
  event.pos = screen;
  return findHit(event).node;
}

// Scrolls the innermost view under the mouse that can still move in that direction.
static void scrollByWheel() {
  if (wheel.notches() == 0) return;
  for (auto at = nodeAt(input().pointer().pos); at; at = at->parent())
    if (auto view = at->get<ScrollView>(); view && view->isActiveAndEnabled() && view->scroll(wheel.notches())) return;
}

// Touches from press to release

struct EventSystem::Press : Object {
  PointerEvent event;
  Vector2 aim;                      // from the finger to the place whose node receives the touch
  Live<Node> clicked;               // node that may receive the click
  std::vector<Live<Node>> entered;  // innermost node first

  void updateTarget() {
    auto hit = hitAt(aim);
    event.target = hit.node;
    event.camera = hit.camera;
    enter(event.target);
  }
  Hit hitAt(const Vector2& offset) const {
    PointerEvent there;
    there.pos = event.pos + offset;
    return findHit(there);
  }
  // If the finger is on a part of a panel that ignores touches, aims at the nearest control beside it, since many
  // controls are smaller than a fingertip. Touches of the game world stay where they are.
  void aimAtControl() {
    auto isPanel = [](const Live<Node>& node) { return node && node->rect(); };
    auto hit = hitAt({}).node;
    if (!isPanel(hit) || nearest<ClickHandler, DownHandler>(hit)) return;
    constexpr int rings = 4, directions = 8;
    float reach = std::min(screen.size().x, screen.size().y) / 60;  // 1.3 mm on a phone of 6 inches
    for (int ring = 1; ring <= rings; ++ring)
      for (int i = 0; i < directions; ++i) {
        float angle = 2 * std::numbers::pi_v<float> * float(i) / directions;
        auto offset = Vector2(std::cos(angle), std::sin(angle)) * (reach * float(ring) / rings);
        auto beside = hitAt(offset).node;
        if (!isPanel(beside) || !nearest<ClickHandler>(beside)) continue;
        aim = offset;
        return;
      }
  }
  void enter(Live<Node> node) {
    std::vector<Live<Node>> now;
    while ((node = nearest<EnterHandler, ExitHandler>(node))) {
      now.push_back(node);
      node = node->parent();
    }
    auto before = std::exchange(entered, now);
    auto notify = [&](auto& nodes, auto& others, auto call) {
      for (auto& one : nodes)
        if (std::find(others.begin(), others.end(), one) == others.end()) sendBack(one, call, event);
    };
    notify(before, now, &ExitHandler::onPointerExit);
    notify(now, before, &EnterHandler::onPointerEnter);
  }
};

Live<EventSystem> EventSystem::current() {
  for (auto* system : all())
    if (system->isActiveAndEnabled()) return system;
  return nullptr;
}

std::vector<Ref<EventSystem::Press>> EventSystem::presses_;

void EventSystem::onDisable() { select(nullptr); }

void EventSystem::select(Node* node) {
  if (selected_ == node) return;
  auto notify = [](Live<Node> node, bool selected) {
    if (!node) return;
    for (auto* component : node->components())
      if (auto* handler = dynamic_cast<SelectHandler*>(component))
        guarded(*component, [&] { handler->onSelected(selected); });
  };
  notify(std::exchange(selected_, node), false);
  if (selected_ == node) notify(node, true);
}

void EventSystem::run() {
  auto touches = input().touches();
  for (auto& press : std::vector(presses_)) {
    bool lasts = std::any_of(touches.begin(), touches.end(),
                             [&](auto& touch) { return touch.finger == press->event.finger && !touch.wentDown; });
    if (lasts) continue;
    std::erase(presses_, press);  // the finger was lifted while no EventSystem was active
    release(*press, true);
  }
  for (auto& touch : touches) {
    if (touch.wentDown) press(touch);
    auto found =
        std::find_if(presses_.begin(), presses_.end(), [&](auto& p) { return p->event.finger == touch.finger; });
    if (found == presses_.end()) continue;
    Ref<Press> press = *found;
    if (!touch.wentDown) follow(*press, touch);
    if (!touch.wentUp) continue;
    std::erase(presses_, press);
    release(*press, touch.cancelled);
  }
  scrollByWheel();
  processKeys();
}

void EventSystem::press(const Touch& touch) {
  auto press = make<Press>();
  presses_.push_back(press);
  auto& event = press->event;
  event.finger = touch.finger;
  event.pos = event.pressPos = touch.pos;
  event.click = !StrayTap::isLikely(touch.pos);
  press->aimAtControl();
  press->updateTarget();
  event.pressCamera = event.camera;
  event.dragged = nearest<DragBeginHandler, DragMoveHandler, DragEndHandler>(event.target);
  press->clicked = nearest<ClickHandler>(event.target);
  select(nearest<SelectHandler>(event.target).get());
  event.pressed = send(event.target, &DownHandler::onPointerDown, event);
}

void EventSystem::follow(Press& press, const Touch& touch) {
  auto& event = press.event;
  event.moved = touch.pos - event.pos;
  event.pos = touch.pos;
  press.updateTarget();

  if (Vector2::Distance(event.pos, event.pressPos) > dragThreshold) {
    event.click = false;
    if (event.dragged && !std::exchange(event.dragging, true)) {
      if (event.pressed != event.dragged)
        sendBack(std::exchange(event.pressed, nullptr), &UpHandler::onPointerUp, event);
      if (auto taker = sendBack(event.dragged, &DragBeginHandler::onDragBegin, event)) event.dragged = taker;
    }
  }
  if (event.dragging && !event.moved.Equals({})) sendBack(event.dragged, &DragMoveHandler::onDrag, event);
}

void EventSystem::release(Press& press, bool cancelled) {
  auto& event = press.event;
  event.click &= !cancelled;
  if (auto node = press.clicked ? press.clicked : event.pressed; node && event.click)
    StrayTap::onClick(node, event.pressPos);
  auto user = sendBack(event.pressed, &UpHandler::onPointerUp, event);
  bool usedBelow = user && press.clicked && user != press.clicked && user->isBelow(*press.clicked);
  if (event.click && !usedBelow && press.clicked == nearest<ClickHandler>(event.target))
    send(press.clicked, &ClickHandler::onPointerClick, event);
  if (event.dragging) sendBack(event.dragged, &DragEndHandler::onDragEnd, event);
  press.enter(nullptr);
}

// Keys

bool EventSystem::isTyping() const { return selected_ && nearest<KeyHandler>(selected_) == selected_; }

void EventSystem::processKeys() {
  for (auto& stroke : std::vector(input().strokes())) {
    if (!isTyping()) return;
    for (auto* component : selected_->components()) {
      auto* handler = dynamic_cast<KeyHandler*>(component);
      if (!handler || !component->isActiveAndEnabled()) continue;
      guarded(*component, [&] { stroke.key == Key::None ? handler->onText(stroke.text) : handler->onKey(stroke.key); });
    }
  }
}

void processInput() {
  auto system = EventSystem::current();
  input().nextFrame(system && system->isTyping());
  if (system) system->run();
}

}  // namespace engine
