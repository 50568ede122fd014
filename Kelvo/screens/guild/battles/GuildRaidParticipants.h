#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class AvatarWidget;
class HeroPortraitWidget;
class SmartGrid;

class GuildRaidParticipantItem : public WidgetBase {
 public:
  Live<Label> tmp_rank, tmp_damage;
  Live<AvatarWidget> avatar;
  FIELDS(tmp_rank, tmp_damage, avatar)
  void plain(Node& node);

  void Set(int index, const Ref<GuildRaidParticipant>& participant);
  void onWake() override;

 private:
  uint64_t teamId_ = 0;
};

// The participants of a raid, ranked by damage.
class GuildRaidParticipantList : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Node> loading;
  Live<Button> Btn_Close;
  FIELDS(grid, loading, Btn_Close)
  void plain(Node& node);

  Callback<> onClose;
  void Set(const List<Ref<GuildRaidParticipant>>& participants);
  void Ask(uint64_t raidId, Callback<> onShown = {});  // requests the participants and shows them
  bool Close() override;
  void onWake() override;
};

// Claims a member's rewards for a raid.
namespace GuildRaidReward {
void Receive(uint64_t raidId, const Ref<GuildRaidParticipant>& mine, Callback<> onReceived);
}

// A past raid in the list, with the player's own result.
class GuildHistoryItem_Raid : public WidgetBase {
 public:
  Live<HeroPortraitWidget> portrait;
  Live<Label> tmp_name, tmp_time, tmp_rewardCount;
  Live<Node> success, fail;
  Live<Button> Btn_Detail, Btn_Receive;
  FIELDS(portrait, tmp_name, tmp_time, tmp_rewardCount, success, fail, Btn_Detail, Btn_Receive)

  void Set(const Ref<GuildRaidSchema>& info, const Ref<GuildRaidParticipant>& my);
  void OnDetail();
  void OnReceive();
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ref<GuildRaidSchema> info_;
  Ref<GuildRaidParticipant> my_;
};

}  // namespace Kelvo
