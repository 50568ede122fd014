/*
 * Runs the pages on which a player reads and edits the rules for one purpose. Init loads the
 * stored rules into saved_, and PageShow fills the grids of the chosen page. Opening a category
 * copies saved_ to edited_; ticks change only edited_, until Complete copies it back and stores it
 * or Cancel drops it. Selling from the bag puts a page of groups before the categories, and stepUp
 * returns along the same path. The fields page_, group_ and category_ hold the current position,
 * and filling a page relies on them, so they must be set first.
 */
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionElement.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemFilterOptionWidget)

using Rules = ItemFilterRules;
using Category = Rules::CategoryType;
using Page = ItemFilterOptionWidget::Page;
using Element = ItemFilterOptionElement;
namespace Saved = ClientSaveData::HeroDependency;

// --- plain template

static constexpr Vector2 choice{170, look.line};

// Adds four lists side by side, each below the tab that selects all of its choices.
static void addEquipPage(Node& page, ItemFilterOptionWidget& widget) {
  // The foot is the strip kept free for the two buttons at the bottom: one line plus a gap above
  // and below. The lists end where it begins.
  constexpr float foot = look.line + 2 * look.gap, half = look.gap / 2;
  auto& lists = create("lists", &page);
  PlainParts::stretch(lists, {0, 0}, {1, 1}, {half, foot}, {half, 0});
  // The first two members are references, so the loop below stores the new grids and tabs directly
  // in the fields of the widget.
  const struct {
    Live<SmartGrid>& grid;
    Live<TabMenu>& all;
    const char* name;
    Vector2 low, high;
  } parts[] = {{widget.rankGrid, widget.tab_rankAllCheck, "Grades", {0, 0.45f}, {0.5f, 1}},
               {widget.classGrid, widget.tab_classAllCheck, "Classes", {0.5f, 0.45f}, {1, 1}},
               {widget.strengthenGrid, widget.tab_strengthenAllCheck, "Strength", {0, 0}, {0.5f, 0.45f}},
               {widget.optionSlotGrid, widget.tab_optionSlotAllCheck, "Slots", {0.5f, 0}, {1, 0.45f}}};
  for (auto& part : parts) {
    auto& column = create(part.name, &lists);
    PlainParts::stretch(column, part.low, part.high, {half, half}, {half, half});
    part.all = addPlain<TabMenu>(column, format("Tab_{0}", part.name));
    PlainParts::below(*part.all, 0, look.line);
    part.grid = addPlainGrid(column, "grid", choice);
    PlainParts::stretch(part.grid->scroll->node(), {0, 0}, {1, 1}, {}, {0, look.line + half});
  }
  auto& buttons = create("buttons", &page);
  PlainParts::stretch(buttons, {0, 0}, {1, 0});
  Rect::of(buttons).setPivot({0.5f, 0});
  Rect::of(buttons).setSize(Axis::Vertical, foot);
  buttons.add<PlainLayout>();
  widget.btn_settingSave_2 = addPlain<Button>(buttons, "Btn_Save");
  widget.btn_cancel_2 = addPlain<Button>(buttons, "Btn_Cancel");
}

void ItemFilterOptionWidget::plain(Node& node) {
  node.add<FitContent>();
  auto& size = node.add<LayoutSize>();
  size.setMin({-1, 380});       // enough for the page with the choices of equipment, the largest one
  size.setFlexible({0.6f, 1});  // leaves more room for the list of items beside it
  PlainParts::addBackground(node);
  tmp_title = PlainParts::below(PlainParts::addText(node, "title", look.normal), 0, look.line);
  tmp_title->colour = look.title;
  // Each call appends to objPages, which is indexed by Page. The calls below must therefore keep
  // the order of that enum: rules, categories, choices, equipment.
  auto addPage = [&](const char* name) -> Node& {
    auto& page = create(name, &node);
    PlainParts::stretch(page, {0, 0}, {1, 1}, {}, {0, look.line});
    objPages.add(page);
    return page;
  };
  auto& main = addPage("rules");
  main.add<PlainLayout>();
  mainGrid = addPlainGrid(main, "grid", choice);
  mainGrid->setEmptyText("inventory", "norules");
  btn_autoTake = addPlain<Button>(main, "Btn_PickAll");
  btn_setting = addPlain<Button>(main, "Btn_Rules");
  auto& categories = addPage("categories");
  categories.add<PlainLayout>();
  categoryGrid = addPlainGrid(categories, "grid", choice);
  btn_back = addPlain<Button>(categories, "Btn_Back");
  auto& items = addPage("choices");
  items.add<PlainLayout>();
  tab_allCheck = addPlain<TabMenu>(items, "Tab_All");
  itemTypeGrid = addPlainGrid(items, "grid", choice);
  btn_settingSave = addPlain<Button>(items, "Btn_Save");
  btn_cancel = addPlain<Button>(items, "Btn_Cancel");
  addEquipPage(addPage("equipment"), *this);
  // This template has a single title for all pages, and showTitle falls back to it when
  // tmp_title_2 is not set.
  skipPlainFields(node, {"tmp_title_2"});
}

