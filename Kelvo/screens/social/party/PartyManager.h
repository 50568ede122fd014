#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"

namespace Kelvo {

class PartyWidget;

// The hero's parties: one in the field, led by its first member, and another one in a dungeon. The server sends every
// change. A member list is absent while there is no party. An entry without a state is invited, but hasn't joined yet.
class PartyManager : public Component, public IReceiveFilter {
 public:
  static inline Live<PartyManager> instance;
  static void init();
  void OnLogIn();  // called at each sign-in, which may create a new client

  using Members = List<Ref<PartyMember>>;
  // Calls the listener at once with both parties, and again after each change until the returned Subscription is
  // destroyed.
  [[nodiscard]] Subscription Subscribe(std::function<void(const Members& field, const Members& dungeon)> listener);

  bool isMember(uint64_t teamId) const;  // of either party
  bool IsMaster() const;                 // the hero leads the party in the field
  bool IsMaster(const PartyMember& member) const;
  bool IsInFieldParty() const { return !GetMembers(PartyType::Field).isEmpty(); }
  const Members& GetMembers(PartyType type) const { return type == PartyType::Field ? field_ : dungeon_; }
  Ref<PartyMemberState> GetState(uint64_t uid) const;  // latest state of a member of the field party, or null
  float getPartyExpBonus() const;                      // a ratio: 0.05 for 5%

  // Requests. The server sends the result to all members.
  static void JoinParty(uint64_t partyId, int invitationChannelNumber);
  static void LeaveParty(uint64_t partyId);  // also declines an invitation; 0 for the field party
  static void MoveToChannel(int currentChannelNumber, int newChannelNumber);  // asks for confirmation first
  void LeaveFieldParty();
  void ClearFieldPartyMembers() { field_ = nullptr; }  // doesn't notify listeners

  void SetMembers(PartyType type, const Members& members);
  void SetMemberState(PartyType type, uint64_t teamId, const Ref<PartyMemberState>& state);
  void RemovePartyMember(PartyType type, uint64_t teamId);

  void OnDisconnected(GameClient&, Network&) override;

 private:
  void onState(PartyStateNotify& news);
  void onMemberState(PartyMemberStateNotify& news);
  void onMemberLeft(PartyMemberLeaveNotify& news);
  void onInvited(PartyInvite::Notify& invitation);
  void onInvitationCancelled(PartyInviteCancel::Notify& news);
  void onRefused(PartyInviteRejectUser::Notify& news);
  void onTrigger(ActivateTrigger::Notify& news);
  void DoInvalidate();
  static Live<PartyWidget> widget();

  Members field_, dungeon_;
  Event<const Members&, const Members&> changed_;
};

}  // namespace Kelvo
