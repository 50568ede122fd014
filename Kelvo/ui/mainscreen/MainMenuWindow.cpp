/*
 * Runs the window that holds the main screen's widgets, menus and battle windows. onWake() loads
 * missing parts and wires the buttons, init() adapts everything to a field, and Show() starts or
 * ends the entity list and reopens a remembered battle window. One toggle menu, one battle window
 * and one waiting room are tracked at a time, in toggleMenu_, battleWindow_ and waitingRoom_, and
 * Close() takes them down step by step. Visibility by battle type comes from visibleRows;
 * showEvents() and the other show methods decide about parts that depend on more than that.
 */
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"

#include "engine/platform/Device.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/FatigueSlider.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/TargetSelectWidget.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/login/ExitConfirmWindow.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/events/GlobalDropStatusUI.h"
#include "Kelvo/screens/guild/unions/UnionWidget.h"
#include "Kelvo/screens/items/AlertEquipItemPopup.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/ReturnToTownWindow.h"
#include "Kelvo/world/maps/WorldMapWindow.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(MainMenuWindow)

using Menu = MainMenuWindow;

// --- parts

// Loads a part from its own template, unless the main template contains it.
template <class T>
static void loadPart(Live<T>& part, const char* path, const Live<Node>& pivot) {
  // Without a loader or a class for the path the part stays null, so the code below tests minimap
  // and channelWidget before using them.
  if (part || !AssetLoader::Instance || !findScreenClass(path)) return;
  part = AssetLoader::Instance->LoadUI<T>(ResourcePath(path), pivot, false);
}

void MainMenuWindow::loadParts() {
  loadPart(heroControlWidget, "Ui/HeroControlWidget.template", controlPivot);
  loadPart(mainTargetHud, "Ui/MainTargetHud.template", targetHudPivot);
  loadPart(bossTargetHud, "Ui/BossTargetHud.template", targetHudPivot);
  loadPart(minimap, "Ui/MinimapWidget.template", minimapPivot);
  loadPart(channelWidget, "Ui/ChannelWidget.template", minimapPivot);
}

void MainMenuWindow::onWake() {
  // Comes first, since the minimap's click handler below is only attached if the minimap exists by
  // then.
  loadParts();
  MenuWindow::wireButtons(*this);
  SceneHelper::setActive(Btn_ThaiNews, KelvoBuildSetting::runtimeStage() == BuildStage::STAGE2);

  auto menuTabs = TabMenuGroup::create(List<Live<TabMenu>>{tabMainMenu, tabBattleMenu});
  menuTabs->OnTabChanged.add(*this, &MainMenuWindow::onTabChange);
  SceneHelper::setActive(battleMenu, false);
  SceneHelper::setActive(mainMenu, false);
  GUIHelper::AddButtonHandler(Btn_Exit, *this, &MainMenuWindow::OnExit);
  GUIHelper::AddButtonHandler(Btn_ReturnToTown, *this, [](Menu&) { WindowManager::toggle<ReturnToTownWindow>(); });
  if (socialWidget && tabSocial) socialWidget->setBtn(tabSocial->node());
  if (unionWidget && tabUnion) unionWidget->setBtn(tabUnion->node());
  MailStock::onMailListChanged.add(*this, &MainMenuWindow::Invalidate);
  DataStore::onUnionsChanged.add(*this, &MainMenuWindow::Invalidate);
  DataStore::onUnionEnded.add(*this, [](Menu& self, auto...) { self.Invalidate(); });
  if (minimap) GUIHelper::AddButtonHandler(minimap->clicktarget, *this, &MainMenuWindow::OnMinimap);
  if (ContentsLockManager::isLocked(ContentLockType::BattleStatusTime, false))
    SceneHelper::setActive(Btn_BattleStatus, false);
  else
    UpdateBattleStatusCount();
}

// --- the timetable

