/*
 * Draws battles at a lower resolution while the frame rate is poor. updateRenderScale() averages
 * the rate over about a second and passes a share of the screen size to setRenderScale(), which
 * makes the camera draw into a texture that an image on a canvas shows. A share of 0 means drawing
 * straight to the screen. The switch is shared by all cameras, while the measurements belong to
 * the current instance.
 */
#include "engine/scene/Scene.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/UpscaleRenderer.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/looks/RendererHelper.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

void UpscaleRenderer::plain(Node& node) {
  auto& canvas = node.add<Canvas>();
  canvas.order = -10000;
  node.get<UpscaleRenderer>()->hitTarget = false;
}

void BattleCamera::setEnabledRenderTarget(bool on) {
  // The flag is stored even without a camera. The measurement restarts just when the value
  // changes.
  if (std::exchange(enabledRenderTarget_, on) == on || !instance) return;
  instance->slow_ = on;  // assumed until the frame rate has been measured for a second
  instance->rates_ = instance->sampled_ = instance->frames_ = 0;
}

static bool isBattle() {
  for (auto other : {"LoginScene", "LoadingScene", "SelectScene", "CreateScene"})
    if (lower(activeScene()) == lower(other)) return false;
  return true;
}

void BattleCamera::updateRenderScale() {
  constexpr float slowRate = 18, smallShare = 0.75f;
  if (!optionRead_ && OptionManager::Instance) {
    optionRead_ = true;
    setEnabledRenderTarget(isBattle() && OptionManager::options().enableRenderTarget.get() == 1);
  }
  if (enabledRenderTarget_ && frameTime.unscaledDelta > 0) {
    rates_ += 1 / frameTime.unscaledDelta;
    sampled_ += frameTime.unscaledDelta;
    ++frames_;
    if (sampled_ >= 1) {
      // This is the mean of the frames' rates: 50 frames of 0.02 seconds give 50, which ends the
      // small picture, while 10 frames of 0.1 seconds give 10, below 18.
      slow_ = rates_ / frames_ < slowRate;
      rates_ = sampled_ = frames_ = 0;
    }
  }
  setRenderScale(enabledRenderTarget_ && slow_ ? smallShare : 0);
}

void BattleCamera::setRenderScale(float share) {
  auto camera = cam();
  auto size = screen.size();
  bool isSame = renderScale_ == share &&
                (share == 0 || renderedScreenSize_ == size);  // rotating the device changes the size of the texture
  if (!camera || isSame) return;
  // Stored before anything can fail, so that a missing texture or image isn't tried again every
  // frame.
  renderScale_ = share;
  renderedScreenSize_ = size;
  camera->target = target_ = nullptr;
  if (upscaler_) destroy(*upscaler_);
  auto target = RendererHelper::CreateRenderTarget(share);
  if (!target) return;
  upscaler_ = ResourceLoadHelper::LoadByPath("UpscaleRenderer", false, nullptr);
  auto images = upscaler_ ? upscaler_->getBelow<RawImage>(true) : std::vector<Live<RawImage>>();
  // Without an image to show it, the texture would never reach the screen, so the camera keeps
  // drawing directly.
  if (images.empty()) return;
  camera->target = target_ = target;
  images.front()->texture = camera->target;
}

Ref<Texture> BattleCamera::CameraRenderTarget() { return instance ? instance->target_ : nullptr; }

void BattleCamera::setCameraRenderTarget(Ref<Texture> target) {
  if (IsValidCamera()) instance->cam()->target = instance->target_ = target;
}

bool BattleCamera::IsEqualCamera(const Camera& camera) { return IsValidCamera() && instance->cam().get() == &camera; }

std::optional<Ray> BattleCamera::ScreenPointRenderTargetToRay(const Vector2& screenPos) {
  auto camera = IsValidCamera() ? instance->cam() : Camera::main();
  if (!camera) {
    Logger::warning("There is no main camera");
    return {};
  }
  auto target = std::exchange(camera->target, nullptr);  // the position is in pixels of the screen, not of the texture
  auto ray = camera->screenRay(screenPos);
  camera->target = target;
  return ray;
}

}  // namespace Kelvo
