#pragma once
#include "Kelvo/screens/store/StoreChances.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;
class WidgetWindow;

// Possible content of a box with its chance, as a cell of a list.
class StoreProbabilityListItem : public WidgetBase {
 public:
  using RewardItemInfo = Kelvo::RewardItemInfo;
  Live<Label> tmp_name, tmp_probility, tmp_amount;
  Live<ItemIconWidget> iconWidget;
  FIELDS(tmp_name, tmp_probility, tmp_amount, iconWidget)
  static void plain(Node& node);

  Callback<const RewardItem&> onBox;  // a press on one in which there is more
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
  static void plain(Node& node);

  void Set(const List<RewardItemInfo>& rewardItems);
  void Set(const Text& rewardID, RewardItemType type);  // what is in a box
  bool Close() override;                                // of several it is the one on top
};

// Chances of a box in the store. Each box in it opens one more list.
class StoreProbabilityWindow : public WidgetBase {
 public:
  Live<StoreProbabilityListPanel> selectedPanel;
  Live<StoreProbabilityListPanel> m_subPanel;  // is copied for each box
  FIELDS(selectedPanel, m_subPanel)
  static void plain(Node& node);

  using WidgetBase::Show;
  static void Show(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd);  // closes with the caller
  static void CloseWnd();

  Live<StoreProbabilityListPanel> SpawnSubPanel();
  void ClosePanel();  // the one on top

  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  static inline Live<StoreProbabilityWindow> instance_;
  Ptr<const StoreData> data_;
  List<Live<StoreProbabilityListPanel>> panelList_ = empty;
};

}  // namespace Kelvo