// Shows the button of the timetable only while there are entries, since an empty one can't be opened.
void MainMenuWindow::UpdateBattleStatusCount() {
  auto window = WindowManager::get<BattleStatusTimeWindow>(true);
  if (!window) return;
  // The timetable window keeps this function and may outlast this object, so it holds a Live
  // reference and tests it first.
  window->updateCountFunc = [self = Live(*this)](const Text& count) {
    if (!self) return;
    int number = 0;
    // Text that isn't a number counts as 0. "3" shows the button and its mark, "0" hides both.
    bool isAny = tryParse(count, number) && number > 0;
    if (self->countBattleStatus) self->countBattleStatus->setText(count);
    SceneHelper::setActive(self->shinyBattleStatus, isAny);
    SceneHelper::setActive(self->Btn_BattleStatus, isAny);
  };
  window->updateCountFunc("0");
}

void MainMenuWindow::RefreshBattleStatus() {
  Logger::log("RefreshBattleStatus");
  if (auto window = WindowManager::get<BattleStatusTimeWindow>(true)) window->Refresh();
}

void MainMenuWindow::OnMinimap() {
  if (fieldData_ && fieldData_->canOpenWorldMap() && minimap->fieldData())
    WindowManager::open<WorldMapWindow>(true, minimap->fieldData()->id);
}

// --- visibility by battle type

BattleType MainMenuWindow::battleType() const { return fieldData_ ? fieldData_->type : BattleType::None; }

namespace {
using enum BattleType;
// Shared by the rows of tabBattleMenu and tabNews, so a type added here hides both.
// TutorialDungeon isn't among them; there, btnGrid is hidden as a whole, and with it the
// tabBattleMenu that plain() puts inside.
constexpr BattleType closedDungeons[] = {NormalDungeon,   Arena,     BossDungeon,  InfTowerDungeon, DailyDungeon,
                                         ResourceDungeon, WorldBoss, ChaosDungeon, ShowDown_Single, DatingDungeon,
                                         GuildRaid,       GuildPvP,  CastleBattle, GuildExpDungeon, QuestDungeon};

template <class Part>
Live<Node> nodeOf(const Part& part) {
  if constexpr (std::is_same_v<Part, Live<Node>>)
    return part;
  else
    return part ? Live<Node>(part->node()) : nullptr;
}
}  // namespace

struct MainMenuWindow::VisibleRow {
  // A function instead of a stored node, because the table is static while the parts belong to a
  // window and may be loaded later.
  Live<Node> (*part)(Menu&);
  List<BattleType> hidden;  // battle types that hide the part
};
#define PART(name) [](Menu& menu) { return nodeOf(menu.name); }
// A type that isn't listed leaves the part visible, so a new battle type shows everything by
// default. A row acts on its own part alone: Btn_Push has a separate one for GuildPvP, where the
// rest of LeftTopMenu stays.
const MainMenuWindow::VisibleRow MainMenuWindow::visibleRows[] = {
    {PART(btnGrid), {TutorialDungeon}},
    {PART(party), {TutorialDungeon}},
    {PART(LeftTopMenu), {TutorialDungeon}},
    {[](Menu& menu) { return menu.heroControlWidget ? nodeOf(menu.heroControlWidget->shortcutItemWidget) : nullptr; },
     {TutorialDungeon}},
    {PART(chatMini), {TutorialDungeon}},
    {PART(Btn_Push), {TutorialDungeon, GuildPvP}},
    {PART(Btn_StarterPack), {TutorialDungeon, GuildPvP}},
    {PART(Btn_Store), {GuildPvP, CastleBattle, Arena}},
    {PART(tabBattleMenu), {std::begin(closedDungeons), std::end(closedDungeons)}},
    {PART(tabNews), {std::begin(closedDungeons), std::end(closedDungeons)}},
    {PART(tabMainMenu), {GuildPvP, CastleBattle, Arena, ShowDown_Single}},
    {PART(tabSocial), {GuildPvP, CastleBattle, ShowDown_Single}},
};
#undef PART

void MainMenuWindow::showByBattleType() {
  // Without field data the type is None, which no row contains, so all parts of the table are
  // switched on.
  for (auto& row : visibleRows) SceneHelper::setActive(row.part(*this), !row.hidden.contains(battleType()));
}

