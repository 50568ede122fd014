/*
 * Builds the canvas with all UI layers and links the battle to them. A field enters through init()
 * or reset(), then setWorld() and setHero() in that order, because the hero's controller is made
 * from what setWorld() stored. clear() empties the HUDs and closes the windows before the next
 * field. The static accessors go through `instance` and the main menu window, and give an empty
 * value when either is absent. Each frame updates the hero's controller and the pop-up queue, and
 * the back key is handled after that in onLateFrame(). Acquired items have a list of their own,
 * which coroutines show once the main window is open.
 */
#include "Kelvo/ui/mainscreen/MainUI.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/battle/widgets/BossWarningPopUp.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/guild/battles/CastleBattleResultPopUp.h"
#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"
#include "Kelvo/screens/items/gathering/HarvestResultPopUp.h"
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/screens/items/GetItemPopUp.h"
#include "Kelvo/screens/options/OptionWindow.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"
#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"
#include "Kelvo/screens/shops/ShopWindow.h"
#include "Kelvo/screens/social/chat/ChatUIHandler.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/parts/ScreenSafeAreaHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Modal.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/RegionMapWindow.h"
#include "Kelvo/world/maps/ReturnToTownWindow.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(MainUI)

// --- lifecycle

void MainUI::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the layers
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  node.add<CustomRaycaster>();
  node.add<EventSystem>();                           // fields have no EventSystem
  auto safeLayer = [&](const char* name) -> Node& {  // avoids the notch of the phone
    auto& made = PlainParts::addPane(node, name);
    made.add<ScreenSafeAreaHelper>();
    return made;
  };
  mainCanvas = canvas;
  // This is only its first place. init() moves it into the main menu window.
  hudTextRoot = PlainParts::addPane(node, "hudTextRoot");
  auto& manager = PlainParts::addPane(node, "windowManager").add<WindowManager>();
  manager.root = safeLayer("windows").add<WidgetWindow>();
  manager.overlayRoot = safeLayer("overlays").add<WidgetWindow>();
  auto& head = safeLayer("head");  // in front of all windows
  addPlain<CloseBtn>(head, "closeBtn");
  infoBar = addPlain<InfoBar>(head, "infoBar");
  // Made last, so that pop-ups lie in front of the close button and the info bar as well.
  popupRoot = safeLayer("popups");
}

// A castle counts as won only when its phase goes directly from Battle to Bid. Other changes, such
// as Bid to Battle, show nothing.
static void onCastle(MainUI& ui, CastleInfo::Phase before, CastleInfo::Phase now,
                     const Ref<DataStore::Castle>& castle) {
  bool isWon = before == CastleInfo::Phase::Battle && now == CastleInfo::Phase::Bid;
  if (isWon && ui.popups.castleResult) ui.popups.castleResult->Show(*castle);
}

// The pop-ups are loaded before the subscription, so that onCastle() finds castleResult. The
// subscription is tried just once, so DataStore has to exist by now if castle results are to be
// shown.
void MainUI::onWake() {
  loadPopUps();
  node().add<ChatUIHandler>();
  if (auto store = DataStore::instance) store->CastleStateChanged.add(*this, &onCastle);
}

// Loads pop-ups from their own templates, unless the main template contains them.
void MainUI::loadPopUps() {
  // The type name becomes part of the path: a type named X is loaded from Ui/PopUps/X.template.
  // Renaming a pop-up class therefore requires renaming its template too.
  auto load = [this]<class T>(Live<T>& popup) {
    auto path = format("Ui/PopUps/{0}.template", typeName<T>());
    // A pop-up that is already set is kept. If it can't be loaded, the pointer stays null, which
    // is why the other methods test each pop-up before they use it.
    if (popup || !AssetLoader::Instance || !findScreenClass(path)) return;
    popup = AssetLoader::Instance->LoadUI<T>(ResourcePath(path), popupRoot, false);
    if (popup) popup->node().setActive(false);
  };
// MAIN_POP_UPS applies the macro to each entry of its list. reset() goes through the same list, so
// a pop-up added there is both loaded here and dismissed on a change of field.
#define POP_UP(Type, name) load(popups.name);
  MAIN_POP_UPS(POP_UP)
#undef POP_UP
  load(fieldBossWarning);
  load(alertAutoMove);
  load(BattlePowerUpPopUp::instance);
  load(IngamePushPopUp::instance);
  load(dialog);
  load(dialogRightTop);
  if (unlockPresent) unlockPresent->node().setActive(false);
}

