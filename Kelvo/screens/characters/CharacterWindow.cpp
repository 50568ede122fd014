/*
 * Runs the window that shows the hero's worn equipment and bag, and the pages that take the place
 * of the equipment. The active flags of the widgets and the selected flags of the tabs are its
 * state: handlers change them and call Invalidate(), and DoInvalidate() works out from them which
 * panels to show, then fills in the waiting items and the hero. Show() resets that state at each
 * opening, while Close() takes down one layer at a time. The detail window is loaded on first use,
 * and answers that arrive late check that this window still exists.
 */
#include "Kelvo/screens/characters/CharacterWindow.h"

#include "engine/play/Tween.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/items/boxes/OpenAllItemBox.h"
#include "Kelvo/screens/items/boxes/OpenBoxes.h"
#include "Kelvo/screens/items/boxes/OpenBoxResultWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/details/ItemSetBuffDescWidget.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(CharacterWindow, CharacterWindow::Eff)

using SceneHelper::setActive;

static constexpr auto timing = "CharacterWindow";

// --- plain template

void CharacterWindow::addWornPlain(Node& node, CharacterWindow& window) {
  auto& panel = create("worn", &node);
  Rect::of(panel).setSize({look.column, look.line});
  panel.add<PlainLayout>();
  panel.add<LayoutSize>().setPreferred({CostumePanelWidget::plainWidth + 2 * look.gap, -1});
  PlainParts::addBackground(panel);
  window.chrPanel = panel;
  window.equip = addPlain<EquipPanelWidget>(panel, "equip");
  window.costume = addPlain<CostumePanelWidget>(panel, "costume");
  // Both rows ask for the same width, so switching between equipment and costumes doesn't change
  // the width of the column. showPanels() keeps one of the two hidden.
  for (Live<WidgetBase> row : {Live<WidgetBase>(window.equip), Live<WidgetBase>(window.costume)})
    row->node().add<LayoutSize>().setPreferred({CostumePanelWidget::plainWidth, -1});
  window.Tab_Equip = CostumePanelWidget::addPlainSwitch(panel);
  window.Btn_showInfo = addPlain<Button>(panel, "Btn_AllAbilities");
  auto& set = addPlain<Button>(panel, "Btn_FullSet");
  window.Btn_ItemSetBuff = set;
  set.node().add<LayoutSize>().setMin({150, -1});  // room for both bonuses
  // The caption moves to the upper part of the button, because the lower 40% holds the two
  // bonuses: strengthen in the left half, grade in the right.
  if (auto caption = set.node().findBelow("Text")) PlainParts::stretch(*caption, {0, 0.35f}, {1, 1});
  auto& values = PlainParts::addPart(set.node(), "values", {}, {});
  PlainParts::stretch(values, {0, 0}, {1, 0.4f});
  for (auto [label, name, left] :
       {std::tuple(&window.itemSetBuff_strengthen, "strengthen", 0.f), {&window.itemSetBuff_grade, "grade", 0.5f}}) {
    *label =
        PlainParts::stretch(PlainParts::addText(values, name, look.small), {left, 0}, {left + 0.5f, 1}, {4, 0}, {4, 0});
    PlainParts::shrinkToFit(**label);
  }
  window.quickSlots = addPlain<ShortcutItemBtnGroup>(panel, "quickSlots");
}

void CharacterWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node);  // the shared close button would cover the details
  // Hides the equipment, so that the bag gets all the room.
  toggleChrPanel = addPlain<TabMenu>(addPlain<PlainLabel>(node, "Title").node(), "Equipment");
  Rect::of(toggleChrPanel->node()).setSize({150, look.line});
  PlainParts::pin(toggleChrPanel->node(), {1, 0.5f}, {-look.line - look.gap, 0});
  GuideInfoBtn::addPlain(node, "info_08");
  addWornPlain(node, *this);
  info = addPlain<InfoWidget>(node, "info");
  closeAbilityDetail = PlainParts::addTextButton(info->node(), "Btn_Back", {}, Vector2::one * look.line, "×");
  PlainParts::pin(closeAbilityDetail->node(), {1, 1}, {-look.gap, -look.gap});
  // Makes room for the close button in the corner. The labels lose look.line + look.gap in width
  // and move left by half of that, so with a centred pivot the left edge stays put: 100 wide at 0
  // and narrowed by 30 becomes 70 wide at -15, still starting at -50.
  for (auto& beside : {info->desc->tmp_lv, info->desc->tmp_race}) {
    auto& place = beside->rect();
    place.setSizeDelta(place.sizeDelta() - Vector2{look.line + look.gap, 0});
    place.setAnchoredPos(place.anchoredPos() - Vector2{(look.line + look.gap) / 2, 0});
  }
  itemSetBuffDesc = addPlain<ItemSetBuffDescWidget>(node, "set");
  for (Live<Component> page : std::initializer_list<Live<Component>>{info, itemSetBuffDesc})
    page->node().setActive(false);
  filterWidget = addPlain<ItemFilterOptionWidget>(node, "filter");
  filterWidget->widgetType = ItemFilterOptionWidget::WidgetType::InventorySell;
  filterWidget->node().setActive(false);
  inventory = addPlain<InventoryWidget>(node, "inventory");
  Tab_tempInven = addPlain<TabMenu>(node, "Waiting");
  auto& count = PlainParts::addText(Tab_tempInven->node(), "count", {}, {}, look.small);
  PlainParts::stretch(count.node(), {0, 0}, {1, 1}, {}, {look.gap, 0});
  count.side = TextSide::Right;
  tmp_tabTempInvenCount = count;
  auto& beside = PlainParts::addPane(Tab_tempInven->node(), "beside");
  // Anchored to the right edge of the tab. The negative inset lets the pane reach look.column
  // beyond that edge, so the remaining time stands next to the tab and not on it.
  PlainParts::stretch(beside, {1, 0}, {1, 1}, {look.margin, 0}, {-look.column, 0});
  tmp_tabTempInvenRemainTime = PlainParts::addText(beside, "time", look.small, TextSide::Left);
  tmp_tabTempInvenRemainTime->colour = look.title;
  tempInventoryWidget = addPlain<TempInventoryWidget>(node, "waiting");
  tempInventoryWidget->node().setActive(false);
  splitWidget = addPlain<ItemSplitWidget>(node, "split");
  splitWidget->node().setActive(false);
  auto& values = node.add<OpenInfoBar>();
  values.coin = values.cash = true;
  // The plain template leaves these two unset: showWaiting() checks for the button, and the detail
  // window falls back to this window as its parent.
  skipPlainFields(node, {"Btn_tempInven", "detailWindowPivot"});
}

Live<CharacterWindow> CharacterWindow::instance() { return WindowManager::get<CharacterWindow>(false); }

// Does nothing if the window was never opened; the next opening redraws it anyway.
void CharacterWindow::InvalidateWnd() {
  if (auto window = instance()) window->Invalidate();
}

void CharacterWindow::onWake() {
  if (splitWidget) splitWidget->node().setParent(&node(), false);  // covers the whole window
  auto toggle = [&](Live<TabMenu> tab, auto action) {
    if (tab) tab->callback.add(*this, action);
  };
  // The callback gets the tab with its old selection, so the handler itself has to invert it. The
  // toggle below does the same.
  toggle(Tab_Equip, [](CharacterWindow& self, TabMenu& tab) { self.linkInventoryCtrl(!tab.selected()); });
  toggle(toggleChrPanel, [](CharacterWindow& self, TabMenu& tab) {
    tab.setSelected(!tab.selected());
    self.Invalidate();
  });
  GUIHelper::AddButtonHandler(Btn_showInfo, *this, &CharacterWindow::OnShowInfoBtn);
  // The close button can share the handler of Btn_showInfo, because OnShowInfoBtn() toggles the
  // page and the button lies on the page it closes.
  GUIHelper::AddButtonHandler(closeAbilityDetail, *this, &CharacterWindow::OnShowInfoBtn);
  GUIHelper::AddButtonHandler(Btn_ItemSetBuff, *this, &CharacterWindow::toggleItemSetBuff);
  toggle(Tab_tempInven, [](CharacterWindow& self, TabMenu&) { self.OnShowTempInventory(); });
  Session::onModifiedInventory.add(*this, [](CharacterWindow& self) { self.Invalidate(); });
  if (filterWidget) filterWidget->containAction = whileAlive(*this, &CharacterWindow::AutoContainer);
  if (auto slots = ShortcutSlotDataMgr::Instance)
    slots->onShortcutChanged.add(*this, [](CharacterWindow& self) { self.Invalidate(); });
}

