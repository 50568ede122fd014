/*
 * Lets the player select materials for a recipe and combine them for a chance of a reward.
 * Choosing a recipe tab empties the selection. Later changes go into the shared selection and call
 * Invalidate, and DoInvalidate then derives attempts, chance, price and button conditions from the
 * selection and the bag. Confirming starts a routine that plays an effect and sends the request
 * after it, and isRequesting_ keeps a second one from starting meanwhile. The reply is applied to
 * the bag even if the window has closed by then, but a result is shown only while it is open.
 */
#include "Kelvo/screens/enhancement/ItemCombineWindow.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemCombineWindow)

using SceneHelper::setActive;

namespace {

// Holds a reference to the recipe's table row, so the row must outlive the tab.
struct TabData : TabMenuGroupWidget::ITabData {
  explicit TabData(const ItemCombineData& data) : data(data) {}
  const ItemCombineData& data;
  Text getText() const override { return LocalStringMgr::getString("combinetabs", data.id); }
};

// Looks up the inventory at each call instead of keeping a reference. The session must have a
// team, since the pointer isn't checked.
Inventory& bag() { return *Session::getTeamInfo()->inventory; }
ItemType boostType() { return Data::table<GameParameters>()->CombineBoostItem; }

}  // namespace

// Adds a caption above the value next to an icon.
static void caption(Label& value, const char* says) {
  using namespace PlainParts;
  // The value gets the lower 60% of the parent and the caption the 40% above it: a parent 80 high
  // is split into 48 and 32. The label must already have a parent.
  constexpr float share = 0.6f;  // height of the value, as a fraction
  auto& above = stretch(addText(*value.node().parent(), "caption", look.small, TextSide::Left), {0, share}, {1, 1});
  above.colour = look.faint;
  above.setText(says);
  stretch(value, {0, 0}, {1, share});
}

void ItemCombineWindow::plain(Node& node) {
  using namespace EnhancementParts;
  CloseWindowBtn::addPlain(node);  // the shared close button would cover the dialog that splits a stack
  itemSelect = addPicker(node, "bag", "picking", "bag");
  itemSelect->grid->setEmptyText("picking", "nothingofthis");
  itemSelect->splitWidget = addPlain<ItemSplitWidget>(node, "split");
  itemSelect->splitWidget->node().setActive(false);
  selectedMaterialGrid = addList(node, "chosen", "picking", "chosen", Vector2::one * 80);
  selectedMaterialGrid->setEmptyText("picking", "tap");
  tabs = addPlain<TabMenuGroupWidget>(node, "recipes");
  addIconWithText(node, "made", targetIcon, probability);
  caption(*probability, "Chance");
  addIconWithText(node, "boost", boostItem, boostItemNum);
  caption(*boostItemNum, "Lucky candles");
  combineCount = addPlain<Label>(node, "Tries");
  combineCount->side = TextSide::Right;
  Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  PlainParts::addBuyButton(node, "Btn_Combine", *this, &ItemCombineWindow::btnConfirm, &ItemCombineWindow::priceWidget);

  auto& failed = addCard(node, "failed", "ItemCombineWindow", "failed");
  // The root kept for each card is its parent, so showing or hiding it includes what surrounds the
  // card.
  failedRoot = failed.parent();
  Btn_CloseFailed = addPlain<Button>(failed, "Btn_Ok");
  auto& won = addCard(node, "won", "ItemCombineWindow", "result");
  resultRoot = won.parent();
  addIconWithText(won, "thing", result, resultName);
  Btn_CloseResult = addPlain<Button>(won, "Btn_Ok");
  auto& wonMany = addCard(node, "wonMany", "ItemCombineWindow", "result");
  multiResultObj = wonMany.parent();
  multiResultGrid = addPlain<GridLayout>(wonMany, "things");
  multiResultGrid->setCell(Vector2::one * 80);
  addOk(wonMany);
  itemCombineTouchBlock = addBlock(node, "combining", "ItemCombineWindow", "combining")->get<Image>();
  node.add<OpenInfoBar>().coin = true;
  // Neither effect is created here, so code that uses them, such as Show and endEffect, has to
  // cope with a missing one.
  skipPlainFields(node, {"successEff", "itemCombineEff"});
}