static constexpr float dragThreshold = 50;  // pixels; thumbs on a joystick or button aren't steady

// A MainUI that isn't `instance` destroys itself, and returns before it changes the event systems
// or loads the chat.
void MainUI::onBegin() {
  if (instance.get() != this) return destroyNow(node());
  for (auto& fingers : findAll<EventSystem>()) fingers->dragThreshold = dragThreshold;
  chatWindow();  // loads the chat, which has to receive messages from now on
}

// Also called by reset(), so it has to work when the windows already exist from the field before.
void MainUI::init(Ptr<const FieldData> field) {
  fieldData_ = field;
  InfoBar::SetInstance(infoBar);
  InfoBar::SetActive(false);
  if (auto menu = WindowManager::open<MainMenuWindow>(true)) {
    mainMenuWindow_ = menu;
    menu->init(field);
    if (hudTextRoot && menu->chatBaloonRoot) {  // in front of name plates, but behind buttons and other windows
      hudTextRoot->setParent(&menu->node(), false);
      // The index counts among the children of the new parent, so setParent() has to come first.
      // With the balloons at index 2, the texts go to 3.
      hudTextRoot->setIndex(menu->chatBaloonRoot->index() + 1);
    }
  }
  if (auto boss = bossTargetHud()) boss->Set(nullptr, nullptr);
}

// reset() picks one of these overloads by the declared type of each pop-up. A pop-up whose Close()
// does more than close needs an overload of its own.
static void dismiss(PopUpBase& popUp) { popUp.Close(); }
static void dismiss(WarpFieldPopUp& gate) { gate.OnCancel(); }  // Close() would enter the gate
static void dismiss(ReadyStart& countDown) {
  countDown.ReadyStartReset();
  countDown.node().setActive(false);
}

// Prepares the UI for another field while this object lives on. The main window is set up first,
// then pop-ups left over from the previous field are dismissed.
void MainUI::reset(Ptr<const FieldData> field) {
  auto fingers = findAll<EventSystem>();  // the new scene may have its own EventSystem
  if (fingers.size() > 1) {
    // The one that is kept may belong to the new scene, in which case onBegin() never set its
    // threshold.
    fingers[0]->dragThreshold = dragThreshold;
    for (size_t i = 1; i < fingers.size(); ++i) destroy(*fingers[i]);
  }
  init(field);
#define POP_UP(Type, name) \
  if (popups.name) dismiss(*popups.name);
  MAIN_POP_UPS(POP_UP)
#undef POP_UP
  if (fieldBossWarning) fieldBossWarning->Close();
  if (alertAutoMove) alertAutoMove->Close();
  if (BattlePowerUpPopUp::instance) BattlePowerUpPopUp::instance->Close();
  // showWorld(false) or setUI(false) may have hidden it.
  SceneHelper::setActive(hudTextRoot, true);
}

void MainUI::clear() {
  if (dialog) dialog->ClearAndStop();
  if (dialogRightTop) dialogRightTop->ClearAndStop();
  // heroController_ is kept on purpose, since the next setHero() takes the auto action settings
  // from it.
  hero_ = nullptr;
  // Stays true while the calls below run. The destructor of Cleared resets it on every way out,
  // also when one of them throws.
  clearing_ = true;
  struct Cleared {
    bool& clearing;
    ~Cleared() { clearing = false; }
  } cleared{clearing_};
  SceneHelper::DestroyAllChilds(dungeonUIPivot());
  if (auto result = WindowManager::get<DungeonResult>(false)) result->Destroy();
  if (auto control = heroControlWidget()) control->clear();
  if (auto hud = mainTargetHud()) hud->Set(nullptr, nullptr, false);
  if (auto hud = bossTargetHud()) hud->Set(nullptr, nullptr);
  if (auto menu = mainMenuWindow(); menu && menu->minimap) menu->minimap->Clear();
  WindowManager::close();
  CloseBtn::Clear();  // the button would remain visible while the next field is loading
}

// --- the battle

void MainUI::setWorld(Ref<WorldProxy> worldProxy, Ref<BattleSimulation> simul) {
  // Has to run before setHero(), which hands both members to the new controller and the control
  // widget.
  worldProxy_ = std::move(worldProxy);
  skillUseHandler_ = make<SkillUseHandler>(std::move(simul));
}