// Returns the layers that Close() closes one at a time, topmost first.
std::array<Live<WidgetBase>, 7> CharacterWindow::layers() {
  // The order decides what Close() takes down first, so a new layer belongs at its place from
  // front to back. Entries can be null, and the detail window is asked for without loading it.
  return {splitWidget,
          detailWindow(false),
          inventory ? Live<WidgetBase>(inventory->sellWidget) : nullptr,
          tempInventoryWidget,
          inventory ? Live<WidgetBase>(inventory->openAllItemBoxWidget) : nullptr,
          info,
          itemSetBuffDesc};
}

static void registerTutorials(CharacterWindow& window) {
  auto tutorials = TutorialMgr::Instance;
  auto team = Session::getTeamInfo();
  if (!tutorials || !team) return;
  tutorials->ShowTutorial(window.node(), TutorialInfoType::Info_08);
  // The second tutorial is only registered once a weapon is equipped.
  if (team->inventory->getEquipItem(ItemSlotType::Equip_Weapon))
    tutorials->ShowTutorial(window.node(), TutorialInfoType::Info_08_1);
}

static void showShortcuts() {
  auto control = MainUI::heroControlWidget();
  if (control && control->shortcutItemWidget) control->shortcutItemWidget->Invalidate();
}

// The reset comes before the base class shows the window, so that no page or dialog left over from
// the last time appears. It also selects the equipment again if the player had hidden it. The time
// measurement started here goes on in onEnable() and ends in DoInvalidate().
void CharacterWindow::Show(bool show) {
  if (BattleCamera::instance) BattleCamera::instance->SetSideMode(show);
  DragHandler::SetDragMode(show);
  if (auto menu = MainUI::mainMenuWindow(); menu && menu->tabInventory) menu->tabInventory->setSelected(show);
  if (show) {
    StepTime::start(timing);
    for (auto& layer : layers()) setActive(layer, false);
    closePages(nullptr);
    if (toggleChrPanel) toggleChrPanel->setSelected(true);
    linkInventoryCtrl(true);
    if (inventory) inventory->init();
    registerTutorials(*this);
  }
  WidgetWindow::Show(show);
  // The shortcuts on the main screen are refreshed here when closing; while the window is open,
  // DoInvalidate() does it.
  if (!show) showShortcuts();
}

void CharacterWindow::onEnable() { StepTime::check(timing, "shown"); }

// Redraws the window from the current state. Pages are refreshed only while they are open, and the
// detail window is never loaded just for a redraw. showPanels() and showWaiting() run even without
// a hero; in that case the slots and set bonuses keep what they showed before.
void CharacterWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (inventory) inventory->InvalidateNow();
  if (info && info->isActive()) info->Set(MainUI::hero(), Session::guildJoinState(), false);
  if (itemSetBuffDesc && itemSetBuffDesc->isActive()) itemSetBuffDesc->Invalidate();
  if (quickSlots) quickSlots->Set(0);
  showPanels();
  showWaiting();
  if (auto details = detailWindow(false); details && details->isActive()) details->Invalidate();
  showShortcuts();
  StepTime::check(timing, "invalidate5");
  StepTime::end(timing, true);
  auto world = WorldProxy::instance;
  if (auto hero = world ? world->heroInfo() : nullptr) showHero(hero);
}

// A null widget counts as closed, so callers can use the widget after this check without testing
// it again.
static bool isOpen(const auto& part) { return part && part->isActive(); }

