/*
 * Declares a row for one party invitation and the list that holds the open ones. The list hands a
 * row the shared invitation, the full lifetime and a callback that tells it about an acceptance.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"

namespace Kelvo {

class SmartGrid;

// An invitation to a party. lifeTimeImage shows the remaining time.
class PartyInviteWidget : public WidgetBase {
 public:
  struct InvitationInfo : Object {
    Ref<PartyInvite::Notify> notify;
    float lifeTimeSeconds = 0;  // remaining time
  };

  Live<Label> playerName;
  Live<Button> btnAccept;
  Live<Image> lifeTimeImage;
  FIELDS(playerName, btnAccept, lifeTimeImage)
  void plain(Node& node);

  void Set(const Ref<InvitationInfo>& invitation, int lifeTimeSeconds, Callback<uint64_t> onAccepted);
  void AcceptParty();
  void onWake() override;
  void onFrame() override;

 private:
  Ref<InvitationInfo> invitInfo_;
  // Full time, by which the remaining time is divided. It is 0 until Set is called, and the bar is
  // left alone until then.
  float lifeTimeSeconds_ = 0;
  Callback<uint64_t> onAcceptedInvitation_;
};

// The open invitations. They are declined automatically after some time.
class PartyInviteListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Button> btnAllCancel;
  // Seconds an invitation stays open. The countdown copies it on arrival, so a change does not
  // prolong invitations already in the list.
  int lifeTimeSeconds = 30;
  FIELDS(grid, btnAllCancel, lifeTimeSeconds)
  void plain(Node& node);

  void AddInvitationNotify(const Ref<PartyInvite::Notify>& notify, bool refresh);
  bool RemoveInvitationNotify(uint64_t partyId, bool refresh);
  void CancelAll();
  void DoTestDummyData();  // adds invitations, for testing
  void Invalidate() override;
  void DoInvalidate() override { Invalidate(); }
  void onWake() override;
  void onFrame() override;

 private:
  void OnAcceptedInvitation(uint64_t partyId);
  // Declines the open invitations except the given one, and empties the list.
  void declineAllBut(uint64_t partyId);
  List<Ref<PartyInviteWidget::InvitationInfo>> invitInfos_ = empty;  // oldest first
};

}  // namespace Kelvo
