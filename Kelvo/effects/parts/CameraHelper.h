#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Viewports: the part of the screen that a camera fills.
namespace CameraHelper {
constexpr Box DEFAULT_VIEWPORT{0, 0, 1, 1};
// Returns the largest centred viewport with this aspect ratio.
Box RetainAspectRatio(float widthRatio, float heightRatio);
void RetainAspectRatio(Camera& camera, float widthRatio, float heightRatio);
void SetViewportRect(Camera& camera, float x, float y, float width, float height);
void ResetViewportRect(Camera& camera);
}  // namespace CameraHelper

// Keeps the aspect ratio of a camera by adding bars, as in a film.
class RetainAspectRatioBehaviour : public Component {
 public:
  Live<Camera> camera;  // defaults to the camera on the same node
  float widthRatio = 16, heightRatio = 9;
  bool replace = true;     // false fits the previous viewport between the bars
  bool leftScale = false;  // if `replace` is false, moves a narrow viewport to the left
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