// --- saved rules

void ItemFilterOptionWidget::onWake() {
  using Widget = ItemFilterOptionWidget;
  // The page for equipment has its own buttons to save and cancel, but they share the handlers,
  // which work on whichever category is being edited.
  for (auto& [button, action] : {std::pair(btn_setting, &Widget::AutoSetting),
                                 {btn_autoTake, &Widget::AutoContain},
                                 {btn_back, &Widget::Back},
                                 {btn_settingSave, &Widget::Complete},
                                 {btn_settingSave_2, &Widget::Complete},
                                 {btn_cancel, &Widget::Cancel},
                                 {btn_cancel_2, &Widget::Cancel}})
    if (button) GUIHelper::AddButtonHandler(button, *this, action);
  for (auto& tab : {tab_allCheck, tab_rankAllCheck, tab_classAllCheck, tab_strengthenAllCheck, tab_optionSlotAllCheck})
    if (tab) tab->callback.add(*this, &Widget::AllCheck);
}

// Starts over on the main page with the stored rules, so ticks that were not saved are lost. There
// is no need to reset edited_, because edit overwrites it before it is used.
void ItemFilterOptionWidget::Init() {
  deserialize();
  page_ = Page::Main;
  group_.reset();
  Invalidate();
}

// Without a team there is nothing to look up, and the rules are empty. The purpose is part of the
// key, so widgetType must be set before this runs.
void ItemFilterOptionWidget::deserialize() {
  auto team = Session::teamId();
  saved_ = team ? Rules::read(Saved::Get<ItemFilterOptionWidget>(team, toText(widgetType))) : Rules();
}

// What serialize returns is saved_, not edited_, so Complete updates saved_ before it calls this.
void ItemFilterOptionWidget::save() {
  if (auto team = Session::teamId()) Saved::Set(team, *this, toText(widgetType));
}

void ItemFilterOptionWidget::AutoContain() {
  if (containAction) containAction();
}

// --- pages

void ItemFilterOptionWidget::Show(bool show) {
  if (show) Init();
  WidgetWindow::Show(show);
}

void ItemFilterOptionWidget::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  PageShow(page_, true);
}

// page_ is set before anything is filled, because choices and showTitle depend on it. With
// fromStart the grids scroll back to the top; without it they keep their position.
void ItemFilterOptionWidget::PageShow(Page page, bool fromStart) {
  page_ = page;
  for (int i = 0; i < objPages.size(); ++i) SceneHelper::setActive(objPages[i], i == int(page));
  if (page == Page::Main)
    showRules(fromStart);
  else if (page == Page::Category)
    showCategories(fromStart);
  else
    showChoices(fromStart);
  showTitle();
}

void ItemFilterOptionWidget::showTitle() {
  // The main page has a second wording for selling, under the key "Main_2". For feeding the key is
  // just "Main".
  auto key = toText(page_) + (page_ == Page::Main && IsSelling() ? "_2" : "");
  auto category = LocalStringMgr::getString("ItemFilterCategory", toText(category_));
  auto title = page_ == Page::ItemType_2 && tmp_title_2 ? tmp_title_2 : tmp_title;
  if (title) title->setText(LocalStringMgr::getFormat("ItemFilterPageTitle", key, {category}));
}

template <class T>
static void fill(Live<SmartGrid> grid, const List<T>& entries, std::function<void(const T&, Element&)> set,
                 bool fromStart) {
  // A template may leave out a grid, and then its entries are simply not shown.
  if (!grid) return;
  grid->show<Element>(entries, std::move(set));
  if (fromStart) grid->setPos(0);
}

void ItemFilterOptionWidget::showRules(bool fromStart) {
  using Rule = std::pair<Category, Text>;
  // Flattens the lists of all categories into one, in which each entry carries its category, since
  // a cell needs both to find its text and icon.
  List<Rule> rules = empty;
  for (auto& [category, names] : saved_.names)
    for (auto& name : names) rules.add({category, name});
  fill<Rule>(
      mainGrid, rules, [](const Rule& rule, Element& cell) { cell.SetElement(rule.first, rule.second); }, fromStart);
}

void ItemFilterOptionWidget::showCategories(bool fromStart) {
  using enum CategoryType;
  // Consumable has two meanings here. When selling from the bag it is a group that opens a further
  // list of item kinds; when feeding it is a category with choices of its own.
  auto categories = group_        ? Rules::categoriesOf(*group_)
                    : hasGroups() ? List<Category>{Equip, Consumable, Material}
                                  : List<Category>{Armor, Accessory, Weapon, Consumable};
  auto set = [this](const Category& category, Element& cell) {
    // The button can outlive this call and even the widget, so the handler copies the category and
    // checks that the widget still exists.
    cell.SetCategory(category, [self = Live(*this), category] {
      if (self) self->openCategory(category);
    });
  };
  fill<Category>(categoryGrid, categories, set, fromStart);
}

