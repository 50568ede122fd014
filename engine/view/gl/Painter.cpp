/*
 * Paints a frame in a fixed order: cameras that draw into textures, cameras of the screen, then
 * the overlay canvases on top. For each camera, gather() draws opaque mesh parts at once and
 * collects the rest as Layered items, which are sorted and then blended. lists_ is filled before
 * the first camera and must stay unchanged until the last, because those items point into it.
 * Canvas shapes wait in a batch, so the batch is flushed before the GL state they depend on
 * changes.
 */
#include "engine/view/gl/Painter.h"

#include <algorithm>
#include <ranges>

#include "engine/view/Screen.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

struct Painter::Layered {
  int layer, order;
  float distance;
  const Renderer* renderer;  // null for a canvas
  const CanvasList* canvas;
  int part;  // index of the canvas part or of the material

  friend bool operator<(const Layered& a, const Layered& b) {
    // Farther items come first within the same layer and order: distances 9 and 4 are compared as
    // -9 and -4.
    return std::tuple(a.layer, a.order, -a.distance) < std::tuple(b.layer, b.order, -b.distance);
  }
};

namespace {

// Returns the number of materials to draw. Mesh parts without a material use the plain one.
int materialsOf(const Renderer& renderer) {
  auto* mesh = dynamic_cast<const MeshRenderer*>(&renderer);
  if (!mesh) return 1;
  if (!mesh->mesh || mesh->mesh->parts.isEmpty()) return 0;
  // If there are more materials than parts, the extra ones are painted over the last part.
  return std::max(mesh->mesh->parts.size(), renderer.shownMaterials().size());
}

const Material* materialOf(const Renderer& renderer, int i) {
  auto& materials = renderer.shownMaterials();
  return materials.has(i) ? materials[i].get() : nullptr;
}

bool isInCanvas(const Renderer& renderer) { return bool(renderer.node().getAbove<Canvas>()); }

// Indices from the root down to the node. Compared as lists they give the order of the tree: 0 2
// comes before 0 2 1, and that before 0 3.
std::vector<int> treePlace(const Node& node) {
  std::vector<int> place;
  for (auto* at = &node; at; at = at->parent().get()) place.insert(place.begin(), at->index());
  return place;
}

}  // namespace

