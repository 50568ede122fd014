/*
 * Lets the player choose between buying and selling, and shows the merchant's goods with tabs for
 * recipe categories. ShowSub switches between the menu, the list and a separate window for
 * selling, and each switch invalidates the shop. DoInvalidate then collects the goods, lets
 * showTabs settle selectedCategory_, filters by it and fills the grid. A click on a cell leads
 * through showDetail to a detail window, whose OnBuy sends the purchase.
 */
#include "Kelvo/screens/shops/NpcShopWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/selling/ItemSellWindow.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NpcShopDetailWindow, NpcShopMenuWindow, NpcShopWindow)

using SceneHelper::setActive;

// --- NpcShopDetailWindow

void NpcShopDetailWindow::plain(Node& node) {
  // Has to come first, because countSlider, used below, is made by the base class.
  ShopDetailWindow::plain(node);
  itemAbilityWidgetElem = addPlain<ItemAbilityWidgetElem>(node, "ability");
  itemAbilityWidgetElem->node().setActive(false);
  countNumpad = countSlider->node();
}

bool NpcShopDetailWindow::IsNumPadNeeded(const StoreData& data) {
  // A limit of 0 or 5 shows the control for the count; a limit of 1 hides it, as there is nothing
  // to choose.
  return data.maxAmountPerBuy == 0 || data.maxAmountPerBuy > 1;
}

void NpcShopDetailWindow::OnBuy() {
  auto& entry = *this->entry();
  if (amount() <= 0 || StoreHelper::refuseLocked(entry.id)) return;
  if (ContentsLockManager::isLocked(ContentLockType::NpcStore)) return;
  auto request = make<BuyItem>();
  request->storeId = entry.id;
  request->amount = toInt(amount());
  StoreHelper::buy(request, [self = Live(*this)](const BuyItem::Result& reply) {
    // The window may be gone when the reply arrives, hence the Live pointer.
    if (!self || reply.result != BuyItem::ResultType::Ok) return;
    // After buying a recipe the window closes. For other goods it stays open with the count back
    // at 1, ready for another purchase.
    if (reply.reward && !reply.reward->craftRecipes.isEmpty()) return void(self->Close());
    if (self->countSlider) self->countSlider->setValue(1);
    self->Invalidate();
  });
}

void NpcShopDetailWindow::SetItemOption(const StoreData& data, const RaceType& race) {
  setActive(countNumpad, IsNumPadNeeded(data));
  // The lines are kept from item to item. All are hidden first, so that an item with fewer lines,
  // or with no skill at all, shows none of the previous one's.
  for (auto& line : abilities_) setActive(line, false);
  auto item = Data::GetItemData(data.itemType);
  auto skill = item && item->itemSkill > 0 ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  if (!skill || skill->buffs.isAbsent() || !itemAbilityWidgetElem) return;
  int used = 0;
  auto addLine = [&](const ItemAbility& ability) {
    // Copies the sample only when the existing lines run out: after an item with three lines, one
    // with two reuses the first two and leaves the third hidden.
    if (!abilities_.has(used)) {
      auto& sample = itemAbilityWidgetElem->node();
      sample.setActive(false);
      auto& made = copy(sample, sample.parent().get());
      // Puts the copies behind the sample in order. With the sample at index 4, they go to 5, 6
      // and 7.
      made.setIndex(sample.index() + 1 + used);
      abilities_.add(made.get<ItemAbilityWidgetElem>());
    }
    auto& line = *abilities_[used++];
    line.node().setActive(true);
    line.Set(ability, false, race);
  };
  for (auto& buff : skill->buffs)
    if (buff->amount && buff->amount->val > 0)
      addLine({buff->abilityType, buff->amount->type, buff->amount->val, buff->amount->val, buff->amount->val});
  // The duration has a line of its own after the buffs, even if none of them had a positive
  // amount.
  addLine({.duration = skill->duration});
}

// --- NpcShopMenuWindow

void NpcShopMenuWindow::plain(Node& node) {
  Btn_Buy = addPlain<Button>(node, "Btn_Buy");
  Btn_Sell = addPlain<Button>(node, "Btn_Sell");
}

