#include "Kelvo/screens/characters/CharacterWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/ItemDetailWindow.h"
#include "Kelvo/screens/items/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/OpenAllItemBox.h"
#include "Kelvo/screens/items/OpenBoxes.h"
#include "Kelvo/screens/items/OpenBoxResultWindow.h"
#include "Kelvo/screens/items/SellWidget.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CharacterWindow)

void CharacterWindow::plain(Node& node) {
  auto& window = *node.get<CharacterWindow>();
  addPlain<Button>(node, "Btn_Close")
      .node()
      .add<CloseWindowBtn>();  // the one of all windows would lie over the details
  window.equip = addPlain<EquipPanelWidget>(node, "equip");
  window.filterWidget = addPlain<ItemFilterOptionWidget>(node, "filter");
  window.filterWidget->widgetType = ItemFilterOptionWidget::WidgetType::InventorySell;
  window.filterWidget->node().setActive(false);
  window.inventory = addPlain<InventoryWidget>(node, "inventory");
  window.Tab_tempInven = addPlain<TabMenu>(node, "Waiting");
  auto& count = PlainParts::addText(window.Tab_tempInven->node(), "count", {}, {}, look.small);
  PlainParts::stretch(count.node(), {0, 0}, {1, 1}, {}, {look.gap, 0});
  count.side = TextSide::Right;
  window.tmp_tabTempInvenCount = count;
  window.tempInventoryWidget = addPlain<TempInventoryWidget>(node, "waiting");
  window.tempInventoryWidget->node().setActive(false);
  window.splitWidget = addPlain<ItemSplitWidget>(node, "split");
  window.splitWidget->node().setActive(false);
  auto& values = node.add<OpenInfoBar>();
  values.coin = values.cash = true;
  leaveOutPlain(node, {"Tab_Equip", "tmp_tabTempInvenRemainTime", "detailWindowPivot"});
}

Live<CharacterWindow> CharacterWindow::instance() { return WindowManager::get<CharacterWindow>(false); }

void CharacterWindow::InvalidateWnd() {
  if (auto window = instance()) window->Invalidate();
}

void CharacterWindow::onWake() {
  if (splitWidget) splitWidget->node().setParent(&node(), false);  // over all of it
  auto toggle = [&](Live<TabMenu> tab, auto action) {
    if (tab) tab->callback.add(*this, action);
  };
  toggle(Tab_Equip, [](CharacterWindow& self, TabMenu& tab) { self.linkInventoryCtrl(!tab.selected()); });
  toggle(Tab_tempInven, [](CharacterWindow& self, TabMenu&) { self.OnShowTempInventory(); });
  Session::onModifiedInventory.add(*this, [](CharacterWindow& self) { self.Invalidate(); });
  if (filterWidget)
    filterWidget->containAction = [self = Live(*this)] {
      if (self) self->AutoContainer();
    };
}

// What lies over the others, the uppermost first.
std::array<Live<WidgetBase>, 5> CharacterWindow::layers() {
  return {splitWidget, detailWindow(false), inventory ? Live<WidgetBase>(inventory->sellWidget) : nullptr,
          tempInventoryWidget, inventory ? Live<WidgetBase>(inventory->openAllItemBoxWidget) : nullptr};
}

void CharacterWindow::Show(bool show) {
  DragHandler::SetDragMode(show);
  if (auto menu = MainUI::instance ? MainUI::instance->mainMenuWindow() : nullptr; menu && menu->tabInventory)
    menu->tabInventory->setSelected(show);
  if (show) {
    for (auto& layer : layers()) SceneHelper::setActive(layer, false);
    linkInventoryCtrl(true);
    if (inventory) inventory->init();
  }
  WidgetWindow::Show(show);
}

void CharacterWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (inventory) inventory->InvalidateNow();

  auto& team = *Session::getTeamInfo();
  auto waiting = team.tempInventory;
  bool showsWaiting = tempInventoryWidget && tempInventoryWidget->isActive();
  if (showsWaiting) tempInventoryWidget->Invalidate();
  bool showsRules = filterWidget && inventory && inventory->isSelling() && !showsWaiting;
  SceneHelper::setActive(filterWidget, showsRules);
  SceneHelper::setActive(equip, !showsWaiting && !showsRules && (!Tab_Equip || Tab_Equip->selected()));
  if (Tab_tempInven) Tab_tempInven->setSelected(showsWaiting);
  GUIHelper::setInt(tmp_tabTempInvenCount, waiting ? waiting->belongs.size() : 0);
  UITimeUpdater::SetItemExpireTime(tmp_tabTempInvenRemainTime, waiting ? waiting->getExpirationTime() : 0, false);

  if (auto details = detailWindow(false); details && details->isActive()) details->Invalidate();
  auto world = WorldProxy::instance;
  auto hero = world ? world->heroInfo() : nullptr;
  if (hero && equip)
    equip->Set(hero, 0, true, [self = Live(*this)](ItemSlotWidget& slot) {
      if (self && slot.item()) self->showItemDetail(slot.item());
    });
}

