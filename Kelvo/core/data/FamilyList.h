#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/Family.h"

namespace Kelvo {

// The player's families: the player's own marriage with its children, the family in which the player is a child, and
// open proposals and adoption requests. Belongs to the session.
class FamilyList : public Object {
 public:
  using Members = List<Ref<FamilyMemberInfo>>;
  using Requests = List<Ref<FamilySchema>>;

  // Raised after each change. Static, so that listeners stay registered when a reconnect replaces the session.
  static inline Event<FamilyList&> onChanged;
  // Also calls the method at once if there is a session: Subscribe(*this, &FamilyWindow::onFamily)
  template <class X, class M>
  static void Subscribe(X& object, M method) {
    onChanged.add(object, method);
    if (auto now = current()) std::invoke(method, object, *now);
  }
  template <class X, class M>
  static void Unsubscribe(X& object, M method) {
    onChanged.remove(object, method);
  }

  // All family members except the player. This and the next two lists are updated in place.
  const Members& Families() const { return families_; }
  const Requests& ProposeRequest() const { return proposals_; }  // marriage proposals
  const Requests& ChildRequest() const { return adoptions_; }

  void SetFamily(const Ref<Family>& myMarriageFamily, const Ref<Family>& parentFamily, Requests requests);
  void Create(const Ref<Family>& family);
  void Destroy(uint64_t familyId);
  void Add(uint64_t familyId, const Ref<FamilyMemberInfo>& member);
  void Remove(uint64_t familyId, uint64_t memberId);
  void UpdateMember(uint64_t familyId, const FamilyMemberInfo& memberInfo);  // updates only children
  void AddRequest(const Ref<FamilySchema>& request);
  void DeleteRequest(uint64_t charNid, uint64_t familyNid);
  void DeleteProposeList();  // raises no event; ProposeRequest() changes with the next update

  uint64_t MyFamilyId() const { return marriage_->familyId; }  // 0 if the player isn't married
  uint64_t ParentFamilyId() const { return parents_->familyId; }
  int GetWeddingRing() const { return marriage_->weddingRingType; }
  Ref<Family> FindFamily(uint64_t familyId) const;
  Ref<FamilyMemberInfo> FindMember(uint64_t teamId) const;
  Ref<FamilyMemberInfo> GetSpouse(uint64_t teamId) const { return marriage_->GetSpouse(teamId); }
  Ref<FamilySchema> FindRequest(uint64_t charId, uint64_t from) const;

  bool IsFamily(uint64_t teamId) const { return bool(FindMember(teamId)); }
  bool isMarried(uint64_t teamId) const { return IsParent(marriage_->GetMemberType(teamId)); }
  bool IsMyChild(uint64_t teamId) const { return marriage_->GetMemberType(teamId) == FamilyMemberType::CHILD; }
  bool IsChild(uint64_t teamId) const;
  bool IsHeadOfFamily(uint64_t teamId) const { return teamId == MyFamilyId(); }
  bool IsAdoptCountMax() const { return marriage_->CountChildren() >= FamilyStaticValue::ChildLimitCount; }
  bool IsGetPropose(uint64_t id) const;   // whether the character has received a proposal that involves the player
  bool IsSendPropose(uint64_t id) const;  // whether the character has sent a proposal that involves the player

  // Returns the relation of a member to the character selfId, or NONE if they are the same.
  FamilyRelationType GetRelationType(uint64_t memberId, uint64_t selfId) const;
  FamilyRelationType GetRelationType(const FamilyMemberInfo& member, uint64_t selfId,
                                     FamilyMemberType selfMemberType) const;
  // Returns the idx-th member with this relation to the character, or null.
  Ref<FamilyMemberInfo> FindMemberByRelation(FamilyRelationType relation, int idx, uint64_t teamId) const;

 private:
  static Ref<FamilyList> current();
  void rebuild();
  template <class Test>
  bool anyPropose(Test test) const;

  Ref<Family> marriage_ = Family::Empty(), parents_ = Family::Empty();
  Requests requests_ = empty;  // in order of arrival
  Members families_ = empty;
  Requests proposals_ = empty, adoptions_ = empty;
};

}  // namespace Kelvo
