/*
 * Lets the player choose things of one kind, previews the materials and the fee, and has the
 * server take the things apart. The selected tab decides the kind: buildList() gives the grid
 * suppliers for it, which get their entries from the window's RefreshItems() overloads. Changes of
 * the selection lead to DoInvalidate(), which works out the preview, the price and the buttons
 * anew. After a confirmation RequestExtract() sends the selection, and applyResult() books the
 * reply to the team before it touches the window.
 */
#include "Kelvo/screens/enhancement/ExtractWindow.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/ExtractRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExtractWindow)

namespace {

// Ties a tab to its type, so that the callback in Show() needn't translate positions, which depend
// on the categories in the table.
struct TabData : TabMenuGroupWidget::ITabData {
  explicit TabData(ExtractType type) : type(type) {}
  const ExtractType type;
  Text getText() const override { return LocalStringMgr::getString("extracttypes", toText(type)); }
};

}  // namespace

void ExtractWindow::plain(Node& node) {
  constexpr auto texts = "ExtractWindow";
  CloseWindowBtn::addPlain(node);  // the shared close button would cover the dialog that splits a stack
  tabs = addPlain<TabMenuGroupWidget>(node, "kinds");
  selectGrid = ItemSelectGrid::addList(node, "things", "picking", "bag");
  selectGrid->selectedGrid = EnhancementParts::addSelectedRow(node);
  extractRewards = EnhancementParts::addList(node, "preview", texts, "preview", Vector2::one * 80);
  extractRewards->setEmptyText(texts, "nothingyet");
  split = addPlain<ItemSplitWidget>(node, "split");
  split->node().setActive(false);
  Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  Btn_Reset = addPlain<Button>(node, "Btn_ChooseNone");
  PlainParts::addBuyButton(node, "Btn_TakeApart", *this, &ExtractWindow::Btn_Extract, &ExtractWindow::price);
  auto& card = EnhancementParts::addCard(node, "result", texts, "result");
  // The content goes into the node that addCard() returns, but the card around it is what gets
  // shown and hidden.
  resultWindow = card.parent();
  resultGrid = addPlain<GridLayout>(card, "things");
  resultGrid->setCell(Vector2::one * 80);
  EnhancementParts::addOk(card);
  node.add<OpenInfoBar>().coin = true;
}

void ExtractWindow::onWake() {
  if (split) split->node().setParent(&node(), false);  // covers the whole window
  GUIHelper::AddButtonHandler(Btn_Extract, *this, &ExtractWindow::OnExtractButton);
  // Building the list again is also the way to select nothing.
  GUIHelper::AddButtonHandler(Btn_Reset, *this, &ExtractWindow::buildList);
  GUIHelper::AddButtonHandler(Btn_AutoSelect, *this, [](ExtractWindow& self) {
    // Selects up to the limit in one go; the preview, the price and the buttons follow with the
    // update.
    self.selectGrid->SetDefaultSelect(self.MaxExtractCount);
    self.Invalidate();
  });
}

void ExtractWindow::Show(bool show) {
  if (show) {
    // Forgets a request from the last time the window was open, which would otherwise keep the
    // button from working.
    openRequest_ = nullptr;
    auto& types = Data::table<ExtractTable>()->GetCategories();
    auto kinds = types.convertAll([](auto type) { return make<TabData>(type); });
    // Starts with the tab used last. If its type isn't among the categories, indexOf() gives -1
    // and max() turns that into 0, the first tab. Without categories the index stays -1, as there
    // is nothing to select.
    tabs->init<TabData>(
        [self = Live(*this)](TabData& tab) {
          if (self) self->OnTabChanged(tab.type);
        },
        types.isEmpty() ? -1 : std::max(0, types.indexOf(selectedTab_)), kinds);
  }
  WidgetWindow::Show(show);
}

bool ExtractWindow::Close() {
  // Otherwise the card would still be active when the window is opened again.
  SceneHelper::setActive(resultWindow, false);
  return WidgetWindow::Close();
}