// Flushes first, because shapes that wait in the batch belong to the state before the change.
void Painter::use(bool depth, bool adds) {
  canvases_.batch.flush();
  if (depth)
    gl.Enable(GL_DEPTH_TEST);
  else
    gl.Disable(GL_DEPTH_TEST);
  // The alpha of the surface has factors of its own, so that it builds up: 0.5 over 0.5 gives 0.5
  // + 0.5 * 0.5 = 0.75.
  gl.BlendFuncSeparate(GL_SRC_ALPHA, adds ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Painter::paint() {
  freeUnusedGpuObjects();
  int width = std::max(screen.width, 1), height = std::max(screen.height, 1);
  GLint maxSamples = 0;
  gl.GetIntegerv(GL_MAX_SAMPLES, &maxSamples);
  int samples = std::clamp(quality.antialiasing, 0, int(maxSamples));
  if (!screen_ || screen_->width() != width || screen_->height() != height || screen_->samples() != samples)
    screen_ = std::make_unique<Surface>(width, height, samples);
  gl.Enable(GL_BLEND);
  gl.FrontFace(GL_CW);
  // Equal depth passes, so that an extra material can be painted over its own part.
  gl.DepthFunc(GL_LEQUAL);

  lists_.clear();
  std::vector<std::pair<std::vector<int>, Canvas*>> roots;
  for (auto* canvas : Canvas::all())
    if (canvas->isActiveAndEnabled() && &canvas->root() == canvas)
      roots.emplace_back(treePlace(canvas->node()), canvas);
  std::sort(roots.begin(), roots.end());
  // Stable, so canvases of which neither is over the other keep the order of the tree.
  std::stable_sort(roots.begin(), roots.end(), [](auto& a, auto& b) { return b.second->isOver(*a.second); });
  // From front to back, to skip everything behind a window that covers the screen.
  bool isCovered = false;
  for (auto& [place, canvas] : std::views::reverse(roots)) {
    bool isOverlay = canvas->mode != CanvasMode::World && !canvas->viewCamera();
    // World canvases and those of a camera stay, because a camera with a target may still show
    // them.
    if (isOverlay && isCovered) continue;
    // The loop runs backwards, so adding at the front leaves the list from back to front.
    lists_.push_front({canvas, DrawList(*canvas)});
    if (isOverlay) isCovered = lists_.front().list.removeCovered(screen.size());
  }

  auto paintCameras = [this](bool withTarget) {
    for (auto* camera : Camera::drawing())
      if (bool(camera->target) == withTarget) paint(*camera);
  };
  // Textures come first, because a phone's graphics card would have to store the unfinished screen to draw one later.
  paintCameras(true);
  screen_->use();
  // The cameras leave their scissor rectangle on, which would limit the clearing.
  gl.Disable(GL_SCISSOR_TEST);
  gl.ClearColor(0, 0, 0, 1);
  gl.Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  if (!isCovered) paintCameras(false);

  screen_->use();
  gl.Disable(GL_SCISSOR_TEST);
  gl.Viewport(0, 0, width, height);
  use(false, false);
  gl.Disable(GL_CULL_FACE);
  auto size = screen.size();
  // Maps pixels to the range from -1 to 1: with a width of 800, x = 800 gives 800 * 2 / 800 - 1 =
  // 1.
  Matrix flat{2 / size.x, 0, 0, 0, 0, 2 / size.y, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1};
  for (auto& [root, list] : lists_)
    if (root->mode != CanvasMode::World && !root->viewCamera())
      for (auto& part : list.parts()) canvases_.paint(list, part, flat, size, nullptr);
  canvases_.batch.flush();
  screen_->finish();
  if (effects_) effects_->endFrame();
}

void Painter::paint(Camera& camera) {
  auto& surface = camera.target ? surfaceOf(*camera.target) : *screen_;
  auto whole = Vector2(float(surface.width()), float(surface.height()));
  auto low = camera.viewport.min() * whole, size = camera.viewport.size() * whole;
  if (size.x < 1 || size.y < 1) return;
  surface.use();
  // Target textures begin with the top row.
  float bottom = camera.target ? whole.y - low.y - size.y : low.y;
  gl.Viewport(GLint(low.x), GLint(bottom), GLsizei(size.x + 0.5f), GLsizei(size.y + 0.5f));
  gl.Scissor(GLint(low.x), GLint(bottom), GLsizei(size.x + 0.5f), GLsizei(size.y + 0.5f));
  gl.Enable(GL_SCISSOR_TEST);
  auto viewProjection = camera.matrix();
  // Turns the picture upside down to match the rows of the texture. This also reverses the winding
  // of the triangles, so the next line culls the other side.
  if (camera.target) viewProjection = Matrix{1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1} * viewProjection;
  gl.CullFace(camera.target ? GL_FRONT : GL_BACK);

  // GL clears the depth only while writing it is on, and earlier draws may have turned that off.
  gl.DepthMask(GL_TRUE);
  auto& ground = camera.background;
  gl.ClearColor(ground.r, ground.g, ground.b, ground.a);
  if (camera.clear != Clear::Nothing)
    gl.Clear(GL_DEPTH_BUFFER_BIT | (camera.clear == Clear::Colour ? GL_COLOR_BUFFER_BIT : 0));
  meshes_.setCamera(camera, viewProjection);
  flat_.setCamera(camera, viewProjection);
  if (camera.clear == Clear::Sky) {
    // Without the depth test nothing is written to the depth buffer either, so the sky hides no
    // mesh.
    use(false, false);
    gl.Disable(GL_CULL_FACE);
    flat_.sky(camera);
  }

  std::vector<Layered> layered;
  gather(camera, layered);
  // Stable, so the parts of a canvas and the materials of a mesh keep their order when all three
  // values are equal.
  std::stable_sort(layered.begin(), layered.end());
  for (auto& item : layered) {
    if (item.renderer) {
      paint(*item.renderer, item.part, MaterialLook(materialOf(*item.renderer, item.part)));
      continue;
    }
    auto& [root, list] = *item.canvas;
    use(root->mode == CanvasMode::World, false);
    gl.DepthMask(GL_FALSE);
    gl.Disable(GL_CULL_FACE);
    canvases_.paint(list, list.parts()[size_t(item.part)], viewProjection, size, &camera);
  }
  // The effects work on the finished surface, so waiting shapes have to be drawn first.
  canvases_.batch.flush();
  gl.DepthMask(GL_TRUE);
  for (auto* component : camera.node().components()) {
    auto* effect = dynamic_cast<ImageEffect*>(component);
    if (!effect || !effect->isActiveAndEnabled() || effect->blur().size <= 0) continue;
    if (!effects_) effects_ = std::make_unique<EffectPainter>();
    effects_->paint(effect->blur(), camera, surface);
  }
}

// Draws opaque meshes immediately: first those that cast no shadows, then the shadows, then the others. Everything else
// is added to `layered`.
void Painter::gather(const Camera& camera, std::vector<Layered>& layered) {
  struct Solid {
    const Renderer* renderer;
    int material;
    MaterialLook look;
    float end;  // distance from the camera to its far side
  };
  std::vector<Solid> solid;
  std::vector<Bounds> bodies;
  for (auto* renderer : Renderer::all()) {
    if (!renderer->isActiveAndEnabled() || !camera.sees(renderer->node())) continue;
    int materials = materialsOf(*renderer);
    if (materials == 0) continue;
    auto bounds = renderer->bounds();
    // Half the diagonal is the radius of a sphere around the whole box.
    if (!camera.sees(bounds.centre, bounds.size.magnitude() / 2)) continue;
    auto* mesh = dynamic_cast<const MeshRenderer*>(renderer);
    bool inCanvas = isInCanvas(*renderer);
    float distance = (bounds.centre - camera.node().worldPos()).magnitude();
    bool isSolid = false;
    for (int i = 0; i < materials; ++i) {
      // Extra materials need the last part below them, so they wait for the sorted pass.
      if (mesh && !inCanvas && i < mesh->mesh->parts.size()) {
        MaterialLook look(materialOf(*renderer, i));
        if (look.isOpaque()) {
          solid.push_back({renderer, i, look, distance + bounds.size.magnitude() / 2});
          isSolid = true;
          continue;
        }
      }
      layered.push_back({Canvas::layerOf(renderer->sortingLayer), renderer->order, distance, renderer, nullptr, i});
    }
    constexpr float largest = 8;  // larger objects count as part of the ground, and cast no shadow
    bool castsShadow = isSolid && renderer->castsShadows && !renderer->hidesShadow;
    if (quality.shadows && castsShadow && std::max(bounds.size.x, bounds.size.z) < largest) {
      auto low = bounds.min();
      low.y = renderer->localBounds().inWorld(renderer->node()).min().y;  // ground level, regardless of the pose
      bodies.push_back(Bounds::between(low, bounds.max()));
    }
  }
  for (auto& canvas : lists_) {
    auto& root = *canvas.root;
    // Overlay canvases have no camera, so they match none here and are left to the end of the
    // frame.
    if (root.mode == CanvasMode::World ? !camera.sees(root.node())
                                       : root.viewCamera() != Live(const_cast<Camera&>(camera)))
      continue;
    float distance = (root.node().worldPos() - camera.node().worldPos()).magnitude();
    auto& parts = canvas.list.parts();
    for (size_t i = 0; i < parts.size(); ++i)
      layered.push_back({parts[i].layer, parts[i].order, distance, nullptr, &canvas, int(i)});
  }

  // Shadows need the depth of the ground, and the bodies come after them so that no shadow darkens
  // them.
  auto middle =
      std::stable_partition(solid.begin(), solid.end(), [](auto& item) { return !item.renderer->castsShadows; });
  // From front to back, because covered pixels cost nothing. The ground is the last one, since it ends farthest away.
  std::stable_sort(solid.begin(), middle, [](auto& a, auto& b) { return a.end < b.end; });
  for (auto item = solid.begin(); item != middle; ++item) paint(*item->renderer, item->material, item->look);
  if (!bodies.empty()) {
    use(true, false);
    // The raised shadows must not write their depth, or they could hide the feet of bodies painted
    // afterwards.
    gl.DepthMask(GL_FALSE);
    gl.Disable(GL_CULL_FACE);
    gl.Enable(GL_POLYGON_OFFSET_FILL);
    gl.PolygonOffset(-2, -200);  // keeps the shadows above uneven ground
    for (auto& body : bodies) flat_.shadow(body);
    canvases_.batch.flush();
    gl.Disable(GL_POLYGON_OFFSET_FILL);
  }
  for (auto item = middle; item != solid.end(); ++item) paint(*item->renderer, item->material, item->look);
}

// The try covers the whole function, so a renderer that throws is logged and the others are still
// painted.
void Painter::paint(const Renderer& renderer, int material, const MaterialLook& look) try {
  if (look.colour.a <= 0 || look.dissolved >= 1) return;
  use(true, look.adds);
  auto* mesh = dynamic_cast<const MeshRenderer*>(&renderer);
  bool isPart = mesh && material < mesh->mesh->parts.size();
  // Added light, extra materials and flat shapes are tested against the depth but don't write it,
  // so they hide nothing painted later.
  gl.DepthMask(isPart && !look.adds ? GL_TRUE : GL_FALSE);
  if (mesh) {
    if (look.grass == MaterialLook::Grass::None)
      gl.Enable(GL_CULL_FACE);
    else
      gl.Disable(GL_CULL_FACE);
    meshes_.paint(*mesh, isPart ? material : mesh->mesh->parts.size() - 1, look);
  } else {
    gl.Disable(GL_CULL_FACE);
    flat_.paint(renderer, look);
  }
} catch (...) {
  Logger::exception("While painting " + renderer.hostName());
}

// Null before the first paint(). The rows arrive from the bottom up and are reversed: with a
// height of 3, row 0 is taken from row 2.
Ref<Texture> Painter::read() const {
  if (!screen_) return nullptr;
  auto lower = screen_->read();
  int row = screen_->width() * 4, height = screen_->height();
  Bytes pixels;
  pixels.resize(lower.size());
  for (int y = 0; y < height; ++y) std::copy_n(lower.data() + (height - 1 - y) * row, row, pixels.data() + y * row);
  return make<Texture>(screen_->width(), height, std::move(pixels));
}

}  // namespace engine