void ItemCombineWindow::onWake() {
  if (itemSelect->splitWidget) itemSelect->splitWidget->node().setParent(&node(), false);  // covers the whole window
  GUIHelper::AddButtonHandler(btnConfirm, *this, &ItemCombineWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_AutoSelect, *this, &ItemCombineWindow::OnAutoSelect);
  for (auto& button : {Btn_CloseFailed, Btn_CloseResult})
    GUIHelper::AddButtonHandler(button, *this, &ItemCombineWindow::OnCloseBtn);
  GUIHelper::AddButtonHandler(successEff, *this, &ItemCombineWindow::onClickBlock);
  // The grid may ask after the window is gone, hence the live reference that is tested first.
  selectedMaterialGrid->SetEmptyChecker([self = Live(*this)] { return self && self->materials.list().isEmpty(); });
  selectedMaterialGrid->show<ItemIconWidget>(
      *this,
      [](ItemCombineWindow& self) {
        // One cell more than there are selected types, up to the limit: three types give four
        // cells, and ten types give ten.
        return std::min(self.materials.list().size() + 1, self.materials.MaxMaterialType);
      },
      &ItemCombineWindow::fillSelected);
}

void ItemCombineWindow::Show(bool show) {
  if (show) {
    // Clears what an earlier use may have left behind, before the base class shows the window.
    // Otherwise an old result card could appear again.
    isRequesting_ = false;
    for (auto& each : {successEff, failedRoot, resultRoot, multiResultObj}) setActive(each, false);
    endEffect();
    List<Ref<TabData>> recipes = empty;
    for (auto [id, row] : Data::table<ItemCombineTable>()->GetAll()) recipes.add(make<TabData>(*row));
    // Index 0 opens the first recipe, and -1 none if the table is empty. DoInvalidate does nothing
    // further as long as no recipe has been selected.
    tabs->init<TabData>(
        [self = Live(*this)](TabData& tab) {
          if (self) self->OnTabSelected(tab.data);
        },
        recipes.isEmpty() ? -1 : 0, recipes);
  }
  WidgetWindow::Show(show);
}

// --- selecting materials

void ItemCombineWindow::OnTabSelected(const ItemCombineData& recipe) {
  // Points into the recipe table, which owns the row.
  selected_ = &recipe;
  offerMaterials();
}

void ItemCombineWindow::offerMaterials() {
  materials.clear();
  itemSelect->SetHandler(nullptr, nullptr, *this);
  Invalidate();
}

// Returns how many pieces of a stack can still be offered: with 3 of 5 selected, 2 are left. The
// result is 0 for a stack that doesn't fit the recipe, and also if the bag now holds fewer than
// are selected.
int ItemCombineWindow::filter(const Ref<MaterialSchema>& stack) {
  auto row = stack->data();
  bool fits = selected_ && row && row->kindType == selected_->itemKind && row->level == selected_->itemLevel;
  return fits ? std::max(0, stack->num - materials.count(stack->type())) : 0;
}

// A type too many is refused altogether. Too many pieces are cut to the limit instead, so the
// message appears but the selection may still have changed and needs the refresh.
void ItemCombineWindow::onSelected(const Ref<MaterialSchema>& stack) {
  if (!materials.takes(stack->type()))
    return Toast::ShowMsg(Toast::KeyWithParam("combine.maxitemtype", {materials.MaxMaterialType}));
  if (!materials.add(stack->type(), stack->num))
    Toast::ShowMsg(Toast::KeyWithParam("combine.maxtrycount", {materials.MaxMatCount()}));
  Invalidate();
}

// Unlike onSelected, this shows no message when a limit cuts the selection short.
void ItemCombineWindow::OnAutoSelect() {
  materials.fill(itemSelect->getFullResMaterials());
  Invalidate();
}

