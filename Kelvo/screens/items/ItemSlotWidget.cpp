/*
 * Shows what a character wears in one slot. SetMonster picks the item, Set stores it and requests
 * a redraw, and DoInvalidate draws either a pooled icon or the name of the empty slot. slotType
 * has to be set before SetMonster, which bases its choices on it. An owned item and a bare item
 * type exclude each other: each Set clears the one it doesn't store.
 */
#include "Kelvo/screens/items/ItemSlotWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/UIPoolingObjectHolder.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemSlotWidget)

using SceneHelper::setActive;

void ItemSlotWidget::plain(Node& node) {
  constexpr float size = 80;
  node.add<FitContent>();
  auto& place = PlainParts::addBackground(node, look.field);
  place.rect().setSize(Vector2::one * size);
  poolingObjectHolder = addIconHolder(node, "icon", size);
  Rect::of(poolingObjectHolder->node()).fill();
  tmp_place = PlainParts::addText(node, "place", {}, {}, look.small);
  PlainParts::shrinkToFit(*tmp_place);
  tmp_place->rect().fill(Vector2::one * 4);
  tmp_place->setWraps(true);
  tmp_place->colour = look.faint;
  auto shade = [&](const char* name, const Colour& colour) -> Live<Node> {
    auto& plate = PlainParts::addPlate(node, name, colour, look.round).node();
    // Hidden at first; DoInvalidate and SetInteractable decide later which plates appear.
    plate.setActive(false);
    return plate;
  };
  selected = shade("selected", {1, 0.87f, 0.4f, 0.35f});
  locked = shade("locked", {0.02f, 0.03f, 0.05f, 0.6f});
  appearanceCopied = shade("appearanceCopied", {0.5f, 0.4f, 0.8f, 0.35f});
}

void ItemSlotWidget::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ItemSlotWidget::OnClick); }

void ItemSlotWidget::SetMonster(const Ref<MonsterInfo>& who, int weddingRingType, bool allowCheckStat,
                                Callback<ItemSlotWidget&> onClick) {
  callback = std::move(onClick);
  allowCheckStat_ = allowCheckStat;
  // The wedding ring comes as a type number and not as an owned item, so 12 is shown as
  // ItemType(12) and item() stays null.
  if (slotType == ItemSlotType::Wedding_Ring) {
    Set(ItemType(weddingRingType), who->raceType);
  } else {
    auto team = Session::getTeamInfo();
    auto isWornHere = [this](const Ref<ItemSchema>& item) {
      auto row = item->data();
      return row && row->slot == slotType && item->equiped();
    };
    Ref<ItemSchema> worn;
    // The player's own gear is read from the inventory. For others, the items listed with the
    // character are searched, where one must both fit the slot and be equipped. If none does, worn
    // stays null and the slot is drawn empty.
    if (team && who->teamId == team->Id())
      worn = team->inventory->getEquipItem(slotType);
    else if (auto* found = who->items.find(isWornHere))
      worn = *found;
    Set(worn, who->raceType, IsHaveAppearance(worn, *who));
  }
  auto chr = who->data();
  // Only the shield slot can be locked. A character without a table row counts as one who needs no
  // shield.
  SetInteractable(slotType != ItemSlotType::Equip_Shield || (chr && chr->model().needShield));
}

void ItemSlotWidget::Set(const Ref<ItemSchema>& item, const RaceType& race, bool isHaveAppearanceItem) {
  item_ = item;
  matType_ = {};
  raceType_ = race;
  isHaveAppearanceItem_ = isHaveAppearanceItem;
  Invalidate();
}

void ItemSlotWidget::Set(ItemType type, const RaceType& race) {
  // This call clears matType_, so the type must be stored after it.
  Set(nullptr, race, false);
  matType_ = type;
}

bool ItemSlotWidget::IsHaveAppearance(const Ref<ItemSchema>& item, const MonsterInfo& who) {
  auto row = item ? item->data() : nullptr;
  if (!row || !row->isCostume()) return false;
  // Adding the offset turns a costume's slot into the one that covers its look. The sum counts
  // only if it is really such a slot and something is worn there.
  auto over = ItemSlotType(int(item->equipedSlot.value) + ItemSlotTypeUtil::FromMainToAppearance);
  return ItemSlotTypeUtil::IsCostumeAppearanceSlotOnly(over) && who.getEquipItem(over);
}

void ItemSlotWidget::SetInteractable(bool val) {
  GUIHelper::SetInteractable(Live<Node>(node()), val);
  setActive(locked, !val);
}

// Slots for costumes that only change the look have the names of the slots below them.
static ItemSlotType placeOf(ItemSlotType type) {
  using namespace ItemSlotTypeUtil;
  return IsCostumeAppearanceSlotOnly(type) ? ItemSlotType(int(type) - FromMainToAppearance) : type;
}

void ItemSlotWidget::DoInvalidate() {
  bool isEmpty = !item_ && matType_ == ItemType::None;
  // icon_ is set only in the callback, so it can still be null further down, where the method then
  // returns early.
  if (!isEmpty && poolingObjectHolder)
    poolingObjectHolder->manuallyPooling(
        *this, [](ItemSlotWidget& self) { self.icon_ = self.poolingObjectHolder->getComponent<ItemIconWidget>(); });
  setActive(icon_, !isEmpty);
  setActive(tmp_place, isEmpty);
  if (tmp_place) tmp_place->setText(LocalStringMgr::getString("slotnames", toText(placeOf(slotType))));
  // Testing item_ first matters: with no details open, an empty slot would otherwise compare null
  // with null and light up.
  setActive(selected, item_ && ItemDetailWindow::selectedBelong == item_);
  setActive(appearanceCopied, item_ && isHaveAppearanceItem_);
  if (isEmpty || !icon_) return;
  if (item_)
    icon_->Set(item_, raceType_);
  else
    icon_->Set(matType_, 1, false);
  icon_->SetAddIcon(ItemIconWidget::AddIcon::None);
  // Taps on the icon take the same path as taps on the slot around it.
  icon_->callback = whileAlive(*this, &ItemSlotWidget::OnClick);
  if (item_ && !allowCheckStat_) icon_->SetNotAllowCheckStat();
  if (appearanceCopied) appearanceCopied->setIndex(node().childCount());  // in front of the icon
}

}  // namespace Kelvo