void MainMenuWindow::init(Ptr<const FieldData> fieldData) {
  fieldData_ = fieldData;
  auto fields = Data::table<FieldTable>();
  if (minimap && fieldData && fields) {
    minimap->init(fields->FindMinimapFieldData(*fieldData), false);
    minimap->setActiveByMinimapFieldData();
  }
  showByBattleType();
  // Must follow showByBattleType(), which switches Btn_StarterPack on wherever its row allows;
  // showEvents() then limits it to Field and to players who have a pack.
  showEvents();
  // The battle window goes before the waiting room, because closing a visible room shows
  // battleWindow_ again. The remembered window is dropped too, or it would appear in the new
  // field.
  CloseBattleWindow(true);
  nextBattleWindow_ = nullptr;
  CloseDungeonWaitingRoom(true);
  CloseToggleMenu();
  if (rightTabs_) OnRightTabChanged();
}

void MainMenuWindow::Show(bool shown) {
  if (!MainUI::instance) return Logger::warning("MainUI is null");
  fieldData_ = MainUI::fieldData();
  if (!fieldData_) {
    Logger::warning("no fieldData");
    return WidgetWindow::Show(shown);
  }
  auto scene = fieldData_->type != BattleType::Test ? BattleScene::instance() : nullptr;
  // Ends the previous subscription in both cases, so showing twice doesn't leave two, and a hidden
  // window gets no more lists.
  entityList_.end();
  if (shown) {
    if (!rightTabs_) {
      rightTabs_ = TabMenuGroup::create(List<Live<TabMenu>>{tab_quest, tab_targetSelect});
      rightTabs_->setSelected(tab_quest);
      rightTabs_->OnTabChanged.add(*this, [](MainMenuWindow& self, TabMenu&) { self.OnRightTabChanged(); });
    }
    OnRightTabChanged();
    // At most one of these two buttons is shown, which lets plain() put them in the same place.
    SceneHelper::setActive(Btn_Exit, !fieldData_->isField() && fieldData_->canExit());
    SceneHelper::setActive(Btn_ReturnToTown, fieldData_->isField());
    if (scene) entityList_ = scene->minimapStore_Entity()->Subscribe(whileAlive(*this, &MainMenuWindow::OnEntityList));
    InvalidateMenuBtns();
    if (minimap) LocalStringMgr::RegisterInvalidator(*minimap);
  } else {
    CloseBattleWindow(true);
    if (minimap) LocalStringMgr::UnregisterInvalidator(*minimap);
  }
  WidgetWindow::Show(shown);
  // Runs after the base class has shown this window. Hiding leaves nextBattleWindow_ alone, so a
  // window passed to ShowAfterwards() in the meantime returns with the next Show(true), and only
  // once.
  if (auto next = shown ? std::exchange(nextBattleWindow_, {}) : nullptr) ShowBattleWindow(*next);
}

void MainMenuWindow::OnEntityList(const List<Ref<Entity>>& list) {
  if (minimap) minimap->setEntityList(list);
  if (party) party->SetMembers(list);
}

void MainMenuWindow::showEvents() {
  auto events = EventDataManager::Instance;
  bool isField = battleType() == BattleType::Field;
  SceneHelper::setActive(Btn_EventAchievement, events && events->isAbleEventAchievement());
  SceneHelper::setActive(Btn_EventPremiumPass, events && events->isAbleEventPreminumPass());
  SceneHelper::setActive(Btn_StarterPack, isField && events && events->isHasStarterPack());
  SceneHelper::setActive(objStarterPackRewardAble, events && events->isAbleRewardStartPack());
  if (!globalDropStatus) return;
  if (fieldData_) SceneHelper::setActive(globalDropStatus, fieldData_->isField());
  globalDropStatus->DoInvalidate();
}

void MainMenuWindow::DoInvalidate() {
  if (heroControlWidget) heroControlWidget->refresh();
  DoInvalidateTime();
  InvalidateMenuBtns();
  showEvents();
  if (socialWidget && socialWidget->isOpened()) socialWidget->DoInvalidate();
  showAllies();
  CheckEquipItemPopup();
}

