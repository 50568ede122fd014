/*
 * Stores proposals, marriages, adoption requests and children as ties in one list, where the state
 * of a tie tells a request from a lasting bond. Handlers check a player's request and pass the
 * decision to an answer function, which ask() also calls for server-controlled characters. An
 * accepted request is first ended like a refused one and then added again as ACCEPTED. Families
 * are not stored but built from the ties when needed, so the order of steps matters: who is
 * notified depends on whether a tie has already been added or removed. Buffs are updated last,
 * from the final ties.
 */
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Courtship, weddings and families.
namespace host {

using enum FamilyState;

// Marriages, children, and pending requests. The id of a family is that of its head, the spouse who proposed. The head
// is `char_nid` in all ties of the family. In those with children, `spouseId` is the other spouse.
struct FamilyBook : Record {
  static constexpr const char* file = "families";
  List<Ref<FamilySchema>> ties = empty;
  FIELDS(ties)
};

RECORDS(FamilyBook)

using Tie = Ref<FamilySchema>;
using Ids = std::vector<uint64_t>;

// --- queries

static List<Tie>& ties(Host& host) { return host.books.open<FamilyBook>().ties; }
// A pending adoption is in the same list but doesn't make anyone a child yet.
static bool isChild(const FamilySchema& tie) { return !tie.IsCouple() && tie.IsAccepted(); }

// Finds the marriage from either spouse. Proposals don't count.
static Tie marriageOf(Host& host, uint64_t id) {
  return ties(host).getIf([=](auto& tie) { return tie->IsMarried() && tie->ContainKey(id); });
}
// In a tie with a child, family_nid is the child, whereas in a couple it is the spouse who was
// asked.
static Tie childhoodOf(Host& host, uint64_t id) {
  return ties(host).getIf([=](auto& tie) { return isChild(*tie) && tie->family_nid == id; });
}
// Needs the id of the head. With the id of the other spouse the list would be empty.
static List<Tie> childrenOf(Host& host, uint64_t familyId) {
  List<Tie> children = empty;
  for (auto& tie : ties(host))
    if (isChild(*tie) && tie->char_nid == familyId) children.add(tie);
  return children;
}
// Includes pending ties, so one open request between two characters prevents another.
static Tie between(Host& host, uint64_t one, uint64_t other) {
  return ties(host).getIf([=](auto& tie) { return tie->Find(one, other); });
}

// The result shows the ties at this moment and has to be built again after a change.
static Ref<Family> familyOf(Host& host, uint64_t familyId) {
  return make<Family>(marriageOf(host, familyId), childrenOf(host, familyId),
                      [&host](uint64_t id) { return isOnline(host, id); });
}
// To reach someone who is about to leave, call this before the tie is removed.
static Ids membersOf(Host& host, uint64_t familyId) {
  Ids ids;
  auto family = familyOf(host, familyId);
  for (auto [id, member] : family->members) ids.push_back(id);
  return ids;
}

// Returns the characters to notify of a request. A child is only notified once both parents have agreed to the
// adoption.
static Ids recipientsOf(const FamilySchema& tie) {
  if (tie.IsCouple()) return {tie.char_nid, tie.family_nid};
  if (tie.state == REQUESTED) return {tie.char_nid, tie.spouseId, tie.family_nid};
  return {tie.char_nid, tie.spouseId};
}

// A character can belong to two families, one as a spouse and one as a child, and both are
// searched. Two children of the same parents are found through the second.
bool areFamily(Host& host, uint64_t one, uint64_t other) {
  for (auto& own : {marriageOf(host, one), childhoodOf(host, one)})
    if (own && familyOf(host, own->char_nid)->FindMember(other)) return true;
  return false;
}

DetailTeamInfo::AvataFamilyStatus familyStatusOf(Host& host, uint64_t teamId) {
  auto marriage = marriageOf(host, teamId);
  // The character is shown as open to a proposal only while unmarried, and to an adoption only
  // while without parents. The character's own options can forbid both.
  return {marriage ? marriage->wedding_ring_item_type : 0,
          !marriage && allows(host, teamId, &OptionSchema::allowPropose),
          !childhoodOf(host, teamId) && allows(host, teamId, &OptionSchema::allowAdopt)};
}

// --- buffs

List<int> familyBuffsOf(Host& host, uint64_t teamId) {
  // Buffs from the marriage and from the parents' family are put into the same list.
  List<int> ids = empty;
  for (auto& own : {marriageOf(host, teamId), childhoodOf(host, teamId)})
    if (own) familyOf(host, own->char_nid)->GetFamilyBuffs(teamId, ids);
  return ids;
}

// Skips characters who aren't in a field at the moment.
static void updateBuffs(Host& host, const Ids& characters) {
  for (auto id : characters)
    if (auto* field = host.fieldOf(id)) field->setFamilyBuffs(id, familyBuffsOf(host, id));
}

// Updates everyone in both families of the character, not only the character.
void updateFamilyBuffs(Host& host, uint64_t teamId) {
  for (auto& own : {marriageOf(host, teamId), childhoodOf(host, teamId)})
    if (own) updateBuffs(host, membersOf(host, own->char_nid));
}

// --- notifications

static void send(Host& host, const Ids& ids, const Ref<NetMsgResult>& news) {
  for (auto id : ids) host.send(id, news);
}

void sendFamilies(Host& host, uint64_t teamId) {
  auto news = make<FamilyInfoLoadNotify>();
  auto marriage = marriageOf(host, teamId), childhood = childhoodOf(host, teamId);
  news->myMarriageFamily = marriage ? familyOf(host, marriage->char_nid) : Family::Empty();
  news->parentFamily = childhood ? familyOf(host, childhood->char_nid) : Family::Empty();
  news->requests = empty;
  // Uses the same recipients as the notifications, so a child doesn't see an adoption here before
  // both parents have agreed.
  for (auto& tie : ties(host))
    if (!tie->IsAccepted() && std::ranges::count(recipientsOf(*tie), teamId)) news->requests.add(tie);
  host.send(teamId, news);
}

static void announce(Host& host, const Tie& request) {
  // The time is set anew at each stage: when a request is made, and when the second parent agrees
  // to an adoption.
  request->last_update_time = TimeUtil::GetCurrentUSec();
  host.books.save();
  auto news = make<FamilyAddRequestNotify>();
  news->request = request;
  send(host, recipientsOf(*request), news);
}

// `state` is the reason sent to clients.
static void endRequest(Host& host, const Tie& request, FamilyState state) {
  // Found first, because the recipients depend on the state of the request. Callers must hold
  // their own reference to it, as it is still read after its removal from the list.
  auto concerned = recipientsOf(*request);
  ties(host).remove(request);
  host.books.save();
  auto news = make<FamilyDeleteRequestNotify>();
  // The reason is written to a copy. The request itself keeps its state, and marry() and
  // answerAsChild() add the same object again afterwards.
  news->family = make<FamilySchema>(*request);
  news->family->state = state;
  news->isChild = !request->IsCouple();
  send(host, concerned, news);
}

// Asks a server-controlled character. Ignores the answer if the tie has changed by then.
static void ask(Host& host, uint64_t id, const Tie& tie, void (*answer)(Host&, const Tie&, bool agrees)) {
  auto* bot = host.bots.find(id);
  // Players answer with a request of their own.
  if (!bot) return;
  // Remembers the state in which the question was asked. If a player has meanwhile ended the
  // request or moved it to the next stage, the late answer has no effect.
  host.bots.decide(*bot, [&host, tie, answer, state = tie->state](bool agrees) {
    if (ties(host).contains(tie) && tie->state == state) answer(host, tie, agrees);
  });
}

// --- marriage

static void notifyProposer(Host& host, uint64_t id, uint64_t other, FamilyProposeNotify::MessageType answer) {
  auto news = make<FamilyProposeNotify>();
  news->messageType = answer;
  auto team = characterOf(host, other);
  // The other character may no longer exist.
  news->name = team ? team->Name() : Text("");
  host.send(id, news);
}

// The proposer gets a letter in addition to the notification, which is of no use to somebody
// offline.
static void refuse(Host& host, const Tie& proposal) {
  if (auto asked = characterOf(host, proposal->family_nid))
    mailRefusal(host, proposal->char_nid, MailType::ProposeRejected, asked->Name());
  endRequest(host, proposal, REFUSED);
  notifyProposer(host, proposal->char_nid, proposal->family_nid, FamilyProposeNotify::MessageType::Refuse);
}

void endStaleRequests(Host& host) {
  constexpr int daysToAnswer = 7;
  // Walks a copy, since each request that ends is removed from the list. Only proposals go through
  // refuse(), with its letter to the proposer.
  for (auto& tie : List(ties(host)))
    if (!tie->IsAccepted() && tie->IsExpiredTime(daysToAnswer))
      tie->IsPropose() ? refuse(host, tie) : endRequest(host, tie, REFUSED);
}

static void marry(Host& host, const Tie& proposal) {
  auto one = proposal->char_nid, other = proposal->family_nid;
  // Takes the proposal off the list, so the loop below doesn't treat it as its own rival.
  endRequest(host, proposal, ACCEPTED);
  for (auto& rival : List(ties(host))) {
    if (!rival->IsPropose() || !(rival->ContainKey(one) || rival->ContainKey(other))) continue;
    // If Ann marries Ben, her proposal to a third person is withdrawn, while someone else's
    // proposal to Ben is refused, with a letter to its sender. Adoption requests are left alone.
    bool isOfCouple = rival->char_nid == one || rival->char_nid == other;
    isOfCouple ? endRequest(host, rival, REFUSED) : refuse(host, rival);
  }
  // The same tie becomes the marriage, so the proposer remains the head and gives the family its
  // id.
  proposal->state = ACCEPTED;
  ties(host).add(proposal);
  host.books.save();
  auto news = make<FamilyCreatedNotify>();
  news->family = familyOf(host, one);
  notifyProposer(host, one, other, FamilyProposeNotify::MessageType::Accept);
  notifyProposer(host, other, one, FamilyProposeNotify::MessageType::Accept);
  send(host, {one, other}, news);
  // Must come after the marriage has been added, because the buffs are derived from the ties.
  updateBuffs(host, {one, other});
}

static void answerProposal(Host& host, const Tie& proposal, bool agrees) {
  agrees ? marry(host, proposal) : refuse(host, proposal);
}

static Ref<FamilyRequestResult> familyProposeRequest(ClientSession& session, const FamilyProposeRequest& request) {
  auto& host = session.host;
  auto& team = *session.team;
  auto id = team.Id(), other = request.targetId;
  auto ring = ItemType(request.ringType);
  auto row = Data::GetItemData(ring);
  auto& price = *Data::table<SettingsTable>()->priceTypeToFamilyPropose;
  // The ring must be of the right kind and in the bag, since the client chooses the type.
  bool isRing = row && row->kindType == ItemKindType::WeddingRing && team.inventory->hasMaterial(ring, 1);
  // Both must be unmarried and not related, without an open request between them.
  bool mayMarry = other != id && characterOf(host, other) && !marriageOf(host, id) && !marriageOf(host, other) &&
                  !areFamily(host, id, other) && !between(host, id, other);
  if (!isRing || !mayMarry || !IsParent(request.memberType) || !team.hasPoint(price)) throw Refusal("UnknownError");
  checkAllowed(host, other, &OptionSchema::allowPropose);
  auto reply = make<FamilyRequestResult>();
  reply->isApproved = true;
  // The ring and the price are paid for asking, not for being accepted. All checks are done by
  // now, so a refused request costs nothing.
  team.inventory->payMaterial(ring, 1);
  team.reducePoint(price.type, price.point, reply->points);
  auto proposal = ties(host).add(
      make<FamilySchema>(id, other, REQUESTED, request.memberType, request.ringType, TimeUtil::GetCurrentUSec()));
  announce(host, proposal);
  // Does nothing if the other is a player, who answers with familyProposeAnswer().
  ask(host, other, proposal, &answerProposal);
  return reply;
}

static Ref<FamilyRequestResult> familyProposeAnswer(ClientSession& session, const FamilyProposeAnswer& request) {
  auto id = session.team->Id();
  auto proposal = between(session.host, request.proposerId, id);
  // Only the one who was asked may answer. Without the last condition, proposers could accept
  // their own proposals.
  if (!proposal || !proposal->IsPropose() || proposal->family_nid != id) throw Refusal("UnknownError");
  answerProposal(session.host, proposal, request.accepted);
  auto reply = make<FamilyRequestResult>();
  reply->familyState = request.accepted ? ACCEPTED : REFUSED;
  reply->isApproved = request.accepted;
  return reply;
}

// --- adoption

static Tie ownMarriage(ClientSession& session) {
  auto marriage = marriageOf(session.host, session.team->Id());
  if (!marriage) throw Refusal("UnknownError");
  return marriage;
}
// Expects the id of one of the two parents; for an id other than the head's it returns the head.
static uint64_t otherParent(const FamilySchema& tie, uint64_t id) {
  return id == tie.char_nid ? tie.spouseId : tie.char_nid;
}

static void answerAsChild(Host& host, const Tie& adoption, bool agrees) {
  auto child = adoption->family_nid, familyId = adoption->char_nid;
  // Checked again, because the family may have adopted others, or the child may have found
  // parents, since the request was made.
  bool hasRoom = childrenOf(host, familyId).size() < FamilyStaticValue::ChildLimitCount;
  if (!agrees || !hasRoom || childhoodOf(host, child)) return endRequest(host, adoption, REFUSED);
  endRequest(host, adoption, ACCEPTED);
  auto news = make<FamilyListAddNotify>();
  news->familyId = familyId;
  // Collected before the child is added: the others are told about one new member, while the child
  // receives the whole family from sendFamilies().
  auto others = membersOf(host, familyId);
  adoption->state = ACCEPTED;
  ties(host).add(adoption);
  host.books.save();
  // Only possible now that the tie is in the list, as the family is built from it.
  news->member = familyOf(host, familyId)->FindMember(child);
  send(host, others, news);
  sendFamilies(host, child);
  updateFamilyBuffs(host, child);
}

static void answerAsSpouse(Host& host, const Tie& adoption, bool agrees) {
  // The refusing parent ends the request before the child has heard of it.
  if (!agrees) return endRequest(host, adoption, DELETE_REQUESTED);
  // Must be set before announce(), which includes the child only in this state.
  adoption->state = REQUESTED;
  announce(host, adoption);
  ask(host, adoption->family_nid, adoption, &answerAsChild);
}

static Ref<FamilyRequestResult> familyAdoptRequest(ClientSession& session, const FamilyAdoptRequestToSpouse& request) {
  auto& host = session.host;
  auto id = session.team->Id(), child = request.targetId;
  auto marriage = ownMarriage(session);
  auto familyId = marriage->char_nid;
  // The child needs to exist, have no parents and not be related to the player, and the family
  // must have room.
  if (!characterOf(host, child) || childhoodOf(host, child) || areFamily(host, id, child) ||
      between(host, familyId, child) || childrenOf(host, familyId).size() >= FamilyStaticValue::ChildLimitCount)
    throw Refusal("UnknownError");
  checkAllowed(host, child, &OptionSchema::allowAdopt);
  auto reply = make<FamilyRequestResult>();
  // Records which parent has asked, so that findPendingRequest() can keep the same one from
  // agreeing for both.
  reply->familyState = id == familyId ? ADOPTREQUEST_HEAD : ADOPTREQUEST_SPOUSE;
  reply->isApproved = true;
  auto adoption =
      ties(host).add(make<FamilySchema>(familyId, child, reply->familyState, FamilyMemberType::CHILD, 0, 0));
  // The adoption is stored under the head, whoever asks. The other spouse has to be filled in
  // before announce(), which notifies both parents.
  adoption->spouseId = marriage->family_nid;
  announce(host, adoption);
  // The child is asked later, by answerAsSpouse().
  ask(host, otherParent(*adoption, id), adoption, &answerAsSpouse);
  return reply;
}

// Returns the tie between the player's family and a child, if it is in one of these states. The parent who has made the
// request can't accept it.
static Tie findPendingRequest(ClientSession& session, uint64_t child, bool accepted,
                              std::initializer_list<FamilyState> states) {
  auto id = session.team->Id();
  auto familyId = ownMarriage(session)->char_nid;
  auto tie = ties(session.host).getIf([=](auto& tie) {
    return !tie->IsCouple() && tie->char_nid == familyId && tie->family_nid == child;
  });
  // The parent who made the request can still decline it and so withdraw it: with
  // ADOPTREQUEST_HEAD, the head is refused when accepting but not when declining.
  if (!tie || !std::ranges::count(states, tie->state) ||
      (accepted && FamilySchema::IsRequestedBy(tie->state, id == familyId)))
    throw Refusal("UnknownError");
  return tie;
}

static void familyAdoptAnswerToSpouse(ClientSession& session, const FamilyAdoptAnswerToSpouse& request) {
  auto adoption =
      findPendingRequest(session, request.targetId, request.accepted, {ADOPTREQUEST_HEAD, ADOPTREQUEST_SPOUSE});
  answerAsSpouse(session.host, adoption, request.accepted);
}

static void familyAdoptAnswerToParent(ClientSession& session, const FamilyAdoptAnswerToParent& request) {
  auto id = session.team->Id();
  auto adoption = between(session.host, request.familyId, id);
  // The tie found may also be a proposal between the two, or an adoption to which the second
  // parent hasn't agreed; neither can be answered here.
  if (!adoption || adoption->IsCouple() || adoption->state != REQUESTED || adoption->family_nid != id)
    throw Refusal("UnknownError");
  answerAsChild(session.host, adoption, request.accepted);
}

// --- divorce and leaving a family

static void writeIfOffline(Host& host, uint64_t id, const Text& msg) {
  // Those online learn it from the notification.
  if (!isOnline(host, id)) sendLetter(host, id, "Your family", msg);
}

static void notifyEnd(Host& host, const Ids& ids, uint64_t familyId, bool isDivorce, uint64_t by) {
  auto news = make<FamilyDestroyedNotify>();
  news->familyId = familyId;
  news->isDivorce = isDivorce;
  news->requestorId = by;
  send(host, ids, news);
}

static void part(Host& host, const Tie& childhood, uint64_t by) {
  // Removed first, so that membersOf() below returns only those who remain. The child is notified
  // separately that the family is gone.
  ties(host).remove(childhood);
  host.books.save();
  auto news = make<FamilyListRemoveNotify>();
  news->familyId = childhood->char_nid;
  news->memberId = childhood->family_nid;
  send(host, membersOf(host, childhood->char_nid), news);
  notifyEnd(host, {childhood->family_nid}, childhood->char_nid, false, by);
  writeIfOffline(host, childhood->family_nid, "You have been removed from your family.");
  // The child is no longer reached through the family, and so needs an update of its own.
  updateBuffs(host, {childhood->family_nid});
  updateFamilyBuffs(host, childhood->char_nid);
}

// Only notifies the parents, not the child.
static void setState(Host& host, const Tie& childhood, FamilyState state) {
  childhood->state = state;
  host.books.save();
  auto news = make<FamilyMemberUpdateNotify>();
  news->familyId = childhood->char_nid;
  // Built after the change, so the parents receive the new state.
  news->memberInfo = familyOf(host, news->familyId)->FindMember(childhood->family_nid);
  send(host, {childhood->char_nid, childhood->spouseId}, news);
}

static void answerDeleteChild(Host& host, const Tie& childhood, bool agrees) {
  // If the other parent disagrees, the tie goes back to ACCEPTED and the child stays.
  agrees ? part(host, childhood, childhood->char_nid) : setState(host, childhood, ACCEPTED);
}

static void familyDeleteChildRequest(ClientSession& session, const FamilyDeleteChildRequestToSpouse& request) {
  auto id = session.team->Id();
  // Accepts only a child without an open request for removal, so the parents can't both start one.
  // No request exists yet, so there is no requester to exclude, hence false.
  auto child = findPendingRequest(session, request.targetId, false, {ACCEPTED});
  setState(session.host, child, id == child->char_nid ? DELETE_CHILD_REQUEST_HEAD : DELETE_CHILD_REQUEST_SPOUSE);
  ask(session.host, otherParent(*child, id), child, &answerDeleteChild);
}

static void familyDeleteChildAnswer(ClientSession& session, const FamilyDeleteChildAnswerToSpouse& request) {
  auto child = findPendingRequest(session, request.targetId, request.accepted,
                                  {DELETE_CHILD_REQUEST_HEAD, DELETE_CHILD_REQUEST_SPOUSE});
  answerDeleteChild(session.host, child, request.accepted);
}

static void divorce(Host& host, const Tie& marriage, uint64_t by) {
  auto familyId = marriage->char_nid;
  // Collected while the ties still exist, because afterwards no family could be built to find
  // them.
  auto members = membersOf(host, familyId);
  // Pending adoptions need both parents, so they end with the marriage, and their recipients are
  // told separately.
  for (auto& tie : List(ties(host)))
    if (tie->char_nid == familyId && !tie->IsCouple() && !tie->IsAccepted()) endRequest(host, tie, DELETE_REQUESTED);
  // The children leave together with the marriage, as their ties refer to this couple.
  ties(host).removeIf([&](auto& tie) { return tie == marriage || (isChild(*tie) && tie->char_nid == familyId); });
  host.books.save();
  notifyEnd(host, members, familyId, true, by);
  for (auto id : members)
    writeIfOffline(host, id, marriage->ContainKey(id) ? "Your marriage is over." : "Your parents have divorced.");
  // Comes after the removal, so the members lose the buffs of this family but keep those of
  // another one.
  updateBuffs(host, members);
}

// Ends the lasting ties first, each with its own notifications, so that the loop only has to deal
// with the remaining requests.
void endFamilyTies(Host& host, uint64_t teamId) {
  if (auto marriage = marriageOf(host, teamId)) divorce(host, marriage, teamId);
  if (auto childhood = childhoodOf(host, teamId)) part(host, childhood, teamId);
  for (auto& request : List(ties(host)))
    if (request->ContainKey(teamId)) endRequest(host, request, REFUSED);
}

static Ref<FamilyLeaveRequest::Result> familyLeave(ClientSession& session, const FamilyLeaveRequest& request) {
  auto& team = *session.team;
  auto& prices = *Data::table<SettingsTable>();
  auto& price = request.isDivorce ? *prices.crystalToFamilyDivorce : *prices.crystalToFamilyLeave;
  auto tie = request.isDivorce ? marriageOf(session.host, team.Id()) : childhoodOf(session.host, team.Id());
  // The client names the family it means, and a request about another than the current one is
  // refused.
  if (!tie || tie->char_nid != request.familyId || !team.hasPoint(price)) throw Refusal("UnknownError");
  auto reply = make<FamilyLeaveRequest::Result>();
  // Paid only once the tie and the points have been checked, as nothing after this refuses the
  // request.
  team.reducePoint(price.type, price.point, reply->points);
  request.isDivorce ? divorce(session.host, tie, team.Id()) : part(session.host, tie, team.Id());
  return reply;
}

// --- commands for managers, free of charge

static auto cheatDivorce(ClientSession& session, const CheatDivorce&) {
  divorce(session.host, ownMarriage(session), session.team->Id());
  return make<CheatDivorce::Result>();
}

static auto cheatLeaveFamily(ClientSession& session, const CheatLeaveFamily&) {
  auto childhood = childhoodOf(session.host, session.team->Id());
  if (!childhood) throw Refusal("UnknownError");
  part(session.host, childhood, session.team->Id());
  return make<CheatLeaveFamily::Result>();
}

Handlers familyHandlers() {
  return handlers<familyProposeRequest, familyProposeAnswer, familyAdoptRequest, familyAdoptAnswerToSpouse,
                  familyAdoptAnswerToParent, familyDeleteChildRequest, familyDeleteChildAnswer, familyLeave,
                  forManagers<cheatDivorce>, forManagers<cheatLeaveFamily>>();
}

}  // namespace host
