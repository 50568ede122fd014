/*
 * Shows one row about a family member or an open request, never both. Set stores the one and
 * clears the other, then ask blanks the row and requests the data of the other player, and fill
 * draws the row when the data arrives. For this, fill reduces the member or request to one
 * Relation, and relationViews says which buttons and which status text go with it. The buttons
 * send messages or open a dialog but don't redraw the row themselves.
 */
#include "Kelvo/screens/social/family/FamilyUserListItem.h"

#include <algorithm>
#include <array>

#include "engine/ui/Control.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/family/PlainAvatar.h"
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(FamilyUserListItem, FamilyUserListItem::ParentsAdoptInfo)

using SceneHelper::setActive;
using Row = FamilyUserListItem;
using Part = Live<Node> Row::*;

// --- buttons and status by relation

namespace {

// Relation of the player to a member, or to the other player of a request.
enum class Relation {
  None,
  ProposalSent,
  ProposalReceived,
  AdoptsPlayer,
  AdoptionRequested,  // requested by the player; his spouse hasn't answered
  AdoptionToAnswer,   // requested by his spouse; the player hasn't answered
  AdoptionAgreed,     // the child hasn't answered
  Child,
  PartingRequested,
  PartingToAnswer
};

// Each relation needs an entry, because fill uses the result of its search without a test for the
// end. Unused places in parts are null pointers to members, which the loops skip.
constexpr struct RelationView {
  Relation relation;
  const char* status;
  std::array<Part, 4> parts;
} relationViews[] = {
    {Relation::None, "", {}},
    {Relation::ProposalSent, "status.propose.waiting", {&Row::Btn_proposering}},
    {Relation::ProposalReceived,
     "status.propose.received",
     {&Row::Btn_propose, &Row::Btn_proposeCancel, &Row::Btn_proposering, &Row::recievedImage}},
    {Relation::AdoptsPlayer,
     "status.adopt.child.received",
     {&Row::Btn_child_accept, &Row::Btn_child_reject, &Row::recievedImage}},
    {Relation::AdoptionRequested, "status.adopt.spouse.waiting", {&Row::Btn_spouse_reject}},
    {Relation::AdoptionToAnswer,
     "status.adopt.spouse.received",
     {&Row::Btn_spouse_accept, &Row::Btn_spouse_reject02, &Row::recievedImage}},
    {Relation::AdoptionAgreed, "status.adopt.child.waiting", {&Row::Btn_spouse_accepted}},
    {Relation::Child, "", {&Row::Btn_delete_child_request}},
    {Relation::PartingRequested, "status.deletechild.waiting", {&Row::Btn_delete_child_cancel}},
    {Relation::PartingToAnswer,
     "status.deletechild.received",
     {&Row::Btn_delete_child_agree, &Row::Btn_delete_child_refuse}},
};

FamilyList& families() { return *Session::familyList(); }

// The state tells which side asked, the head or the spouse. It is the player's own request if that
// side is his, so his place in the family has to be looked up too.
bool isRequestedByPlayer(FamilyState state) {
  return FamilySchema::IsRequestedBy(state, families().IsHeadOfFamily(Session::teamId()));
}

Relation relationOf(const FamilyMemberInfo& member) {
  using enum FamilyState;
  if (member.memberType != FamilyMemberType::CHILD) return Relation::None;
  if (member.state != DELETE_CHILD_REQUEST_HEAD && member.state != DELETE_CHILD_REQUEST_SPOUSE) return Relation::Child;
  return isRequestedByPlayer(member.state) ? Relation::PartingRequested : Relation::PartingToAnswer;
}

Relation relationOf(const FamilySchema& request) {
  using enum FamilyState;
  if (request.IsPropose())
    return request.char_nid == Session::teamId() ? Relation::ProposalSent : Relation::ProposalReceived;
  if (request.memberType != FamilyMemberType::CHILD) return Relation::None;
  // Here the player is the child to be adopted. Before REQUESTED, his future parents are still
  // agreeing between themselves, so there is nothing for him to answer yet.
  if (request.family_nid == Session::teamId())
    return request.state == REQUESTED ? Relation::AdoptsPlayer : Relation::None;
  // Adoptions by other families don't concern the player; char_nid is compared with a family id
  // here.
  if (request.char_nid != families().MyFamilyId()) return Relation::None;
  if (request.state == REQUESTED) return Relation::AdoptionAgreed;
  if (request.state != ADOPTREQUEST_HEAD && request.state != ADOPTREQUEST_SPOUSE) return Relation::None;
  return isRequestedByPlayer(request.state) ? Relation::AdoptionRequested : Relation::AdoptionToAnswer;
}

}  // namespace