// Switching the boost off is possible at any time, while switching it on needs one boost item per
// attempt. If the selection grows afterwards, the boost stays on and the condition of btnConfirm
// refuses instead.
void ItemCombineWindow::OnBoostClicked() {
  if (useBoost_)
    useBoost_ = false;
  else if (bag().hasMaterial(boostType(), materials.tries()))
    useBoost_ = true;
  else
    GoToShop::Offer("gotoshop_combineboost", GoToShop::FindMenuCategory(boostType(), StoreMenuCategory::Consumption));
  Invalidate();
}

// --- content

// The selected materials are followed by an empty cell, as long as another type can be added.
void ItemCombineWindow::fillSelected(int idx, ItemIconWidget& icon) {
  auto chosen = materials.list().get(idx);
  if (!chosen) return icon.Clear();
  icon.Set(chosen->type(), chosen->num);
  icon.SetAddIcon(ItemIconWidget::AddIcon::Minus);
  // Captures the type instead of the index, because removing an entry moves those behind it.
  icon.callback = [self = Live(*this), type = chosen->type()](ItemIconWidget&) {
    if (!self) return;
    self->materials.remove(type);
    self->Invalidate();
  };
}

// The hero may have drunk some of the selected potions in the meantime.
void ItemCombineWindow::removeUsedUp() {
  materials.limitToOwned([](ItemType type) { return bag().countMaterial(type); });
}

void ItemCombineWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (!selected_) return;
  // Must come before the picker is refreshed and the attempts are counted, since both depend on
  // the selection: filter subtracts it from the stacks.
  removeUsedUp();
  auto boost = boostType();
  // One boost item is enough to keep the boost selected, even if the attempts need more.
  if (useBoost_ && !bag().hasMaterial(boost, 1)) useBoost_ = false;
  itemSelect->InvalidateNow();
  int tries = materials.tries();
  int64_t boosts = bag().countMaterial(boost);
  if (boostItem) {
    boostItem->Set(boost, false);
    boostItem->SetSelected(useBoost_);
    GUIHelper::setGrayScale(boostItem->icon, !useBoost_);
    boostItem->callback = whileAlive(*this, &ItemCombineWindow::OnBoostClicked);
  }
  GUIHelper::setRate(boostItemNum, boosts, tries);
  // Without a manager there is no bonus, and the recipe's own chance is shown.
  auto hotTime = GlobalDropManager::Instance;
  GUIHelper::setPercent(
      probability, selected_->CalcSuccessProb(useBoost_, hotTime ? hotTime->hotTimeItemCombineRate() : 0), 0, true);
  if (targetIcon) targetIcon->SetCustom(ItemType(), selected_->icon);
  GUIHelper::setInt(combineCount, tries);

  auto type = selected_->priceType;
  // Shows the price of one attempt while nothing is selected: at 10 per attempt, both 0 and 1
  // attempts show 10, and 2 show 20. Converting before the multiplication keeps large products
  // from overflowing an int.
  int64_t price = int64_t(selected_->price) * std::max(tries, 1);
  if (priceWidget) priceWidget->Set(type, price);
  GUIHelper::SetInteractable(
      btnConfirm, {make<ButtonChecker>(tries > 0, Toast::Key("combine.insufficient_materials")),
                   make<ButtonChecker>(!useBoost_ || boosts >= tries, Toast::Key("combine.insufficient_boost"),
                                       [boost] { return GoToShop::Material(boost); }),
                   make<ButtonChecker>(type, price, Toast::Key(format("Insufficient{0}", type)),
                                       [type] { return GoToShop::Offer(type); })});
  selectedMaterialGrid->Refresh(true);
  // Scrolls to the last selected type, so that a new one is in view. The lower bound covers an
  // empty selection, which would give -1.
  selectedMaterialGrid->setPos(std::max(0, materials.list().size() - 1));
}

// --- combining

void ItemCombineWindow::OnConfirm() {
  if (isRequesting_ || ContentsLockManager::isLocked(ContentLockType::ItemCombine)) return;
  start(CoOnConfirm());
}

