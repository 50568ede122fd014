#include "engine/view/gl/Painter.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"

namespace engine {

void Painter::paint() {
  freeUnusedOnCard();
  int width = std::max(screen.width, 1), height = std::max(screen.height, 1);
  if (!screen_ || screen_->width() != width || screen_->height() != height)
    screen_ = std::make_unique<Surface>(width, height);
  screen_->use();
  gl.ClearColor(0, 0, 0, 1);
  gl.Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  gl.Disable(GL_CULL_FACE);
  gl.Disable(GL_DEPTH_TEST);
  gl.Enable(GL_BLEND);
  gl.BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

  std::vector<Canvas*> roots;
  for (auto& canvas : findAll<Canvas>())
    if (canvas->enabled() && &canvas->root() == canvas.get()) roots.push_back(canvas.get());
  std::stable_sort(roots.begin(), roots.end(), [](auto* a, auto* b) { return b->isOver(*a); });
  auto size = screen.size();
  Matrix flat{2 / size.x, 0, 0, 0, 0, 2 / size.y, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1};
  for (auto* root : roots) {
    auto eye = root->eye();
    DrawList list(*root);
    for (auto& part : list.parts()) canvases_.paint(list, part, eye ? eye->matrix() : flat, size, eye.get());
  }
  canvases_.batch.flush();
}

}  // namespace engine
