/*
 * Redirects the cameras into one texture, shows it on a canvas of its own and fades it out.
 * `restore` gives the cameras back after one frame or, if they are to keep rendering, when the
 * node is destroyed at the end of the fade.
 */
#include "Kelvo/effects/looks/CameraBlendingTransition.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/scene/BattleCamera.h"

namespace Kelvo {

void CameraBlendingTransition::Show(const List<Live<Camera>>& cameras, float seconds, bool keepRenderingToRT) {
  auto& node = create("CameraBlendingTransition");
  node.add<Canvas>().order = 1;
  auto& image = create("Image", &node).add<RawImage>();
  image.hitTarget = false;
  image.rect().fill();
  auto& transition = node.add<CameraBlendingTransition>();
  transition.image_ = image;
  transition.picture_ = make<Texture>(1024, 1024);
  image.texture = transition.picture_;
  // The square picture is stretched over the screen, so the cameras need the screen's aspect to
  // look undistorted.
  float aspect = screen.size().x / screen.size().y;
  for (auto& camera : cameras) {
    if (!camera) continue;
    transition.cameras_.push_back({camera, camera->fixedAspect});
    camera->target = transition.picture_;
    camera->fixedAspect = aspect;
  }
  transition.start(transition.run(seconds, keepRenderingToRT));
}

Routine CameraBlendingTransition::run(float duration, bool keep) {
  if (!keep) {
    // Leaves the cameras a frame to draw into the picture before they are taken off it.
    co_await nextFrame();
    restore();
  }
  for (float elapsed = 0; elapsed < duration; co_await nextFrame()) {
    elapsed += frameTime.delta;
    image_->colour = {1, 1, 1, std::max(0.f, 1 - elapsed / duration)};
  }
  destroy(node());
}

void CameraBlendingTransition::restore() {
  // Empties the list first, so that the later call from onDestroy doesn't touch cameras already
  // given back.
  for (auto& [camera, aspect] : std::exchange(cameras_, {})) {
    if (!camera) continue;
    camera->target = BattleCamera::IsEqualCamera(*camera) ? BattleCamera::CameraRenderTarget() : nullptr;
    camera->fixedAspect = aspect;
  }
}

}  // namespace Kelvo
