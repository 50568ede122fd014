/*
 * Shows a link button only while its conditions hold, checking them again whenever the clock value
 * changes, and opens the page in the game's web window if wanted and present, otherwise through
 * the device.
 */
#include "Kelvo/ui/controls/WebLinkAction.h"

#include "engine/platform/Device.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WebLinkAction)

void WebLinkAction::onWake() {
  if (linkBtn) {
    GUIHelper::AddButtonHandler(linkBtn, *this, &WebLinkAction::onClick);
    linkBtn->setActive(false);
  }
  updateVisibility();
}

void WebLinkAction::updateVisibility() {
  auto now = TimeUtil::GetCurrentUSec();
  if (std::exchange(prevCheckTime_, now) != now && linkBtn) linkBtn->setActive(isOffered(now));
}

bool WebLinkAction::isOffered(USec now) {
  // Looked up on the first check and kept, so later changes to the list or the stage have no
  // effect.
  if (!judgeStage_) judgeStage_ = ApplyBuildStages.contains(KelvoBuildSetting::currentSetting().buildStage);
  bool always = startUSec == 0 && endUSec == 0;
  if (!*judgeStage_ || (!always && (now < startUSec || now > endUSec))) return false;
  return !useCheckLevel || (Session::getTeamInfo() && Session::getHeroLevel() >= checkLevel);
}

void WebLinkAction::onClick() {
  if (useWebView && KelvoWebWindow::instance)
    KelvoWebWindow::instance->ShowWeb(linkUrl, false);
  else
    device().openAddress(linkUrl);
}

}  // namespace Kelvo
