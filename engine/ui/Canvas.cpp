/*
 * Gives graphics their place in the drawing order and fits root canvases to the screen or a
 * camera's view. The order is computed on demand: Graphic::depth() and Canvas::graphics() ask the
 * root canvas, whose assignDepths() walks a DrawList and writes the results into graphics and
 * canvases. It is stale once the tree version, the count of canvas changes or a copied sorting
 * value differs. fit() works apart from this and sets the node's rectangle and transform.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/ui/DrawList.h"
#include "engine/ui/Pen.h"
#include "engine/view/Camera.h"
#include "engine/view/Material.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Graphic, Canvas, CanvasGroup)

// Graphics

Live<Canvas> Graphic::canvas() const { return node().getAbove<Canvas>(); }

int Graphic::depth() const {
  if (!isAlive()) return -1;
  if (root_ && root_->areDepthsValid() && version_ == root_->version_) return depth_;
  auto canvas = this->canvas();
  if (!canvas) return -1;
  auto& root = canvas->root();
  root.assignDepths();
  // A graphic that a tree change removed from the list still has an older version_, so it gives -1
  // instead of its former depth.
  return root_.get() == &root && version_ == root.version_ ? depth_ : -1;
}

bool Graphic::hit(const Vector2& screen, const Camera* camera) const { return contains(rect(), screen, camera); }

void Graphic::draw(Pen& pen) { pen.box(rect().box(), colour); }

// Drawing order

// Changes whenever a canvas is enabled or disabled, since a new canvas further up takes over the graphics below it.
static int64_t canvasChanges = 0;
void Canvas::onEnable() {
  ++canvasChanges;
  fit();
}
void Canvas::onDisable() { ++canvasChanges; }

List<Text>& Canvas::sortingLayers() {
  static List<Text> layers = {"Default"};
  return layers;
}

int Canvas::layerOf(const Text& name) {
  int index = sortingLayers().indexOf(name);
  return index >= 0 ? index : sortingLayers().indexOf("Default");
}

Canvas& Canvas::root() const {
  // The search goes on past the first canvas it finds, so the last match is the topmost.
  auto* root = const_cast<Canvas*>(this);
  for (auto* at = node().parent().get(); at; at = at->parent().get())
    if (auto canvas = at->get<Canvas>()) root = canvas.get();
  return *root;
}

bool Canvas::areDepthsValid() const {
  // Versions are compared first, so the plain canvas pointers are read only while both are
  // unchanged. Layer and order are public fields that change without notice, hence the comparison
  // by value.
  return version_ == node().treeVersion() && canvasVersion_ == canvasChanges &&
         std::all_of(sortKeys_.begin(), sortKeys_.end(), [](auto& place) {
           return place.canvas->order == place.order && place.canvas->sortingLayer == place.layer;
         });
}

Live<Camera> Canvas::viewCamera() {
  auto& top = root();
  // Camera mode without a camera counts as an overlay, whereas World mode falls back to the main
  // camera.
  if (top.mode == CanvasMode::Overlay || (top.mode == CanvasMode::Camera && !top.camera)) return nullptr;
  return top.camera ? top.camera : Camera::main();
}

void Canvas::assignDepths() {
  if (areDepthsValid()) return;
  version_ = node().treeVersion();
  canvasVersion_ = canvasChanges;
  sortKeys_.clear();
  DrawList list(*this);
  for (auto* canvas : list.canvases()) {
    canvas->graphics_.clear();
    canvas->depthVersion_ = version_;
    sortKeys_.push_back({canvas, canvas->sortingLayer, canvas->order});
  }
  int depth = 0;
  for (auto& part : list.parts()) {
    for (auto& item : part.items) {
      item.canvas->graphics_.push_back(item.graphic);
      item.graphic->depth_ = depth++;
      item.graphic->root_ = this;
      item.graphic->version_ = version_;
    }
  }
}

std::vector<Graphic*> Canvas::graphics() const {
  auto& root = this->root();
  root.assignDepths();
  // The root's last pass didn't list this canvas, so graphics_ may be out of date.
  if (depthVersion_ != root.version_) return {};
  auto graphics = graphics_;
  std::erase_if(graphics, [](Graphic* graphic) { return !graphic->isAlive(); });
  return graphics;
}

const Canvas& Canvas::sortingCanvas() const {
  auto* sortingCanvas = this;
  for (auto* at = node().parent().get(); at && !sortingCanvas->hasOwnSorting(); at = at->parent().get())
    if (auto found = at->get<Canvas>()) sortingCanvas = found.get();
  return *sortingCanvas;
}

bool Canvas::isOver(const Canvas& other) const {
  auto place = [](const Canvas& canvas) {
    bool overlay = canvas.root().mode == CanvasMode::Overlay;
    auto& sortingCanvas = canvas.sortingCanvas();
    // Tuples compare from left to right: an overlay with order 0 is over a camera canvas with
    // order 100.
    return std::tuple(overlay, layerOf(sortingCanvas.sortingLayer), sortingCanvas.order);
  };
  return place(*this) > place(other);
}

// Size and position on the screen

void Canvas::fit() {
  if (mode == CanvasMode::World || &root() != this) return;
  auto* eye = mode == CanvasMode::Camera ? camera.get() : nullptr;
  // The canvas lies 100 units from the camera, or at the nearest distance within its planes: a far
  // plane of 50 gives 50. clamp() needs ordered limits, hence the max().
  float distance = eye ? std::clamp(100.0f, eye->nearPlane, std::max(eye->nearPlane, eye->farPlane)) : 0;
  auto pixels = screen.size();
  if (eye)
    pixels = eye->worldToScreen(eye->viewportToWorld({1, 1, distance})) -
             eye->worldToScreen(eye->viewportToWorld({0, 0, distance}));
  if (designWidth > 0 || designHeight > 0)
    scale = std::min(designWidth > 0 ? pixels.x / designWidth : INFINITY,
                     designHeight > 0 ? pixels.y / designHeight : INFINITY);
  // For 720 x 720 on a 768 x 1024 screen, the first step gives 1.07 and this one 1024 * 9 / (720 *
  // 16) = 0.8, so the canvas measures 960 x 1280 units.
  if (designWidth > 0 && designWidth == designHeight)
    scale = std::min(scale, std::max(pixels.x, pixels.y) * 9 / (designWidth * 16));
  // Written as a negation so that NaN also returns, before the division by scale.
  if (!(scale > 0) || !(pixels.y > 0)) return;

  auto& rect = Rect::of(node());
  rect.setPivot({0.5f, 0.5f});
  rect.setSize(pixels / scale);
  if (!eye) {  // world units of an overlay are screen pixels
    node().setWorldPos(pixels / 2);
    node().setWorldRot(Quaternion::identity);
    node().setScale(Vector3::one * scale);
    return;
  }
  float height = (eye->viewportToWorld({0, 1, distance}) - eye->viewportToWorld({0, 0, distance})).magnitude();
  node().setWorldPos(eye->viewportToWorld({0.5f, 0.5f, distance}));
  node().setWorldRot(eye->node().worldRot());
  // World height per pixel times pixels per unit: a view 10 high with 720 pixels and scale 2 gives
  // 1/36, so 360 units fill it.
  node().setScale(Vector3::one * (height * scale / pixels.y));
}

}  // namespace engine
