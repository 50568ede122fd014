#pragma once
#include "engine/view/Camera.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Takes screenshots with a camera.
class CameraClick : public Component {
 public:
  Live<Camera> m_camera;  // defaults to the camera on the same node
  int m_resWidth = 0, m_resHeight = 0;
  Text m_savePath;
  FIELDS(m_camera)

  void ClickScreenShot();  // saves the next frame in a file named after the current time

  void onWake() override;
  void onBegin() override;

 private:
  Routine shoot();
  Handle shooting_;
};

}  // namespace Kelvo