// The equipment panel is hidden while another panel is open in its place.
void CharacterWindow::showPanels() {
  // Has to come before isFree, which reads the filter's new state. In the other order, the
  // equipment would still be shown beside the filter in the redraw that starts a sale.
  setActive(filterWidget, isOpen(inventory) && inventory->isSelling() && !isOpen(tempInventoryWidget));
  bool isFree = !isOpen(tempInventoryWidget) && !isOpen(filterWidget) && !isOpen(info) && !isOpen(itemSetBuffDesc);
  setActive(toggleChrPanel, isFree);
  // The player's toggle only matters while the place is free; a layout without the toggle shows
  // the panel.
  setActive(chrPanel, isFree && (!toggleChrPanel || toggleChrPanel->selected()));
  bool isEquipment = !Tab_Equip || Tab_Equip->selected();
  setActive(equip, isEquipment);
  setActive(costume, !isEquipment);
}

// Keeps the pages from being open at the same time, as they share one place. Callers pass the page
// they are about to open or toggle, and null closes them all. The sale isn't touched.
void CharacterWindow::closePages(Live<WidgetBase> except) {
  for (auto& page : std::initializer_list<Live<WidgetBase>>{info, itemSetBuffDesc, tempInventoryWidget})
    if (page != except) setActive(page, false);
}

void CharacterWindow::showWaiting() {
  auto waiting = Session::getTeamInfo()->tempInventory;
  if (isOpen(tempInventoryWidget)) tempInventoryWidget->Invalidate();
  if (Tab_tempInven) Tab_tempInven->setSelected(isOpen(tempInventoryWidget));
  if (Btn_tempInven) Btn_tempInven->Show(whileAlive(*this, &CharacterWindow::OnShowTempInventory));
  GUIHelper::setInt(tmp_tabTempInvenCount, waiting ? waiting->belongs.size() : 0);
  UITimeUpdater::SetItemExpireTime(tmp_tabTempInvenRemainTime, waiting ? waiting->getExpirationTime() : 0, false);
  // The tab stays while its page is open, even after the last item has been taken out, so that the
  // player can still close the page with it. Otherwise it is shown only if something is waiting.
  setActive(Tab_tempInven, isOpen(tempInventoryWidget) || (waiting && !waiting->belongs.isEmpty()));
}

static ItemSetBuffTable::SetBuff setOf(const MonsterInfo& hero) {
  return Data::table<ItemSetBuffTable>()->FindSetBuff(*hero.data(), hero.items);
}

void CharacterWindow::showHero(const Ref<MonsterInfo>& hero) {
  // The slots keep this callback, so it holds a Live reference and checks it. Clicks on empty
  // slots are ignored.
  auto onSlot = [self = Live(*this)](ItemSlotWidget& slot) {
    if (self && slot.item()) self->showItemDetail(slot.item());
  };
  if (equip) equip->Set(hero, Session::familyList()->GetWeddingRing(), true, onSlot);
  if (costume) costume->Set(hero, true, onSlot);
  // The two bonuses are independent: a set can give one and not the other, and a bonus that isn't
  // given shows the "notexist" text. A strengthen value of 7 is written as "+7".
  auto set = setOf(*hero);
  auto none = LocalStringMgr::getString("etcmsg", "notexist");
  auto write = [](Live<Label> label, const Text& text) {
    if (label) label->setText(text);
  };
  write(itemSetBuff_strengthen, set.strengthenBuff ? format("+{0}", set.strengthen) : none);
  write(itemSetBuff_grade, set.gradeBuff ? toText(set.grade) : none);
}

// Returns false as long as it closed a layer instead of the window. With the split dialog open
// over the details, the first call closes the dialog, the second the details, and the third the
// window. Layers are closed through their own Close(), not just hidden, so that they can run their
// own closing steps.
bool CharacterWindow::Close() {
  for (auto& layer : layers())
    if (layer && layer->isActive()) {
      layer->Close();
      Invalidate();
      return false;
    }
  return WidgetWindow::Close();
}

// Only sets the tab; showPanels() reads it in the redraw and swaps `equip` and `costume`.
void CharacterWindow::linkInventoryCtrl(bool selectType) {
  if (Tab_Equip) Tab_Equip->setSelected(selectType);
  Invalidate();
}

// --- panels in place of the equipment

void CharacterWindow::OnShowInfoBtn() {
  if (!info) return;
  closePages(info);
  info->node().setActive(!info->isActive());
  // Filled right after opening, so the page doesn't show old values until the redraw.
  if (info->isActive()) info->Set(MainUI::hero(), Session::guildJoinState(), true);
  Invalidate();
}

