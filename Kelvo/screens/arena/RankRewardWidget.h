#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Reward for the rank in the last season, with a button to claim it.
class RankRewardWidget : public WidgetBase {
 public:
  Live<Label> rank;
  Live<GridLayout> grid;
  Live<Button> Btn_Claim;
  FIELDS(rank, grid, Btn_Claim)
  void plain(Node& node);

  // Opens the widget, which all lobbies share, in front of everything else. It is created on first use.
  template <class Reward>
  static void Open(Node& lobby, uint32_t myRank, const List<Reward>& rewards, Callback<> onClaim) {
    auto panel = load();
    if (!panel) return;
    panel->Set(myRank, rewards, std::move(onClaim));
    panel->openBefore(lobby);
  }

  void Set(uint32_t myRank, const List<Text>& rewardIds, Callback<> onClaim);
  void Set(uint32_t myRank, const List<ItemType>& items, Callback<> onClaim);
  void OnClaim();
  void onWake() override;

 private:
  static Live<RankRewardWidget> load();
  void openBefore(Node& lobby);
  void begin(uint32_t myRank, Callback<> onClaim);

  Callback<> onClaim_;
};

}  // namespace Kelvo
