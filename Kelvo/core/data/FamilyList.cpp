/*
 * Holds the player's two families and open requests, and derives from them the lists that windows
 * show. Changes go to marriage_, parents_ or requests_ first; rebuild then refills the derived
 * lists and raises onChanged, which DeleteProposeList alone leaves out. Neither family reference
 * may be null: a missing family is stored as Family::Empty(), so queries can use both without a
 * check. The player can be a parent in one family and a child in the other, so relations depend on
 * the family in which they are looked up.
 */
#include "Kelvo/core/data/FamilyList.h"

#include "Kelvo/core/Session.h"

namespace Kelvo {

using enum FamilyState;

Ref<FamilyList> FamilyList::current() { return Session::familyList(); }

// --- changes

static Ref<Family> orEmpty(const Ref<Family>& family) { return family ? family : Family::Empty(); }

void FamilyList::SetFamily(const Ref<Family>& myMarriageFamily, const Ref<Family>& parentFamily, Requests requests) {
  marriage_ = orEmpty(myMarriageFamily);
  parents_ = orEmpty(parentFamily);
  requests_ = std::move(requests);
  rebuild();
}

void FamilyList::Create(const Ref<Family>& family) {
  marriage_ = orEmpty(family);
  rebuild();
}

void FamilyList::Destroy(uint64_t familyId) {
  // An id that matches neither family changes nothing, but listeners are still called.
  for (auto* family : {&marriage_, &parents_})
    if ((*family)->familyId == familyId) *family = Family::Empty();
  rebuild();
}

void FamilyList::Add(uint64_t familyId, const Ref<FamilyMemberInfo>& member) {
  if (auto family = FindFamily(familyId)) family->AddMember(member);
  rebuild();
}

void FamilyList::Remove(uint64_t familyId, uint64_t memberId) {
  if (auto family = FindFamily(familyId)) family->RemoveMember(memberId);
  rebuild();
}

void FamilyList::UpdateMember(uint64_t familyId, const FamilyMemberInfo& memberInfo) {
  auto family = FindFamily(familyId);
  auto member = family ? family->FindMember(memberInfo.memberId) : nullptr;
  // Only state and online are copied, into the existing object, so references to the member held
  // elsewhere see the new values.
  if (member && memberInfo.memberType == FamilyMemberType::CHILD) {
    member->state = memberInfo.state;
    member->online = memberInfo.online;
  }
  rebuild();
}

void FamilyList::AddRequest(const Ref<FamilySchema>& request) {
  // The pair of ids identifies a request. A second one from 30 to 7 overwrites the first in place
  // and keeps its position instead of adding a duplicate.
  if (auto known = FindRequest(request->char_nid, request->family_nid))
    known->CopyFrom(*request);
  else
    requests_.add(request);
  rebuild();
}

void FamilyList::DeleteRequest(uint64_t charNid, uint64_t familyNid) {
  requests_.removeIf([&](auto& one) { return one->char_nid == charNid && one->family_nid == familyNid; });
  rebuild();
}

void FamilyList::DeleteProposeList() { requests_.removeIf(&FamilySchema::IsPropose); }

// Must run after a change to the families or requests, or the derived lists go stale. The lists
// are cleared and refilled, not replaced, because callers may hold references to them.
void FamilyList::rebuild() {
  auto player = Session::teamId();
  families_.clear();
  for (auto& family : {marriage_, parents_})
    for (auto [id, member] : family->members)
      if (id != player) families_.add(member);
  proposals_.clear();
  adoptions_.clear();
  for (auto& request : requests_) {
    if (request->IsPropose()) proposals_.add(request);
    if (request->memberType != FamilyMemberType::CHILD) continue;
    bool betweenSpouses = request->state == ADOPTREQUEST_HEAD || request->state == ADOPTREQUEST_SPOUSE;
    // A request still between the spouses concerns only their own family. With own family id 8,
    // the request 8 to 31 is listed and 33 to 34 is not, whereas a REQUESTED one is listed
    // whatever its sender.
    if (request->state == REQUESTED || (betweenSpouses && request->char_nid == MyFamilyId())) adoptions_.add(request);
  }
  // Raised last, so that listeners see all lists complete.
  onChanged.raise(*this);
}

// --- queries

Ref<Family> FamilyList::FindFamily(uint64_t familyId) const {
  for (auto& family : {marriage_, parents_})
    if (familyId && family->familyId == familyId) return family;
  return nullptr;
}

Ref<FamilyMemberInfo> FamilyList::FindMember(uint64_t teamId) const {
  auto member = marriage_->FindMember(teamId);
  return member ? member : parents_->FindMember(teamId);
}

Ref<FamilySchema> FamilyList::FindRequest(uint64_t charId, uint64_t from) const {
  return requests_.getIf([&](auto& one) { return one->char_nid == charId && one->family_nid == from; });
}

bool FamilyList::IsChild(uint64_t teamId) const {
  return IsMyChild(teamId) || parents_->GetMemberType(teamId) == FamilyMemberType::CHILD;
}

template <class Test>
bool FamilyList::anyPropose(Test test) const {
  auto player = Session::teamId();
  // Proposals between two other characters are ignored, even if the id asked for is one of them.
  return requests_.any([&](auto& one) { return one->ContainKey(player) && one->IsPropose() && test(*one); });
}
bool FamilyList::IsGetPropose(uint64_t id) const {
  return anyPropose([&](auto& one) { return one.family_nid == id; });
}
bool FamilyList::IsSendPropose(uint64_t id) const {
  return anyPropose([&](auto& one) { return one.char_nid == id; });
}

FamilyRelationType FamilyList::GetRelationType(const FamilyMemberInfo& member, uint64_t selfId,
                                               FamilyMemberType selfMemberType) const {
  using enum FamilyRelationType;
  if (member.memberId == selfId) return NONE;
  // To a child, everyone in the family is a parent or a sibling; the spouse matters only when
  // selfId is a parent.
  if (!IsParent(selfMemberType)) return member.IsParent() ? PARENT : SIBLING;
  auto spouse = GetSpouse(selfId);
  if (member.IsParent() && spouse && spouse->memberId == member.memberId) return SPOUSE;
  return member.IsParent() ? PARENT : CHILD;
}

FamilyRelationType FamilyList::GetRelationType(uint64_t memberId, uint64_t selfId) const {
  // The member's family decides which role selfId has. Player 7 is a father towards 11, which
  // gives CHILD, but a child towards 22, which gives SIBLING.
  auto& family = marriage_->FindMember(memberId) ? marriage_ : parents_;
  FamilyMemberInfo member(memberId, family->GetMemberType(memberId), {}, false);
  return GetRelationType(member, selfId, family->GetMemberType(selfId));
}

Ref<FamilyMemberInfo> FamilyList::FindMemberByRelation(FamilyRelationType relation, int idx, uint64_t teamId) const {
  for (auto& family : {marriage_, parents_})
    for (auto [id, member] : family->members)
      if (GetRelationType(*member, teamId, family->GetMemberType(teamId)) == relation && idx-- == 0) return member;
  return nullptr;
}

}  // namespace Kelvo
