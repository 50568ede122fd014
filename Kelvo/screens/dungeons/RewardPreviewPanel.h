#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/RewardTypeCategory.h"

namespace Kelvo {

class RewardItemProvider;
class SmartGrid;

// Possible rewards of a battle: a list of categories, and the items of the selected one.
//
//   preview->Toggle();
//   preview->Set(FieldDescTool::buildFieldName(field->id), rewardsOf(*field));  // and when another field is chosen
class RewardPreviewPanel : public WidgetBase {
 public:
  // Clicking the first one closes the panel, clicking the others only the items.
  Live<Node> objCloseReward, objCloseItemList, objCloseItemList_bg;
  Live<Node> objRewardInfoItemList;
  Live<SmartGrid> rewardCategoryGrid, rewardItemListGrid;
  Live<Label> tmp_WorldBossName, tmp_RewardCategoryTitle;
  Live<Label> hint;  // shown until a category is selected
  FIELDS(objCloseReward, objCloseItemList, objCloseItemList_bg, objRewardInfoItemList, rewardCategoryGrid,
         rewardItemListGrid, tmp_WorldBossName, tmp_RewardCategoryTitle, hint)
  void plain(Node& node);

  void Toggle() { Show(!isActive()); }
  void Set(const Text& title, const List<Text>& rewardIds);  // while it is seen; the same ones change nothing
  void Show(bool show) override;                             // without the list
  void SelectRewardKind(RewardTypeCategory kind);

  void onWake() override;

  // All certain and possible items of the rewards, without duplicates.
  struct Contents {
    List<Ptr<const ItemData>> items = empty;
    List<Ref<const RewardItem>> petsAndVehicles = empty;  // these have no ItemData
    List<RewardTypeCategory> kinds() const;               // categories that aren't empty
    List<Ptr<const ItemData>> itemsOf(RewardTypeCategory kind) const;
    List<Ref<const RewardItem>> petsAndVehiclesOf(RewardTypeCategory kind) const;
  };
  static Contents contentsOf(const RewardItemProvider& rewards);

 private:
  List<Text> rewardIds_;  // none until it shows some
  Contents contents_;
};

// A category in the list of possible rewards.
class RewardCategoryCell : public Component {
 public:
  Live<Label> tmp_text;
  FIELDS(tmp_text)
  void plain(Node& node);
};

}  // namespace Kelvo