void MainMenuWindow::InvalidateMenuBtns() {
  // Of all rows, only that of Btn_Store is applied. Applying the others would undo later
  // decisions, such as that of showEvents() about Btn_StarterPack.
  for (auto& row : visibleRows)
    if (auto part = row.part(*this); Btn_Store && part == Live<Node>(Btn_Store->node()))
      SceneHelper::setActive(part, !row.hidden.contains(battleType()));
  showTempInventory();
}

void MainMenuWindow::showTempInventory() {
  if (!Btn_tempInven) return;
  auto team = Session::getTeamInfo();
  bool waits = team && team->tempInventory && !team->tempInventory->belongs.isEmpty();
  if (!waits || battleType() == BattleType::GuildPvP) return Btn_tempInven->Hide();
  // The button keeps this function for later, hence the Live reference. The open menu is closed
  // first, so that it doesn't stay behind with the bag.
  Btn_tempInven->Show([self = Live(*this)] {
    if (self) self->CloseToggleMenu();
    if (auto window = WindowManager::open<CharacterWindow>()) window->OnShowTempInventory();
  });
}

void MainMenuWindow::showAllies() {
  auto store = DataStore::instance;
  SceneHelper::setActive(tabUnion, store && !store->GetUnionGuildUnionIdList(DataStore::myGuildId()).isEmpty() &&
                                       battleType() != BattleType::GuildPvP &&
                                       !ContentsLockManager::isLocked(ContentLockType::GuildUnion, false));
  if (unionWidget && unionWidget->isOpened()) unionWidget->DoInvalidate();
}

// --- tabs

bool MainMenuWindow::IsTargetSelectAvailable() const {
  return targetSelectAvailableBattleTypes.contains(WorldProxy::getBattleType());
}

void MainMenuWindow::OnRightTabChanged() {
  // A refused target list falls back to the quests, so the lines below then show questlist. The
  // tab group must exist: init() tests it, and Show() creates it before calling this.
  if (rightTabs_->selected() == tab_targetSelect && tab_targetSelect && !IsTargetSelectAvailable()) {
    rightTabs_->setSelected(tab_quest);
    Toast::ShowMsg(Toast::Key("targetselect_notavailable"));
  }
  SceneHelper::setActive(questlist, rightTabs_->selected() == tab_quest);
  SceneHelper::setActive(targetSelect, rightTabs_->selected() == tab_targetSelect);
}

void MainMenuWindow::onTabChange(TabMenu& tab) {
  Live<WidgetWindow> menu;
  if (tabMainMenu.get() == &tab) menu = mainMenu;
  if (tabBattleMenu.get() == &tab) menu = battleMenu;
  // The tab's selection follows the result, not the press: pressing the tab of the open menu
  // closes that menu and clears the tab. A tab without a menu is cleared as well.
  tab.setSelected(menu && ShowToggleMenu(*menu));
}

// Closes the bag completely. Each Close() only closes one layer of it.
static bool closeBag() {
  // An upper limit, since a Close() that leaves the bag active would otherwise repeat for ever.
  // The bag then counts as open, and ShowToggleMenu() opens no menu.
  constexpr int layers = 10;
  auto bag = CharacterWindow::instance();
  for (int i = 0; bag && bag->isActive() && i < layers; ++i) bag->Close();
  return !bag || !bag->isActive();
}

bool MainMenuWindow::ShowToggleMenu(WidgetWindow& menu) {
  // Forgets and hides the current menu in every case. With the main menu open, passing it again
  // ends with false, while passing the battle menu shows that one and returns true. If the bag
  // stays open, no menu is shown.
  auto before = std::exchange(toggleMenu_, {});
  SceneHelper::setActive(before, false);
  if (before.get() != &menu && closeBag()) {
    // These would cover the menu.
    if (auto chat = ChatWindow::instance; chat && chat->isFullOpened()) chat->Hide();
    if (socialWidget) socialWidget->Hide();
    if (unionWidget) unionWidget->Hide();
    toggleMenu_ = menu;
    menu.Show(true);
  }
  InvalidateMenuBtns();
  return bool(toggleMenu_);
}