// --- plain template

// The other player is at the top, with role and status below him, and the answers on the right.
void FamilyUserListItem::plain(Node& node) {
  using namespace PlainParts;
  // The foot is the strip for role and status. Of the width of 400, a share of 0.22 gives the role
  // 88 and leaves 312 for the status.
  constexpr float foot = 24, wide = 84, roleShare = 0.22f;
  setFixedLayout(node, {400, plainHeight}, look.row);
  auto placeAbove = [&](Node& part, float left, float right) {
    stretch(part, {left, 0}, {right, 1}, {4, foot + 4}, {0, 4});
  };
  avatar = addPlain<AvatarWidget>(node, "avatar");
  avatar->setGrayOnOffline = true;
  placeAbove(avatar->node(), 0, 0.56f);
  auto& parents = addPart(node, "parents", {}, {});
  // The parents lie over the area of the single avatar, as fill shows one or the other. They get a
  // larger share because two people have to fit.
  placeAbove(parents, 0, 0.66f);
  parentsAdoptInfo = {parents, addNarrowAvatar(parents, "father"), addNarrowAvatar(parents, "mother")};
  stretch(parentsAdoptInfo.avatar01->node(), {0, 0}, {0.5f, 1});
  stretch(parentsAdoptInfo.avatar02->node(), {0.5f, 0}, {1, 1});

  auto& buttons = addPart(node, "btnLayout", {}, {});
  stretch(buttons, {0, 0}, {1, 1}, {0, foot}, {look.gap, 0});
  btnLayout = lineUp(buttons, 1, 4);
  // Not a button despite its name: it holds the icon of the ring, and onWake gives it no handler.
  auto& ring = addPart(buttons, "Btn_proposering", {}, {look.line, look.line});
  Btn_proposering = ring;
  ringIcon = addPlain<ItemIconWidget>(ring, "ring");
  ringIcon->node().rect()->fill();
  // The play test presses buttons by these node names, such as Btn_spouse_accept, so a new name
  // has to be changed there too.
  for (auto [part, name, caption] : {std::tuple(&Row::Btn_propose, "Btn_propose", "Accept"),
                                     {&Row::Btn_proposeCancel, "Btn_proposeCancel", "Refuse"},
                                     {&Row::Btn_child_accept, "Btn_child_accept", "Accept"},
                                     {&Row::Btn_child_reject, "Btn_child_reject", "Refuse"},
                                     {&Row::Btn_spouse_accept, "Btn_spouse_accept", "Agree"},
                                     {&Row::Btn_spouse_reject02, "Btn_spouse_reject02", "Refuse"},
                                     {&Row::Btn_spouse_reject, "Btn_spouse_reject", "Take back"},
                                     {&Row::Btn_delete_child_request, "Btn_delete_child_request", "End adoption"},
                                     {&Row::Btn_delete_child_agree, "Btn_delete_child_agree", "Agree"},
                                     {&Row::Btn_delete_child_refuse, "Btn_delete_child_refuse", "Refuse"},
                                     {&Row::Btn_delete_child_cancel, "Btn_delete_child_cancel", "Take back"}})
    this->*part = addTextButton(buttons, name, {}, {wide, 40}, caption).node();
  // Just a text among the buttons, since the parents can only wait while the child decides.
  auto& agreed = addText(buttons, "Btn_spouse_accepted", {}, {wide, 40}, look.small);
  agreed.setText("Agreed");
  Btn_spouse_accepted = agreed.node();

  auto write = [&](Node& parent, const char* name, float left, float right) -> Label& {
    return stretch(addText(parent, name, look.small, TextSide::Left), {left, 0}, {right, 0}, {look.gap, 4},
                   {look.gap, -4 - foot});
  };
  Txt_roleValue = write(node, "role", 0, roleShare);
  Txt_roleValue->colour = look.title;
  Btn_role = Txt_roleValue->node();
  auto& status = addPart(node, "status", {}, {});
  stretch(status, {roleShare, 0}, {1, 1});
  statusPanel = status;
  Txt_status = write(status, "text", 0, 0.7f);
  Txt_remain = write(status, "remaining", 0.7f, 1);
  Txt_remain->colour = look.faint;
  Txt_remain->side = TextSide::Right;
  auto& mark = addPicture(node, "recieved", {}, {12, 12}, look.title, 6);
  pin(mark.node(), {0, 1}, {2, -2});
  recievedImage = mark.node();
}