void CharacterWindow::OnShowTempInventory() {
  auto team = Session::getTeamInfo();
  if (!tempInventoryWidget) return;
  // Checked before the contents, so the page can be closed even when it has become empty. Opening
  // it needs at least one waiting item; otherwise a toast says so.
  if (tempInventoryWidget->isActive()) {
    tempInventoryWidget->Close();
  } else if (team && team->tempInventory && !team->tempInventory->belongs.isEmpty()) {
    closePages(tempInventoryWidget);
    tempInventoryWidget->Show(true);
  } else {
    Toast::ShowMsg(Toast::Key("tempinventory.empty"));
  }
  Invalidate();
}

void CharacterWindow::toggleItemSetBuff() {
  auto world = WorldProxy::instance;
  auto hero = world ? world->heroInfo() : nullptr;
  if (!itemSetBuffDesc) return;
  // Requested ahead of the returns below, so that each of those paths gets a redraw. This relies
  // on Invalidate() putting the work off, since the pages change afterwards.
  Invalidate();
  // Closing comes before the checks of hero and set, so the page can still be closed after the set
  // was taken off.
  if (itemSetBuffDesc->isActive()) return itemSetBuffDesc->Show(false);
  if (!hero) return;
  auto set = setOf(*hero);
  if (!set.strengthenBuff && !set.gradeBuff) return Toast::ShowMsg(Toast::Key("itemsetbuff.notitemset"));
  closePages(itemSetBuffDesc);
  itemSetBuffDesc->Show(true);
  // Passing the current tab keeps the player's last choice when the page opens again.
  itemSetBuffDesc->Set(hero, itemSetBuffDesc->current_tab());
}

void CharacterWindow::PlayDarkEffect() {
  // Ends a darkening that is still running, so that two shades don't lie on top of each other.
  stop(darkening_);
  darkening_ = start(darken());
}

// The shade is a local object, so its image is removed when the routine's frame goes away, whether
// it ran to the end or was stopped. The destructor checks the image, as it may already be gone
// together with the window.
Routine CharacterWindow::darken() {
  struct Shade {
    Live<Image> image;
    ~Shade() {
      if (image) destroy(image->node());
    }
  } shade{PlainParts::addPlate(node(), "dark", bgDarkColor)};
  // Index 0 puts the shade behind the window's other children, so it darkens the background and
  // not the content.
  shade.image->node().setIndex(0);
  shade.image->colour.a = 0;
  // The fade isn't awaited and therefore counts towards the duration: with the defaults of 0.3 and
  // 3 seconds, the shade is at full strength for about 2.7.
  tweenAlpha(*shade.image, 1, bgDarkEaseTime);
  co_await seconds(bgDarkDuration);
}

// --- selling

void CharacterWindow::AutoContainer() {
  // Takes the bag items that pass the filter and adds those the sale accepts too. Locked items are
  // left out. For stacks, filterMaterial() returns how many may be added: if it gives 12 for a
  // stack of 20, 12 are added, and 0 skips the stack. The sale is redrawn once at the end, not per
  // item.
  auto sale = inventory ? inventory->sellWidget : nullptr;
  if (!sale || !filterWidget) return;
  auto& bag = *Session::getTeamInfo()->inventory;
  for (auto& item : filterWidget->GetItemList(bag.items))
    if (!item->GetFlag(ItemFlag::Locked) && sale->filterItem(item)) sale->list.AddItem(item, 0);
  for (auto& stack : filterWidget->GetItemList(concat(bag.stackables, bag.craftMaterials)))
    if (int left = sale->filterMaterial(stack, stack->num)) sale->list.AddMaterial(stack, left, true, 0);
  sale->Invalidate();
  Invalidate();
}

void CharacterWindow::showSplit(const Ref<MaterialSchema>& material, int count, ItemSplitWidget::Confirm onConfirm) {
  if (!splitWidget) return;
  splitWidget->node().setIndex(INT_MAX);  // in front of the detail window, which was loaded later
  splitWidget->Set(material, 1, count, std::move(onConfirm));
  splitWidget->Show(true);
}

// --- details