bool MainMenuWindow::CloseToggleMenu() {
  auto menu = std::exchange(toggleMenu_, {});
  bool wasActive = menu && menu->isActive();
  SceneHelper::setActive(menu, false);
  for (auto& tab : {tabMainMenu, tabBattleMenu, tabSocial, tabUnion})
    if (tab) tab->setSelected(false);
  InvalidateMenuBtns();
  return wasActive;
}

// --- battle window and waiting room

void MainMenuWindow::placeInWindowArea(WidgetWindow& window) {
  window.Show(true);
  if (battleWindowPivot) window.node().setParent(battleWindowPivot.get(), false);
  Rect::of(window.node()).setAnchoredPos({});
}

void MainMenuWindow::ShowBattleWindow(WidgetWindow& window) {
  // The waiting room takes precedence: the new window is switched off, and battleWindow_ stays as
  // it is, to return after the room.
  if (waitingRoom_ && waitingRoom_->isActive()) {
    Toast::ShowMsg(Toast::Key("dungeonwaitingroom_opened"));
    return window.node().setActive(false);
  }
  CloseBattleWindow(true);
  battleWindow_ = window;
  placeInWindowArea(window);
}

// Returns whether a window was visible before, even if it refused to close. Close() then treats
// the request as handled and goes no further.
bool MainMenuWindow::CloseBattleWindow(bool forced) {
  if (!battleWindow_) return false;
  bool wasActive = battleWindow_->isActive();
  // Forced closing hides the window and forgets it. Otherwise window->Close() decides, and a
  // window that returns false stays in battleWindow_.
  if (forced)
    std::exchange(battleWindow_, {})->Show(false);
  else if (auto window = battleWindow_; window->Close())
    battleWindow_ = nullptr;
  return wasActive;
}

// Kept until the next Show(true), unless init() drops it.
void MainMenuWindow::ShowAfterwards(WidgetWindow& battleWindow) { nextBattleWindow_ = battleWindow; }

void MainMenuWindow::ShowDungeonWaitingRoom(WidgetWindow& window, Live<WidgetWindow> before) {
  // Hidden but not forgotten, so CloseDungeonWaitingRoom() can bring it back. If `before` is
  // given, it becomes the window to return to.
  if (battleWindow_) battleWindow_->Show(false);
  if (before) battleWindow_ = before;
  waitingRoom_ = window;
  placeInWindowArea(window);
}

bool MainMenuWindow::CloseDungeonWaitingRoom(bool forced) {
  // Cleared before the room is closed, so a nested call finds no room and returns false.
  auto room = std::exchange(waitingRoom_, {});
  if (!room) return false;
  bool wasActive = room->isActive();
  if (forced)
    room->Show(false);
  else
    room->Close();
  if (wasActive && battleWindow_) battleWindow_->Show(true);
  return wasActive;
}

// Undoes one layer per call, the bag first, and returns false on every path, so this window
// doesn't report itself as closed. When nothing is left to close, it leaves the battle if the exit
// button is usable, and otherwise toggles the question of ExitConfirmWindow.
bool MainMenuWindow::Close() {
  if (auto bag = CharacterWindow::instance(); bag && bag->isActive()) {
    bag->Close();
    return false;
  }
  // The order matters: closing the room shows the battle window again, and || keeps the same call
  // from closing that too.
  if (CloseDungeonWaitingRoom(false) || CloseBattleWindow(false) || CloseToggleMenu()) return false;
  if (Console::IsActive()) {
    Console::Show(false);
    return false;
  }
  if (Btn_Exit && Btn_Exit->isActiveAndEnabled()) {
    OnExit();
    return false;
  }
  if (auto question = WindowManager::getOverlay<ExitConfirmWindow>(true)) {
    if (question->isActive())
      question->Close();
    else
      question->Show(true);
  }
  return false;
}

