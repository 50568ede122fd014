/*
 * Leads the player through the pages of a new profile and sends the result. The buttons of all
 * pages lead to the same handlers, which move curstep_ through turnTo; DoInvalidate then makes the
 * page and its buttons match that index. The selections stay in the pages, and chosen collects
 * them for both the preview and the request, so the two agree.
 */
#include "Kelvo/screens/social/profile/RegisterLicenseWindow.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/profile/RegisterLicense_Photo.h"
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {

RECORDS(RegisterLicenseWindow, RegisterLicenseWindow::Step)

// --- pages

void RegisterLicenseWindow::Show(bool show) {
  // Starting at -1 means that there is no current page, so OnNext skips the check and opens page
  // 0. The list is filled only the first time, or each opening would add the button handlers
  // again.
  if (show) {
    curstep_ = -1;
    if (steps_.isEmpty()) {
      // The order matters: the regions depend on the nation, and the last page is the one with the
      // button that saves.
      steps_ = {gender, age, nation, address, photo, prefs, check};
      for (auto& step : steps_) {
        GUIHelper::AddButtonHandler(step->Btn_Prev, *this, &RegisterLicenseWindow::OnPrev);
        GUIHelper::AddButtonHandler(step->Btn_Next, *this, &RegisterLicenseWindow::OnNext);
        GUIHelper::AddButtonHandler(step->Btn_Confirm, *this, &RegisterLicenseWindow::OnCirfirm);
      }
    }
    OnNext();
  }
  WidgetWindow::Show(show);
}

void RegisterLicenseWindow::OnNext() {
  auto step = GetCurrentStep();
  if (!step || step->checkNext()) turnTo(curstep_ + 1);
}

// Keeps the index within the list, so going back from page 0 stays there and going on from page 6
// stays at 6. The list must not be empty. onOpen also runs when the player goes back, before
// Invalidate asks for the page to be shown.
void RegisterLicenseWindow::turnTo(int page) {
  curstep_ = std::clamp(page, 0, steps_.size() - 1);
  steps_[curstep_]->onOpen();
  Invalidate();
}

void RegisterLicenseWindow::DoInvalidate() {
  for (int i = 0; i < steps_.size(); ++i) SceneHelper::setActive(steps_[i], i == curstep_);
  auto step = GetCurrentStep();
  if (!step) return;
  bool isLast = curstep_ == steps_.size() - 1;
  GUIHelper::SetInteractable(step->Btn_Prev, curstep_ > 0);
  SceneHelper::setActive(step->Btn_Next, !isLast);
  SceneHelper::setActive(step->Btn_Confirm, isLast);
}

// --- profile

// Returns the selections. Without a new photo, the current one is kept.
Ref<RegisterLicense> RegisterLicenseWindow::chosen() const {
  auto team = Session::getTeamInfo();
  auto request = make<RegisterLicense>();
  request->gender = gender->selected();
  request->nation = int8_t(nation->selected());
  request->age = age->selected();
  request->address = address->selected();
  // A new photo has priority: with 9 uploaded and 5 on the team, this gives 9; with nothing
  // uploaded, it gives 5. Without a team, the page's own value is used, even if it is 0.
  request->photoUid = photo->photoUid() || !team ? photo->photoUid() : team->team->photoUid;
  request->prefs = empty;
  for (int id : prefs->selected()) request->prefs.add(uint8_t(id));
  return request;
}

std::pair<Ref<AvatarGuildSchema>, Ref<LicenseInfo>> RegisterLicenseWindow::makeTempLicenseInfo(
    const TeamInfo& teamInfo) const {
  auto choice = chosen();
  auto avatar = teamInfo.getAvatar();
  avatar->gender = choice->gender;
  avatar->nation = choice->nation;
  auto license = make<LicenseInfo>();
  license->teamId = Uid::TEMPLICENSE;
  license->gender = choice->gender;
  license->nation = choice->nation;
  license->age = choice->age;
  license->address = choice->address;
  license->license = "";
  license->prefs = choice->prefs;
  return {avatar, license};
}

void RegisterLicenseWindow::OnCirfirm() {
  auto request = chosen();
  // The handler keeps the request, since the selections that were sent are written into the team
  // together with the reply.
  NetMsgExtension::RequestWithLock(request, *this,
                                   [request](RegisterLicenseWindow& self, RegisterLicense::Result& reply) {
                                     if (auto team = Session::getTeamInfo())
                                       request->writeTo(*team->team, reply.license);
                                     AvatarManager::Remove(Session::teamId());  // the cached profile is outdated
                                     // The window may be gone when the reply arrives; the team and
                                     // the cache are updated even then.
                                     if (!self.isDestroyed()) self.Close();
                                   });
}

}  // namespace Kelvo
