#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ShowDownSingleTeamSchema;
}

namespace Kelvo {

class RankingWidget;

// The player's result of a showdown: position, reward, and effect on the season.
class ShowDownSingleResultWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Return;
  Live<Node> win, lose;
  Live<RankingWidget> ranking;
  Live<Label> getpoint;                 // change of the season rating
  Live<Label> getpointPosition;         // place of this battle among the best seven
  Live<Label> getpointPositionFailed;   // shown if the battle isn't among them
  Live<Label> rating, ratingNewRecord;  // season rating, and the mark for a new best result
  Live<Image> tierIcon_before, tierIcon_after;
  Live<Label> tierName_before, tierName_after;
  Live<Node> tier_arrow;
  Live<LayoutGroup> rewardGrid;
  FIELDS(base<WidgetWindow>(this), Btn_Return, win, lose, ranking, getpoint, getpointPosition, getpointPositionFailed,
         rating, ratingNewRecord, tierIcon_before, tierName_before, tierIcon_after, tierName_after, tier_arrow,
         rewardGrid)
  void plain(Node& node);

  struct Result {
    bool victory = false;
    uint32_t position = 0;
    Ref<RewardInfo> reward;
    int getRating = 0;  // rating won in this battle
    int season = 0;
    Ref<ShowDownSingleTeamSchema> before, after;
  };
  void Set(const Result& result, Callback<> onReturn);  // `onReturn` is called after the return to the field
  void OnReturn();
  void onWake() override;

 private:
  void showSeason(const Result& result);
  Callback<> onReturnToField_;
};

}  // namespace Kelvo