// Needs init() and setWorld() first. Without a control widget it logs an error and makes no
// controller, so heroController_ stays as it was.
void MainUI::setHero(Ref<Monster> hero) {
  hero_ = std::move(hero);
  auto menu = mainMenuWindow();
  if (fieldData_ && fieldData_->shouldShowEnterField()) {
    if (isMainWndOpened() && popups.enterField) popups.enterField->Show(fieldData_->id);
    if (menu && menu->minimap) menu->minimap->OnEnterHero(true);
  }
  if (auto control = heroControlWidget()) {
    // The old controller lives on in `before` just long enough to hand over its auto action and
    // auto skill settings, so they survive a change of field. For the first hero `before` is null,
    // and the new controller keeps its defaults.
    auto before = std::exchange(heroController_,
                                make<HeroController>(hero_, worldProxy_, skillUseHandler_, control->makeClickEffect()));
    if (before) heroController_->setAutoAction(before->AutoAction(), before->AutoActiveSkill());
    control->init(hero_, worldProxy_, skillUseHandler_, heroController_);
    control->node().setActive(true);
    // The quests and the auto-move notice have to get the new controller, or they would go on with
    // the replaced one.
    if (QuestManager::instance) QuestManager::instance->init(heroController_);
    if (alertAutoMove) alertAutoMove->Show(heroController_);  // the hero may be on the way through several fields
  } else {
    Logger::error("heroControlWidget is null");
  }
  SceneHelper::setActive(hudRoot(), true);
  SceneHelper::setActive(chatBaloonRoot(), true);
  WindowManager::Invalidate();
}

// The camera is switched even if there is no MainUI. The texts belong to things in the world, so
// they go with it.
void MainUI::showWorld(bool shown) {
  SceneHelper::setActive(BattleCamera::instance, shown);
  if (instance) SceneHelper::setActive(instance->hudTextRoot, shown);
}

// Gives the effects consecutive orders above the main canvas, so later ones lie in front. An empty
// entry still uses up its number: with the main canvas at 10, the list A, null, B gives A 11 and B
// 13.
void MainUI::stackAbove(const List<Live<Canvas>>& effects) {
  if (!instance || !instance->mainCanvas) return;
  int order = instance->mainCanvas->order;
  for (auto& canvas : effects)
    if (++order; canvas) canvas->order = order;
}

// If it returns false, nothing was shown and onClose is dropped without being called, so the
// caller must not wait for it.
bool MainUI::showModal(Live<Node> window, Live<Node> owner, Callback<> onClose) {
  if (!window || !instance || !instance->modal) return false;
  instance->modal->Show(*window, owner, std::move(onClose), true);
  return true;
}

// Combatants have HUDs of their own, which hiding hudRoot alone wouldn't reach, so they are
// switched one by one. Their scale goes back to one in both directions.
void MainUI::setHUD(bool active) {
  if (worldProxy_)
    for (auto [uid, combatant] : worldProxy_->combatants())
      if (auto hud = combatant ? combatant->hud() : nullptr) {
        hud->activate(active);
        hud->node().setScale(Vector3::one);
      }
  SceneHelper::setActive(heroControlWidget(), active);
  SceneHelper::setActive(hudRoot(), active);
  SceneHelper::setActive(chatBaloonRoot(), active);
}

// In fields and field dungeons the controls stay. Elsewhere they are hidden until setHero() or
// setHUD(true) shows them again. The HUDs of the combatants are left alone, unlike in
// setHUD(false).
void MainUI::onBattleEnd(bool isField, bool isFieldDungeon) {
  if (isField || isFieldDungeon) return;
  SceneHelper::setActive(heroControlWidget(), false);
  SceneHelper::setActive(hudRoot(), false);
  SceneHelper::setActive(chatBaloonRoot(), false);
}

// Returns false, and changes nothing, as long as the pet, its proxy or the hero is missing. The
// name is written to the pet's data first, and then the HUD is invalidated to pick it up.
bool MainUI::refreshPetTeamName() {
  auto pet = heroController_ ? heroController_->GetPet() : nullptr;
  auto proxy = pet && pet->isPet() && worldProxy_ ? worldProxy_->findPetProxyByUid(pet->getUid()) : nullptr;
  if (!proxy || !hero_) return false;
  pet->info()->teamName = hero_->teamName();
  proxy->invalidateHud();
  return true;
}

// --- queries

