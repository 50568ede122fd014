#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct EventDataInfo;
struct EventDataSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemIconWidget;
class LabelLocalFormat;
class SmartGrid;
class StarterPackMainWindow;

// A day of a starter pack. A missed day can still be claimed.
class StarterPackListItem : public Component {
 public:
  ENUM(StarterPackState, None, AlreadyReward, RewardAble, PassedReward, AheadReward);
  Live<Node> today, passed, completed;
  Live<Node> effect_purple, effect_green;
  Live<Button> Btn_Reward;
  Live<ItemIconWidget> rewardItemWidget;
  Live<LabelLocalFormat> curday;
  FIELDS(today, passed, completed, effect_purple, effect_green, Btn_Reward, rewardItemWidget, curday)
  void plain(Node& node);
  static constexpr float plainHeight = 138;

  void Set(int pos, StarterPackMainWindow& parent);
  StarterPackState state() const { return eState_; }
  void onWake() override;

 private:
  void refreshEventUI(const EventDataInfo& event, const EventDataSchema& record);
  void onRewardRequest();
  int curDayNumber_ = 0;
  StarterPackState eState_{};
  Live<StarterPackMainWindow> parentWnd_;
};

// The days of a starter pack. There is a panel for each length of packs, with its own template.
class StarterPackPanel : public WidgetBase {
 public:
  ENUM(PanelType, Type_7, Type_14, Type_28);
  PanelType curType{};
  Live<Image> bgLink;
  Live<SmartGrid> mainGrid;
  FIELDS(curType, bgLink, mainGrid)
  void plain(Node& node);

  void showPanel(StarterPackMainWindow& parentWnd);
  void hidePanel() { Show(false); }
  void DoInvalidate() override;
};

// The player's starter packs, with a reward for each day. Shown in front of all windows.
class StarterPackMainWindow : public WidgetWindow {
 public:
  using PanelType = StarterPackPanel::PanelType;
  Live<Button> Btn_Close;
  Live<SmartGrid> tabGrid;
  List<Live<StarterPackPanel>> workPanels = empty;  // one per type
  Live<LabelLocalFormat> refreshMessage;            // time until the next day
  FIELDS(base<WidgetWindow>(this), Btn_Close, tabGrid, workPanels, refreshMessage)
  void plain(Node& node);

  // Does nothing if the player has no pack. `showClose` restores the shared close button afterwards, for callers that
  // have a window open.
  static void Open(bool showClose);
  uint64_t getCurSelectEventId() const { return curSelectEventId_; }
  void onSelectEvent(uint64_t eventId);
  Live<StarterPackPanel> curPanel() const { return curPanel_; }

  bool Close() override;  // also destroys the window
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  void OnShow(bool showClose);
  void changePanel();
  void refreshTime();

  bool showCloseBtn_ = false;
  float refreshChecktime_ = 1;
  int refreshCheckDay_ = 0;
  uint64_t curSelectEventId_ = 0;
  Live<StarterPackPanel> curPanel_;
  List<uint64_t> tabList_ = empty;
};

}  // namespace Kelvo
