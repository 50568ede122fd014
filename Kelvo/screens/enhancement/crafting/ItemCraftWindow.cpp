/*
 * Lets the player choose a trade, a category and a recipe, and shows what the chosen recipe costs,
 * yields and requires. begin() prepares the tabs, whose callbacks lead from trade to category to
 * the filtered recipe list. Nearly all changes end in select() or Invalidate(), and DoInvalidate()
 * redraws everything from selected_, which may be null. onCountChanged() then sets the price and
 * decides whether the button may craft. A stack of recipes, craftMaterialStackList_, remembers the
 * way back from a material's recipe, and two flags protect it while the back button changes tabs.
 */
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/enhancement/crafting/CraftCells.h"
#include "Kelvo/screens/enhancement/crafting/CraftNotifiers.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftResultWindow.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Recipes and their requirements. The crafting itself is in ItemCraftMaking.cpp.
namespace Kelvo {

RECORDS(ItemCraftWindow)

using SceneHelper::setActive;

// --- tabs

struct ItemCraftWindow::TabData : TabMenuGroupWidget::ITabData {
  explicit TabData(JobType job) : job(job) {}
  const JobType job;
  Text getText() const override { return MonsterDescTool::BuildJobName(job); }
  void initNotifier(TabMenu&, Live<NotifierWidget> badge) override {
    if (auto* own = dynamic_cast<CraftTabNotifierWidget*>(badge.get())) own->Set(job);
  }
};

// The category is a key, not the text shown. For the Event trade its title comes from
// SpecialInfoManager and is empty without one; for other trades it is built from the key itself.
struct ItemCraftWindow::SubTabData : TabMenuGroupWidget::ITabData {
  SubTabData(JobType job, Text category) : jobType(job), category(std::move(category)) {}
  const JobType jobType;
  const Text category;
  Text getText() const override {
    if (jobType != JobType::Event) return MonsterDescTool::BuildItemCraftCategory(category);
    auto events = SpecialInfoManager::Instance;
    return events ? translated(events->getSpecialCraftTitle(category)) : "";
  }
};

ItemCraftWindow::ItemCraftWindow() {
  using enum JobType;
  // This is also the order of the tabs. begin() removes trades without categories, and
  // refreshSpecialCraft() appends Event when it is open.
  trades_ = {Blacksmithing, Leatherworking, Tailoring, Jewelcrafting, Alchemy, Assistant, Costume};
}

void ItemCraftWindow::onWake() {
  Layer::add(objFilter, *this, &ItemCraftWindow::closeFilter);
  GUIHelper::AddButtonHandler(objExitFilter, *this, &ItemCraftWindow::closeFilter);
  GUIHelper::AddButtonHandler(Btn_MyClassItemType, *this, &ItemCraftWindow::selectMyClass);
  GUIHelper::AddButtonHandler(Btn_Filter, *this, [](ItemCraftWindow& self) { setActive(self.objFilter, true); });
  GUIHelper::AddButtonHandler(Btn_Craft, *this, &ItemCraftWindow::OnCraftButton);
  if (btnPrevCraftMaterial)
    GUIHelper::AddButtonHandler(btnPrevCraftMaterial, *this, &ItemCraftWindow::OnClickPrevCraftMaterial);
  if (tabSort)
    tabSort->callback.add(*this, [](ItemCraftWindow& self, TabMenu& tab) {
      // The tab has no group to switch it, so it flips itself, and the list is then built in the
      // new order.
      tab.setSelected(!tab.selected());
      self.buildFilteredCraftDatas();
    });
  if (countSlider) countSlider->onValueChanged.add(*this, &ItemCraftWindow::onCountChanged);
  // Both cheats share this wiring and differ in the part clicked, the TestClick that decides
  // whether a click counts, and forceCall. A part that the window lacks is skipped.
  auto cheat = [&](Live<Component> part, TestClick ItemCraftWindow::* clicks, bool forceCall) {
    if (part)
      GUIHelper::AddButtonHandler(Live<Node>(part->node()), *this, [=](ItemCraftWindow& self) {
        if ((self.*clicks).click()) self.CheatCraftItem(forceCall);
      });
  };
  cheat(priceWidget, &ItemCraftWindow::normalCheat_, false);
  cheat(tmp_resultName, &ItemCraftWindow::callCheat_, true);
}

// The state is prepared before the base class shows the window, so it doesn't appear with the
// contents of the last visit.
void ItemCraftWindow::Show(bool show) {
  if (show) begin();
  WidgetWindow::Show(show);
}

void ItemCraftWindow::begin() {
  for (auto& part : {objFilter, objScreenLock, makingEffect}) setActive(part, false);
  setActive(resultWindow, false);
  // A request left over from an earlier visit would otherwise keep the craft button without
  // effect.
  openRequest_ = nullptr;
  // An empty filter marks the first showing. The grids are filled only then, because their cells
  // read the window's state anew at each refresh.
  if (classes_.size() == 0) {
    classes_.InitFilter();
    fillGrids();
  }
  // Has to come before the tab index is looked up below, since it can add or remove the Event
  // trade.
  refreshSpecialCraft();
  auto wanted = getParam<Param>();
  // A recipe passed to the window wins over the one selected last time.
  if (!wanted) wanted = selected_;
  trades_.removeIf([](JobType job) { return Data::table<CraftTable>()->GetCategories(job).isEmpty(); });
  // A recipe that isn't open doesn't decide the tab; the window then starts on the first trade.
  int first = wanted && Crafting::isOpen(*wanted) ? trades_.indexOf(wanted->job) : 0;
  tabs->init<TabData>(
      [self = Live(*this), wanted](TabData& tab) {
        if (self) self->OnTabChanged(tab.job, wanted);
      },
      first, trades_.convertAll([](JobType job) { return make<TabData>(job); }));
  if (wanted) select(wanted);  // even if the filter hides it
  GUIHelper::setValue(effSlider, 0);
  if (craftGrid) craftGrid->setPos(0);
  if (auto tutorials = TutorialMgr::Instance) tutorials->ShowTutorial(node(), TutorialInfoType::Info_13);
}

// Fills the grids whose cells read the current state of the window.
void ItemCraftWindow::fillGrids() {
  if (filterGrid) {
    filterGrid->show<ItemCraftFilterElement>(
        *this, [](ItemCraftWindow& self) { return self.classes_.size(); },
        [](ItemCraftWindow& self, int idx, ItemCraftFilterElement& cell) {
          cell.Set(self.classes_, idx);
          SmartGridItem::Set(cell.node(), idx, self, [](ItemCraftWindow& window, int pressed) {
            window.classes_.press(pressed);
            // Only redraws the cells. The recipe list follows when closeFilter() runs, so several
            // classes can be pressed first.
            window.Invalidate();
          });
        });
  }
  if (materialGrid) {
    constexpr int minCells = 6;
    auto materials = [](ItemCraftWindow& self) { return self.selected_ ? self.selected_->materials : nullptr; };
    // Rounds up to an even number, with at least six: 3 materials give 4 and so 6 cells, 7 give 8.
    // The surplus cells stay without a material.
    materialGrid->show<ItemCraftMaterial>(
        *this, [=](ItemCraftWindow& self) { return std::max(minCells, (materials(self).size() + 1) / 2 * 2); },
        [=](ItemCraftWindow& self, int idx, ItemCraftMaterial& cell) { cell.Set(materials(self).get(idx), self); });
  }
}

void ItemCraftWindow::refreshSpecialCraft() {
  auto specials = SpecialInfoManager::Instance;
  // Removing it first keeps repeated calls from adding the trade twice. If it is no longer open
  // but was the last tab, the first trade takes its place.
  trades_.remove(JobType::Event);
  if (specials && specials->isAbleSpecialCraft())
    trades_.add(JobType::Event);
  else if (prevSelectedTab_ == JobType::Event)
    prevSelectedTab_ = trades_.get(0);
}

JobType ItemCraftWindow::selectedTab() const {
  auto tab = tabs ? tabs->GetSelected() : nullptr;
  // The cast holds because begin() fills these tabs with TabData only.
  return tab ? static_cast<TabData&>(*tab).job : JobType::None;
}

void ItemCraftWindow::OnTabChanged(JobType job, Param wanted) {
  // Read and cleared at once, so the flag covers a single change of tab.
  bool keepsWay = std::exchange(dontCraftMaterialStackClearTabs, false);
  // Setting up the same trade again isn't a change: the way back is cleared only when the player
  // really leaves the trade.
  if (std::exchange(prevSelectedTab_, job) != job) {
    if (!keepsWay) craftMaterialStackList_.clear();
    // The animation belongs to the trade being left; it would go on moving the bar and finally
    // write the old trade's level.
    stop(coExpAnimetion_);
  }
  auto categories = Data::table<CraftTable>()->GetCategories(job);
  // A recipe from another trade has a category that isn't found here; the index of -1 is raised to
  // 0, and the first category opens.
  subtabs->init<SubTabData>(
      [self = Live(*this)](SubTabData& tab) {
        if (self) self->OnSubTabChanged(tab.category);
      },
      std::max(0, wanted ? categories.indexOf(wanted->category) : 0),
      categories.convertAll([=](const Text& category) { return make<SubTabData>(job, category); }));
  showTrade(job);
  showJobExp(job);
  setActive(tmpExpText, false);
  select(selected_);
  if (auto guide = GameGuideMgr::Instance; guide && job == JobType::Blacksmithing)
    guide->judgeGameGuide_EtcAction(GameGuideType::Mining, false);
}

void ItemCraftWindow::OnSubTabChanged(const Text& category) {
  // Taken before the comparison below, so the flag is used up even if the category stays the same.
  bool keepsWay = std::exchange(dontCraftMaterialStackClearSubTabs, false);
  if (std::exchange(category_, category) != category && !keepsWay) craftMaterialStackList_.clear();
  // The passed recipe has served its purpose; left in place, it would override the player's own
  // selection at the next begin().
  clearParam();
  buildFilteredCraftDatas();
  if (craftGrid) craftGrid->setPos(0);
}

// --- recipes

void ItemCraftWindow::buildFilteredCraftDatas() {
  auto job = selectedTab();
  if (job == JobType::None) return;
  filteredCraftDatas_ =
      Crafting::getRecipes(Session::getTeamInfo(), job, category_, classes_, tabSort && tabSort->selected());
  // A selection that the filter or the tab no longer includes gives way to the first recipe. If
  // the list is empty, nothing is selected and the window shows its empty state.
  if (!filteredCraftDatas_.contains(selected_)) select(filteredCraftDatas_.get(0));
  Invalidate();
  if (!craftGrid) return;
  craftGrid->show<ItemCraftDataWidget>(*this, filteredCraftDatas_, [](ItemCraftWindow& self, auto& recipe, auto& row) {
    row.Set(recipe, recipe == self.selected_);
    row.callback = whileAlive(self, &ItemCraftWindow::OnCraftSelected);
  });
}

// Accepts null for no selection. The count returns to 1, so a number chosen for one recipe isn't
// carried over to another.
void ItemCraftWindow::select(Param recipe) {
  selected_ = recipe;
  if (countSlider) countSlider->setValue(1);
  Invalidate();
}

void ItemCraftWindow::OnCraftSelected(Param recipe) {
  // Picking another recipe by hand abandons the way back; clicking the selected one again keeps
  // it.
  if (recipe != selected_) craftMaterialStackList_.clear();
  clearParam();
  select(recipe);
}

void ItemCraftWindow::closeFilter() {
  setActive(objFilter, false);
  buildFilteredCraftDatas();
}

void ItemCraftWindow::selectMyClass() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // An unknown race has no row, and the filter is then set to None.
  auto race = Data::row<ChrTable>(team->raceType);
  classes_.SelectType(race ? race->classType : BaseAbilityClassType::None);
  buildFilteredCraftDatas();
}

