/*
 * Builds a family from its marriage record and child records, keeps it as a dictionary by member
 * id, and works out what its members are to one another. GetFamilyBuffs() turns those relations
 * and the online flags into buff ids. sync() writes and reads the fields in the same order, with
 * the member count ahead of the members.
 */
#include "KelvoBattleLib/model/people/Family.h"

#include <algorithm>

#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(FamilyMemberInfo)

Family::Family(const Ref<FamilySchema>& marriage, const List<Ref<FamilySchema>>& children,
               const std::function<bool(uint64_t id)>& isOnline) {
  // Returns before isOnline is called, which may therefore be empty if there is no marriage.
  if (!marriage) return;
  familyId = marriage->char_nid;
  weddingRingType = marriage->wedding_ring_item_type;
  auto add = [&](uint64_t id, FamilyMemberType type, FamilyState state) {
    AddMember(make<FamilyMemberInfo>(id, type, state, isOnline(id)));
  };
  add(marriage->char_nid, marriage->memberType, marriage->state);
  // The record has the type of the first spouse only; the other one gets the opposite.
  add(marriage->family_nid, GetOppositionSpouseType(marriage->memberType), marriage->state);
  for (auto& scheme : children) {
    // These checks only log, so inconsistent records still become members.
    Logger::check("scheme.char_nid == _familyId", scheme->char_nid == familyId);
    Logger::check("!scheme.memberType.IsParent()", !IsParent(scheme->memberType));
    add(scheme->family_nid, scheme->memberType, scheme->state);
  }
}

void Family::sync(ISynchronizer& s) {
  int count = members.size();
  s.all("_familyId, _weddingRingType, cnt", familyId, weddingRingType, count);
  if (s.reading()) {
    // Reading replaces the members, so a used object can be read into.
    members = empty;
    for (int i = 0; i < count; ++i) {
      Ref<FamilyMemberInfo> member;
      s("member", member);
      // The key isn't sent but taken from the member; a repeated id throws.
      members.add(member->memberId, member);
    }
  } else {
    for (auto [id, member] : members) s("member", member);
  }
}

FamilyMemberType Family::GetMemberType(uint64_t teamId) const {
  auto member = FindMember(teamId);
  return member ? member->memberType : FamilyMemberType::NONE;
}

bool Family::SetOnline(uint64_t teamId, bool online) {
  auto member = FindMember(teamId);
  if (!member || member->online == online) return false;
  member->online = online;
  return true;
}

Ref<FamilyMemberInfo> Family::GetSpouse(uint64_t teamId) const {
  for (auto [id, member] : members)
    if (member->IsParent() && id != teamId) return member;
  return nullptr;
}

int Family::CountChildren() const {
  int count = 0;
  for (auto [id, member] : members) count += !member->IsParent();
  return count;
}

FamilyRelationType Family::GetRelationType(const FamilyMemberInfo& member, FamilyMemberType selfMemberType,
                                           uint64_t selfId) {
  using enum FamilyRelationType;
  // Has to come first, or the member would count as its own spouse or sibling.
  if (member.memberId == selfId) return NONE;
  if (KelvoBattleLib::IsParent(selfMemberType)) return member.IsParent() ? SPOUSE : CHILD;
  return member.IsParent() ? PARENT : SIBLING;
}

void Family::GetFamilyBuffs(uint64_t selfId, List<int>& buffs) const {
  // Each additional online sibling or child gives the next buff.
  auto next = [&](int first, int last) {
    // Counts the ids of this range that are already in buffs: the third child finds 107 and 108
    // and gets 109. A fourth gets 110, and since that is outside the range, so does a fifth.
    return first + int(std::count_if(buffs.begin(), buffs.end(), [&](int b) { return b >= first && b <= last; }));
  };
  auto selfType = GetMemberType(selfId);
  // This one doesn't depend on the spouse being online.
  if (IsParent(selfType)) buffs.add(weddingRingType);
  for (auto [id, member] : members) {
    if (!member->online) continue;
    switch (GetRelationType(*member, selfType, selfId)) {
      case FamilyRelationType::PARENT:
        buffs.add(member->memberType == FamilyMemberType::MOTHER ? 101 : 102);
        break;
      case FamilyRelationType::SPOUSE:
        buffs.add(104);
        break;
      case FamilyRelationType::SIBLING:
        buffs.add(next(105, 106));
        break;
      case FamilyRelationType::CHILD:
        buffs.add(next(107, 109));
        break;
      default:
        break;
    }
  }
}

}  // namespace KelvoBattleLib
