#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/ui/Pen.h"
#include "engine/view/Camera.h"
#include "engine/view/Material.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Graphic, Canvas, CanvasGroup)

namespace {

template <class T>
Live<T> inUse(const Node& node) {
  auto found = node.get<T>();
  return found && found->enabled() ? found : nullptr;
}

}  // namespace

// Graphics

Live<Canvas> Graphic::canvas() const { return node().getAbove<Canvas>(); }

int Graphic::depth() const {
  if (!isAlive()) return -1;
  if (root_ && root_->isNumbered() && version_ == root_->version_) return depth_;
  auto canvas = this->canvas();
  if (!canvas) return -1;
  auto& root = canvas->root();
  root.number();
  return root_.get() == &root && version_ == root.version_ ? depth_ : -1;
}

float Graphic::groupAlpha() const {
  float alpha = 1;
  for (auto* at = &node(); at; at = at->parent().get()) {
    auto group = inUse<CanvasGroup>(*at);
    if (!group) continue;
    alpha *= group->alpha;
    if (group->ignoresAbove) break;
  }
  return alpha;
}

bool Graphic::hit(const Vector2& screen, const Camera* camera) const {
  if (!contains(rect(), screen, camera)) return false;
  bool groups = true, masks = true;
  for (auto* at = &node(); at && (groups || masks); at = at->parent().get()) {
    if (auto group = groups ? inUse<CanvasGroup>(*at) : nullptr) {
      if (!group->input) return false;
      groups = !group->ignoresAbove;
    }
    if (!masks) continue;
    if (inUse<Mask>(*at) && !contains(Rect::of(*at), screen, camera)) return false;
    auto canvas = at->get<Canvas>();
    masks = !canvas || !canvas->sortsItself();
  }
  return true;
}

void Graphic::draw(Pen& pen) { pen.box(rect().box(), colour); }

// Drawing order

// One that comes above others takes their graphics.
static int64_t canvasChanges = 0;
void Canvas::onEnable() { ++canvasChanges; }
void Canvas::onDisable() { ++canvasChanges; }

// What is drawn in one go: a canvas that sorts itself, with those in it that don't.
struct Canvas::Part {
  int layer, order;
  std::vector<Graphic*> graphics;
};

List<Text>& Canvas::sortingLayers() {
  static List<Text> layers = {"Default"};
  return layers;
}

int Canvas::layerOf(const Text& name) {
  int index = sortingLayers().indexOf(name);
  return index >= 0 ? index : sortingLayers().indexOf("Default");
}

Canvas& Canvas::root() {
  auto* root = this;
  for (auto* at = node().parent().get(); at; at = at->parent().get())
    if (auto canvas = at->get<Canvas>()) root = canvas.get();
  return *root;
}

bool Canvas::isNumbered() const {
  return version_ == node().treeVersion() && canvases_ == canvasChanges &&
         std::all_of(places_.begin(), places_.end(), [](auto& place) {
           return place.canvas->order == place.order && place.canvas->sortingLayer == place.layer;
         });
}

Live<Camera> Canvas::eye() {
  auto& top = root();
  if (top.mode == CanvasMode::Overlay || (top.mode == CanvasMode::Camera && !top.camera)) return nullptr;
  return top.camera ? top.camera : Camera::main();
}

void Canvas::number() {
  if (isNumbered()) return;
  version_ = node().treeVersion();
  canvases_ = canvasChanges;
  places_.clear();
  std::vector<std::unique_ptr<Part>> parts;
  parts.push_back(std::make_unique<Part>(layerOf(sortingLayer), order));
  if (node().activeInScene()) collect(node(), *this, *parts.front(), parts);
  std::stable_sort(parts.begin(), parts.end(),
                   [](auto& a, auto& b) { return std::tie(a->layer, a->order) < std::tie(b->layer, b->order); });
  int depth = 0;
  for (auto& part : parts) {
    for (auto* graphic : part->graphics) {
      graphic->depth_ = depth++;
      graphic->root_ = this;
      graphic->version_ = version_;
    }
  }
}

void Canvas::collect(Node& node, Canvas& above, Part& around, std::vector<std::unique_ptr<Part>>& parts) {
  if (!node.active() || !node.isAlive()) return;
  auto* canvas = &above;
  auto* part = &around;
  if (auto here = node.get<Canvas>()) {
    if (!here->enabled()) return;
    canvas = here.get();
    canvas->graphics_.clear();
    canvas->numbering_ = version_;
    places_.push_back({canvas, canvas->sortingLayer, canvas->order});
    if (canvas != this && canvas->sortsItself())
      part = parts.emplace_back(std::make_unique<Part>(layerOf(canvas->sortingLayer), canvas->order)).get();
  }
  for (auto* component : node.components()) {
    auto* graphic = dynamic_cast<Graphic*>(component);
    if (!graphic || !graphic->enabled()) continue;
    canvas->graphics_.push_back(graphic);
    part->graphics.push_back(graphic);
  }
  for (auto* child : node.children()) collect(*child, *canvas, *part, parts);
}

std::vector<Graphic*> Canvas::graphics() const {
  auto& root = const_cast<Canvas*>(this)->root();
  root.number();
  if (numbering_ != root.version_) return {};
  auto graphics = graphics_;
  std::erase_if(graphics, [](Graphic* graphic) { return !graphic->isAlive(); });
  return graphics;
}

const Canvas& Canvas::sorter() const {
  auto* sorter = this;
  for (auto* at = node().parent().get(); at && !sorter->sortsItself(); at = at->parent().get())
    if (auto found = at->get<Canvas>()) sorter = found.get();
  return *sorter;
}

bool Canvas::isOver(const Canvas& other) const {
  auto place = [](const Canvas& canvas) {
    bool overlay = const_cast<Canvas&>(canvas).root().mode == CanvasMode::Overlay;
    auto& sorter = canvas.sorter();
    return std::tuple(overlay, layerOf(sorter.sortingLayer), sorter.order);
  };
  return place(*this) > place(other);
}

// The place on the screen

void Canvas::fit() {
  if (mode == CanvasMode::World || &root() != this) return;
  auto* eye = mode == CanvasMode::Camera ? camera.get() : nullptr;
  float distance = eye ? std::clamp(100.0f, eye->nearPlane, std::max(eye->nearPlane, eye->farPlane)) : 0;
  auto pixels = screen.size();
  if (eye)
    pixels = eye->worldToScreen(eye->viewportToWorld({1, 1, distance})) -
             eye->worldToScreen(eye->viewportToWorld({0, 0, distance}));
  if (designWidth > 0 || designHeight > 0)
    scale = std::min(designWidth > 0 ? pixels.x / designWidth : INFINITY,
                     designHeight > 0 ? pixels.y / designHeight : INFINITY);
  if (!(scale > 0) || !(pixels.y > 0)) return;

  auto& rect = Rect::of(node());
  rect.setPivot({0.5f, 0.5f});
  rect.setSize(pixels / scale);
  if (!eye) {  // the world of an overlay is the screen
    node().setWorldPos(pixels / 2);
    node().setWorldRot(Quaternion::identity);
    node().setScale(Vector3::one * scale);
    return;
  }
  float height = (eye->viewportToWorld({0, 1, distance}) - eye->viewportToWorld({0, 0, distance})).magnitude();
  node().setWorldPos(eye->viewportToWorld({0.5f, 0.5f, distance}));
  node().setWorldRot(eye->node().worldRot());
  node().setScale(Vector3::one * (height * scale / pixels.y));
}

}  // namespace engine
