#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"

namespace Kelvo {

class PartyWidget;

// The parties of the hero: one in the field, led by its first member, and in a dungeon another. The server tells of
// each change. A list is absent as long as there is no party; who has no state is invited and no member yet.
class PartyManager : public Component, public IReceiveFilter {
 public:
  static inline Live<PartyManager> instance;
  static void init();
  void OnLogIn();  // each sign-in may bring another client

  using Members = List<Ref<PartyMember>>;
  // The listener hears of both parties at once, and then of each change for as long as the token lives.
  [[nodiscard]] Subscription Subscribe(std::function<void(const Members& field, const Members& dungeon)> listener);

  bool isMember(uint64_t teamId) const;  // of either
  bool IsMaster() const;                 // the hero leads the party in the field
  bool IsMaster(const PartyMember& member) const;
  bool IsInFieldParty() const { return !GetMembers(PartyType::Field).isEmpty(); }
  const Members& GetMembers(PartyType type) const { return type == PartyType::Field ? field_ : dungeon_; }
  Ref<PartyMemberState> GetState(uint64_t uid) const;  // of a member in the field, as last heard; none for a stranger
  float getPartyExpBonus() const;                      // a rate

  // Requests. What comes of them is told to all.
  static void JoinParty(uint64_t partyId, int invitationChannelNumber);
  static void LeaveParty(uint64_t partyId);  // also declines an invitation; 0 for the party in the field
  static void MoveToChannel(int currentChannelNumber, int newChannelNumber);  // when the player wants to
  void LeaveFieldParty();
  void ClearFieldPartyMembers() { field_ = nullptr; }  // without a word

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