void ExtractWindow::OnTabChanged(ExtractType type) {
  // Has to be set first, since buildList() and RefreshItems() choose by it.
  selectedTab_ = type;
  selectGrid->setEmptyText(type == ExtractType::Item);
  clearParam();
  buildList();
}

// Also clears the selection.
void ExtractWindow::buildList() {
  // An open dialog would still refer to a stack of the list that is replaced here.
  if (split) split->Close();
  List<Ref<ItemSelectGrid::IListSupplier>> suppliers = empty;
  // Pets and vehicles have record types of their own. Items and costumes share one, so both end up
  // in the last branch and are told apart by RefreshItems().
  if (selectedTab_ == ExtractType::Pet)
    suppliers.add(make<ItemSelectGrid::ListSupplier<PetSchema>>(*this));
  else if (selectedTab_ == ExtractType::Vehicle)
    suppliers.add(make<ItemSelectGrid::ListSupplier<VehicleSchema>>(*this));
  else
    suppliers.add(make<ItemSelectGrid::ListSupplier<ItemSchema>>(*this));
  // Stacks of materials are offered next to the items, but not next to costumes. Their supplier
  // also gets the dialog, as a part of a stack can be chosen.
  if (selectedTab_ == ExtractType::Item) suppliers.add(make<ItemSelectGrid::ListSupplierMaterial>(*this, split));
  selectGrid->Init(suppliers);
  Invalidate();
}

// --- selectable items

void ExtractWindow::RefreshItems(List<Ref<ItemSchema>>& items) {
  auto& team = *Session::getTeamInfo();
  // Both sides of the comparison below must agree: the costume tab keeps costumes, and the item
  // tab keeps everything else.
  bool costumes = selectedTab_ == ExtractType::Costume;
  items = team.inventory->FindAllItems(
      [&](auto& item) { return ExtractRules::canExtract(team, item) && item.data()->isCostume() == costumes; }, false);
  BagList::sort(items, team.level(), false);
}

// Serves pets and vehicles alike, with the overload of canExtract() that fits the type.
template <class T>
static List<Ref<T>> extractable(const List<Ref<T>>& animals) {
  // Filters a copy, because the list passed in is the team's own.
  auto fit = animals;
  fit.removeIf([](auto& animal) { return !ExtractRules::canExtract(*Session::getTeamInfo(), *animal); });
  return fit;
}
void ExtractWindow::RefreshItems(List<Ref<PetSchema>>& pets) { pets = extractable(Session::getTeamInfo()->petList); }
void ExtractWindow::RefreshItems(List<Ref<VehicleSchema>>& vehicles) {
  vehicles = extractable(Session::getTeamInfo()->vehicleList);
}

void ExtractWindow::RefreshItems(List<Ref<MaterialSchema>>& stacks) {
  stacks =
      Session::getTeamInfo()->inventory->FindAllMaterials([](auto& stack) { return ExtractRules::canExtract(stack); });
}

// The limit doesn't apply to a material that is already selected, so that the player can add more of it.
ExtractWindow::Checkers ExtractWindow::checkRoomFor(uint64_t id) const {
  // An empty list raises no objection, while a checker made from false refuses. With a limit of 50
  // and 49 selected, anything may still be added; with 50 selected, just the ids that are already
  // among them pass.
  if (selectGrid->isSelected(id) || selectGrid->GetSelectedCount() < MaxExtractCount) return empty;
  return {make<ButtonChecker>(false)};
}
ExtractWindow::Checkers ExtractWindow::GetCheckers(const Ref<ItemSchema>& item) { return checkRoomFor(item->Id); }
ExtractWindow::Checkers ExtractWindow::GetCheckers(const Ref<PetSchema>& pet) { return checkRoomFor(pet->Id); }
ExtractWindow::Checkers ExtractWindow::GetCheckers(const Ref<VehicleSchema>& vehicle) {
  return checkRoomFor(vehicle->Id);
}
ExtractWindow::Checkers ExtractWindow::GetCheckers(const Ref<MaterialSchema>& stack) {
  return checkRoomFor(stack->ID());
}

// --- extracting

void ExtractWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Brings the grid up to date before its selection is read below.
  selectGrid->InvalidateNow();
  auto [things, stacks] = selectGrid->GetSelectedIdsAndMats();
  // The preview and the fee come from the same result, so they can't disagree about the selection.
  auto yield = ExtractRules::getYield(things, stacks);
  if (extractRewards)
    extractRewards->show<ItemIconWidget>(yield.materials, [](const Ref<CraftMaterial>& material, ItemIconWidget& icon) {
      icon.Set(material->type, material->count);
    });
  if (price) price->Set(RewardType::Gold, yield.gold);
  int selected = selectGrid->GetSelectedCount();
  // Choosing automatically makes sense below the limit, and clearing from one selected thing on.
  // Extracting needs a selection and enough gold for the fee.
  GUIHelper::SetInteractable(Btn_AutoSelect, selected < MaxExtractCount);
  GUIHelper::SetInteractable(Btn_Reset, selected > 0);
  GUIHelper::SetInteractable(
      Btn_Extract, {make<ButtonChecker>(selected > 0), make<ButtonChecker>(RewardType::Gold, yield.gold, nullptr)});
}

void ExtractWindow::OnExtractButton() {
  // A second press is ignored while a request is under way, and so is any press while extracting
  // is locked.
  if (openRequest_ || ContentsLockManager::isLocked(ContentLockType::Extract)) return;
  MessageWindow::ask("extractcheck", *this, [](ExtractWindow& self) {
    // The window may have been closed while the question was open; then nothing must be sent.
    if (self.isActive()) self.RequestExtract();
  });
}

void ExtractWindow::RequestExtract() {
  auto [things, stacks] = selectGrid->GetSelectedIdsAndMats();
  auto request = make<ExtractItem>();
  request->type = selectedTab_;
  request->ids = selectGrid->GetSelectedItemIds();
  request->materials = empty;
  // Things are sent by id, but stacks by their subId with the number chosen, which can be less
  // than the stack holds.
  for (auto& stack : stacks) request->materials.set(stack->subId, stack->num);
  // Remembered before sending, so that OnExtractButton() can tell that a reply is due.
  openRequest_ = request;
  auto onError = [](ExtractWindow&, const ReqError& error) {
    // Lack of space is the one error that gets a message of its own here.
    if (error.serverError && error.serverError->msg == "insufficient_inventory")
      Toast::ShowMsg(Toast::Key("extractitem.needinventoryspace"));
  };
  // The type is captured now, since the reply must be applied to the kind that was sent, even if
  // another tab is selected by then.
  NetMsgExtension::RequestWithLock(
      request, *this,
      [type = selectedTab_](ExtractWindow& self, ExtractItem::Result& reply) { self.applyResult(type, reply); },
      onError);
}

// Adds the new materials before removing the old ones, since both may be of the same type.
void ExtractWindow::applyResult(ExtractType type, const ExtractItem::Result& reply) {
  auto& team = *Session::getTeamInfo();
  RewardWidget::Counts won = empty;
  for (auto [material, count] : reply.addedMaterials) {
    team.inventory->addMaterial(ItemType(material), count);
    won.set(ItemType(material), count);
  }
  // Takes the ids from the reply and not from the selection. What an id refers to depends on the
  // type; items and costumes are both in the inventory.
  for (auto id : reply.removed) {
    if (type == ExtractType::Pet)
      team.removePet(id);
    else if (type == ExtractType::Vehicle)
      team.removeVehicle(id);
    else
      team.inventory->removeItem(id);
  }
  for (auto [material, count] : reply.removedMaterials) team.inventory->payMaterial(ItemType(material), count);
  Session::fireInventoryModified();
  // The team has its changes by now, which count whatever became of the window. A destroyed window
  // must not be touched, and a hidden one gets its list rebuilt but shows no card.
  if (isDestroyed()) return;
  // Drops the removed things from the list and from the selection.
  buildList();
  if (!isActive()) return;
  MainUI::showModal(resultWindow, node());
  if (resultGrid) RewardWidget::SetGrid(won, *resultGrid);
}

}  // namespace Kelvo