void NpcShopMenuWindow::onWake() {
  auto shows = [](NpcShopWindow::SubState state) {
    return [state](NpcShopMenuWindow& self) {
      // The shop is looked up at the click, so the handler does nothing if the menu has no such
      // parent.
      if (auto shop = self.getParent<NpcShopWindow>()) shop->ShowSub(state);
    };
  };
  GUIHelper::AddButtonHandler(Btn_Buy, *this, shows(NpcShopWindow::SubState::Buy));
  GUIHelper::AddButtonHandler(Btn_Sell, *this, shows(NpcShopWindow::SubState::Sell));
}

// --- NpcShopWindow

void NpcShopWindow::plain(Node& node) {
  GuideInfoBtn::addPlain(node, "info_28");
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = true;
  tabGrid = addPlain<TabMenuGroupWidget>(node, "recipes");
  grid = addPlainGrid(node, "goods", {400, 100});
  grid->setEmptyText("store", "soldout");
  dialog = addPlainGreeting(node);
  detailWnd = addPlain<NpcShopDetailWindow>(node, "detail");
  Btn_CloseBuy = addPlain<Button>(node, "Btn_Back");
  menu = addPlain<NpcShopMenuWindow>(node, "Your wish Window");
  // buyWindow and craftDetailWnd stay unset in this layout, so the code below has to cope with
  // null for both.
  skipPlainFields(node, {"btnClose", "buyWindow", "craftDetailWnd"});
}

void NpcShopWindow::onWake() {
  ShopWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_CloseBuy, *this, [](NpcShopWindow& self) { self.ShowSub(SubState::Menu); });
  if (menu) menu->node().setParent(&node(), false);  // covers the whole window
}

void NpcShopWindow::onOpened() {
  setActive(craftDetailWnd, false);
  craftCategories_ = empty;  // names the tabs again, since the language may have changed
  ShowSub(SubState::Menu);
  greet();
  if (auto tutorials = TutorialMgr::Instance) tutorials->ShowTutorial(node(), TutorialInfoType::Info_28);
}

// To sell items, an ItemSellWindow covers this window until it is closed.
void NpcShopWindow::ShowSub(SubState state) {
  if (menu) menu->Show(state == SubState::Menu);
  setActive(buyWindow, state == SubState::Buy);
  // Only selling needs the seller here, whose ID tells the other window where the items go.
  if (state == SubState::Sell && Seller())
    if (auto sale = WindowManager::open<ItemSellWindow>(false, Seller()->npcPoint()->id))
      sale->onClosed = [self = Live(*this)] {
        // Returns to the menu after selling, unless the shop itself has been closed or destroyed.
        if (self && self->isActive()) self->ShowSub(SubState::Menu);
      };
  Invalidate();
}

bool NpcShopWindow::Close() {
  if (auto sale = WindowManager::get<ItemSellWindow>(false); sale && sale->isActive()) {
    // Removed before closing, or else the callback would bring up the menu of a shop that is about
    // to close.
    sale->onClosed = {};
    sale->Close();
  }
  return ShopWindow::Close();
}

void NpcShopWindow::DoInvalidate() {
  ShopWindow::DoInvalidate();
  // Nothing is refreshed while the buying part is hidden; ShowSub invalidates again when it
  // appears. Without a buyWindow, the list is refreshed in every state.
  if (!Seller() || (buyWindow && !buyWindow->active())) return;
  auto goods = this->goods();
  // Needs the unfiltered goods: after FilterList only one category would remain, and the other
  // tabs would vanish. It also has to run first, because it may change selectedCategory_.
  showTabs(goods);
  if (auto team = Session::getTeamInfo(); team && team->craft)
    goods = FilterList(goods, selectedCategory_, *team->craft);
  if (grid)
    grid->show<StoreListItem>(*this, goods, [](NpcShopWindow& self, auto& entry, StoreListItem& cell) {
      cell.Set(entry, entry == self.selected());
      cell.callback = whileAlive(self, &NpcShopWindow::showDetail);
    });
  for (Live<ShopDetailWindow> detail : {detailWnd, Live<ShopDetailWindow>(craftDetailWnd)})
    if (detail && detail->isActive()) detail->Invalidate();
}