// --- content

void FamilyUserListItem::Set(const Ref<FamilyMemberInfo>& member) {
  member_ = member;
  request_ = nullptr;
  ask();
}

void FamilyUserListItem::Set(const Ref<FamilySchema>& request) {
  // Has to be cleared, because teamId, fill and role look at member_ before request_.
  member_ = nullptr;
  request_ = request;
  ask();
}

// Returns 0 if the row holds nothing; answerSpouse and partWithChild send no message then.
uint64_t FamilyUserListItem::teamId() const {
  if (member_) return member_->memberId;
  return request_ ? request_->GetOppositeTeamId(Session::teamId()) : 0;
}

// Hides the parts of all relations, so it needs no memory of which one was shown last.
void FamilyUserListItem::ClearUI() {
  for (auto& sight : relationViews)
    for (auto part : sight.parts)
      if (part) setActive(this->*part, false);
  setActive(avatar, false);
  setActive(parentsAdoptInfo.root, false);
  setActive(Btn_role, false);
  setActive(statusPanel, false);
  setActive(Txt_remain, false);
}

void FamilyUserListItem::ask() {
  // The row stays blank until the answer arrives, so that no button of the previous player can be
  // tapped for the new one.
  ClearUI();
  AvatarManager::Get(teamId(), node(), [self = Live(*this)](uint64_t id, auto& info) {
    if (self && id == self->teamId()) self->fill(info);  // otherwise the row shows another player by now
  });
}

// Shows a player without the mark of his guild.
static void show(Live<AvatarWidget> avatar, uint64_t id, const Ref<AvatarGuildSchema>& info) {
  if (!avatar) return;
  // The avatar also redraws by itself, such as when the player signs in.
  if (auto mark = std::exchange(avatar->guildMark, nullptr)) setActive(mark, false);
  avatar->SetReqTeamId(id, info ? info->teamName : Text(""));
  avatar->SetAvatarInfo(info);
}
// Loads one of the two parents. The id is set before the lookup because the callback compares
// against it, and the old picture is cleared meanwhile. An answer for another id than the one last
// requested is dropped.
static void load(Live<AvatarWidget> avatar, uint64_t parentId) {
  if (!avatar) return;
  avatar->SetReqTeamId(parentId, "");
  avatar->ClearAvatarInfo();
  AvatarManager::Get(parentId, avatar->node(), [=](uint64_t id, auto& info) {
    if (avatar && avatar->reqTeamId() == id) show(avatar, id, info);
  });
}

void FamilyUserListItem::fill(const Ref<AvatarGuildSchema>& info) {
  ClearUI();
  // Kept for the dialogs that the accept buttons open.
  name_ = info ? info->teamName : Text("");
  auto relation = member_ ? relationOf(*member_) : relationOf(*request_);
  auto& sight = *std::ranges::find(relationViews, relation, &RelationView::relation);
  for (auto part : sight.parts)
    if (part) setActive(this->*part, true);

  show(avatar, teamId(), info);
  // A child is asked by two parents at once, so the pair of avatars replaces the single one.
  bool isAdopted = relation == Relation::AdoptsPlayer;
  setActive(avatar, !isAdopted);
  setActive(parentsAdoptInfo.root, isAdopted);
  if (isAdopted) {
    load(parentsAdoptInfo.avatar01, request_->char_nid);
    load(parentsAdoptInfo.avatar02, request_->spouseId);
  }

  auto text = [](const Text& key) { return LocalStringMgr::getString("ChatWindow", key); };
  auto role = this->role();
  setActive(Btn_role, !role.isEmpty());
  if (Txt_roleValue && !role.isEmpty()) Txt_roleValue->setText(text(role));
  setActive(statusPanel, *sight.status);
  if (Txt_status && *sight.status) Txt_status->setText(text(sight.status));
  // Of all rows, just proposals show a time limit; for the others the label stays hidden as
  // ClearUI left it.
  if (request_ && request_->IsPropose()) {
    setActive(Txt_remain, true);
    UITimeUpdater::SetRemainTime(Txt_remain, ProposeResponseWidget::endOf(*request_), true);
    if (ringIcon && request_->wedding_ring_item_type) ringIcon->Set(ItemType(request_->wedding_ring_item_type), 1);
  }
}