void MainMenuWindow::OnExit() {
  auto controller = BattleController::instance;
  auto rules = controller ? controller->sceneParam() : nullptr;
  auto ui = rules ? rules->getUI() : nullptr;
  if (!ui) return;
  if (fieldData_ && fieldData_->isQuestDungeon() && QuestManager::instance)
    QuestManager::instance->activateQuest(nullptr, false);
  ui->OnExit();
}

// --- better equipment

AlertEquipItemPopup& MainMenuWindow::GetAvailableItemPopup() {
  // Popups that are no longer active are reused, and a copy is made if there is none.
  // objAlertEquipItem serves as the template and isn't in the list. It must not be null, which
  // AddEquipItemPopup() checks.
  auto popup = equipItemPopupList_.getIf([](auto& shown) { return shown && !shown->isActive(); });
  if (!popup) {
    popup = copy(objAlertEquipItem->node(), objAlertEquipItem->node().parent().get()).get<AlertEquipItemPopup>();
    equipItemPopupList_.add(popup);
  }
  popup->node().setIndex(objAlertEquipItem->node().index());  // behind the visible ones
  return *popup;
}

void MainMenuWindow::AddEquipItemPopup(const Ref<GetItemInfo>& item) {
  if (!objAlertEquipItem) return;
  auto rival = equipItemPopupList_.getIf(
      [&](auto& shown) { return shown && shown->isActive() && shown->CheckIsSameSlot(*item); });
  if (!rival || rival->IsBetterThanItem(*item)) GetAvailableItemPopup().SetEquipItemPopUp(item);
}

void MainMenuWindow::CheckEquipItemPopup() {
  // A popup stays only while its item passes both checks. Once inactive, it is free for
  // GetAvailableItemPopup().
  for (auto& popup : equipItemPopupList_)
    if (popup && popup->isActive() && !(popup->Item()->ExistCheck() && popup->Item()->checkEquipNow())) popup->Close();
}

// --- channel, clock and battery

int MainMenuWindow::ChannelNumber() const { return channelWidget ? channelWidget->ChannelNumber() : -1; }

void MainMenuWindow::setChannelNumber(int number) {
  if (channelWidget) channelWidget->setChannelNumber(number);
  if (minimap) minimap->SetChannelText(number != -1, ChannelWidget::GetChannelNumber(number));
}

void MainMenuWindow::onEnable() {
  // Ends a loop left from the last time, so enabling again doesn't run two.
  stopAll();
  start(mobileStatus());
}

// Updates clock and battery at the start of each minute.
Routine MainMenuWindow::mobileStatus() {
  while (true) {
    int second = DoInvalidateTime().second();
    UpdateMobileStatus();
    UpdateBatteryCharging();
    // At 12:34:20 this waits 40 seconds. Since second is 0 to 59, the wait is 1 to 60 seconds and
    // the loop can't spin; dropped fractions make the update up to a second late.
    co_await seconds(float(60 - second));
  }
}

// Returns the time it displayed, so mobileStatus() computes its wait from the same reading. 9:05
// becomes "09 : 05".
DateTime MainMenuWindow::DoInvalidateTime() {
  auto now = toLocal(TimeUtil::Now()).clock();
  if (timelog) timelog->setText(format("{0:00} : {1:00}", now.hour(), now.minute()));
  return now;
}

void MainMenuWindow::UpdateMobileStatus() {
  constexpr Colour low{1, 0, 0, 1}, good{0.8f, 1, 0.2f, 1};
  if (!batteryBar) return;
  float level = device().battery();
  batteryBar->fill = level;
  // A level of exactly 0.2 still counts as good; 0.19 turns both parts red.
  for (auto& image : {batteryBG, batteryBar})
    if (image) image->colour = level < 0.2f ? low : good;
}

void MainMenuWindow::UpdateBatteryCharging() {
  if (!netLTE) return;
  netLTE->setActive(device().network() == NetworkKind::Mobile);
  SceneHelper::setActive(netWIFI, device().network() == NetworkKind::Local);
  auto charge = device().charge();
  if (batteryCharging) batteryCharging->setEnabled(charge == Charge::Charging || charge == Charge::Full);
}

}  // namespace Kelvo
