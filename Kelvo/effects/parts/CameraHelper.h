#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The part of the screen that a camera fills.
namespace CameraHelper {
constexpr Box DEFAULT_VIEWPORT{0, 0, 1, 1};
Box RetainAspectRatio(float widthRatio, float heightRatio);  // the largest of that shape, in the middle
void RetainAspectRatio(Camera& camera, float widthRatio, float heightRatio);
void SetViewportRect(Camera& camera, float x, float y, float width, float height);
void ResetViewportRect(Camera& camera);
}  // namespace CameraHelper

// Gives the picture of its camera always the same shape, between bars, as in a film.
class RetainAspectRatioBehaviour : public Component {
 public:
  Live<Camera> camera;  // none: that of its node
  float widthRatio = 16, heightRatio = 9;
  bool replace = true;     // false: fits into the bars what the camera filled before
  bool leftScale = false;  // then: a narrow one stands on the left
  FIELDS(named("m_camera", camera), named("m_widthRatio", widthRatio), named("m_heightRatio", heightRatio),
         named("m_replace", replace), named("m_leftScale", leftScale))

  void DoReset();
  void SaveCameraViewport();
  void RetainAspectRatio();
  void SetReplace(bool on) { replace = on; }
  bool IsRenderTargetTexture() const;
  void onBegin() override { DoReset(); }

 private:
  Box savedViewport_ = CameraHelper::DEFAULT_VIEWPORT;
};

}  // namespace Kelvo