template <class T>
T MainUI::own(T MainUI::* member) {
  // Without a MainUI this is a default-constructed T, thus a null reference for the members used
  // here. Callers may ask at any time but have to test the result.
  return instance ? (*instance).*member : T();
}
Ref<WorldProxy> MainUI::worldProxy() { return own(&MainUI::worldProxy_); }
Ref<SkillUseHandler> MainUI::skillUseHandler() { return own(&MainUI::skillUseHandler_); }
Ref<HeroController> MainUI::heroController() { return own(&MainUI::heroController_); }
Ref<Monster> MainUI::hero() { return own(&MainUI::hero_); }
Live<Combatant> MainUI::heroCombatant() {
  auto proxy = worldProxy();
  return proxy ? proxy->hero() : nullptr;
}

// --- parts of the main menu

template <class T>
static T partOf(const Live<MainMenuWindow>& menu, T MainMenuWindow::* part) {
  // Does for the parts of the menu what own() does for members: a missing menu gives an empty
  // part.
  return menu ? (*menu).*part : T();
}
// This and the next accessors read mainMenuWindow_ as it is, and don't search for the window if it
// isn't set.
Live<HeroControlWidget> MainUI::heroControlWidget() {
  return partOf(own(&MainUI::mainMenuWindow_), &MainMenuWindow::heroControlWidget);
}
Live<MainTargetHud> MainUI::mainTargetHud() {
  return partOf(own(&MainUI::mainMenuWindow_), &MainMenuWindow::mainTargetHud);
}
Live<BossTargetHud> MainUI::bossTargetHud() {
  return partOf(own(&MainUI::mainMenuWindow_), &MainMenuWindow::bossTargetHud);
}
Live<Node> MainUI::hudRoot() { return partOf(own(&MainUI::mainMenuWindow_), &MainMenuWindow::hudRoot); }
Live<Node> MainUI::chatBaloonRoot() { return partOf(own(&MainUI::mainMenuWindow_), &MainMenuWindow::chatBaloonRoot); }
// Goes through mainMenuWindow() instead, so the window is looked up if it isn't known yet.
Live<Node> MainUI::dungeonUIPivot() { return partOf(mainMenuWindow(), &MainMenuWindow::dungeonUIPivot); }

Live<MainMenuWindow> MainUI::mainMenuWindow() {
  if (!instance) return nullptr;
  // A reference to the member, so a window found here is remembered and own() sees it from then
  // on.
  auto& menu = instance->mainMenuWindow_;
  if (!menu) menu = WindowManager::get<MainMenuWindow>(true);
  return menu;
}
int MainUI::ChannelNumber() {
  auto menu = own(&MainUI::mainMenuWindow_);
  return menu ? menu->ChannelNumber() : -1;
}
void MainUI::setChannelNumber(int number) {
  if (auto menu = mainMenuWindow()) menu->setChannelNumber(number);
}

// onAdded lets the caller adjust the new mark. It runs only if a mark was made, and not at all on
// removal.
void MainUI::RefreshMinimap(Entity& entity, bool add, Callback<MinimapMark&> onAdded) {
  auto map = partOf(mainMenuWindow(), &MainMenuWindow::minimap);
  if (map && add) {
    auto mark = map->AddEntity(entity);
    if (mark && onAdded) onAdded(*mark);
  } else if (map) {
    map->RemoveEntity(entity);
  }
  // Event shops, which appear and disappear, are also shown on the region map.
  if (RegionMap && entity.entityType() == EntityType::EventShop) RegionMap->Set(WorldProxy::getFieldId(), true);
}

// What is loaded here becomes a child of dungeonUIPivot, and clear() destroys all children of that
// node. Callers mustn't expect it to outlive the field.
Live<Node> MainUI::createDungeonUI(std::string_view name) {
  if (!AssetLoader::Instance) return nullptr;
  return AssetLoader::Instance->LoadUI(ResourcePath(format("UI/DungeonUI/{0}.template", name)), dungeonUIPivot(),
                                       false);
}

bool MainUI::isMainWndOpened() const { return mainMenuWindow_ && mainMenuWindow_->isOpened(true); }

// True only if no queued pop-up is showing or waiting, `dialog` isn't playing and the main window
// is open. dialogRightTop isn't considered.
bool MainUI::isIdle() {
  auto menu = mainMenuWindow();
  return !showingQueue_ && popupQueue_.empty() && !(dialog && dialog->isPlaying()) && menu && menu->isOpened(true);
}

// popupRoot isn't touched, so pop-ups in that layer can still be seen while the rest is hidden.
void MainUI::setUI(bool shown) {
  if (auto manager = WindowManager::instance())
    for (auto& windows : {manager->root, manager->overlayRoot}) SceneHelper::setActive(windows, shown);
  SceneHelper::setActive(infoBar, shown);
  SceneHelper::setActive(hudTextRoot, shown);
}

