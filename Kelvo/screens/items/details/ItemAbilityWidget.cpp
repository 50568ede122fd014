/*
 * Turns the table data of an item into lines of ability name, value and gain at the next
 * strengthening, and shows them in a grid. ItemAbilityWidget::SetItem picks a branch by the item's
 * skill and kind, collects the lines in abilities_ and passes them to show, which has each cell
 * format its own line. The flags are stored in itemFlag_ before that, because the drawn bonus, the
 * level penalty and the hiding of unidentified values depend on them. GetAbilityWidget uses the
 * same cell for a single line.
 */
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

RECORDS(ItemAbilityWidgetElem, ItemAbilityWidget, GetAbilityWidget)

void GetAbilityWidget::plain(Node& node) {
  node.get<GetAbilityWidget>()->grid = addPlainGrid(node, "grid", ItemAbilityWidgetElem::plainSize);
}

// Creates the grid explicitly, since plain templates leave out parts that are nested too deeply.
void ItemAbilityWidget::plain(Node& node) {
  node.get<ItemAbilityWidget>()->grid = addPlainGrid(node, "grid", ItemAbilityWidgetElem::plainSize);
}

// Base, current and next value are equal, so the gain in Set is 0 and the label for it stays
// hidden: 5 becomes 5, 5, 5.
static ItemAbility unchanging(MonsterAbilityType type, const Amount& amount) {
  return {type, amount.type, amount.val, amount.val, amount.val};
}

// --- ItemAbilityWidgetElem

void ItemAbilityWidgetElem::plain(Node& node) {
  using namespace PlainParts;
  auto& back = addBackground(node);
  back.rect().setSize(plainSize);
  auto& line = node.add<LineLayout>();
  line.setAxis(Axis::Horizontal);
  line.setSpacing(look.gap);
  line.setPadding({look.gap, look.gap, 0, 0});
  for (auto [label, name, side] : {std::tuple(&tmp_type, "name", TextSide::Left),
                                   {&tmp_val, "value", TextSide::Right},
                                   {&tmp_nextval, "next", TextSide::Right}}) {
    *label = addText(node, name, {}, {}, look.normal);
    (*label)->side = side;
  }
  auto& name = tmp_type->node().add<LayoutSize>();
  name.setPreferred({0, -1});
  name.setFlexible({1, -1});
  shrinkToFit(*tmp_type);
  tmp_nextval->setSize(look.small);
  tmp_nextval->colour = look.faint;
  localize(*tmp_nextval, "ItemDetailWindow", "next");
}

// Returns the main ability of the class, such as "(Strength)", which is appended to the line of ClassMainBase.
static Text mainAbilityOf(const RaceType& race) {
  // The race leads to a character row, whose class type is the key for the main ability. If either
  // row is missing, the suffix is empty.
  auto chr = Data::GetChrData(race);
  auto abilities = chr ? Data::row<BaseAbilityTable>(chr->classType) : nullptr;
  return abilities ? "(" + MonsterDescTool::BuildAbilityTypeName(abilities->mainBaseAbility).str() + ")" : "";
}

// Both paths set the state of tmp_nextval, so a cell that is filled again doesn't keep a gain from
// its earlier line.
void ItemAbilityWidgetElem::Set(const ItemAbility& ability, bool unidentified, const RaceType& race,
                                const ItemOptionListTable::Options& options) {
  for (auto& label : {tmp_type, tmp_val}) SceneHelper::setActive(label, true);
  if (ability.duration > 0) {
    SceneHelper::setActive(tmp_nextval, false);
    if (tmp_type) tmp_type->setText(LocalStringMgr::getString("etcmsg", "buffitem.duration"));
    return writeValue(TimeStringUtil::GetTimeString(ability.duration, TimeStringUtil::fmtStr().plain));
  }

  // Cut to a whole number, so a gain below 1 counts as none: 10 to 10.6 gives 0 and hides the
  // label, while 10 to 12.5 gives 2. Unidentified items hide it too, as it would give away part of
  // what the question marks conceal.
  float more = std::trunc(ability.nextVal - ability.amountVal);
  bool hasNext = more > 0 && !unidentified;
  SceneHelper::setActive(tmp_nextval, hasNext);
  if (hasNext)
    GUIHelper::setFormat(tmp_nextval, {"+" + MonsterDescTool::BuildAbilityValue(ability.abilType, more, false)});

  Amount amount(ability.amountType, ability.amountVal);
  MonsterDescTool::SetText(tmp_type, tmp_val, ability.abilType, amount, ability.amountValBase, finalOnly);
  // Must follow SetText, since the range replaces the value written there. The test for an empty
  // list also matters to minmax, which needs at least one element. Values 3, 7 and 5 give the
  // range 3 to 7.
  if (!options.isEmpty()) {
    auto value = [](auto& option) { return option->value->val; };
    auto [min, max] = std::ranges::minmax(options, {}, value);
    MonsterDescTool::SetAmountMinMaxText(tmp_val, {ability.amountType, value(min)}, {ability.amountType, value(max)});
  }
  if (tmp_type && ability.abilType == MonsterAbilityType::ClassMainBase)
    tmp_type->setText(tmp_type->text() + mainAbilityOf(race));
  // Reads back what the steps above wrote, so the minimum width is measured for the final text, or
  // for the question marks that replace it.
  if (tmp_val) writeValue(unidentified ? Text("???") : tmp_val->text());
}

