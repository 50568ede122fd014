#pragma once
#include "Kelvo/screens/guild/battles/GuildSummonPage.h"

namespace KelvoBattleLib {
struct GuildRaidData;
}

namespace Kelvo {

class GuildDonateWidget;
class GuildRaidParticipantList;
class RewardPreviewPanel;

// A raid boss in the list.
class GuildRaidItemWidget : public GuildSummonItem {
 public:
  FIELDS(base<GuildSummonItem>(this))
  using Raid = Ref<const GuildRaidData>;
  void setInfo(const Raid& data, const Ref<GuildRaidSchema>& info, bool selected, Callback<const Raid&> callback);
};

// Page where a guild summons raid bosses.
class GuildRaidsWidget : public GuildSummonPage {
 public:
  Live<Slider> hpGauge;
  Live<Label> tmp_hp, tmp_resetTime, tmp_resetTimeShort;
  Live<Button> Btn_Donate, Btn_ReceiveReward, Btn_Participants, Btn_ParticipantsRest;
  Live<Button> Btn_ViewRewardReady, Btn_ViewRewardBattle, Btn_ViewRewardRest;
  Live<GuildDonateWidget> donate;
  Live<GuildRaidParticipantList> participantList;
  Live<RewardPreviewPanel> rewardInfo;
  FIELDS(base<GuildSummonPage>(this), hpGauge, tmp_hp, tmp_resetTime, tmp_resetTimeShort, Btn_Donate, Btn_ReceiveReward,
         Btn_Participants, Btn_ParticipantsRest, Btn_ViewRewardReady, Btn_ViewRewardBattle, Btn_ViewRewardRest, donate,
         participantList, rewardInfo)
  void plain(Node& node);

  using Raid = GuildRaidItemWidget::Raid;
  const Raid& selected() const { return selected_; }
  void SetSelected(const Raid& raid);
  Ref<GuildRaidSchema> findRaidInfo(const Text& fieldId) const;  // searches the raids of the player's guild
  void OnCreate() override;
  void OnEnter() override;
  void OnShowParticipants();
  void OnReceiveReward();  // claims the reward directly; Btn_ReceiveReward opens the mail window instead
  void OnViewReward();
  void OnDonate();

  void Show(bool show) override;
  bool Close() override;  // closes an open panel first
  void DoInvalidate() override;
  void onWake() override;

 private:
  const List<Raid>& raidDatas();
  Ref<GuildRaidParticipant> ownResult() const;  // for the selected raid; null if the player took no part
  void showEffects(bool on);
  void viewReward();
  void requestSummons() override;

  List<Raid> raidDatas_;  // loaded on first use
  Raid selected_;
  List<Ref<GuildRaidParticipant>> myParticipants_ = empty;
  bool isShown_ = false;
};

}  // namespace Kelvo
