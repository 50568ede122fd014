/*
 * Builds the crafting window in code and stores each part in the field through which the rest of
 * ItemCraftWindow uses it. plain() first fills the two columns, then adds the layers that cover
 * them: the class filter, the screen lock with its progress bar, and the result window. These
 * layers start hidden and are switched on by the window's handlers and routines. The static
 * helpers each build one area and write their parts into the window passed to them.
 */
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"

#include "engine/ui/PlainLayout.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/screens/enhancement/crafting/CraftCells.h"
#include "Kelvo/screens/enhancement/crafting/CraftNotifiers.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftResultWindow.h"
#include "Kelvo/screens/items/details/PlainItemHead.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"

// Plain template of the crafting window: the recipes on the left, the selected one on the right.
namespace Kelvo {

static Node& addColumn(Node& node, const char* name) {
  auto& column = PlainParts::addPart(node, name, {}, {look.column, look.line});
  column.add<PlainLayout>();
  return column;
}

static void addTrade(Node& column, ItemCraftWindow& window) {
  using namespace PlainParts;
  auto& bar = addPart(column, "trade", {}, {look.column, look.line});
  setFixedLayout(bar, {look.column, look.line});
  bar.get<Image>()->bare = look.field;
  bar.get<Image>()->round = look.round;
  auto& fill = addPlate(bar, "exp", look.button, look.round);
  fill.fillKind = FillKind::Horizontal;
  // One image serves both fields: CoExpAnimationPlay() moves it as imgExpGauge, and showJobExp()
  // sets the final fill as imgSliderJobExp. As separate images they would show different progress.
  window.imgSliderJobExp = window.imgExpGauge = fill;
  constexpr float picture = 36;
  window.imgJobIcon = addPicture(bar, "picture", {}, Vector2::one * picture, {0, 0, 0, 0});
  pin(window.imgJobIcon->node(), {0, 0.5f}, {look.gap, 0});
  // The three texts share one area and differ only in alignment. The area starts after the picture
  // and a gap on either side of it: with a gap of 8, 36 + 16 = 52 from the left.
  for (auto& [label, name, side] : {std::tuple(&window.tmpLevelJobName, "name", TextSide::Left),
                                    {&window.tmpExpText, "gained", TextSide::Centre},
                                    {&window.tmpJobLevel, "level", TextSide::Right}})
    *label = stretch(addText(bar, name, look.normal, side), {0, 0}, {1, 1}, {picture + 2 * look.gap, 0}, {look.gap, 0});
  localize(*window.tmpLevelJobName, "ItemCraftWindow", "trade");
}

static void addFilter(Node& node, ItemCraftWindow& window) {
  using namespace PlainParts;
  auto& page = addPlate(node, "classes", look.panel);
  // Full opacity keeps the recipes underneath from showing through.
  page.bare.a = 1;
  // The page itself catches clicks, so a click between its buttons doesn't reach the recipes
  // behind it.
  page.hitTarget = true;
  stretch(page.node(), {0, 0}, {1, 1}, Vector2::one * look.margin, {look.margin, look.margin + look.line + look.gap});
  page.node().add<PlainLayout>();
  window.filterGrid = addPlainGrid(page.node(), "list", {150, look.line});
  window.objExitFilter = addPlain<Button>(page.node(), "Btn_Ok").node();
  window.objFilter = page.node();
  page.node().setActive(false);
}

static void addMaking(Node& node, ItemCraftWindow& window) {
  using namespace PlainParts;
  auto& lock = addPlate(node, "lock", look.dim);
  // The dimmed plate has to take clicks, or the buttons behind it could be pressed while the
  // progress bar runs.
  lock.hitTarget = true;
  window.objScreenLock = lock.node();
  auto& making = addPart(node, "making", {}, {});
  // Spans the middle 80% of the width, 800 of 1000. Both vertical anchors are 0.5, which gives no
  // height, so the height is set on the next line.
  stretch(making, {0.1f, 0.5f}, {0.9f, 0.5f});
  Rect::of(making).setSize(Axis::Vertical, look.line);
  addPlate(making, "back", look.field, look.round);
  auto& gauge = addGauge(making, "progress", {}, {}, look.button);
  Rect::of(gauge.node()).fill();
  localize(addText(making, "text", look.normal), "ItemCraftWindow", "making");
  window.makingEffect = making;
  window.effSlider = gauge;
  // CoEffSliderAction() switches both on when a craft has been answered.
  for (auto& part : {window.objScreenLock, window.makingEffect}) part->setActive(false);
}

void ItemCraftWindow::plain(Node& node) {
  using namespace PlainParts;
  GuideInfoBtn::addPlain(node, "info_13");
  auto& list = addColumn(node, "recipes");
  for (auto& [tabs, name] : {std::pair(&this->tabs, "trades"), {&subtabs, "kinds"}}) {
    *tabs = addPlain<TabMenuGroupWidget>(list, name);
    (*tabs)->node().get<GridLayout>()->setCell({136, look.line});
  }
  auto& tab = *this->tabs->node().getBelow<TabMenu>(true).front();
  tab.node().getBelow<PlainLabel>(true).front()->setSize(look.small);  // trades have long names
  // TabData::initNotifier() passes the job only to a badge of this type; any other type would stay
  // without one.
  tab.notifier = addPlain<CraftTabNotifierWidget>(tab.node(), "new");
  addTrade(list, *this);
  craftGrid = addPlain<SmartGrid>(list, "list");
  craftGrid->setEmptyText("ItemCraftWindow", "norecipes");
  craftGrid->node().get<GridLayout>()->setCell({380, 64});  // wide enough for long names
  // A tab used as a switch: onWake() makes each click flip it, and buildFilteredCraftDatas()
  // passes its state on.
  tabSort = addPlain<TabMenu>(list, "HighestFirst");
  Btn_MyClassItemType = addPlain<Button>(list, "Btn_MyClass");
  Btn_Filter = addPlain<Button>(list, "Btn_Classes");

  auto& recipe = addColumn(node, "recipe");
  craftWnd = recipe;
  PlainIconRow head(create("product", &recipe), 72, 3);
  craftItem = head.addIcon(true);
  constexpr float grade = 30;
  // Set before the name is added, so that the name leaves more room at the right than the lines
  // after it: with a gap of 8, 30 + 16 = 46, against 8 once the value is lowered again.
  head.right = grade + 2 * look.gap;
  tmp_resultName = head.addLine("name", 0, look.normal);
  head.right = look.gap;
  // The name takes clicks because onWake() puts the cheat with forceCall on it.
  tmp_resultName->hitTarget = true;
  tmp_type = head.addLine("type", 1, look.small);
  tmp_type->colour = look.faint;
  auto& chance = addCaptionedRow(head.node, "Chance");
  head.place(chance, 2);
  tmp_prob = addPlain<Label>(chance, "number");
  tmp_prob->setSize(look.small);
  priceWidget = addPrice(head.node, "price");
  pin(priceWidget->node(), {1, 0}, {-look.gap, look.gap});
  priceWidget->node().add<Image>().bare = {0, 0, 0, 0};  // makes the price clickable
  // Room for five grades side by side, 150 by 30.
  auto& grades = addPart(head.node, "grades", {}, {5 * grade, grade});
  pin(grades, {1, 1}, {-look.gap, -look.gap});
  gradeGrid = addPlainStrip<ItemGradeWidget>(grades, Vector2::one * grade);
  // Aligned to the corner, so a product with fewer grades still has them at the edge.
  grades.get<GridLayout>()->setAlign({1, 1});
  ability = addAbilityLines<ItemAbilityWidget>(recipe, "ability");
  auto& materials = addPart(recipe, "materials", {}, {look.column, look.line});
  materialGrid = addPlainStrip<ItemCraftMaterial>(materials, {160, 52});
  materials.get<GridLayout>()->setStretches(true);
  countSlider = OptionSlider::addPlainCount(recipe, "count");

  // One button carries two texts: the recipe's name gets the span from 0 to 0.45 of the height and
  // the caption from 0.4 to 1. showWayBack() fills in the name and hides the whole button when
  // there is nowhere to go back to.
  btnPrevCraftMaterial = addPlain<Button>(recipe, "Btn_BackTo");
  auto& back = btnPrevCraftMaterial->node();
  tmpPrevCraftMaterial = addText(back, "recipe", {}, {}, look.small);
  stretch(tmpPrevCraftMaterial->node(), {0, 0}, {1, 0.45f});
  if (auto caption = back.findBelow("Text")) stretch(*caption, {0, 0.4f}, {1, 1});
  Btn_Craft = addPlain<Button>(recipe, "Btn_Make");
  addFilter(node, *this);
  addMaking(node, *this);
  resultWindow = addPlain<ItemCraftResultWindow>(node, "result");
  stretch(resultWindow->node(), {0, 0}, {1, 1}, {}, {0, look.margin + look.line});
  // Stays hidden until OnCraftResult() has filled it and opens it as a child window.
  resultWindow->node().setActive(false);
  node.add<OpenInfoBar>().coin = true;
  // This template has no parts for these two fields, although DoInvalidate() and Close() still
  // pass them to setActive(). Code that uses them has to cope with their absence.
  skipPlainFields(node, {"empty", "eff"});
}

}  // namespace Kelvo