// Called when the window closes, and when a cut-scene hides all windows. Both stop the running routine.
void ItemCombineWindow::onDisable() {
  // The stopped routine can't reset this any more. If it stayed set, OnConfirm would ignore
  // further taps when the window is only hidden for a while and not shown anew.
  isRequesting_ = false;
  endEffect();
}

void ItemCombineWindow::endEffect() {
  setActive(itemCombineEff, false);
  setActive(itemCombineTouchBlock, false);
}

// Closing the window stops this routine, and then nothing has been sent.
Routine ItemCombineWindow::CoOnConfirm() {
  // Set before the first wait, so that a second tap during the effect starts no second routine.
  isRequesting_ = true;
  setActive(itemCombineTouchBlock, true);
  EnhancementParts::play(itemCombineEff);
  // Lets the frame of the confirming tap pass, so that this tap can't end the effect at once.
  co_await nextFrame();
  for (float elapsed = 0; elapsed < combineEffDuration && !input().pointer().wentDown; elapsed += frameTime.delta)
    co_await nextFrame();
  endEffect();
  // The bag may have changed during the effect, so the selection is cut to what is still there
  // before the attempts are counted. If nothing is left for an attempt, no request is made.
  removeUsedUp();
  int tries = materials.tries();
  if (tries == 0) {
    isRequesting_ = false;
    Invalidate();
    co_return;
  }
  auto request = make<CombineItem>();
  request->combineId = selected_->id;
  request->materials = materials.list();
  request->useBoost = useBoost_;
  // The number of attempts is captured, since the selection may differ when the reply arrives.
  // After an error the selection is kept, so the player can try again.
  NetMsgExtension::RequestWithLock(
      request, *this,
      [request, tries](ItemCombineWindow& self, CombineItem::Result& reply) { self.onReply(*request, tries, reply); },
      [](ItemCombineWindow& self, const ReqError&) {
        self.isRequesting_ = false;
        self.Invalidate();
      });
}

// Applies the reward first, since paying throws an error if the bag lacks a material.
void ItemCombineWindow::onReply(const CombineItem& request, int tries, CombineItem::Result& reply) {
  isRequesting_ = false;
  auto reward = reply.reward;
  if (reward) {
    BattlePowerUpHelper power(false);
    reward = Session::applyReward(reward, {.showGetItem = false});
  }
  // The boost items aren't part of the removed materials in the reply, so they are paid here, one
  // per attempt, as the request stated and not as the window is set now.
  if (request.useBoost) bag().payMaterial(boostType(), tries);
  for (auto& paid : reply.removed) bag().payMaterial(paid->type(), paid->num);
  // From here on only the display is concerned. The bag had to be updated first, whether or not
  // the window is still open.
  if (isDestroyed() || !isActive()) return;
  if (materials.list() == request.materials) offerMaterials();  // otherwise the player has already made a new selection
  shortResult(reward, tries > 1);
}

// No reward means that the combination failed. The single card shows just the first material, so
// several attempts, or a reward without materials, go to the grid: one attempt that wins 3 leaves
// uses the card, two attempts use the grid.
void ItemCombineWindow::shortResult(const Ref<RewardInfo>& reward, bool multiple) {
  if (!reward) {
    MainUI::showModal(failedRoot, node());
    return;
  }
  auto won = reward->materials.get(0);
  if (multiple || !won) {
    MainUI::showModal(multiResultObj, node());
    if (multiResultGrid) RewardWidget::Set(reward, *multiResultGrid, RewardWidget::RewardPointType::WithBg);
  } else {
    MainUI::showModal(resultRoot, node());
    if (resultName) resultName->setText(ItemDescTool::BuildName(won->type()));
    if (result) result->Set(won);
  }
}

// Leaves multiResultObj alone, since onWake connects this method to the buttons of the other two
// cards.
void ItemCombineWindow::OnCloseBtn() {
  for (auto& card : {failedRoot, resultRoot}) setActive(card, false);
  materials.clear();
  Invalidate();
}

// With closeWithWindow set, the tap that hides the effect closes the window as well.
void ItemCombineWindow::onClickBlock() {
  setActive(successEff, false);
  if (closeWithWindow) Close();
}

}  // namespace Kelvo
