/*
 * Shows who fought in a guild raid, claims its rewards and draws a row of the raid history. Ask
 * sends a raid id to the server; the reply opens the list, and Set ranks the participants and
 * gives each row its index and record. A history row keeps the raid and the player's own result,
 * draws from both in DoInvalidate, and passes the raid id on to the list or to
 * GuildRaidReward::Receive. A successful claim lowers rewardCount in that same result and then
 * redraws, so the row shows the new number without another request.
 */
#include "Kelvo/screens/guild/battles/GuildRaidParticipants.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/battles/GuildHistoryWidget.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/items/boxes/OpenBoxResultWindow.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildRaidParticipantItem, GuildRaidParticipantList, GuildHistoryItem_Raid)

// --- GuildRaidParticipantItem

void GuildRaidParticipantItem::plain(Node& node) {
  using namespace PlainParts;
  // Widths kept for the place on the left and the damage on the right; the avatar fills what lies
  // between them.
  constexpr float place = 48, damage = 120;
  setFixedLayout(node, {look.column, look.icon + look.gap}, look.row);
  tmp_rank = addText(node, "place", {}, {}, look.large);
  tmp_rank->colour = look.title;
  stretch(tmp_rank->node(), {0, 0}, {0, 1}, {}, {-place, 0});
  avatar = addPlain<AvatarWidget>(node, "avatar");
  stretch(avatar->node(), {0, 0}, {1, 1}, {place, 0}, {damage, 0});
  tmp_damage = addText(node, "damage", {}, {}, look.normal);
  tmp_damage->side = TextSide::Right;
  stretch(tmp_damage->node(), {1, 0}, {1, 1}, {-damage, 0}, {look.gap, 0});
}

void GuildRaidParticipantItem::onWake() {
  // The handler reads teamId_ when it runs, so it follows whichever participant Set stored last in
  // this row.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this,
                              [](GuildRaidParticipantItem& self) { MainUI::showOtherChrInfo(self.teamId_); });
}

void GuildRaidParticipantItem::Set(int index, const Ref<GuildRaidParticipant>& participant) {
  teamId_ = participant->teamId;
  GUIHelper::setInt(tmp_rank, index + 1);
  if (avatar) avatar->Set(teamId_, "");
  GUIHelper::setLong(tmp_damage, toLong(participant->dmg));
}

// --- GuildRaidParticipantList

void GuildRaidParticipantList::plain(Node& node) {
  node.name = "DamageWindow";  // the name gives it the plain look of a window
  grid = addPlainGrid(node, "players", {440, look.icon + look.gap});
  grid->setEmptyText("GuildWindow", "nobodyfought");
  Btn_Close = addPlain<Button>(node, "Btn_Back");
  skipPlainFields(node, {"loading"});
}

void GuildRaidParticipantList::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](GuildRaidParticipantList& self) { self.Close(); });
}

void GuildRaidParticipantList::Set(const List<Ref<GuildRaidParticipant>>& participants) {
  SceneHelper::setActive(loading, false);
  if (!grid) return;
  auto ranked = participants;
  // Highest damage first; the stable sort leaves equal damage in the order received. Damages 50,
  // 80, 50 become 80, 50, 50 and get places 1, 2, 3, as the row adds 1 to its index.
  std::ranges::stable_sort(ranked, std::greater(), [](auto& one) { return one->dmg; });
  // The callback holds its own ranked list, so it doesn't depend on this local once the method has
  // returned.
  grid->show<GuildRaidParticipantItem>(ranked.size(), [ranked](int idx, auto& item) { item.Set(idx, ranked[idx]); });
}

void GuildRaidParticipantList::Ask(uint64_t raidId, Callback<> onShown) {
  auto request = make<GetGuildRaidDetail>();
  request->raidId = raidId;
  NetMsgExtension::RequestWithLock(request, *this,
                                   [onShown](GuildRaidParticipantList& self, GetGuildRaidDetail::Result& reply) {
                                     // The list can be destroyed while the request is on its way.
                                     if (self.isDestroyed()) return;
                                     self.Show(true);
                                     self.Set(reply.participants);
                                     // Called once the list is up, so a caller can leave its page
                                     // unchanged until a reply has come.
                                     if (onShown) onShown();
                                   });
}

bool GuildRaidParticipantList::Close() {
  // A list that is already hidden doesn't report closing. GuildRaidsWidget::Show relies on this,
  // as it calls Close without checking whether the list is open.
  if (isActive() && onClose) onClose();
  return WidgetBase::Close();
}

// --- rewards

void GuildRaidReward::Receive(uint64_t raidId, const Ref<GuildRaidParticipant>& mine, Callback<> onReceived) {
  auto request = make<ReceiveGuildRaidReward>();
  request->raidId = raidId;
  Callback<ReceiveGuildRaidReward::Result&> onReply = [=](ReceiveGuildRaidReward::Result& reply) {
    // Without a reward in the reply nothing is applied: the count stays as it is and onReceived
    // isn't called.
    if (!reply.reward) return Toast::ShowMsg(Toast::Key("guildraid.receive.inventoryfull"));
    // The result window opened below presents the reward instead.
    Session::applyReward(reply.reward, {.showGetItem = false});
    if (mine) --mine->rewardCount;
    if (auto window = WindowManager::open<OpenBoxResultWindow>(false, reply.reward)) window->SetOnlyResult();
    onReceived();
  };
  NetMsgExtension::RequestWithLock(request, onReply);
}

// --- past raids

void GuildHistoryItem_Raid::onWake() {
  GUIHelper::AddButtonHandler(Btn_Detail, *this, &GuildHistoryItem_Raid::OnDetail);
  GUIHelper::AddButtonHandler(Btn_Receive, *this, &GuildHistoryItem_Raid::OnReceive);
}

void GuildHistoryItem_Raid::Set(const Ref<GuildRaidSchema>& info, const Ref<GuildRaidParticipant>& my) {
  info_ = info;
  my_ = my;
  Invalidate();
}

void GuildHistoryItem_Raid::DoInvalidate() {
  auto field = info_ ? info_->data() : nullptr;
  // Without a raid or its field data the row keeps what it showed before.
  if (!field) return;
  auto boss = field->bossType();
  if (portrait) portrait->Set(boss, false, false);
  if (tmp_name) tmp_name->setText(MonsterDescTool::BuildName(boss));
  UITimeUpdater::SetElapsedTime(tmp_time, info_->created);
  // No own result counts as 0 rewards and disables the claim button. With a count of 1 it is
  // enabled, until the claim brings the count to 0 and the redraw disables it.
  int rewards = my_ ? my_->rewardCount : 0;
  GUIHelper::setFormat(tmp_rewardCount, {rewards});
  SceneHelper::setActive(success, info_->isCleared());
  SceneHelper::setActive(fail, !info_->isCleared());
  GUIHelper::SetInteractable(Btn_Receive, rewards > 0);
}

void GuildHistoryItem_Raid::OnDetail() {
  auto history = getParent<GuildHistoryWidget>();
  // The rows share the one participant list of the history widget around them.
  if (info_ && history && history->participantList) history->participantList->Ask(info_->Id);
}

void GuildHistoryItem_Raid::OnReceive() {
  if (info_) GuildRaidReward::Receive(info_->Id, my_, Callback<>(*this, &GuildHistoryItem_Raid::Invalidate));
}

}  // namespace Kelvo
