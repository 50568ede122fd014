/*
 * Lists the steps of the set bonus on two tabs, one for strengthening and one for grade, and marks
 * the step that a character has reached. Set() and DoInvalidate() both call OnInit() to create the
 * tab group and then show(), which finds the reached steps, writes them into the tab titles and
 * fills the grid for the chosen tab. Set() takes the character from its caller, while
 * DoInvalidate() takes the hero of the current world.
 */
#include "Kelvo/screens/items/details/ItemSetBuffDescWidget.h"

#include <algorithm>

#include "engine/assets/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SetItemListItem, ItemSetBuffDescWidget)

static const Text texts = "ItemSetBuff";

// --- SetItemListItem

void SetItemListItem::plain(Node& node) {
  auto& chosen = PlainParts::addPlate(node, "chosen", PlainParts::chosen);
  node.get<SetItemListItem>()->selectedObj = chosen.node();
  skipPlainFields(node, {"cardImg", "deco_bg", "strengthen_icon", "grade_icon"});
}

// One table holds both kinds of steps, told apart by key. A key of GradeKey + 3 is the step for
// grade level 3; a key below GradeKey is itself the strengthening level.
static bool isOfGrade(const ItemSetBuffData& step) { return step.key >= ItemSetBuffData::GradeKey; }
static int levelOf(const ItemSetBuffData& step) { return isOfGrade(step) ? step.key - step.GradeKey : step.key; }

// Needs at least one entry in buff.buffs, which stepsOf() ensures for the cards of the grid. Only
// the first entry is shown.
void SetItemListItem::Set(bool isSelected, const ItemSetBuffData& buff) {
  constexpr Colour enabled{1, 1, 1, 1}, disabled{0.6f, 0.6f, 0.6f, 1};
  auto& first = *buff.buffs[0];
  if (icon) MonsterDescTool::setAbilityIcon(icon, first.abilityType);
  if (tmp_type) tmp_type->setText(MonsterDescTool::BuildAbilityTypeName(first.abilityType));
  if (tmp_value) tmp_value->setText(MonsterDescTool::BuildAmount(first.amount));
  int level = levelOf(buff);
  if (tmp_desc)
    tmp_desc->setText(isOfGrade(buff) ? LocalStringMgr::getFormat(texts, "grade_desc", {toText(GradeType(level))})
                                      : LocalStringMgr::getFormat(texts, "strengthen_desc", {level}));
  SceneHelper::setActive(selectedObj, isSelected);
  SceneHelper::setActive(strengthen_icon, !isOfGrade(buff));
  SceneHelper::setActive(grade_icon, isOfGrade(buff));
  if (cardImg) cardImg->colour = isSelected ? enabled : disabled;
}

// --- ItemSetBuffDescWidget

ItemSetBuffDescWidget::Steps ItemSetBuffDescWidget::stepsOf(bool isGradeType) {
  Steps steps = empty;
  // Rows without buffs are left out, because the sorting below and SetItemListItem::Set() read
  // buffs[0] unchecked.
  for (auto [key, row] : Data::table<ItemSetBuffTable>()->GetAll())
    if (isOfGrade(*row) == isGradeType && !row->buffs.isEmpty()) steps.add(row.get());
  // Orders by the amount of the first buff; steps with equal amounts stay in table order.
  std::ranges::stable_sort(steps, {}, [](auto& step) { return step->buffs[0]->amount->val; });
  return steps;
}

void ItemSetBuffDescWidget::OnInit() {
  // Runs its setup once, so that the handler below isn't added again on each redraw.
  if (tabs_) return;
  tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{strengthenEffectTab, gradeEffectTab});
  // Chosen before the handler is added, so this first selection can't trigger a redraw.
  tabs_->setSelected(gradeEffectTab);
  tabs_->OnTabChanged.add(*this, [](ItemSetBuffDescWidget& self, TabMenu&) {
    self.Invalidate();
    if (self.grid_setitem) self.grid_setitem->setPos(0);
  });
}

Live<TabMenu> ItemSetBuffDescWidget::current_tab() const { return tabs_ ? tabs_->selected() : strengthenEffectTab; }

void ItemSetBuffDescWidget::DoInvalidate() {
  auto world = WorldProxy::instance;
  // Must come before current_tab() and show(): the first would otherwise report the strengthening
  // tab, and the second uses tabs_ unchecked. Without a world or hero, the old contents stay.
  OnInit();
  if (auto hero = world ? world->heroInfo() : nullptr) show(hero, current_tab());
}

void ItemSetBuffDescWidget::Set(const Ref<MonsterInfo>& who, Live<TabMenu> selectedTab) {
  OnInit();
  show(who, selectedTab);
  if (grid_setitem) grid_setitem->setPos(0);
}

void ItemSetBuffDescWidget::show(const Ref<MonsterInfo>& who, Live<TabMenu> selectedTab) {
  // Any tab other than gradeEffectTab counts as the strengthening tab.
  bool isGradeType = selectedTab == gradeEffectTab;
  tabs_->setSelected(isGradeType ? gradeEffectTab : strengthenEffectTab);
  // Finds both kinds at once, since both tab titles show what was reached, whichever tab is open.
  auto reached = Data::table<ItemSetBuffTable>()->FindSetBuff(*who->data(), who->items);
  if (strengthenEffectTab)
    strengthenEffectTab->setText(LocalStringMgr::getFormat(texts, "strengthen_effect", {reached.strengthen}));
  if (gradeEffectTab) {
    auto grade = reached.grade == GradeType::None ? "-" : toText(reached.grade);
    gradeEffectTab->setText(LocalStringMgr::getFormat(texts, "grade_effect", {grade}));
  }
  if (!grid_setitem) return;
  auto own = isGradeType ? reached.gradeBuff : reached.strengthenBuff;
  auto steps = stepsOf(isGradeType);
  // `own` is captured by value because it is a local of this method. If no step was reached it
  // matches no row, and all cards are dimmed.
  grid_setitem->show<SetItemListItem>(*this, steps, [own](ItemSetBuffDescWidget& self, auto& step, auto& card) {
    card.Set(step == own, *step);
    self.showPictures(card, *step, step == own);
  });
}

void ItemSetBuffDescWidget::showPictures(SetItemListItem& card, const ItemSetBuffData& step, bool isReached) const {
  auto show = [](Live<Image> image, const Pictures& pictures, int which) {
    // A picture missing from the list leaves the image as it was.
    if (image && pictures.has(which)) image->setSprite(pictures[which]);
  };
  bool isGradeType = isOfGrade(step);
  show(card.deco_bg, isGradeType ? grade_deco : strengthen_deco, isReached ? 0 : 1);
  // Levels start at 1 and pictures at 0, so level 3 takes picture 2. Only the icon that
  // SetItemListItem::Set() activated gets a sprite.
  show(isGradeType ? card.grade_icon : card.strengthen_icon, isGradeType ? grade_icons : strengthen_icons,
       levelOf(step) - 1);
}

}  // namespace Kelvo