void MainUI::showOptionWindow() {
  if (auto window = WindowManager::getOverlay<OptionWindow>(true)) window->Show(true);
}

void MainUI::OnTempInventoryActivated() {
  if (auto menu = mainMenuWindow()) menu->Invalidate();
}

// Two tables drive this: the first names the lock that can refuse a service, the second the window
// to open. EventShop has no entry in the first, so no lock is tested for it. ReturnToTown has none
// in the second, because its window is opened by type.
void MainUI::ShowNpcService(NpcService service, const Text& npcId) {
  static constexpr std::pair<NpcService, ContentLockType> locked[] = {
      {NpcService::CollectorShop, ContentLockType::NpcStore},
      {NpcService::NpcShop, ContentLockType::NpcStore},
      {NpcService::FamilyLeaveShop, ContentLockType::NpcStore},
      {NpcService::Identify, ContentLockType::ItemIdentify},
      {NpcService::ReturnToTown, ContentLockType::ReturnToTown}};
  static constexpr std::pair<NpcService, std::string_view> windows[] = {
      {NpcService::CollectorShop, "CollectorShopWindow"},
      {NpcService::NpcShop, "NpcShopWindow"},
      {NpcService::EventShop, "EventShopWindow"},
      {NpcService::FamilyLeaveShop, "FamilyLeaveWindow"},
      {NpcService::Identify, "ItemIdentifyWindow"}};
  for (auto& [which, lock] : locked)
    if (which == service && ContentsLockManager::isLocked(lock)) return;
  if (service == NpcService::ReturnToTown) WindowManager::open<ReturnToTownWindow>();
  for (auto& [which, name] : windows) {
    if (which != service) continue;
    auto window = WindowManager::open(name);
    // The cast gives null for windows that aren't shops and also if no window was opened, so only
    // shops receive the NPC.
    if (auto* shop = dynamic_cast<ShopWindow*>(window.get())) shop->Set(npcId);
  }
}

// --- queued pop-ups

Ref<IPopupQueue> MainUI::enqueue(Ref<IPopupQueue> entry) {
  // Entries open one at a time, in the order in which they were added, when updatePopupQueue()
  // gets to them.
  popupQueue_.push_back(entry);
  return entry;
}

// Both members are emptied before hide() runs. If hide() leads back here, nothing is hidden twice,
// and entries it adds to the queue aren't lost.
void MainUI::clearPopupQueue() {
  popupQueue_.clear();
  if (auto showing = std::exchange(showingQueue_, {})) showing->hide(*this);
}

// Runs once per frame. When the open entry is completed, the next one can start in the same frame.
// With A and B queued, B waits until A reports that it is completed.
void MainUI::updatePopupQueue() {
  try {
    if (showingQueue_ && showingQueue_->isCompleted(*this)) showingQueue_ = nullptr;
  } catch (...) {
    // An entry that throws counts as completed, or it would block the queue forever.
    Logger::exception("In the open pop-up");
    showingQueue_ = nullptr;
  }
  if (showingQueue_ || popupQueue_.empty()) return;
  // A copy of the reference, which keeps the entry alive even if show() empties the queue.
  auto next = popupQueue_.front();
  bool started = false;
  try {
    // An entry that can't open yet stays in front and is tried again in the next frame. Those
    // behind it wait, so the order is kept.
    if (!next->show(*this)) return;
    started = true;
  } catch (...) {
    // `started` is still false, so the failed entry is removed below without becoming the open
    // one.
    Logger::exception("While opening a pop-up");
  }
  // show() may have changed the queue, for example through clearPopupQueue(). Without the
  // comparison, this could remove a different entry.
  if (!popupQueue_.empty() && popupQueue_.front() == next) popupQueue_.pop_front();
  if (started) showingQueue_ = next;
}

// Saves the item and makes sure that a routine will show it. Only the newest 10 are kept: an
// eleventh pushes out the oldest. A routine that is already running finds the new item by itself,
// so no second one is started.
void MainUI::popUpGetItem(Ref<IGetItemInfo> item) {
  constexpr size_t maxReservedPopups = 10;
  reserveGetItem_.push_back(std::move(item));
  if (reserveGetItem_.size() > maxReservedPopups) reserveGetItem_.pop_front();
  auto runs = [](const Handle& routine) { return routine && !routine->done(); };
  if (isMainWndOpened()) {
    if (!runs(showingItems_)) showingItems_ = start(showSavedItems());
  } else if (!runs(waiting_)) {
    waiting_ = start(waitForMainWindow());
  }
}