void NpcShopWindow::showDetail(Ptr<const StoreData> entry) {
  bool isRecipe = entry->category == StoreCategory::CraftRecipe && craftDetailWnd;
  Live<ShopDetailWindow> detail = isRecipe ? Live<ShopDetailWindow>(craftDetailWnd) : detailWnd;
  if (!detail) return;
  detail->Set(*this, entry);
  // Only this type of detail window has ability lines and the count control; a plain
  // ShopDetailWindow goes without them.
  if (auto* more = dynamic_cast<NpcShopDetailWindow*>(detail.get())) more->SetItemOption(*entry, Session::raceType());
  detail->Show(true);
  select(entry);
}

// --- recipes

static Ptr<const CraftData> recipeOf(const StoreData& entry) {
  // For a recipe, itemType is the key of a row in CraftTable. The result is null for other goods
  // and for a recipe without such a row.
  return entry.category == StoreCategory::CraftRecipe ? Data::row<CraftTable>(entry.itemType) : nullptr;
}

List<Text> NpcShopWindow::craftCategoriesOf(const Goods& goods) {
  List<Text> categories = empty;
  // Each category appears once, in the order of its first recipe, which is also the order of the
  // tabs.
  for (auto& entry : goods)
    if (auto recipe = recipeOf(*entry); recipe && !categories.contains(recipe->category))
      categories.add(recipe->category);
  return categories;
}

NpcShopWindow::Goods NpcShopWindow::FilterList(const Goods& goods, const Text& category, const CraftInfo& known) {
  // Without a category nothing is filtered or reordered.
  if (category.isAbsent()) return goods;
  Goods offered = empty, learned = empty;
  // Suppose the goods are a learned recipe A, a sword, a new recipe B and a basic recipe C, all
  // recipes being of this category. The result is sword, B, A: A waits in `learned`, and C is
  // dropped. Recipes of other categories or without a row are dropped too.
  for (auto& entry : goods) {
    int type = int(entry->itemType);
    if (entry->category != StoreCategory::CraftRecipe) {
      offered.add(entry);
    } else if (auto recipe = recipeOf(*entry); recipe && recipe->category == category) {
      if (!known.IsAvailable(type))
        offered.add(entry);
      else if (!CraftInfo::IsBasisLearned(type))
        learned.add(entry);
    }
  }
  offered.addAll(learned);
  return offered;
}

namespace {
struct RecipeTab : TabMenuGroupWidget::ITabData {
  explicit RecipeTab(Text c) : category(std::move(c)) {}
  Text getText() const override { return LocalStringMgr::getString("craftcategories", category); }
  const Text category;
};
}  // namespace

void NpcShopWindow::showTabs(const Goods& goods) {
  auto categories = craftCategoriesOf(goods);
  // Keeps the player's choice as long as the category is still offered, and otherwise falls back
  // to the first one.
  if (!categories.contains(selectedCategory_)) selectedCategory_ = categories.isEmpty() ? Text() : categories[0];
  setActive(tabGrid, !categories.isEmpty());
  // Building the tabs again is needed only when the categories differ. onOpened empties
  // craftCategories_ to force it.
  if (!tabGrid || categories == craftCategories_) return;
  craftCategories_ = categories;
  List<Ref<RecipeTab>> tabs = empty;
  for (auto& category : categories) tabs.add(make<RecipeTab>(category));
  auto choose = [self = Live(*this)](RecipeTab& tab) {
    if (!self) return;
    self->selectedCategory_ = tab.category;
    // Refreshes the goods for the chosen tab. The categories are unchanged then, so showTabs
    // returns early and the tabs aren't rebuilt during their own callback.
    self->Invalidate();
  };
  tabGrid->init<RecipeTab>(choose, categories.indexOf(selectedCategory_), tabs);
}

}  // namespace Kelvo
