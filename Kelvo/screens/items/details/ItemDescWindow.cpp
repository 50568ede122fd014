/*
 * Fills one description window from an owned item, a stack, an item type with a number, or reward
 * points. Each Set writes the texts and switches the parts on or off, so nothing of an earlier
 * entry stays visible when the window is filled again. Stacks go through the overload for types,
 * which leaves the common parts to showKind. AlignPosition is separate and only moves the panel.
 */
#include "Kelvo/screens/items/details/ItemDescWindow.h"

#include "engine/platform/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/view/Screen.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/screens/items/details/PlainItemHead.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemAbilityTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemDescWindow)

using SceneHelper::setActive;

void ItemDescWindow::plain(Node& node) {
  addItemHead(node, *this);
  ability = addAbilityLines<ItemAbilityWidget>(node, "ability");
  option = addOptionLines(node);
  skipPlainFields(node, {"grade", "belong", "damaged", "tmp_num", "tmp_tradable"});
}

void ItemDescWindow::onWake() {
  // onClick is read at the time of the press, so it may be set or replaced after onWake.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](ItemDescWindow& self) {
    if (self.onClick) self.onClick();
  });
}

void ItemDescWindow::showEfficiency(Live<Label> label, const ItemSchema& item, int level) {
  // Calculated in the same way as the penalty in ItemAbilityWidget::addEquip, so the percentage
  // belongs to the amounts in the ability lines. At 0 the label is hidden.
  int lacking = ItemData::CalcLevelPenalty(item.gotcha(), *item.data(), level);
  setActive(label, lacking > 0);
  auto share = Data::table<GotchaEfficiencyTable>()->GetEfficiency(MonsterAbilityType::None, lacking);
  GUIHelper::setFormat(label, {GUIHelper::buildPercent(share, 0)});
}

void ItemDescWindow::showLevel(Live<Label> label, const ItemData& row, bool gotcha, int level) {
  constexpr Colour white{1, 1, 1, 1}, red{1, 0.3f, 0.3f, 1};
  setActive(label, row.NeedReqLvText());
  if (!label) return;
  // A drawn item that requires level 10 gets the text for a lowered level, in white, whatever the
  // player's level. One that requires level 1 has nothing to lower and gets the usual text. Other
  // items turn red if canAbleLevel refuses the level.
  bool isLowered = gotcha && row.reqLvMin > 1;
  label->setText(isLowered ? LocalStringMgr::getFormat("ItemDetailWindow", "loweredlevel", {row.reqLvMin})
                           : Text(row.buildReqLvText()));
  label->colour = gotcha || row.canAbleLevel(level) == ApplyResult::Success ? white : red;
}

static void writeTradable(Live<Label> label, bool noTrade) {
  if (label) label->setText(LocalStringMgr::getString("itemstatus", noTrade ? "nottradable" : "tradable"));
}

void ItemDescWindow::Set(int mobLv, const Ref<ItemSchema>& item, const RaceType& race) {
  // The item must have a table row here. The overload for a type instead returns early without one
  // and leaves the window as it was.
  auto& row = *item->data();
  if (icon) {
    icon->clickable = false;
    icon->Set(item, race);
  }
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildNameWithStrengthen(*item));
  if (tmp_type) tmp_type->setText(ItemDescTool::BuildType(row.id));
  setActive(tmp_num, false);
  if (availableClasses) availableClasses->Show(&row, false);
  if (grade) grade->Set(row.grade);
  setActive(grade, !row.isCostume());
  // SetItem fills the lines and also tells whether to show them. The first test keeps a window
  // without this part from calling it.
  setActive(ability, ability && ability->SetItem(mobLv, *item, race));
  if (option) option->Set(item);
  setActive(option, item->hasOption());
  setActive(belong, item->belong());
  setActive(damaged, item->damaged());
  showLevel(tmp_level, row, item->gotcha(), mobLv);
  showEfficiency(efficiency, *item, mobLv);
  writeTradable(tmp_tradable, item->noTrade());
}

void ItemDescWindow::showKind(const ItemData& row, int num, bool noTrade, const RaceType& race) {
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildName(row.id));
  if (tmp_type) tmp_type->setText(ItemDescTool::BuildType(row.id));
  setActive(tmp_num, num > 0);
  GUIHelper::setInt(tmp_num, num);
  // There is no owned item here, so level, strengthening, tier and flags are 0, which leaves out
  // the drawn bonus and the question marks.
  setActive(ability, ability && ability->SetItem(0, row.id, 0, 0, 0, race));
  for (Live<Component> part :
       std::initializer_list<Live<Component>>{availableClasses, efficiency, grade, tmp_level, option})
    setActive(part, false);
  for (auto& mark : {belong, damaged}) setActive(mark, false);
  writeTradable(tmp_tradable, noTrade);
}

void ItemDescWindow::Set(const Ref<MaterialSchema>& material, const RaceType& race) {
  Set(material->type(), material->num, race);
}

void ItemDescWindow::Set(ItemType type, int num, const RaceType& race) {
  auto row = Data::GetItemData(type);
  if (!row) return;
  if (icon) {
    icon->clickable = false;
    icon->Set(type, num, false);
  }
  showKind(*row, num, row->GetFlag(ItemFlag::NoTrade), race);
  // Comes after showKind, which hides the level. The row's own minimum serves as the level, so the
  // requirement isn't marked as unmet.
  if (!row->isStackable()) showLevel(tmp_level, *row, false, row->reqLvMin);
}

void ItemDescWindow::Set(RewardType type, int num) {
  for (Live<Component> part :
       std::initializer_list<Live<Component>>{ability, option, grade, tmp_level, availableClasses, tmp_num, efficiency})
    setActive(part, false);
  for (auto& mark : {belong, damaged}) setActive(mark, false);
  if (tmp_name) tmp_name->setText(StoreDescTool::BuildPointName(type));
  if (tmp_type) tmp_type->setText("");
  writeTradable(tmp_tradable, true);
  if (icon) icon->SetPoint(type, num);
}

// Places the description on that side of the touch that faces the middle of the screen.
void ItemDescWindow::AlignPosition(const Rect& parent) {
  auto* panel = node().childCount() > 0 ? node().child(0).rect() : nullptr;
  if (!panel) return;
  auto finger = input().pointer().pos;
  // Offsets between the centres. For a parent of 100 by 100 and a panel of 300 by 400, room.y is
  // 250, which puts the panel's edge against the parent's, and aside.x is -100, which lines up
  // their sides. A touch at the lower right thus moves the panel by -100 and 250, to the left and
  // up.
  auto room = (parent.size() + panel->size()) / 2, aside = (parent.size() - panel->size()) / 2;
  // Gives the offsets their starting point, so it must come before anchoredPos is read.
  panel->node().setWorldPos(parent.node().worldPos());
  auto place = panel->anchoredPos();
  place.x += finger.x > float(screen.width) / 2 ? aside.x : -aside.x;
  place.y += finger.y < float(screen.height) / 2 ? room.y : -room.y;
  panel->setAnchoredPos(place);
}

}  // namespace Kelvo
