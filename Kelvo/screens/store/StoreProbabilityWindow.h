#pragma once
#include "Kelvo/screens/store/StoreChances.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;
class WidgetWindow;

// List cell with a possible content of a box, and its chance.
class StoreProbabilityListItem : public WidgetBase {
 public:
  using RewardItemInfo = Kelvo::RewardItemInfo;
  Live<Label> tmp_name, tmp_probility, tmp_amount;
  Live<ItemIconWidget> iconWidget;
  FIELDS(tmp_name, tmp_probility, tmp_amount, iconWidget)
  void plain(Node& node);

  Callback<const RewardItem&> onBox;  // called when a nested box is clicked
  void Set(const RewardItemInfo& data);

  void DoInvalidate() override;
  void onWake() override;

 private:
  void showIcon();
  RewardItemInfo data_;
};

class StoreProbabilityListPanel : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);

  void Set(const List<RewardItemInfo>& rewardItems);
  void Set(const Text& rewardID, RewardItemType type);  // shows the content of a box
  bool Close() override;                                // closes the topmost panel
};

// Shows the chances of a box in the store. Clicking a nested box opens another list.
class StoreProbabilityWindow : public WidgetBase {
 public:
  Live<StoreProbabilityListPanel> selectedPanel;
  Live<StoreProbabilityListPanel> m_subPanel;  // template of the panels for nested boxes
  FIELDS(selectedPanel, m_subPanel)
  void plain(Node& node);

  using WidgetBase::Show;
  static void Show(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd);  // closes together with the caller
  static void CloseWnd();

  Live<StoreProbabilityListPanel> SpawnSubPanel();
  void ClosePanel();  // closes the topmost panel

  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  static inline Live<StoreProbabilityWindow> instance_;
  Ptr<const StoreData> data_;
  List<Live<StoreProbabilityListPanel>> panelList_ = empty;
};

}  // namespace Kelvo
