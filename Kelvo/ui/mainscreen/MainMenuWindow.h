#pragma once
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "TovakCoreLib/base/DateTime.h"

namespace Kelvo {

class AlertEquipItemPopup;
class BossTargetHud;
class ChannelWidget;
class ChatWindowMini;
class FatigueSlider;
class GlobalDropStatusUI;
class HeroControlWidget;
class IngamePushWidget;
class MainTargetHud;
class MenuWindow;
class MinimapWidget;
class PartyWidget;
class SocialWidget;
class TempInventoryButton;
class UnionWidget;
struct GetItemInfo;

// The main screen, always at the bottom of the window stack. Close() never closes it, but closes whatever is open above
// it, and finally asks whether to exit.
class MainMenuWindow : public WidgetWindow {
 public:
  Live<Node> btnGrid;  // buttons that are only shown at times
  Live<Node> LeftTopMenu;
  Live<Label> countBattleStatus;  // number of events that begin or end soon
  Live<Node> shinyBattleStatus;
  Live<PartyWidget> party;
  Live<ChatWindowMini> chatMini;
  Live<SocialWidget> socialWidget;  // opens beside tabSocial
  Live<UnionWidget> unionWidget;    // opens beside tabUnion
  Live<TabMenu> tabMainMenu, tabBattleMenu, tabInventory, tabNews, tabSocial, tabUnion;
  Live<Button> Btn_Store, Btn_Exit, Btn_ReturnToTown, Btn_Push, Btn_StarterPack, Btn_BattleStatus, Btn_EventAchievement,
      Btn_EventPremiumPass, Btn_ThaiNews;
  Live<Node> objStarterPackRewardAble;  // shown while a pack has a reward to collect
  Live<GlobalDropStatusUI> globalDropStatus;
  Live<TempInventoryButton> Btn_tempInven;  // shown while the temporary inventory has items
  Live<TabMenu> tab_quest, tab_targetSelect;
  Live<Node> questlist, underQuestList, targetSelect;
  List<BattleType> targetSelectAvailableBattleTypes = empty;
  Live<MenuWindow> mainMenu;
  Live<IngamePushWidget> pushWidget;
  Live<WidgetWindow> battleMenu;

  Live<Label> timelog;
  Live<Node> netLTE, netWIFI;
  Live<Image> batteryBG, batteryBar, batteryCharging;

  Live<HeroControlWidget> heroControlWidget;
  Live<MainTargetHud> mainTargetHud;
  Live<BossTargetHud> bossTargetHud;
  Live<FatigueSlider> battleFatigue, resrcFatigue;
  Live<MinimapWidget> minimap;
  Live<ChannelWidget> channelWidget;
  // The pivots are parents of parts that have their own templates, and of nodes added later.
  Live<AlertEquipItemPopup> objAlertEquipItem;  // copied for each better piece of equipment
  Live<Node> controlPivot, targetHudPivot, minimapPivot;
  Live<Node> hudRoot, chatBaloonRoot, dungeonUIPivot, chatPivot, battleWindowPivot;
  FIELDS(base<WidgetWindow>(this), btnGrid, LeftTopMenu, countBattleStatus, shinyBattleStatus, party, chatMini,
         socialWidget, unionWidget, tabMainMenu, tabBattleMenu, tabInventory, tabNews, tabSocial, tabUnion, Btn_Store,
         Btn_Exit, Btn_ReturnToTown, Btn_Push, Btn_StarterPack, Btn_BattleStatus, objStarterPackRewardAble,
         globalDropStatus, Btn_tempInven, Btn_EventAchievement, Btn_EventPremiumPass, Btn_ThaiNews, tab_quest,
         tab_targetSelect, questlist, underQuestList, targetSelect, targetSelectAvailableBattleTypes, mainMenu,
         pushWidget, battleMenu, timelog, netLTE, netWIFI, batteryBG, batteryBar, batteryCharging, heroControlWidget,
         mainTargetHud, bossTargetHud, battleFatigue, resrcFatigue, minimap, channelWidget, objAlertEquipItem,
         controlPivot, targetHudPivot, minimapPivot, hudRoot, chatBaloonRoot, dungeonUIPivot, chatPivot,
         battleWindowPivot)
  void plain(Node& node);

  void init(Ptr<const FieldData> fieldData);
  bool shouldBeOnCloseBtnList() const override { return true; }
  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;

  bool ShowToggleMenu(WidgetWindow& menu);  // returns whether it is shown now
  bool CloseToggleMenu();                   // these three return whether they closed something visible
  bool CloseBattleWindow(bool forced);
  bool CloseDungeonWaitingRoom(bool forced);
  void ShowBattleWindow(WidgetWindow& window);
  Live<WidgetWindow> battleWindow() const { return battleWindow_; }
  void ShowAfterwards(WidgetWindow& battleWindow);  // reopens it when the main screen is shown again in the same field
  // Replaces the battle window, which is shown again afterwards. If the window stack has just been cleared, pass the
  // battle window as `before`.
  void ShowDungeonWaitingRoom(WidgetWindow& window, Live<WidgetWindow> before = nullptr);

  void AddEquipItemPopup(const Ref<GetItemInfo>& item);  // offers to equip the item
  void CheckEquipItemPopup();                            // closes offers that are outdated

  int ChannelNumber() const;  // -1 if there is none
  void setChannelNumber(int number);
  void RefreshBattleStatus();  // call it when a boss may have appeared or died
  void InvalidateMenuBtns();
  bool IsTargetSelectAvailable() const;
  void OnExit();

  DateTime DoInvalidateTime();  // updates the clock and returns the local time
  void UpdateMobileStatus();
  void UpdateBatteryCharging();

  void onWake() override;
  void onEnable() override;

 private:
  struct VisibleRow;
  static const VisibleRow visibleRows[];

  BattleType battleType() const;
  void loadParts();
  void showByBattleType();
  void showTempInventory();
  void showAllies();
  void showEvents();
  void UpdateBattleStatusCount();
  void onTabChange(TabMenu& tab);
  void OnRightTabChanged();
  void OnMinimap();
  AlertEquipItemPopup& GetAvailableItemPopup();
  void OnEntityList(const List<Ref<Entity>>& list);
  void placeInWindowArea(WidgetWindow& window);
  Routine mobileStatus();

  Ptr<const FieldData> fieldData_;
  List<Live<AlertEquipItemPopup>> equipItemPopupList_ = empty;
  Ref<TabMenuGroup> rightTabs_;
  Live<WidgetWindow> toggleMenu_, battleWindow_, waitingRoom_, nextBattleWindow_;
  Subscription entityList_;
};

}  // namespace Kelvo
