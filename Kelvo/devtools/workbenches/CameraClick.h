#pragma once
#include "engine/view/Camera.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Photographs what a camera sees.
class CameraClick : public Component {
 public:
  Live<Camera> m_camera;  // that of the same node when none is named
  int m_resWidth = 0, m_resHeight = 0;
  Text m_savePath;
  FIELDS(m_camera)

  void ClickScreenShot();  // with the next frame, into a file named after the time

  void onWake() override;
  void onBegin() override;

 private:
  Routine shoot();
  Handle shooting_;
};

}  // namespace Kelvo
