/*
 * Takes a screenshot by letting the camera draw one frame into a texture, which is then saved as a
 * PNG file. Clicks during a running shot are ignored.
 */
#include "Kelvo/devtools/workbenches/CameraClick.h"

#include "engine/platform/Files.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

RECORDS(CameraClick)

void CameraClick::onWake() {
  if (!m_camera) m_camera = node().get<Camera>();
}

void CameraClick::onBegin() {
  m_resWidth = screen.width;
  m_resHeight = screen.height;
  m_savePath = files::dataFolder() + "/ScreenShot/";
  Logger::log(m_savePath);
}

void CameraClick::ClickScreenShot() {
  if (!shooting_ || shooting_->done()) shooting_ = start(shoot());
}

Routine CameraClick::shoot() {
  auto picture = make<Texture>(m_resWidth, m_resHeight);
  auto before = std::exchange(m_camera->target, picture);
  co_await frameDrawn();
  // The camera may have been destroyed or given another target during the wait; a newer target
  // must not be overwritten.
  if (m_camera && m_camera->target == picture) m_camera->target = before;
  auto time = TimeStringUtil::ConvertToNamePart(localNow(), "yyyy-MM-dd_HH-mm-ss");
  files::write(m_savePath.str() + time + ".png", picture->toPng());
}

}  // namespace Kelvo
