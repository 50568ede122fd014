/*
 * Applies incoming family messages to the session's FamilyList, shows the matching in-game notices
 * and redraws the windows. The FamilyNotices functions choose a notice from their arguments alone,
 * and an empty result means that nothing is shown. Family<handler>::run connects each handler to
 * the message dispatch by passing it the current list. Handlers read what a change would erase
 * before they make that change. Where a notice names a character, it is pushed from a withName
 * callback, which captures its own references instead of the message.
 */
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/data/FamilyNotices.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

using PushType = IngamePushManager::PushType;
using enum FamilyState;

// --- notices

// Recipient and sender are notified of a proposal, both parents of an adoption request.
FamilyNotices::Notice FamilyNotices::ofRequest(const FamilySchema& request, uint64_t player, bool isParent) {
  // family_nid is the recipient: with player 7, a proposal 30 to 7 gives Propose_Requested and 7
  // to 30 gives Propose_RequestSent. isParent has no effect here.
  if (request.IsPropose())
    return request.family_nid == player ? PushType::Propose_Requested : PushType::Propose_RequestSent;
  if (request.memberType != FamilyMemberType::CHILD || !isParent) return {};
  if (request.state == REQUESTED) return PushType::Adopt_Spouse_Accepted;
  if (request.state == ADOPTREQUEST_HEAD || request.state == ADOPTREQUEST_SPOUSE)
    return PushType::Adopt_Spouse_Requested;
  return {};
}

// A refusal is told to parents alone, but DELETE_REQUESTED gives a notice to whoever receives the
// message. Ended proposals give none here; onProposeAnswer reports their outcome to the sender.
FamilyNotices::Notice FamilyNotices::ofEndedRequest(const FamilySchema& request, bool isParent) {
  if (request.IsCouple()) return {};
  if (request.state == REFUSED && isParent) return PushType::Adopt_Child_Refuse;
  if (request.state == DELETE_REQUESTED) return PushType::Adopt_Child_Request_Refuse;
  return {};
}

FamilyNotices::Notice FamilyNotices::ofNewMember(const FamilyMemberInfo& member) {
  if (member.memberType != FamilyMemberType::CHILD || member.state != ACCEPTED) return {};
  return PushType::Adopt_Child_Accepted;
}

// ownFamilyId must be the id from before the family is removed. The own marriage is checked first,
// so isDivorce matters just for the parent family. With player 7 and own family 8, an end of
// family 8 requested by 7 gives Family_Destroy, and an end of family 20 requested by 20 without
// divorce gives Family_ParentFamily_Expelled.
PushType FamilyNotices::ofEndedFamily(const FamilyDestroyedNotify& message, uint64_t player, uint64_t ownFamilyId) {
  bool own = message.requestorId == player;
  if (message.familyId == ownFamilyId) return own ? PushType::Family_Destroy : PushType::Family_MyMarriageFamily_Broken;
  if (message.isDivorce) return PushType::Family_ParentFamily_Divorced;
  return own ? PushType::Family_Leave : PushType::Family_ParentFamily_Expelled;
}

}  // namespace Kelvo

