/*
 * Draws one guild member as a row and decides which buttons the player sees and can press. onWake
 * ties the buttons to callbacks that the owner of the row assigns, while Set fills the texts and
 * switches the buttons by the member's rank and the player's rights. The handlers look up the
 * callback and the member at the click, so a row can be given another member without being wired
 * again.
 */
#include "Kelvo/screens/guild/members/GuildMemberItemWidget.h"

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildMemberItemWidget)

using SceneHelper::setActive;
using MemberType = GuildSchema::MemberType;

// The player is on the left, his rank and contribution on the right. Below them are the dates and the buttons.
void GuildMemberItemWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float avatar = look.icon + look.gap, line = 20, gap = look.gap / 2, times = 168;
  setFixedLayout(node, {look.column, plainHeight}, look.row);
  icon = below(addPlain<AvatarWidget>(node, "player"), 0, avatar, {}, {0, 0.66f});
  auto right = [&](const char* name, int number) -> Live<Label> {
    // Lines are 20 apart below a margin of gap, so number 2 starts at gap + 40.
    return below(addText(node, name, look.small, TextSide::Right), gap + line * float(number), line, {0, look.gap},
                 {0.66f, 1});
  };
  tmp_memberType = right("rank", 0);
  tmp_memberType->colour = look.title;
  masterMark = addCrown(icon);
  tmp_point = right("week", 1);
  localize(*tmp_point, "GuildWindow", "week");
  tmp_donate = right("given", 2);
  localize(*tmp_donate, "GuildWindow", "given");
  shrinkToFit(*tmp_donate);
  // Counts from the bottom edge. The join date takes gap + 20 to gap + 40, and the last login, one
  // line lower, takes gap to gap + 20.
  float low = line + gap;
  for (auto [label, key] : {std::pair(&tmp_joindate, "joined"), {&tmp_lastLoginTime, "seen"}}) {
    *label = stretch(addText(node, key, look.small), {0, 0}, {0, 0}, {look.gap, low}, {-times, -low - line});
    addCaption(**label, "GuildWindow", key);
    low -= line;
  }
  auto& buttons = addPart(node, "buttons", {}, {});
  // Begins at 168, where the dates end, and is as high as their two lines, 2 * 20 = 40.
  stretch(buttons, {0, 0}, {1, 0}, {times, gap}, {gap, -gap - 2 * line});
  lineUp(buttons, 1, gap);
  for (auto [button, name, caption] : {std::tuple(&Btn_Accept, "Btn_Accept", "Accept"),
                                       {&Btn_DonateHistory, "Btn_Donations", "Gifts"},
                                       {&Btn_Degrade, "Btn_Replace", "Replace"},
                                       {&Btn_Change, "Btn_Rank", "New rank"},
                                       {&Btn_Ban, "Btn_Dismiss", "Dismiss"}})
    *button = addTextButton(buttons, name, {}, {72, 2 * line - gap}, caption);
  // Set doesn't touch this button, so it stays hidden until the owner of the row turns it on.
  Btn_Accept->node().setActive(false);
}

void GuildMemberItemWidget::onWake() {
  // Takes a pointer to the field and not its present value. A callback assigned after onWake
  // therefore still works.
  auto wire = [this](Live<Button> button, OnMember GuildMemberItemWidget::* callback) {
    GUIHelper::AddButtonHandler(button, *this, [callback](GuildMemberItemWidget& self) {
      if (self.*callback) (self.*callback)(self.info_);
    });
  };
  wire(Btn_Ban, &GuildMemberItemWidget::onBan);
  wire(Btn_Change, &GuildMemberItemWidget::onShowChangeMemberType);
  wire(Btn_DonateHistory, &GuildMemberItemWidget::onShowDonateHistory);
  // Accepting an applicant is a change of rank to Member, so it shares the callback for rank
  // changes.
  GUIHelper::AddButtonHandler(Btn_Accept, *this, [](GuildMemberItemWidget& self) {
    if (self.onChangeMemberType) self.onChangeMemberType(self.info_, MemberType::Member);
  });
  GUIHelper::AddButtonHandler(Btn_Degrade, *this, [](GuildMemberItemWidget& self) {
    // The lock is tested at the click. Set doesn't consider it, so the button can be visible while
    // it does nothing.
    if (ContentsLockManager::isLocked(ContentLockType::GuildDegrade)) return;
    if (self.onDegrade) self.onDegrade(self.info_);
  });
}

void GuildMemberItemWidget::Set(const Ref<GuildMemberInfo>& member, bool canChange) {
  info_ = member;
  // A null member replaces info_, but the texts and buttons keep their former state.
  if (!member) return;
  if (icon) icon->Set(member->teamId, member->GetName());
  GUIHelper::setFormat(tmp_point, {GUIHelper::buildInt(member->GetContribution(TimeUtil::getGameWeek()), true)});
  GUIHelper::setFormat(tmp_donate, {GUIHelper::buildInt(member->totalSkylight, true)});
  if (tmp_memberType) tmp_memberType->setText(GuildDescTool::buildMemberType(member->memberType));
  bool isMaster = member->memberType == MemberType::Master;
  setActive(masterMark, isMaster);
  // Applicants have no contribution or join date worth showing, so these labels appear only for
  // ranks above Waiting.
  for (auto& label : {tmp_point, tmp_donate, tmp_joindate}) setActive(label, member->memberType > MemberType::Waiting);
  UITimeUpdater::SetElapsedTime(tmp_joindate, member->joinDate, true);
  // A row that showed someone else before would keep his time if the label weren't cleared.
  if (auto seen = member->GetLastLoginTime())
    UITimeUpdater::SetElapsedTime(tmp_lastLoginTime, seen, true);
  else
    UITimeUpdater::Clear(tmp_lastLoginTime);
  setActive(Btn_Ban, canChange);
  // canChange decides whether the button is seen, this line whether it can be pressed. It is
  // disabled for the master and for the player himself.
  GUIHelper::SetInteractable(Btn_Ban, !isMaster && member->teamId != Session::teamId());
  setActive(Btn_Change, canChange);
  auto own = Session::guildJoinState();
  bool degradable = own && own->CanDegrade() && member->CanBeDegraded();
  setActive(Btn_Degrade, degradable);
  // Gives way to Btn_Degrade, so at most one of the two is visible in a row.
  setActive(Btn_DonateHistory, own && own->isMember(MemberType::Master) && !degradable);
}

}  // namespace Kelvo