// When selling from the bag, the first click picks a group and stays on the page, now with the
// categories of that group. The next click, with group_ set, opens the choices. For other purposes
// the first click opens them.
void ItemFilterOptionWidget::openCategory(Category category) {
  if (!hasGroups() || group_) return edit(category);
  group_ = category;
  PageShow(Page::Category, true);
}

void ItemFilterOptionWidget::edit(Category category) {
  category_ = category;
  // Copies the rules of all categories, because Complete later replaces saved_ as a whole.
  edited_ = saved_;
  PageShow(Rules::isEquipment(category) ? Page::ItemType_2 : Page::ItemType, true);
}

// --- choices

std::vector<ItemFilterOptionWidget::Choices> ItemFilterOptionWidget::choices() const {
  // On the first two pages the result is empty, so the loops over it do nothing there.
  if (page_ == Page::ItemType) return {{itemTypeGrid, tab_allCheck, Rules::choicesOf(category_)}};
  if (page_ != Page::ItemType_2) return {};
  return {{rankGrid, tab_rankAllCheck, Rules::equipChoices(0)},
          {classGrid, tab_classAllCheck, Rules::equipChoices(1)},
          {strengthenGrid, tab_strengthenAllCheck, Rules::equipChoices(2)},
          {optionSlotGrid, tab_optionSlotAllCheck, Rules::equipChoices(3)}};
}

void ItemFilterOptionWidget::showChoices(bool fromStart) {
  auto set = [this](const Text& name, Element& cell) {
    cell.SetElement(category_, name, edited_.isOn(category_, name), [self = Live(*this), name](bool isOn) {
      if (self) self->ItemCheckProcess(name, isOn);
    });
  };
  for (auto& list : choices()) fill<Text>(list.grid, list.names, set, fromStart);
  showAllChecks();
}

void ItemFilterOptionWidget::showAllChecks() {
  for (auto& list : choices()) {
    // A list without choices lacks none, so the tab below also requires that the category has an
    // entry in the edited rules.
    bool lacksOne = list.names.any([&](auto& name) { return !edited_.isOn(category_, name); });
    if (list.all) list.all->setSelected(edited_.names.contains(category_) && !lacksOne);
  }
}

// The cell has already changed its own check box, so only the tabs for whole lists need an update,
// not the grids.
void ItemFilterOptionWidget::ItemCheckProcess(const Text& name, bool isOn) {
  edited_.set(category_, name, isOn);
  showAllChecks();
}

void ItemFilterOptionWidget::AllCheck(TabMenu& tab) {
  // The tab still has the state from before the click, so the opposite is what the player wants.
  // Refilling the page at the end updates the tab.
  bool isOn = !tab.selected();
  // The four lists of equipment share one category, so clearing it on that page would also drop
  // the choices in the other three lists.
  if (page_ == Page::ItemType) edited_.names[category_] = empty;  // also removes choices that are no longer offered
  for (auto& list : choices())
    if (list.all.get() == &tab)
      for (auto& name : list.names) edited_.set(category_, name, isOn);
  PageShow(page_, false);
}

// --- navigation

void ItemFilterOptionWidget::AutoSetting() {
  // Costumes, pets and vehicles have a single category each, so the page of categories is skipped
  // and the choices open directly.
  switch (widgetType) {
    case WidgetType::CostumeSell:
      return edit(Category::CostumeKindType);
    case WidgetType::PetSell:
      return edit(Category::Pet);
    case WidgetType::VehicleSell:
      return edit(Category::Vehicle);
    default:
      PageShow(Page::Category, true);
  }
}

// Goes back from choices to categories, then to groups, then to the main page.
void ItemFilterOptionWidget::stepUp() {
  bool hasCategories = widgetType <= WidgetType::InventorySell;
  // group_ is kept here, so selling from the bag returns to the categories of the same group.
  // Costumes, pets and vehicles go on to the lines below and, having no group, reach the main
  // page.
  if (page_ >= Page::ItemType && hasCategories) return PageShow(Page::Category, true);
  bool wasInGroup = group_.has_value();
  group_.reset();
  PageShow(wasInGroup ? Page::Category : Page::Main, true);
}

void ItemFilterOptionWidget::Back() { hasGroups() ? stepUp() : PageShow(Page::Main, true); }

void ItemFilterOptionWidget::Cancel() {
  edited_ = saved_;
  stepUp();
}

void ItemFilterOptionWidget::Complete() {
  // Equipment with, say, a grade but no class ticked is refused. The page stays open with its
  // ticks, so the player can add what is lacking.
  if (Rules::isEquipment(category_) && !edited_.isComplete(category_)) {
    MessageWindow::ShowOk("itemfiltersavecheck");
    return;
  }
  saved_ = edited_;
  // Ticks are added in the order of the clicks. Sorting before saving gives the main page and the
  // stored text the order of the enums.
  saved_.sort();
  save();
  stepUp();
}

}  // namespace Kelvo