// --- trade

static TexturePath pictureOf(JobType job) {
  using enum JobType;
  // The values are parts of texture file names, so they have to be spelled like the files. A trade
  // not listed here, such as Costume, has no picture, and showTrade() hides the icon.
  static const Dict<JobType, const char*> names = {{Alchemy, "alchemy"},
                                                   {Blacksmithing, "blacksmithig"},
                                                   {Assistant, "cooking"},
                                                   {Jewelcrafting, "jewelcrafting"},
                                                   {Leatherworking, "leatherworking"},
                                                   {Tailoring, "tailoring"}};
  auto name = names.get(job);
  return name ? TexturePath(format("Images/craft_icon/icon_craft_{0}_grade_1.png", name)) : TexturePath();
}

// Leaves the progress bar and its level text to showJobExp(), so that after a craft they can wait
// for the animation.
void ItemCraftWindow::showTrade(JobType job) {
  GUIHelper::setParamToLocalString(
      tmpLevelJobName, {Crafting::GetJobLevel(Session::getTeamInfo(), job), MonsterDescTool::BuildJobName(job)});
  auto picture = pictureOf(job);
  setActive(imgJobIcon, !picture.isAbsent());
  if (imgJobIcon) GUIHelper::setSprite(imgJobIcon, picture);
}