// Names the role of the other player, not the player's own. In a proposal, memberType is the role
// meant for the receiver, so the sender reads it as it stands and the receiver gets the opposite
// one for the sender. With MOTHER in the proposal, the sender's row says MOTHER, and the
// receiver's row says what GetOppositionRequestType makes of it.
Text FamilyUserListItem::role() const {
  if (member_) return toText(families().GetRelationType(member_->memberId, Session::teamId()));
  if (!request_->IsPropose()) return "";
  return request_->char_nid == Session::teamId() ? toText(request_->memberType)
                                                 : GetOppositionRequestType(request_->memberType);
}

// --- answers

void FamilyUserListItem::onWake() {
  ClearUI();
  auto wire = [this](Part button, auto action) { GUIHelper::AddButtonHandler(this->*button, *this, action); };
  // Accepting a proposal or new parents goes through a dialog, while refusals are sent at once.
  wire(&Row::Btn_propose, &Row::onAddPropose);
  wire(&Row::Btn_proposeCancel, &Row::onRefusePropose);
  wire(&Row::Btn_child_accept, [](Row& row) {
    ProposeResponseWidget::Show(ProposeResponseWidget::WindowType::ArrivedAdopt, row.name_, row.teamId());
  });
  wire(&Row::Btn_child_reject, &Row::onRefuseParents);
  wire(&Row::Btn_spouse_accept, [](Row& row) { row.answerSpouse<FamilyAdoptAnswerToSpouse>(true); });
  // Taking back one's own request and refusing that of the spouse are the same message with
  // accepted set to false; the two buttons differ in their caption and in the relation that shows
  // them.
  for (auto button : {&Row::Btn_spouse_reject, &Row::Btn_spouse_reject02})
    wire(button, [](Row& row) { row.answerSpouse<FamilyAdoptAnswerToSpouse>(false); });
  wire(&Row::Btn_delete_child_request, &Row::partWithChild);
  wire(&Row::Btn_delete_child_agree, [](Row& row) { row.answerSpouse<FamilyDeleteChildAnswerToSpouse>(true); });
  for (auto button : {&Row::Btn_delete_child_refuse, &Row::Btn_delete_child_cancel})
    wire(button, [](Row& row) { row.answerSpouse<FamilyDeleteChildAnswerToSpouse>(false); });
}

void FamilyUserListItem::onAddPropose() {
  // Nothing opens if the list already shows the proposer as married.
  if (!families().isMarried(teamId()))
    ProposeResponseWidget::Show(ProposeResponseWidget::WindowType::Arrived, name_, teamId());
}

void FamilyUserListItem::onRefusePropose() {
  // The row can outlive its request, for example after it was answered elsewhere, so the list is
  // asked again before a refusal is sent.
  if (!request_ || !families().FindRequest(request_->char_nid, request_->family_nid))
    return Logger::log("not found request");
  auto message = make<FamilyProposeAnswer>();
  // The accepted field isn't set here and keeps its default, on which this refusal relies.
  message->proposerId = request_->char_nid;
  NetMsgExtension::Request(message);
}

void FamilyUserListItem::onRefuseParents() {
  if (!request_) return;
  auto message = make<FamilyAdoptAnswerToParent>();
  message->familyId = request_->char_nid;
  NetMsgExtension::Request(message);
}

// Serves message types that have targetId and accepted. The target is the child in question, not
// the spouse for whom the answer is meant.
template <class Message>
void FamilyUserListItem::answerSpouse(bool accepted) {
  if (!teamId()) return;
  auto message = make<Message>();
  message->targetId = teamId();
  message->accepted = accepted;
  NetMsgExtension::Request(message);
}

// Only asks the spouse: the child stays in the family until the spouse agrees, and until then the
// relation is PartingRequested.
void FamilyUserListItem::partWithChild() {
  if (!teamId()) return;
  auto message = make<FamilyDeleteChildRequestToSpouse>();
  message->targetId = teamId();
  NetMsgExtension::Request(message);
}

}  // namespace Kelvo