namespace Kelvo::DataStoreHandlers {

using AvatarManager::withName;

// Accepts an empty notice, so callers can pass on the result of FamilyNotices unchecked.
static void push(FamilyNotices::Notice notice, const Ref<FamilySchema>& request, const Text& name) {
  if (notice && IngamePushManager::Instance) IngamePushManager::Instance->PushFamilyRequest(*notice, request, name);
}
static void push(FamilyNotices::Notice notice, const Ref<FamilyMemberInfo>& member, const Text& name) {
  if (notice && IngamePushManager::Instance)
    IngamePushManager::Instance->PushFamilyMemberNotifyRequest(*notice, member, name);
}

static void redraw() {
  WindowManager::Invalidate();
  MainUI::InvalidateChatWindow();
}

// A message handler that updates the session's FamilyList.
template <auto handler>
struct Family;
// Deduces the message type T from the handler's signature, so a handler only has to declare the
// message it takes. The list is looked up for each message, because a reconnect replaces the
// session; without a list the message is dropped.
template <class T, void (*handler)(FamilyList&, T&)>
struct Family<handler> {
  static void run(DataStore&, T& message) {
    if (auto family = Session::familyList()) handler(*family, message);
  }
};

// Returns whether the player is a parent in an adoption. Married players can also be adopted themselves.
static bool isParentIn(const FamilySchema& adoption) {
  // The player's own adoption must be excluded by id, since a married player would otherwise count
  // as a parent in it. For married player 7, a request from 8 to 31 gives true and one from 33 to
  // 7 gives false.
  auto player = Session::teamId();
  auto family = Session::familyList();
  return family && adoption.family_nid != player && family->isMarried(player);
}

static void onLoaded(FamilyList& family, FamilyInfoLoadNotify& message) {
  Logger::log("FamilyInfoLoad.Result");
  family.SetFamily(message.myMarriageFamily, message.parentFamily, message.requests);
  redraw();
}

// --- requests

// Returns whether a new proposal may open its pop-up. While another one is open, it only appears in the player's list:
// if it replaced the open one, the player might accept the wrong proposal.
static bool mayPopUp() {
  // Missing options count as permission.
  auto options = Session::getTeamInfo()->options;
  auto open = ProposeResponseWidget::GetMessageWindow();
  return (!options || options->allowProposePopup) && !(open && open->isActive());
}

static void onRequest(FamilyList& family, FamilyAddRequestNotify& message) {
  auto request = message.request;
  // The request is stored before the check for blocked users, so a blocked player's proposal is
  // still in the list but causes neither a pop-up nor a notice.
  family.AddRequest(request);
  bool toPlayer = request->IsPropose() && request->family_nid == Session::teamId();
  if (toPlayer && BlockedUsers::isBlocked(request->char_nid)) return;
  // The notice names the other character.
  withName(toPlayer ? request->char_nid : request->family_nid, [=](auto& name) {
    // Checked inside the callback, so that a pop-up opened while the name was being fetched is
    // taken into account. The notice below is pushed whether or not a pop-up appears.
    if (toPlayer && mayPopUp())
      if (auto popUp = ProposeResponseWidget::Show(ProposeResponseWidget::WindowType::Arrived, name, request->char_nid))
        popUp->ignoreStrayTaps();
    push(FamilyNotices::ofRequest(*request, Session::teamId(), isParentIn(*request)), request, name);
  });
}

// Removes the notice of a proposal that is no longer open.
static void removeProposal(const Text& name) {
  // The name is the key of the removal, so it must be the sender's, under which onRequest pushed
  // the notice.
  if (auto notices = IngamePushManager::Instance) notices->RemoveByData(PushType::Propose_Requested, name);
}

static void onRequestEnded(FamilyList& family, FamilyDeleteRequestNotify& message) {
  auto request = message.family;
  // The stored request is found by its two ids; the state in the message tells how it ended and is
  // needed for the notice below.
  family.DeleteRequest(request->char_nid, request->family_nid);
  ProposeResponseWidget::closeEnded(*request);
  if (request->IsCouple()) withName(request->char_nid, removeProposal);
  // For an adoption, family_nid is the child, whom the notice names. For a proposal,
  // ofEndedRequest returns nothing, so this has no effect.
  withName(request->family_nid,
           [=](auto& name) { push(FamilyNotices::ofEndedRequest(*request, isParentIn(*request)), request, name); });
  redraw();
}

static void onProposeAnswer(FamilyList& family, FamilyProposeNotify& message) {
  using enum FamilyProposeNotify::MessageType;
  Logger::log("OnFamilyProposeNotify");
  auto answered = make<FamilySchema>();
  // The answer brings just a type and a name, so a request with the player's id is made up to
  // serve as the notice's data. Types other than Accept and Refuse lead to a redraw only.
  answered->family_nid = Session::teamId();
  if (message.messageType == Accept) {
    MessageWindow::ShowOk("propose.success");
    push(PushType::Propose_Accepted, answered, message.name);
    // An accepted proposal settles all open ones, while a refusal leaves the list alone.
    family.DeleteProposeList();
  } else if (message.messageType == Refuse) {
    MessageWindow::ShowOk("propose.refuse", {}, {message.name});
    push(PushType::Propose_Refuse, answered, message.name);
  }
  redraw();
}

static void onAdopted(FamilyList&, FamilyInfoNotify& message) {
  // Only announces the adoption; the list itself is changed by other messages.
  withName(message.family->family_nid,
           [request = message.family](auto& name) { push(PushType::Adopt_Child_Accepted, request, name); });
  redraw();
}

// --- families and their members

static void onCreated(FamilyList& family, FamilyCreatedNotify& message) {
  family.Create(message.family);
  redraw();
}

static void onDestroyed(FamilyList& family, FamilyDestroyedNotify& message) {
  // The notice and the family must be fetched before Destroy, which sets the own family id to 0.
  // Otherwise a marriage ended by the player without divorce would be reported as Family_Leave.
  auto notice = FamilyNotices::ofEndedFamily(message, Session::teamId(), family.MyFamilyId());
  auto ended = family.FindFamily(message.familyId);
  family.Destroy(message.familyId);
  if (IngamePushManager::Instance) IngamePushManager::Instance->Push(notice);
  redraw();
  if (!ended) return;
  // Destroy replaces the list's reference and leaves the family object intact, so its members can
  // still be walked here.
  for (auto [id, member] : ended->members)
    if (auto window = OtherChrInfoWindow::showing(id)) window->OnRemovedPropose();
}

static void onMemberAdded(FamilyList& family, FamilyListAddNotify& message) {
  family.Add(message.familyId, message.member);
  withName(message.member->memberId,
           [member = message.member](auto& name) { push(FamilyNotices::ofNewMember(*member), member, name); });
  redraw();
}

static void onMemberRemoved(FamilyList& family, FamilyListRemoveNotify& message) {
  // The member must be found before Remove; the callback keeps the reference for the notice. An
  // unknown member causes no notice.
  if (auto member = family.FindMember(message.memberId))
    withName(message.memberId, [=](auto& name) { push(PushType::Family_Leave_Member, member, name); });
  family.Remove(message.familyId, message.memberId);
  redraw();
  if (auto window = OtherChrInfoWindow::showing(message.memberId)) window->OnRemovedPropose();
}

static void onMemberChanged(FamilyList& family, FamilyMemberUpdateNotify& message) {
  Logger::log("OnFamilyMemberUpdateNotify");
  family.UpdateMember(message.familyId, *message.memberInfo);
  redraw();
}

MessageHandlers familyHandlers() {
  // A handler receives its message only if it is listed here.
  return messageHandlers<Family<onLoaded>::run, Family<onRequest>::run, Family<onRequestEnded>::run,
                         Family<onProposeAnswer>::run, Family<onAdopted>::run, Family<onCreated>::run,
                         Family<onDestroyed>::run, Family<onMemberAdded>::run, Family<onMemberRemoved>::run,
                         Family<onMemberChanged>::run>();
}

}  // namespace Kelvo::DataStoreHandlers