bool CharacterWindow::Close() {
  for (auto& layer : layers())
    if (layer && layer->isActive()) {
      layer->Close();
      return false;
    }
  return WidgetWindow::Close();
}

void CharacterWindow::linkInventoryCtrl(bool selectType) {
  if (Tab_Equip) Tab_Equip->setSelected(selectType);
  Invalidate();
}

void CharacterWindow::OnShowTempInventory() {
  auto team = Session::getTeamInfo();
  if (!tempInventoryWidget) return;
  if (tempInventoryWidget->isActive())
    tempInventoryWidget->Close();
  else if (team && team->tempInventory && !team->tempInventory->belongs.isEmpty())
    tempInventoryWidget->Show(true);
  else
    Toast::ShowMsg(Toast::Key("tempinventory.empty"));
  Invalidate();
}

void CharacterWindow::AutoContainer() {
  auto sale = inventory ? inventory->sellWidget : nullptr;
  if (!sale || !filterWidget) return;
  auto& bag = *Session::getTeamInfo()->inventory;
  for (auto& item : filterWidget->GetItemList(bag.items))
    if (!item->GetFlag(ItemFlag::Locked) && sale->filterItem(item)) sale->list.AddItem(item, 0);
  for (auto& stack : filterWidget->GetItemList(together(bag.stackables, bag.craftMaterials)))
    if (int left = sale->filterMaterial(stack, stack->num)) sale->list.AddMaterial(stack, left, true, 0);
  sale->Invalidate();
  Invalidate();
}

void CharacterWindow::showSplit(const Ref<MaterialSchema>& material, int count, ItemSplitWidget::Confirm onConfirm) {
  if (!splitWidget) return;
  splitWidget->Set(material, 1, count, std::move(onConfirm));
  splitWidget->Show(true);
}

// --- details

Live<ItemDetailWindow> CharacterWindow::detailWindow(bool load) { return detailWindow_.Get(load); }

void CharacterWindow::CloseDetailWindow() {
  if (auto details = detailWindow(false)) details->Close();
}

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
  inventory->OnSell();
  if (entry->isStackable())
    inventory->OnMaterialClicked(entry.as<MaterialSchema>());
  else
    inventory->OnItemClicked(entry.as<ItemSchema>());
}

void CharacterWindow::showItemDetail(const Ref<ItemSchema>& item) {
  auto row = item->data();
  if (row && Tab_Equip && (row->isEquip() || row->isCostume())) Tab_Equip->setSelected(!row->isCostume());
  openDetail(item);
}

void CharacterWindow::showMaterialDetail(const Ref<MaterialSchema>& material) {
  auto row = material->data();
  if (!row) return;
  if (row->kindType == ItemKindType::Box && !material->HasExpiration())  // it has to come into the bag first
    openBox(material);
  else
    openDetail(material);
}

// --- boxes

void CharacterWindow::openBox(const Ref<MaterialSchema>& material) {
  auto& row = *material->data();
  auto name = ItemDescTool::BuildName(row.id);
  int level = Session::getTeamInfo()->level();
  if (level < row.reqLvMin) {
    MessageWindow::ShowOk("openbox.needmorelevel", {}, {row.reqLvMin, name});
  } else if (level > row.reqLvMax) {
    MessageWindow::ShowOk("openbox.needlowerlevel", {}, {row.reqLvMax, name});
  } else if (OpenBoxes::hasRoom()) {
    MessageWindow::ShowYesOtherNo(
        "openbox.confirm",
        [self = Live(*this), box = row.id](MessageWindowResultType answer) {
          if (self && answer == MessageWindowResultType::Yes) self->requestOpenBox(box);
        },
        [self = Live(*this), box = row.id](MessageWindowResultType) {
          if (self) self->pickBoxes(box);
        },
        LocalStringMgr::getString("inventory", "allopenotherboxs"), {name});
  }
}

void CharacterWindow::requestOpenBox(ItemType box) {
  NetMsgExtension::RequestWithLock(OpenBoxes::ask(box, 1), *this, [box](CharacterWindow& self, OpenBox::Result& reply) {
    OpenBoxes::take(reply);
    if (self.gone()) return;
    if (auto window = WindowManager::open<OpenBoxResultWindow>(false, reply.reward)) window->SetBoxId(box);
  });
}

void CharacterWindow::pickBoxes(ItemType box) {
  auto boxes = inventory ? inventory->openAllItemBoxWidget : nullptr;
  if (!boxes) return;
  CloseDetailWindow();
  boxes->Add(box);
  boxes->Show();
  inventory->Invalidate();
}

}  // namespace Kelvo
