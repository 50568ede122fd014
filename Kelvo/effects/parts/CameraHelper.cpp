/*
 * Computes viewports with a fixed aspect ratio and assigns them to cameras. The component saves
 * its camera's viewport before fitting it, because the mode without `replace` starts from the
 * saved one. It leaves a camera alone that draws into a texture.
 */
#include "Kelvo/effects/parts/CameraHelper.h"

#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RetainAspectRatioBehaviour)

Box CameraHelper::RetainAspectRatio(float widthRatio, float heightRatio) {
  auto size = screen.size();
  // Compares the screen with the wanted ratio. For 16:9, 400 x 300 gives 0.75, thus bars of 0.125
  // above and below; 1440 x 720 gives 1.125, thus a width of 8/9 with 1/18 at each side.
  float wider = size.x / size.y / (widthRatio / heightRatio);
  if (wider < 1) return {0, (1 - wider) / 2, 1, wider};
  return {(1 - 1 / wider) / 2, 0, 1 / wider, 1};
}

void CameraHelper::RetainAspectRatio(Camera& camera, float widthRatio, float heightRatio) {
  camera.viewport = RetainAspectRatio(widthRatio, heightRatio);
}

void CameraHelper::SetViewportRect(Camera& camera, float x, float y, float width, float height) {
  camera.viewport = {x, y, width, height};
}

void CameraHelper::ResetViewportRect(Camera& camera) { camera.viewport = DEFAULT_VIEWPORT; }

void RetainAspectRatioBehaviour::DoReset() {
  SaveCameraViewport();
  RetainAspectRatio();
}

void RetainAspectRatioBehaviour::SaveCameraViewport() {
  if (camera) savedViewport_ = camera->viewport;
}

bool RetainAspectRatioBehaviour::IsRenderTargetTexture() const { return camera && camera->target; }

void RetainAspectRatioBehaviour::RetainAspectRatio() {
  if (!camera) {
    camera = node().get<Camera>();
    // DoReset() couldn't save anything while the camera was unset.
    SaveCameraViewport();
  }
  if (!camera || IsRenderTargetTexture()) return;
  if (replace) return CameraHelper::RetainAspectRatio(*camera, widthRatio, heightRatio);
  auto barred = CameraHelper::RetainAspectRatio(widthRatio, heightRatio);
  auto& before = savedViewport_;
  Box fitted{2 * barred.x + before.x * barred.width, 0.5f * barred.y + before.y * barred.height,
             before.width * barred.width, before.height * barred.height};
  // From a full viewport at 1440 x 720, x is 1/9 and the width 8/9, so subtracting 1/9 puts it at
  // the left edge.
  if (leftScale && fitted.width < 1) fitted.x -= 1 - fitted.width;
  camera->viewport = fitted;
}

}  // namespace Kelvo
