#include "Kelvo/devtools/workbenches/CameraClick.h"

#include "engine/platform/Files.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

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
  if (m_camera && m_camera->target == picture) m_camera->target = before;
  auto now = localNow();
  files::write(format("{0}{1}-{2:00}-{3:00}_{4:00}-{5:00}-{6:00}.png", m_savePath, now.year(), now.month(), now.day(),
                      now.hour(), now.minute(), now.second()),
               picture->toPng());
}

}  // namespace Kelvo
