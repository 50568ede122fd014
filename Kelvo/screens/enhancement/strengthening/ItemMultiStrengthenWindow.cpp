#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenResultWindow.h"
#include "Kelvo/screens/enhancement/strengthening/Strengthening.h"
#include "Kelvo/screens/items/filters/TabDataGrade.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "KelvoBattleLib/model/EnhancementRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemMultiStrengthenWindow)

void ItemMultiStrengthenWindow::plain(Node& node) {
  auto& window = *node.get<ItemMultiStrengthenWindow>();
  window.stoneGrid = EnhancementParts::addStones(node, "stones", "picking", "stone");
  EnhancementParts::addCaption(node, "picking", "level");
  window.strBtns = addPlain<TabMenuGroupWidget>(node, "levels");
  window.strBtns->node().get<GridLayout>()->setCell({54, look.line});
  window.itemSelectGrid = ItemSelectGrid::addList(node, "items", "picking", "bag");
  window.itemSelectGrid->listGrid->setEmptyText("picking", "stonefirst");
  window.reqStoneCount = addPlain<Label>(node, "Stones");
  window.reqStoneCount->side = TextSide::Right;
  window.price = addPlain<Label>(node, "price");
  window.Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  window.Btn_Clear = addPlain<Button>(node, "Btn_ChooseNone");
  window.Btn_Confirm = addPlain<Button>(node, "Btn_Strengthen");
  node.add<OpenInfoBar>().coin = true;
  skipPlainFields(node, {"selectedItems", "canvas_array"});
}

void ItemMultiStrengthenWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ItemMultiStrengthenWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Clear, *this, [](ItemMultiStrengthenWindow& self) {
    self.itemSelectGrid->ClearSelected();
    self.Invalidate();
  });
  GUIHelper::AddButtonHandler(Btn_AutoSelect, *this, [](ItemMultiStrengthenWindow& self) {
    self.itemSelectGrid->SetDefaultSelect(self.MaxSelectCount);
    self.Invalidate();
  });
}

void ItemMultiStrengthenWindow::Show(bool show) {
  if (show) {
    if (targetStrengthen_ == 0) targetStrengthen_ = TargetStrengthenMin;
    itemSelectGrid->Init({make<ItemSelectGrid::ListSupplier<ItemSchema>>(*this)});
    stoneGrid->Init(Strengthening::getStones(StrengthenType::None), *this);
    if (selectedStone_) stoneGrid->setSelectItem(selectedStone_->id);
    List<Ref<TabDataStrengthen>> levels = empty;
    for (int level = TargetStrengthenMin; level <= TargetStrengthenMax; ++level)
      levels.add(make<TabDataStrengthen>(level));
    strBtns->init<TabDataStrengthen>(
        [self = Live(*this)](TabDataStrengthen& tab) {
          if (!self) return;
          self->targetStrengthen_ = tab.strengthen;
          self->Invalidate();
        },
        targetStrengthen_ - TargetStrengthenMin, levels);
    MainUI::stackAbove(canvas_array);
  }
  WidgetWindow::Show(show);
}

// --- selectable items

ItemType ItemMultiStrengthenWindow::stone() const { return selectedStone_ ? selectedStone_->id : ItemType::None; }

bool ItemMultiStrengthenWindow::FilterItem(const ItemSchema& item) const {
  return selectedStone_ && EnhancementRules::isStrengthenedBy(item, *selectedStone_);
}

void ItemMultiStrengthenWindow::RefreshItems(List<Ref<ItemSchema>>& items) {
  auto& team = *Session::getTeamInfo();
  items = team.inventory->FindAllItems([&](auto& item) { return FilterItem(item); }, false);
  auto& table = *Data::table<ItemTable>();
  std::ranges::stable_sort(items, [&](auto& l, auto& r) { return table.CompareTo(team.level(), *l, *r, true) < 0; });
}

List<Ref<ButtonHandler::IChecker>> ItemMultiStrengthenWindow::GetCheckers(const Ref<ItemSchema>& schema) {
  return {make<ButtonChecker>(schema->strengthen.value < targetStrengthen_)};
}

bool ItemMultiStrengthenWindow::CheckToAdd(const Ref<ItemSchema>& elem) {
  return elem->strengthen.value < targetStrengthen_ && itemSelectGrid->GetSelectedCount() < MaxSelectCount;
}

List<Ref<ItemSchema>> ItemMultiStrengthenWindow::selected() const {
  return itemSelectGrid->GetSelectedIdsAndMats().first.convertAll(
      [](auto& record) { return record.template as<ItemSchema>(); });
}

// The grid deselects a stone when none is left. The window keeps it, so that the player sees what is missing.
void ItemMultiStrengthenWindow::onChanged() {
  auto chosen = stoneGrid->GetSelected();
  bool isTakenBack = chosen == ItemType::None && !Session::getTeamInfo()->inventory->hasMaterial(stone(), 1);
  if (!isTakenBack) selectedStone_ = Data::GetItemData(chosen);
  Invalidate();
}

// Deselects items that have reached the level, because it was lowered or they were just strengthened.
void ItemMultiStrengthenWindow::deselectUnsuitable() {
  for (auto& item : selected())
    if (item->strengthen.value >= targetStrengthen_) itemSelectGrid->RemoveSelected(item->Id);
}

// --- content

void ItemMultiStrengthenWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  deselectUnsuitable();
  itemSelectGrid->InvalidateNow();
  stoneGrid->InvalidateNow();
  auto items = selected();
  auto total = Strengthening::getTotal(items, targetStrengthen_);
  if (selectedItems)
    selectedItems->show<ItemIconWidget>(
        *this, items, [](ItemMultiStrengthenWindow& self, const Ref<ItemSchema>& item, ItemIconWidget& icon) {
          icon.Set(item);
          icon.callback = whileAlive(self, [](ItemMultiStrengthenWindow& self, ItemIconWidget& icon) {
            self.itemSelectGrid->RemoveSelected(icon.ID());
            self.Invalidate();
          });
        });
  GUIHelper::setRate(reqStoneCount, Session::getTeamInfo()->inventory->countMaterial(stone()), total.steps);
  GUIHelper::setLong(price, total.gold);
  auto shop = stoneGrid->hasAny() ? ButtonChecker::OnGoToShop() : GoToShop::Package;
  GUIHelper::SetInteractable(
      Btn_Confirm, {make<ButtonChecker>(stone() != ItemType::None, Toast::Key("itemoption.needstone"), shop),
                    make<ButtonChecker>(total.steps > 0, Toast::Key("choosethings")),
                    make<ButtonChecker>(stone(), total.steps, Toast::Key("InsufficientMaterial"),
                                        [stone = stone()] { return GoToShop::Material(stone); }),
                    make<ButtonChecker>(RewardType::Gold, total.gold, Toast::Key("InsufficientGold"), GoToShop::Gold)});
}

void ItemMultiStrengthenWindow::OnConfirm() {
  if (ContentsLockManager::isLocked(ContentLockType::ItemMultiStrengthen)) return;
  ItemMultiStrengthenResultWindow::ShowWnd(selected(), selectedStone_, targetStrengthen_);
}

}  // namespace Kelvo