void ItemCraftWindow::showJobExp(JobType job) {
  auto team = Session::getTeamInfo();
  GUIHelper::setText(tmpJobLevel, levelText(Crafting::GetJobLevel(team, job)));
  if (imgSliderJobExp) imgSliderJobExp->fill = Crafting::getJobFill(team, job);
}

// --- selected recipe

void ItemCraftWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  for (auto& grid : {craftGrid, materialGrid, filterGrid})
    if (grid) grid->Refresh(true);
  setActive(craftWnd, bool(selected_));
  setActive(empty, !selected_);
  if (selected_)
    showProduct();
  else
    showNothing();
  showWayBack();
}

void ItemCraftWindow::showNothing() {
  if (craftItem) craftItem->Clear();
  for (auto& label : {tmp_resultName, tmp_type}) GUIHelper::setText(label, "");
  setActive(gradeGrid, false);
  setActive(ability, false);
  if (priceWidget) priceWidget->Set(RewardType::Gold, 0);
  GUIHelper::SetInteractable(Btn_Craft, false);
  if (!countSlider) return;
  // With no recipe the slider is fixed at 1, since count() reads it.
  countSlider->setRange(1, 1);
  countSlider->SetInteractive(false);
}

void ItemCraftWindow::showProduct() {
  auto& recipe = *selected_;
  auto team = Session::getTeamInfo();
  if (countSlider) {
    countSlider->SetInteractive(true);
    // The upper end is at least 1, so the range stays valid when nothing can be made: 0 craftable
    // gives 1 to 1, and the button explains what is missing.
    countSlider->setRange(1, std::max(1, Crafting::CalcCraftableCount(team, &recipe, MaxEquipCraftableCount)));
  }
  if (craftItem) {
    craftItem->Set(recipe.id, false);
    GUIHelper::setGrayScale(craftItem->icon, !Crafting::IsAvailable(team, recipe));
  }
  GUIHelper::setText(tmp_resultName, ItemDescTool::BuildName(recipe.id));
  GUIHelper::setText(tmp_type, ItemDescTool::BuildType(recipe.id));
  GUIHelper::setPercent(tmp_prob, AbilityCalcParameter::calcCraftProbability(recipe.prob), 0, true);
  showGrades();
  // Without a team the abilities are still shown, for a default race at level 1.
  auto race = team ? team->raceType : RaceType("Babarian");
  // Read only after showGrades(), which resets the selected grade when the recipe has changed.
  auto shown = subGradeSelectedData_;
  setActive(ability, shown && ability && ability->SetItem(team ? team->level() : 1, shown->id, 0, 0, 0, race));
  // Called directly because the count may be the same as before, while price, materials and button
  // depend on the new recipe too.
  onCountChanged(count());
}

