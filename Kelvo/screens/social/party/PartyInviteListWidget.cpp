/*
 * Keeps the party invitations that wait for an answer and shows them as rows with a Join button
 * and a shrinking bar. The list and its rows share the InvitationInfo objects: the list counts the
 * time down in onFrame, and a row reads it to draw its bar. Joining from a row reports back to the
 * list, which then declines the others. An empty list switches its own node off, and the next
 * invitation switches it on again.
 */
#include "Kelvo/screens/social/party/PartyInviteListWidget.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PartyInviteWidget, PartyInviteListWidget)

static constexpr Vector2 rowSize{336, 28};

// --- PartyInviteWidget

void PartyInviteWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, rowSize);
  // The plate doubles as the countdown, because onFrame shortens its horizontal fill.
  auto& left = addPlate(node, "lifeTimeImage", {1, 0.87f, 0.6f, 0.25f});
  left.fillKind = FillKind::Horizontal;
  left.round = look.round;
  lifeTimeImage = left;
  playerName = addText(node, "playerName", {}, {}, look.small);
  constexpr float press = 74;
  stretch(playerName->node(), {0, 0}, {1, 1}, {look.gap, 0}, {press + look.gap, 0});
  playerName->side = TextSide::Left;
  shrinkToFit(*playerName);
  localize(*playerName, "messagewindow", "partyinvite.call");
  btnAccept = addTextButton(node, "btnAccept", {}, {press, 24}, "Join");
  pin(btnAccept->node(), {1, 0.5f}, {-4, 0});
}

void PartyInviteWidget::onWake() { GUIHelper::AddButtonHandler(btnAccept, *this, &PartyInviteWidget::AcceptParty); }

// lifeTimeSeconds is the full time an invitation gets, not what is left of it. The invitation must
// carry its notify, as the name is read from it here.
void PartyInviteWidget::Set(const Ref<InvitationInfo>& invitation, int lifeTimeSeconds, Callback<uint64_t> onAccepted) {
  invitInfo_ = invitation;
  lifeTimeSeconds_ = float(lifeTimeSeconds);
  onAcceptedInvitation_ = std::move(onAccepted);
  GUIHelper::setFormat(playerName, {invitation->notify->invitorName});
}

void PartyInviteWidget::onFrame() {
  // With 12 of 30 seconds left the fill is 0.4. The check for a positive full time prevents a
  // division by zero.
  if (lifeTimeImage && invitInfo_ && lifeTimeSeconds_ > 0)
    lifeTimeImage->fill = std::clamp(invitInfo_->lifeTimeSeconds / lifeTimeSeconds_, 0.f, 1.f);
}

void PartyInviteWidget::AcceptParty() {
  if (!invitInfo_) return;
  auto& invitation = *invitInfo_->notify;
  PartyManager::JoinParty(invitation.partyId, invitation.invitationChannelNumber);
  // Runs after the join request is sent, since the list reacts by dropping this invitation and
  // declining the rest.
  if (onAcceptedInvitation_) onAcceptedInvitation_(invitation.partyId);
}

// --- PartyInviteListWidget

void PartyInviteListWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr int rows = 2;
  // Two rows of 30 plus 28 make 88. The grid leaves the lowest 30 to the button, and the remaining
  // 58 hold two rows with their gap of 2.
  setFixedLayout(node, {rowSize.x, rows * (rowSize.y + 2) + rowSize.y});
  btnAllCancel = addTextButton(node, "btnAllCancel", {}, {rowSize.x / 3, 26}, "Decline all");
  pin(btnAllCancel->node(), {1, 0}, {});
  grid = addPlain<SmartGrid>(node, "grid");
  auto& cells = *grid->node().get<GridLayout>();
  cells.setCell(rowSize);
  cells.setSpacing({0, 2});
  cells.setPadding({});
  stretch(grid->scroll->node(), {0, 0}, {1, 1}, {0, 30});
  // Hidden until the first invitation arrives.
  node.setActive(false);
}

void PartyInviteListWidget::onWake() {
  GUIHelper::AddButtonHandler(btnAllCancel, *this, &PartyInviteListWidget::CancelAll);
}

void PartyInviteListWidget::AddInvitationNotify(const Ref<PartyInvite::Notify>& notify, bool refresh) {
  node().setActive(true);
  auto invitation = make<PartyInviteWidget::InvitationInfo>();
  invitation->notify = notify;
  invitation->lifeTimeSeconds = float(lifeTimeSeconds);
  invitInfos_.add(invitation);
  // With refresh off, several invitations can be added and drawn once at the end.
  if (refresh) Invalidate();
}

// Drops the entry without telling the server, so a caller who wants to decline has to send that
// itself. Returns false if there is no such invitation.
bool PartyInviteListWidget::RemoveInvitationNotify(uint64_t partyId, bool refresh) {
  int place = invitInfos_.indexIf([&](auto& one) { return one->notify->partyId == partyId; });
  if (place < 0) return false;
  invitInfos_.removeAt(place);
  if (refresh) Invalidate();
  return true;
}

void PartyInviteListWidget::DoTestDummyData() {
  for (int i = 1; i <= 6; ++i) {
    auto notify = make<PartyInvite::Notify>();
    notify->partyId = notify->invitor = uint64_t(i);
    notify->invitorName = format("{0}호 사람임", i);
    notify->invitationChannelNumber = 0;
    // Redraws at the sixth entry, when the list is complete.
    AddInvitationNotify(notify, i == 6);
  }
}

void PartyInviteListWidget::declineAllBut(uint64_t partyId) {
  // The member is emptied before the requests go out, and the loop runs over the old list. If 4, 7
  // and 9 are open and 7 is accepted, 4 and 9 are declined and 7 is just dropped.
  for (auto& one : std::exchange(invitInfos_, empty))
    if (one->notify->partyId != partyId) PartyManager::LeaveParty(one->notify->partyId);
  Invalidate();
}
// 0 stands for no party here, so nothing is spared.
void PartyInviteListWidget::CancelAll() { declineAllBut(0); }
void PartyInviteListWidget::OnAcceptedInvitation(uint64_t partyId) { declineAllBut(partyId); }

void PartyInviteListWidget::onFrame() {
  int before = invitInfos_.size();
  // Counts down and removes in one pass. An invitation is also declined as soon as its sender is
  // blocked, even if time is left.
  invitInfos_.removeIf([](auto& one) {
    one->lifeTimeSeconds -= frameTime.delta;
    if (one->lifeTimeSeconds > 0 && !BlockedUsers::isBlocked(one->notify->invitor)) return false;
    PartyManager::LeaveParty(one->notify->partyId);
    return true;
  });
  // The rows move their bars themselves, so the grid is rebuilt when an entry has gone and not on
  // every frame.
  if (invitInfos_.size() != before) Invalidate();
}

void PartyInviteListWidget::Invalidate() {
  if (grid)
    grid->show<PartyInviteWidget>(
        *this, invitInfos_, [](PartyInviteListWidget& self, auto& invitation, PartyInviteWidget& row) {
          row.Set(invitation, self.lifeTimeSeconds, whileAlive(self, &PartyInviteListWidget::OnAcceptedInvitation));
        });
  // Comes after the grid was updated, so no old rows are left when the node is switched on again.
  if (invitInfos_.isEmpty()) node().setActive(false);
}

}  // namespace Kelvo