// A long value takes up room of the name.
void ItemAbilityWidgetElem::writeValue(const Text& text) {
  if (!tmp_val) return;
  tmp_val->setText(text);
  SceneHelper::GetOrAddComponent<LayoutSize>(tmp_val->node()).setMin({tmp_val->preferredWidth(), -1});
}

// --- ItemAbilityWidget

bool ItemAbilityWidget::SetItem(int mobLv, const ItemSchema& item, const RaceType& race) {
  return SetItem(mobLv, item.itemType(), item.strengthen, item.tier, item.flag, race);
}

// An item with a skill takes the first branch whatever its kind. The early false returns leave the
// lines of the earlier item in place, so the caller has to hide the widget, as ItemDescWindow
// does.
bool ItemAbilityWidget::SetItem(int mobLv, ItemType type, int strengthen, int tier, int itemFlag,
                                const RaceType& race) {
  itemFlag_ = itemFlag;
  auto item = Data::GetItemData(type);
  if (!item) return false;
  if (item->itemSkill > 0) {
    abilities_ = empty;
    addDrawnBonus(GradeType::None);
    if (auto skill = Data::row<ItemSkillTable>(item->itemSkill)) {
      addBuffs(skill->buffs);
      if (skill->duration > 0) abilities_.add({.duration = skill->duration});
    }
  } else if (item->kindType == ItemKindType::OptionStone) {
    auto options = Data::table<ItemOptionListTable>()->GetItemOptionListUnit(type);
    if (options.isEmpty()) return false;
    abilities_ = empty;
    for (auto& option : options) {
      auto& amount = *option->value;
      abilities_.add({option->abilType, amount.type, amount.val, amount.val});
    }
    node().setActive(true);
  } else if (item->kindType == ItemKindType::WeddingRing) {
    auto family = Data::row<FamilyTable>(int(item->id));
    if (!family) return true;
    abilities_ = empty;
    addBuffs(family->buffs);
  } else {
    abilities_ = empty;
    // Comes before addEquip, which leaves out an ability and amount type that is already listed.
    addDrawnBonus(item->grade);
    addEquip(mobLv, *item, strengthen, tier);
    show(race);
    return !item->buffs.isEmpty();
  }
  show(race);
  return true;
}

// Adds the bonus that all items from a draw have.
void ItemAbilityWidget::addDrawnBonus(GradeType grade) {
  auto parameters = Data::table<GameParameters>();
  if (!(itemFlag_ & int(ItemFlag::Gotcha)) || !parameters) return;
  for (auto& bonus : parameters->GotchatItemAbilityList)
    abilities_.add(unchanging(bonus->abilityType, *bonus->GetGradeAmount(grade)));
}

void ItemAbilityWidget::addBuffs(const List<Ref<const SkillBuffUnit>>& buffs) {
  // Repeated abilities stay as separate lines here, unlike in addEquip.
  for (auto& buff : buffs)
    if (buff->amount && buff->amount->val > 0) abilities_.add(unchanging(buff->abilityType, *buff->amount));
}

// If two lines would have the same ability and amount type, only the first is shown.
void ItemAbilityWidget::addEquip(int mobLv, const ItemData& item, int strengthen, int tier) {
  int penalty = ItemData::CalcLevelPenalty(itemFlag_ & int(ItemFlag::Gotcha), item, mobLv);
  for (auto& buff : item.buffs) {
    // The penalty and tier stay fixed, so the amounts differ only by level. With strengthen 2 and
    // amounts of 10, 14 and 16 at levels 0, 2 and 3, the line holds 10, 14 and 16, and its cell
    // shows a gain of 2.
    auto at = [&](int level) { return buff->getAmount(penalty, item, level, tier); };
    auto now = at(strengthen), next = at(strengthen + 1);
    // An ability that has no value yet is kept only with includeNextStr and a positive next value.
    // Its type then comes from the next amount.
    if (now.val <= 0 && !(includeNextStr && next.val > 0)) continue;
    auto type = now.val > 0 ? now.type : next.type;
    if (abilities_.any([&](auto& line) { return line.abilType == buff->abilityType && line.amountType == type; }))
      continue;
    abilities_.add({buff->abilityType, type, at(0).val, now.val, next.val});
  }
}

void ItemAbilityWidget::show(const RaceType& race) {
  // The lines are collected even without a grid, so abilities() still returns them.
  if (!grid) return;
  bool unidentified = itemFlag_ & int(ItemFlag::Unidentified);
  grid->show<ItemAbilityWidgetElem>(abilities_, [=](const ItemAbility& ability, ItemAbilityWidgetElem& cell) {
    cell.Set(ability, unidentified, race);
  });
}

// Without options the widget keeps its state and contents. Otherwise the line takes its ability
// and amount type from the first option, and the cell then replaces the value by the range over
// the whole list.
void GetAbilityWidget::SetItem(ItemType type, const RaceType& race) {
  auto table = Data::table<ItemOptionListTable>();
  auto options = table ? table->GetItemOptionListUnit(type) : nullptr;
  if (options.isEmpty()) return;
  node().setActive(true);
  if (!grid) return;
  auto& first = *options.first();
  grid->show<ItemAbilityWidgetElem>(
      List<ItemAbility>{{first.abilType, first.value->type, first.value->val, first.value->val}},
      [=](const ItemAbility& ability, ItemAbilityWidgetElem& cell) { cell.Set(ability, false, race, options); });
}

}  // namespace Kelvo