// Equipment can be made in several grades. The window shows the one that the player has selected.
void ItemCraftWindow::showGrades() {
  auto product = Data::GetItemData(selected_->id);
  bool isEquip = product && product->isEquip();
  List<Ptr<const ItemData>> grades;
  if (isEquip) grades = product->subGrades();
  // Products without grades stand for themselves, so the list is never empty and grades[0] below
  // exists.
  if (grades.isEmpty()) grades = {product};
  // Lowest grade first, with a missing item counted as None, so grades[0] is the default shown.
  std::ranges::stable_sort(grades, {}, [](auto& item) { return item ? item->grade : GradeType::None; });
  // Redraws come often, and the player's choice of grade has to outlast them; only another recipe
  // resets it.
  if (std::exchange(subGradeCraftData_, selected_) != selected_) subGradeSelectedData_ = grades[0];
  setActive(gradeGrid, isEquip);
  if (!gradeGrid || !isEquip) return;
  gradeGrid->show<ItemGradeWidget>(*this, grades, [](ItemCraftWindow& self, auto& item, auto& cell) {
    cell.Set(item->grade);
    setActive(cell.selected, item == self.subGradeSelectedData_);
    cell.SetCallback(whileAlive(self, [item](ItemCraftWindow& self) {
      // Changes just the abilities displayed: the request carries the recipe's id, not this
      // item's.
      self.subGradeSelectedData_ = item;
      self.Invalidate();
    }));
  });
}

