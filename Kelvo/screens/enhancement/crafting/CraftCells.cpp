/*
 * Fills the cells of the crafting window: recipes, class filters and the materials of a recipe.
 * Each Set() reads the team's current state once and draws the cell from it, so the owner must
 * call Set() again after the bag, a job level or the number to craft has changed. Recipe and
 * material cells also remember what they were given, for a later click: a recipe goes to the
 * callback, while a material turns to the crafting window and opens its tooltip.
 */
#include "Kelvo/screens/enhancement/crafting/CraftCells.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/enhancement/crafting/CraftNotifiers.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CraftNotifierWidget, CraftTabNotifierWidget, ItemCraftDataWidget, ItemCraftFilterElement, ItemCraftMaterial)

using SceneHelper::setActive;

static constexpr Colour missing{1, 0.55f, 0.45f, 1};  // readable on a dark row

// --- ItemCraftDataWidget

void ItemCraftDataWidget::plain(Node& node) {
  PlainIconRow row(node, 48, 2);
  auto& frame = PlainParts::addPlate(node, "selected", PlainParts::chosen);
  frame.round = look.round;
  selected = frame.node();
  icon = row.addIcon();
  tmp_name = row.addLine("name", 0, look.normal);
  availableClass = addPlain<ItemAvailableClassesWidget>(node, "availability");
  availableClass->available->setSize(look.small);
  availableClass->available->side = TextSide::Left;
  availableClass->node().add<CanvasGroup>().input = false;  // a click selects the recipe
  row.place(availableClass->node(), 1);
  tmp_reqLevel = row.addLine("level", 1, look.small, TextSide::Right);
  // Moves the right edge inwards, so that the caption stands beside the level number and not on
  // top of it.
  row.right += 28;
  auto caption = row.addLine("caption", 1, look.small, TextSide::Right);
  caption->setText("Level");
  caption->colour = look.faint;
  notifier = addPlain<CraftNotifierWidget>(node, "new");
  notenoughColor = missing;
  skipPlainFields(node, {"tmp_job"});  // the tab already shows the trade
}

void ItemCraftDataWidget::onWake() {
  // The whole row is the button, so parts lying on it must let clicks through.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ItemCraftDataWidget::OnClick);
}

void ItemCraftDataWidget::Set(Crafting::Recipe recipe, bool isSelected) {
  // Stored before the check for null, so that an emptied row ignores clicks instead of reporting
  // its previous recipe.
  data_ = recipe;
  setActive(selected, isSelected);
  if (!recipe) {
    if (icon) icon->Clear();
    for (auto& label : {tmp_name, tmp_job, tmp_reqLevel}) GUIHelper::setText(label, "");
    return;
  }
  auto team = Session::getTeamInfo();
  if (icon) {
    icon->Set(recipe->id, false);
    GUIHelper::setGrayScale(icon->icon, !Crafting::IsAvailable(team, *recipe));
  }
  GUIHelper::setText(tmp_name, ItemDescTool::BuildName(recipe->id));
  GUIHelper::setText(tmp_job, MonsterDescTool::BuildJobName(recipe->job));
  GUIHelper::setInt(tmp_reqLevel, recipe->reqJobLevel);
  // Reaching the level exactly is enough: a recipe for level 5 counts as reached at job level 5.
  // This decides only the text colours; the icon turns grey by the separate result of
  // IsAvailable().
  bool hasLevel = Crafting::GetJobLevel(team, recipe->job) >= recipe->reqJobLevel;
  for (auto& label : {tmp_job, tmp_reqLevel})
    if (label) label->colour = hasLevel ? enoughColor : notenoughColor;
  if (notifier) {
    // The notifier needs the new recipe before it is redrawn, or it would show the state of the
    // previous one.
    notifier->Set(recipe);
    notifier->Invalidate();
  }
  if (availableClass) availableClass->Show(Data::GetItemData(recipe->id), false);
}

void ItemCraftDataWidget::OnClick() {
  if (!data_) return;
  // Comes before the callback, so that whatever the callback redraws already finds the notice
  // read.
  LocalSavedNotifier::of<CraftData>().Read(data_->notifierId);
  if (callback) callback(data_);
}

// --- ItemCraftFilterElement

void ItemCraftFilterElement::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.column, look.line}, look.row);
  auto& check = addPlate(node, "check", look.button);
  check.round = look.round;
  objCheck = check.node();
  tmpTitle = addText(node, "class", {}, {}, look.normal);
  tmpTitle->rect().fill();
  skipPlainFields(node, {"icon"});
}

void ItemCraftFilterElement::Set(const Crafting::ClassFilter& classes, int idx) {
  setActive(objCheck, classes.isChecked(idx));
  setActive(icon, idx > 0);
  // Entry 0 stands for all classes. It has its own text and no icon, and returns before classAt()
  // is asked for a class.
  if (idx == 0) return GUIHelper::setText(tmpTitle, LocalStringMgr::getString("classtypenames", "all"));
  auto classType = Crafting::ClassFilter::classAt(idx);
  GUIHelper::setText(tmpTitle, MonsterDescTool::BuildClassName(classType));
  auto row = Data::row<BaseAbilityTable>(classType);
  // The size comes from the sprite, so it is adjusted only when a new sprite was really set.
  if (icon && row && GUIHelper::setSprite(icon, row->icon_S)) icon->setNativeSize();
}

// --- ItemCraftMaterial

void ItemCraftMaterial::plain(Node& node) {
  PlainIconRow row(node, 40, 2);
  icon = row.addIcon();
  tmp_itemname = row.addLine("name", 0, look.small);
  tmp_count = row.addLine("count", 1, look.small);
  auto& cover = PlainParts::addPlate(node, "empty", look.panel);  // makes an unused slot invisible
  // Full opacity is needed because Set() doesn't clear the icon and texts of an unused slot; they
  // remain underneath.
  cover.bare.a = 1;
  empty = cover.node();
  notenoughColor = missing;
}

void ItemCraftMaterial::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ItemCraftMaterial::OnClick);
}

void ItemCraftMaterial::Set(const Ref<const CraftMaterial>& mat, Live<ItemCraftWindow> wnd) {
  // Both are stored even for an unused slot, where the null material makes OnClick() do nothing.
  mainmat_ = mat;
  wnd_ = wnd;
  setActive(empty, !mat);
  if (!mat) return;
  auto team = Session::getTeamInfo();
  // Without a team or a bag the player counts as owning none, so the material is shown as missing.
  int64_t owned = team && team->inventory ? team->inventory->countMaterial(mat->type) : 0;
  // Multiplies the need of one craft by the number chosen in the window: 3 pieces each and a count
  // of 4 make 12, and owning exactly 12 is enough. A count of 0 is raised to 1, and without a
  // window the need of a single craft is shown.
  int64_t needed = mat->count * (wnd ? std::max<int64_t>(1, wnd->count()) : 1);
  bool isEnough = owned >= needed;
  if (icon) {
    icon->Set(mat->type, false);
    GUIHelper::setGrayScale(icon->icon, !isEnough);
  }
  GUIHelper::setRate(tmp_count, owned, needed);
  if (tmp_count) tmp_count->colour = isEnough ? enoughColor : notenoughColor;
  GUIHelper::setText(tmp_itemname, ItemDescTool::BuildName(mat->type));
}

void ItemCraftMaterial::OnClick() {
  if (!mainmat_) return;
  // Passes on what the window has selected, not the material of this cell. The tooltip below opens
  // even without a window.
  if (wnd_) wnd_->AddCraftMaterialStack(wnd_->selected());
  if (icon) ItemTooltip::Show(*icon);
}

}  // namespace Kelvo
