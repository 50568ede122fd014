/*
 * Builds and fills one row for a guild member and passes clicks on to callbacks. Set keeps the
 * member in info_, and the handlers wired in onWake read it from there at the click, so a row can
 * be given another member without wiring it again. Set also chooses the buttons to show, from
 * canChange, the player's own join state and the member's record. The row itself changes no guild
 * data.
 */
#include "Kelvo/screens/guild/GuildMemberItemWidget.h"

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildMemberItemWidget)

using SceneHelper::setActive;
using MemberType = GuildSchema::MemberType;

// The player at the left, what he does for the guild at the right; below it his times, and what can be done with him.
void GuildMemberItemWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float avatar = look.icon + look.gap, times = 22, presses = 38, gap = look.gap / 2;
  // The height is made of three bands, player, times and buttons, with one gap after each. The
  // offsets further down add up the same parts, so a new band has to be counted in both places.
  standFree(node, {look.column, avatar + times + presses + 3 * gap});
  node.get<Image>()->bare = look.row;
  node.get<Image>()->round = look.round;
  auto& row = *node.get<GuildMemberItemWidget>();
  row.icon = addPlain<AvatarWidget>(node, "player");
  below(row.icon->node(), 0, avatar, 0, 0.68f);
  // The helper below captures this by reference: raising it moves the lines added afterwards. The
  // rank sits at the first gap, the two figures 20 and 40 lower.
  float top = gap;
  auto line = [&](const char* name, float left, float right, TextSide side) -> Live<Label> {
    auto& label = addText(node, name, {}, {}, look.small);
    stretch(label.node(), {left, 1}, {right, 1}, {look.gap, -top - 20}, {look.gap, top});
    label.side = side;
    return label;
  };
  row.tmp_memberType = line("rank", 0.68f, 1, TextSide::Right);
  row.tmp_memberType->colour = look.title;
  auto crown = line("crown", 0.64f, 0.74f, TextSide::Left);
  crown->setText("★");
  crown->colour = look.title;
  row.masterMark = crown->node();
  for (auto [label, key] : {std::pair(&row.tmp_point, "week"), {&row.tmp_donate, "given"}}) {
    top += 20;
    *label = line(key, 0.6f, 1, TextSide::Right);
    localize(**label, "GuildWindow", key);
  }
  // Starts the band of times below the avatar; both columns share this height, so it isn't raised
  // in the loop.
  top = avatar + gap;
  for (auto [label, key, left] :
       {std::tuple(&row.tmp_joindate, "joined", 0.f), {&row.tmp_lastLoginTime, "seen", 0.5f}}) {
    // Caption and time cover the same half of the row, one held to its left side and one to its
    // right.
    auto caption = line(key, left, left + 0.5f, TextSide::Left);
    caption->colour = look.faint;
    localize(*caption, "GuildWindow", key);
    *label = line((std::string(key) + "Time").c_str(), left, left + 0.5f, TextSide::Right);
  }
  auto& buttons = addPart(node, "buttons", {}, {});
  below(buttons, avatar + times + 2 * gap, presses);
  auto& lines = buttons.add<LineLayout>();
  lines.setAxis(Axis::Horizontal);
  lines.setResizes(false);
  lines.setStretches(false);
  lines.setAlign({1, 0.5f});
  lines.setSpacing(gap);
  lines.setPadding({gap, gap, 0, 0});
  for (auto [button, name, caption] : {std::tuple(&row.Btn_Accept, "Btn_Accept", "Accept"),
                                       {&row.Btn_DonateHistory, "Btn_Donations", "Gifts"},
                                       {&row.Btn_Degrade, "Btn_Replace", "Replace"},
                                       {&row.Btn_Change, "Btn_Rank", "Rank"},
                                       {&row.Btn_Ban, "Btn_Dismiss", "Dismiss"}}) {
    *button = addPress(buttons, name, {}, {84, presses - 2}, caption);
  }
  // Set never touches this button, so it stays hidden unless the code using the row activates it.
  row.Btn_Accept->node().setActive(false);
}

void GuildMemberItemWidget::onWake() {
  // Takes a pointer to the callback member instead of its value, so a callback may be assigned or
  // replaced after waking. One that isn't set makes the click do nothing.
  auto wire = [this](Live<Button> button, OnMember GuildMemberItemWidget::* callback) {
    GUIHelper::AddButtonHandler(button, *this, [callback](GuildMemberItemWidget& self) {
      if (self.*callback) (self.*callback)(self.info_);
    });
  };
  wire(Btn_Ban, &GuildMemberItemWidget::onBan);
  wire(Btn_Change, &GuildMemberItemWidget::onShowChangeMemberType);
  wire(Btn_DonateHistory, &GuildMemberItemWidget::onShowDonateHistory);
  GUIHelper::AddButtonHandler(Btn_Accept, *this, [](GuildMemberItemWidget& self) {
    // Accepting has no callback of its own: it is a change of rank to Member.
    if (self.onChangeMemberType) self.onChangeMemberType(self.info_, MemberType::Member);
  });
  GUIHelper::AddButtonHandler(Btn_Degrade, *this, [](GuildMemberItemWidget& self) {
    auto locks = ContentsLockManager::Instance;
    // The lock is tested at the click and has no part in whether the button is shown.
    if (locks && locks->isLock(ContentLockType::GuildDegrade, true)) return;
    if (self.onDegrade) self.onDegrade(self.info_);
  });
}

void GuildMemberItemWidget::Set(const Ref<GuildMemberInfo>& member, bool canChange) {
  info_ = member;
  if (!member) return;
  if (icon) icon->Set(member->teamId, member->GetName());
  // Counts the current game week only, whereas the figure below it is a total.
  GUIHelper::setFormat(tmp_point, {GUIHelper::buildInt(member->GetContribution(TimeUtil::getGameWeek()), true)});
  GUIHelper::setFormat(tmp_donate, {GUIHelper::buildInt(member->totalSkylight, true)});
  if (tmp_memberType) tmp_memberType->setText(GuildDescTool::buildMemberType(member->memberType));
  bool isMaster = member->memberType == MemberType::Master;
  setActive(masterMark, isMaster);
  UITimeUpdater::SetElapsedTime(tmp_joindate, member->joinDate, true);
  // Without a known login the updater is cleared; otherwise a reused row would go on counting the
  // time of the member it showed before.
  if (auto seen = member->GetLastLoginTime())
    UITimeUpdater::SetElapsedTime(tmp_lastLoginTime, seen, true);
  else
    UITimeUpdater::Clear(tmp_lastLoginTime);
  setActive(Btn_Ban, canChange);
  // The button stays visible but can't be used on the master or on the player's own row, so nobody
  // dismisses either from here.
  GUIHelper::SetInteractable(Btn_Ban, !isMaster && member->teamId != Session::teamId());
  setActive(Btn_Change, canChange);
  auto own = Session::instance ? Session::instance->guildJoinState() : nullptr;
  // Both sides have to agree: the player must be entitled to replace somebody, and this member
  // must be one who can be replaced. Without a join state the answer is false.
  bool degradable = own && own->CanDegrade() && member->CanBeDegraded();
  setActive(Btn_Degrade, degradable);
  // Only a master sees the gifts, and only on rows without the replace button, so the two are
  // never shown together.
  setActive(Btn_DonateHistory, own && own->isMember(MemberType::Master) && !degradable);
}

}  // namespace Kelvo
