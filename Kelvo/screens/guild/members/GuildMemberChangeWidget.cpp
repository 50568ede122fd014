/*
 * Runs the panel in which a leader gives a guild member another rank or dismisses him. Set stores
 * the member with two callbacks and fills the texts. Show(true) then works out which ranks to
 * offer from that member and the player's own rank, so Set has to come first. The buttons send
 * nothing themselves: they hand the stored member to the callbacks.
 */
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"

#include "engine/ui/Dropdown.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/GuildRights.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildMemberChangeWidget)

using MemberType = GuildSchema::MemberType;

void GuildMemberChangeWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float line = 28;
  node.name = "MemberWindow";
  avatar = addPlain<AvatarWidget>(node, "player");
  auto& facts = addPart(node, "facts", {}, {look.column, 3 * line});
  facts.add<FitContent>();
  int row = 0;
  for (auto [label, key] : {std::pair(&tmp_memberType, "rank"), {&tmp_point, "thisweek"}, {&tmp_joinDate, "since"}}) {
    float top = line * float(row++);
    // Caption and value share a row. For "since", the third key, top is 2 * 28 = 56, with the
    // caption on the left and "sinceValue" on the right. Only the value goes into a field, because
    // Set writes to it later.
    for (bool isCaption : {true, false}) {
      auto& text = addText(facts, isCaption ? key : std::string(key) + "Value", {}, {}, look.small);
      below(text.node(), top, line);
      text.side = isCaption ? TextSide::Left : TextSide::Right;
      if (isCaption) {
        text.colour = look.faint;
        localize(text, "GuildWindow", key);
      } else {
        *label = text;
      }
    }
  }
  masterMark = addCrown(avatar);
  memberTypeDrop = addPlain<Dropdown>(node, "New_rank");
  Btn_Confirm = addPlain<Button>(node, "Btn_GiveRank");
  Btn_Ban = addPlain<Button>(node, "Btn_SendAway");
}

void GuildMemberChangeWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &GuildMemberChangeWidget::OnConfirm);
  // Reads onBan_ and info_ at the click, so a handler added once serves whichever member was set
  // last.
  GUIHelper::AddButtonHandler(Btn_Ban, *this, [](GuildMemberChangeWidget& self) { self.onBan_(self.info_); });
}

void GuildMemberChangeWidget::Set(const Ref<GuildMemberInfo>& member, Change onChangeMemberType, Ban onBan) {
  info_ = member;
  onChangeMemberType_ = std::move(onChangeMemberType);
  onBan_ = std::move(onBan);
  GUIHelper::setInt(tmp_point, member->GetContribution(TimeUtil::getGameWeek()));
  if (tmp_memberType) tmp_memberType->setText(GuildDescTool::buildMemberType(member->memberType));
  SceneHelper::setActive(masterMark, member->memberType == MemberType::Master);
  UITimeUpdater::SetElapsedTime(tmp_joinDate, member->joinDate, true);
  if (avatar) avatar->Set(member->teamId, member->GetName());
}

void GuildMemberChangeWidget::Show(bool show) {
  if (show && info_) {
    auto own = Session::guildJoinState();
    // A player without a guild state counts as None when the ranks and the right to ban are worked
    // out.
    MemberType leader = own ? MemberType(own->memberType) : MemberType::None;
    options_ = GuildRights::ranks(info_->memberType, leader);
    if (memberTypeDrop) {
      // The dropdown gets its entries in the order of options_, so that OnConfirm can use its
      // index to look up the rank.
      memberTypeDrop->setOptions(options_.convertAll(&GuildDescTool::buildMemberType));
      memberTypeDrop->setValue(options_.indexOf(info_->memberType));
    }
    GUIHelper::SetInteractable(Btn_Confirm, options_.size() > 1);  // a master's rank can only be handed over
    GUIHelper::SetInteractable(Btn_Ban, GuildRights::mayBan(info_->memberType, leader));
  }
  WidgetBase::Show(show);
  if (show && memberTypeDrop) SceneHelper::showDropdownOnLayer(*memberTypeDrop, "UI");
}

// A SubMaster can't assign the rank of another SubMaster. Then the dropdown has no selection, and the rank stays.
void GuildMemberChangeWidget::OnConfirm() {
  // An index that fits no option, such as -1 without a dropdown, falls back to the present rank,
  // and then nothing is called.
  auto chosen = options_.get(memberTypeDrop ? memberTypeDrop->value() : -1, info_->memberType);
  if (chosen != info_->memberType) onChangeMemberType_(info_, chosen);
}

}  // namespace Kelvo