Routine MainUI::waitForMainWindow() {
  while (!isMainWndOpened()) co_await nextFrame();
  // popUpGetItem() may have started the display in the meantime, and two routines would share one
  // list. Without a world nothing is started, and the items stay saved until another one arrives.
  if (WorldProxy::instance && (!showingItems_ || showingItems_->done())) showingItems_ = start(showSavedItems());
}

// The main window is tested only at the start, so a window opened later doesn't interrupt the
// display.
Routine MainUI::showSavedItems() {
  constexpr float pause = 0.5f;
  if (!isMainWndOpened()) co_return;
  // The list is read again after each pause, so items that arrive meanwhile are shown too.
  while (!reserveGetItem_.empty()) {
    auto item = reserveGetItem_.front();
    reserveGetItem_.pop_front();
    if (auto menu = mainMenuWindow(); menu && item->checkEquipNow()) {
      menu->AddEquipItemPopup(item.as<GetItemInfo>());
      // Skips the pause, so offers to equip appear at once and don't delay the items behind them.
      continue;
    }
    // The second argument is how many items are still waiting. For three saved ones it is 2, 1 and
    // 0, half a second apart.
    if (getItemPopupController) getItemPopupController->AddItem(item, int(reserveGetItem_.size()));
    co_await seconds(pause);
  }
}

// --- per-frame update

static void updateTimetable() {
  if (ContentsLockManager::isLocked(ContentLockType::BattleStatusTime, false)) return;
  if (auto window = WindowManager::get<BattleStatusTimeWindow>(true)) window->UpdateAll();
}

void MainUI::onFrame() {
  if (heroController_) heroController_->update();
  updatePopupQueue();
  updateTimetable();
}

void MainUI::onLateFrame() {
  if (!BackButtonHandler::IsBackButtonPressed()) return;
  // Reset before the tests below, so a press during loading or a tutorial is used up and doesn't
  // take effect later.
  BackButtonHandler::setBackButtonPressed(false);
  // While the loading screen hides the game, only a message window may react, as the player might
  // have to answer it.
  if (LoadingUI::hidesGame() && !MessageWindow::isMessageWindowActive()) return;
  if (TutorialMgr::Instance && TutorialMgr::Instance->isShowTutorial())
    return Toast::ShowMsg(Toast::Key("tutorialinfo.notclose"));
  onBackKey();
}

// Returns whether a pop-up is open but hidden, because a window covers the main screen. Its countdown is paused.
static bool isWaiting(const Live<PopUpBase>& popUp) { return popUp && popUp->isActive() && !popUp->isClosingDelayPlay; }

// Closes exactly one thing, starting with the frontmost. A panel that opens above these is a Layer, and needs no line
// here.
void MainUI::onBackKey() {
  // Each branch returns, so their order decides what the key closes. A new one has to be placed by
  // how far in front its window lies.
  if (MessageWindow::isMessageWindowActive()) return MessageWindow::OnBackKey();
  if (dialog && dialog->isPlaying()) return dialog->Stop(true, false);
  // Closing it otherwise would offer the quest again.
  if (popups.quest && popups.quest->isActive()) return popups.quest->OnReject();
  // If one of these two is hidden behind a window, the key has to reach that window instead.
  // hide() leaves showingQueue_ set; updatePopupQueue() clears it once the entry reports that it
  // is completed.
  if (showingQueue_ && !isWaiting(popups.reward) && !isWaiting(popups.questChapter)) return showingQueue_->hide(*this);
  if (Layer::closeTop()) return;
  auto manager = WindowManager::instance();
  auto overlays = manager && manager->overlayRoot ? manager->overlayRoot->windows() : List<Live<WidgetWindow>>(empty);
  // Goes from the last overlay to the first: with three it tries 2, 1, 0, and with none it does
  // nothing. If Close() returns false, the key passes on to the next one.
  for (int i = overlays.size(); i-- > 0;)
    if (overlays[i] && overlays[i]->isActive() && overlays[i]->Close()) return;
  if (modal && modal->isModalActive()) return modal->Close();
  // Nothing in front has taken the key, so it acts like a press on the close button.
  if (auto button = CloseBtn::instance()) button->DoClick();
}

}  // namespace Kelvo
