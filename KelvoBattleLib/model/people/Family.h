#pragma once
#include <functional>

#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {

struct FamilyMemberInfo : Record {
  uint64_t memberId = 0;
  FamilyMemberType memberType{};
  FamilyState state{};
  bool online = false;

  FamilyMemberInfo() = default;
  FamilyMemberInfo(uint64_t id, FamilyMemberType type, FamilyState memberState, bool isOnline)
      : memberId(id), memberType(type), state(memberState), online(isOnline) {}
  FIELDS(named("id", memberId), named("relationType", memberType), state, online)

  bool IsParent() const { return KelvoBattleLib::IsParent(memberType); }
};

// Relation of a family member to another one. The values are also the ids of family buffs.
ENUM(FamilyRelationType, NONE, PARENT = 101, ME = 103, SPOUSE, SIBLING, CHILD = 107);

// A married couple and its children.
struct Family : Record {
  uint64_t familyId = 0;    // character id of the first spouse
  int weddingRingType = 0;  // item type, and also the id of a family buff
  Dict<uint64_t, Ref<FamilyMemberInfo>> members = empty;

  Family() = default;
  // Creates an empty family if `marriage` is null.
  Family(const Ref<FamilySchema>& marriage, const List<Ref<FamilySchema>>& children,
         const std::function<bool(uint64_t id)>& isOnline);
  static Ref<Family> Empty() { return make<Family>(); }  // for characters without a family; a new object each time
  void sync(ISynchronizer& s) override;

  Ref<FamilyMemberInfo> FindMember(uint64_t id) const { return members.get(id); }
  FamilyMemberType GetMemberType(uint64_t teamId) const;
  void AddMember(const Ref<FamilyMemberInfo>& info) { members.set(info->memberId, info); }
  bool RemoveMember(uint64_t id) { return members.remove(id); }
  bool SetOnline(uint64_t teamId, bool online);  // returns whether it has changed
  Ref<FamilyMemberInfo> GetSpouse(uint64_t teamId) const;
  int CountChildren() const;

  static FamilyRelationType GetRelationType(const FamilyMemberInfo& member, FamilyMemberType selfMemberType,
                                            uint64_t selfId);
  // Adds the ids of the buffs that a member receives from online family members.
  void GetFamilyBuffs(uint64_t selfId, List<int>& buffs) const;
};

}  // namespace KelvoBattleLib