// Turns a refusal into what the button does when clicked. An empty list lets the click through;
// otherwise a single failing checker shows its toast and, where the shop can help, makes an offer.
static List<Ref<ButtonHandler::IChecker>> checkersOf(Crafting::Refusal refusal, const CraftData& recipe) {
  using enum Crafting::Refusal;
  auto refuse = [](ToastKey toast, ButtonChecker::OnGoToShop offer = {}) {
    return List<Ref<ButtonHandler::IChecker>>{make<ButtonChecker>(false, std::move(toast), std::move(offer))};
  };
  switch (refusal) {
    case None:
      return TovakCoreLib::empty;
    case NotAvailable:
      return refuse(Toast::Key("craftitem.notavailable"));
    case NeedLevel:
      return refuse(
          Toast::KeyWithParam("craftitem.needlevel", {MonsterDescTool::BuildJobName(recipe.job), recipe.reqJobLevel}));
    case NeedMaterials:
      return refuse(Toast::Key("craftitem.needmaterials"));
    case NeedGold:
      return refuse(Toast::Key(format("Insufficient{0}", recipe.priceType)),
                    [type = recipe.priceType] { return GoToShop::Offer(type); });
    case NeedSpace:
      // More room can be bought only for the other products here, so materials get the message
      // without an offer.
      if (Data::GetItemData(recipe.id)->isMaterial()) return refuse(Toast::Key("craftitem.needinventoryspace"));
      return refuse({}, [] {
        Toast::ShowMsg(Toast::Key("craftitem.needinventoryspace"));  // the offer itself doesn't give the reason
        return GoToShop::ExpandInventory();
      });
  }
  // Reached for a value that no case handles, which then counts as no refusal.
  return TovakCoreLib::empty;
}

int64_t ItemCraftWindow::count() const { return countSlider ? countSlider->value() : 1; }

void ItemCraftWindow::onCountChanged(int64_t count) {
  if (!selected_) return;
  // A count of 0 still shows the price of one: at 50 each, 0 and 1 both give 50, and 3 gives 150.
  if (priceWidget) priceWidget->Set(selected_->priceType, selected_->price * std::max<int64_t>(1, count));
  if (materialGrid) materialGrid->Refresh(true);
  // Disabled outright, without a checker, as there is no refusal to explain for a count of 0.
  if (count == 0) return GUIHelper::SetInteractable(Btn_Craft, false);
  auto refusal = Crafting::getRefusal(Session::getTeamInfo(), *selected_, toInt(count));
  GUIHelper::SetInteractable(Btn_Craft, checkersOf(refusal, *selected_));
}

// --- back button

void ItemCraftWindow::AddCraftMaterialStack(Param recipe) {
  // A recipe already on the way keeps its place, so going round in a circle of recipes doesn't
  // make the stack grow.
  if (recipe && !craftMaterialStackList_.contains(recipe)) craftMaterialStackList_.add(recipe);
}

// Returns the recipe to which the back button leads. The last stored one may be the selected recipe itself, which is
// skipped.
ItemCraftWindow::Param ItemCraftWindow::previous() const {
  auto& way = craftMaterialStackList_;
  int top = way.size() - 1;
  // With A and B stored, the result is A if B is selected and B if C is. An empty stack, or one
  // holding only the selected recipe, leads to index -1, so this relies on get() giving null
  // outside the list.
  return way.get(way.get(top) == selected_ ? top - 1 : top);
}

void ItemCraftWindow::showWayBack() {
  auto recipe = previous();
  setActive(btnPrevCraftMaterial, bool(recipe));
  if (recipe) GUIHelper::setText(tmpPrevCraftMaterial, ItemDescTool::BuildName(recipe->id));
}

// Keeps the recipes stored before this one, even if the tab changes.
void ItemCraftWindow::OnClickPrevCraftMaterial() {
  auto recipe = previous();
  if (!recipe) return;
  // Removes the target along with all that lies above it: from A, B, C with C selected, B is
  // opened and only A remains. The loop ends because previous() took the recipe from this very
  // stack.
  while (craftMaterialStackList_.takeLast() != recipe) {
  }
  // Opening the recipe may change both tabs, and each change would otherwise clear the rest of the
  // way.
  dontCraftMaterialStackClearTabs = dontCraftMaterialStackClearSubTabs = true;
  MenuWindow::open<ItemCraftWindow>(ContentType::Craft, false, recipe);
  // Reset in case a tab callback didn't run and use up its flag; the player's next change of tab
  // has to clear the way again.
  dontCraftMaterialStackClearTabs = dontCraftMaterialStackClearSubTabs = false;
}

}  // namespace Kelvo