Live<ItemDetailWindow> CharacterWindow::detailWindow(bool load) { return detailWindow_.Get(load); }

void CharacterWindow::CloseDetailWindow() {
  if (auto details = detailWindow(false)) details->Close();
}

int CharacterWindow::GetDropData() {
  auto details = detailWindow(false);
  return details ? details->GetDropData() : 0;
}

// One detail window serves items and materials, so opening another entry replaces the one shown.
// The entry and the callback are set before Show(), so the window has them when it appears. The
// detail window keeps the callback, which is why it checks `self`.
void CharacterWindow::openDetail(const Ref<IBelongItem>& entry) {
  auto details = detailWindow();
  if (!details) return;
  details->param = entry;
  details->showGrade = true;
  details->onSellCallback = [self = Live(*this)](const Ref<IBelongItem>& sold) {
    if (self) self->OnSell(sold);
  };
  details->Show(true);
  Invalidate();
}

void CharacterWindow::OnSell(const Ref<IBelongItem>& entry) {
  if (!inventory) return;
  // Puts the bag through its own sell step first; the entry then goes the way of a click in the
  // bag, so the bag's handlers decide what happens to it.
  inventory->OnSell();
  if (entry->isStackable())
    inventory->OnMaterialClicked(entry.as<MaterialSchema>());
  else
    inventory->OnItemClicked(entry.as<ItemSchema>());
}

void CharacterWindow::showItemDetail(const Ref<ItemSchema>& item) {
  auto row = item->data();
  // Brings up the side where the item would be worn: a costume selects the costumes, equipment the
  // equipment, and other items leave the tab as it is. Set before openDetail(), whose redraw picks
  // it up.
  if (row && Tab_Equip && (row->isEquip() || row->isCostume())) Tab_Equip->setSelected(!row->isCostume());
  openDetail(item);
}

void CharacterWindow::showMaterialDetail(const Ref<MaterialSchema>& material) {
  auto row = material->data();
  if (!row) return;
  // A box with an expiration time is still in the temporary inventory, and must be moved into the bag first.
  if (row->kindType == ItemKindType::Box && !material->HasExpiration())
    openBox(material);
  else
    openDetail(material);
}

// --- boxes

void CharacterWindow::openBox(const Ref<MaterialSchema>& material) {
  // The material must have a table row; showMaterialDetail() has checked that. The level is tested
  // before the room in the bag, so a hero at the wrong level is told about the level even if the
  // bag is full.
  auto& row = *material->data();
  if (!OpenBoxes::fitsLevel(row) || !OpenBoxes::hasRoom()) return;
  // Yes opens a single box, while the other button leads to the list for opening several. The
  // callbacks keep the box's id and not the stack, as the answer comes later.
  MessageWindow::ShowYesOtherNo(
      "openbox.confirm",
      [self = Live(*this), box = row.id](MessageWindowResultType answer) {
        if (self && answer == MessageWindowResultType::Yes) self->requestOpenBox(box);
      },
      [self = Live(*this), box = row.id](MessageWindowResultType) {
        if (self) self->pickBoxes(box);
      },
      LocalStringMgr::getString("inventory", "allopenotherboxs"), {ItemDescTool::BuildName(row.id)});
}

void CharacterWindow::requestOpenBox(ItemType box) {
  NetMsgExtension::RequestWithLock(OpenBoxes::makeRequest(box, 1), *this,
                                   [box](CharacterWindow& self, OpenBox::Result& reply) {
                                     // Applied before the check below, because the reply counts
                                     // even if this window was destroyed while waiting for it.
                                     // Only the result window depends on this one.
                                     OpenBoxes::applyReply(reply);
                                     if (self.isDestroyed()) return;
                                     if (auto window = WindowManager::open<OpenBoxResultWindow>(false, reply.reward))
                                       window->SetBoxId(box);
                                   });
}

void CharacterWindow::pickBoxes(ItemType box) {
  auto boxes = inventory ? inventory->openAllItemBoxWidget : nullptr;
  if (!boxes) return;
  // Clears the details away before the list appears, with the clicked box already added to it.
  CloseDetailWindow();
  boxes->Add(box);
  boxes->Show();
  inventory->Invalidate();
}

}  // namespace Kelvo
