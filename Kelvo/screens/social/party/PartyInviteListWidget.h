#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"

namespace Kelvo {

class SmartGrid;

// Invitation into a party, for as long as the picture is full.
class PartyInviteWidget : public WidgetBase {
 public:
  struct InvitationInfo : Object {
    Ref<PartyInvite::Notify> notify;
    float lifeTimeSeconds = 0;  // that are left
  };

  Live<Label> playerName;
  Live<Button> btnAccept;
  Live<Image> lifeTimeImage;
  FIELDS(playerName, btnAccept, lifeTimeImage)
  static void plain(Node& node);

  void Set(const Ref<InvitationInfo>& invitation, int lifeTimeSeconds, Callback<uint64_t> onAccepted);
  void AcceptParty();
  void onWake() override;
  void onFrame() override;

 private:
  Ref<InvitationInfo> invitInfo_;
  float lifeTimeSeconds_ = 0;
  Callback<uint64_t> onAcceptedInvitation_;
};

// Invitations that wait for an answer. One that gets none is declined after a while.
class PartyInviteListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Button> btnAllCancel;
  int lifeTimeSeconds = 30;
  FIELDS(grid, btnAllCancel, lifeTimeSeconds)
  static void plain(Node& node);

  void AddInvitationNotify(const Ref<PartyInvite::Notify>& notify, bool refresh);
  bool RemoveInvitationNotify(uint64_t partyId, bool refresh);
  void CancelAll();
  void DoTestDummyData();  // for who looks at the list
  void Invalidate() override;
  void DoInvalidate() override { Invalidate(); }
  void onWake() override;
  void onFrame() override;

 private:
  void OnAcceptedInvitation(uint64_t partyId);
  void declineAllBut(uint64_t partyId);
  List<Ref<PartyInviteWidget::InvitationInfo>> invitInfos_ = empty;  // the first that came first
};

}  // namespace Kelvo
