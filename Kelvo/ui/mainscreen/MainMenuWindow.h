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

// The main screen itself: always at the bottom of the window stack. It never closes, but folds what lies above it, down
// to the question whether to leave.
//
// Parts whose features haven't come yet are plain nodes here, and stay hidden. Whoever brings one gives it its class,
// and its button its window in MenuWindow::rows.
class MainMenuWindow : public WidgetWindow {
 public:
  Live<Node> btnGrid, LeftTopMenu;
  Live<Label> countBattleStatus;  // of what begins or ends soon
  Live<Node> shinyBattleStatus;
  Live<PartyWidget> party;
  Live<ChatWindowMini> chatMini;
  Live<SocialWidget> socialWidget;  // hangs under tabSocial
  Live<UnionWidget> unionWidget;    // and this one under tabUnion
  Live<TabMenu> tabMainMenu, tabBattleMenu, tabInventory, tabNews, tabSocial, tabUnion;
  Live<Button> Btn_Store, Btn_Exit, Btn_ReturnToTown, Btn_Push, Btn_StarterPack, Btn_BattleStatus, Btn_EventAchievement,
      Btn_EventPremiumPass, Btn_ThaiNews;
  Live<Node> objStarterPackRewardAble;  // while a pack has something to take
  Live<GlobalDropStatusUI> globalDropStatus;
  Live<TempInventoryButton> Btn_tempInven;  // while something waits there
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
  // Where the above stand when the template leaves them to their own, and others come.
  Live<AlertEquipItemPopup> objAlertEquipItem;  // is copied for each piece of better equipment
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
  static void plain(Node& node);

  void init(Ptr<const FieldData> fieldData);
  bool shouldBeOnCloseBtnList() const override { return true; }
  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;

  bool ShowToggleMenu(WidgetWindow& menu);  // whether it is shown now
  bool CloseToggleMenu();                   // these three: whether there was one to be seen
  bool CloseBattleWindow(bool forced);
  bool CloseDungeonWaitingRoom(bool forced);
  void ShowBattleWindow(WidgetWindow& window);
  Live<WidgetWindow> battleWindow() const { return battleWindow_; }
  void ShowAfterwards(WidgetWindow& battleWindow);  // as soon as the main screen is there again, in the same field
  // Instead of the battle window, which comes back after it. Who has emptied the stack of windows names that one.
  void ShowDungeonWaitingRoom(WidgetWindow& window, Live<WidgetWindow> before = nullptr);

  void AddEquipItemPopup(const Ref<GetItemInfo>& item);  // offers to put it on
  void CheckEquipItemPopup();                            // takes back what no longer makes sense

  int ChannelNumber() const;  // -1 for none
  void setChannelNumber(int number);
  void RefreshBattleStatus();  // a boss may have come or died
  void InvalidateMenuBtns();
  bool IsTargetSelectAvailable() const;
  void OnExit();

  DateTime DoInvalidateTime();  // the clock; gives the local time
  void UpdateMobileStatus();
  void UpdateBatteryCharging();

  void onWake() override;
  void onEnable() override;

 private:
  struct VisibleRow;
  static const VisibleRow visibleRows[];
  struct Switched;  // a part that can't be shown yet

  BattleType battleType() const;
  void loadParts();
  void show(Live<Node> part, bool on);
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
  Set<int> waiting_ = empty;  // nodes whose features haven't come
  Ref<TabMenuGroup> menuTabs_, rightTabs_;
  Live<WidgetWindow> toggleMenu_, battleWindow_, waitingRoom_, nextBattleWindow_;
  Subscription entityList_;
};

}  // namespace Kelvo
