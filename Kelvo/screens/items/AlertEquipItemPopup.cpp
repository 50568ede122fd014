/*
 * Builds a small panel that offers one item, and compares other items with that offer.
 * SetEquipItemPopUp stores the offer, fills in the icon and name and shows the panel. One button
 * closes the panel and equips the item, the other just closes it. Closing doesn't clear item_
 * here, so the comparisons go on using the last offer.
 */
#include "Kelvo/screens/items/AlertEquipItemPopup.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AlertEquipItemPopup)

void AlertEquipItemPopup::plain(Node& node) {
  using namespace PlainParts;
  const Vector2 size{300, 72};
  setFixedLayout(node, size);
  node.add<AvoidOverlap>();
  auto& panel = addPicture(node, "panel", {}, size, HudLook::glass, look.round);
  itemIconWidget = addPlain<ItemIconWidget>(panel.node(), "icon");
  Rect::of(itemIconWidget->node()).setSize(Vector2::one * 60);
  pin(itemIconWidget->node(), {0, 0.5f}, {6, 0});
  auto& name = addText(panel.node(), "name", {}, {}, look.small);
  name.side = TextSide::Left;
  // The left margin of 74 is the icon's offset of 6, its width of 60 and a gap of 8. The right
  // margin keeps the name clear of the close button.
  stretch(name.node(), {0, 0.5f}, {1, 1}, {74, 0}, {look.line + 8, 0});
  shrinkToFit(name);
  tmpItemName = name;
  btnEquip = addTextButton(panel.node(), "btnEquip", {}, {120, 30}, "Use it");
  pin(btnEquip->node(), {0, 0}, {74, 6});
  HudLook::makeGold(btnEquip->node());
  btnClose = addTextButton(panel.node(), "btnClose", {}, {look.line, look.line}, "×");
  pin(btnClose->node(), {1, 1}, {-4, -4});
  HudLook::makeGlass(btnClose->node());
}

void AlertEquipItemPopup::onWake() {
  GUIHelper::AddButtonHandler(btnEquip, *this, &AlertEquipItemPopup::OnEquipNow);
  GUIHelper::AddButtonHandler(btnClose, *this, [](AlertEquipItemPopup& self) { self.Close(); });
}

void AlertEquipItemPopup::SetEquipItemPopUp(const Ref<GetItemInfo>& item) {
  item_ = item;
  item->setTo(itemIconWidget, tmpItemName, true);
  DoShow();
}

void AlertEquipItemPopup::OnEquipNow() {
  Close();
  if (item_) item_->equipNow();
}

// A pet matches another pet and a vehicle another vehicle, while items must have the same slot in
// their table rows. Without an offer or a row, there is no match.
bool AlertEquipItemPopup::CheckIsSameSlot(const GetItemInfo& other) const {
  if (!item_) return false;
  if (item_->pet || item_->vehicle) return (item_->pet && other.pet) || (item_->vehicle && other.vehicle);
  auto own = item_->item ? item_->item->data() : nullptr, others = other.item ? other.item->data() : nullptr;
  return own && others && own->slot == others->slot;
}

// An offer must have been set before, since item_ is read here without a check.
bool AlertEquipItemPopup::IsBetterThanItem(const GetItemInfo& other) const {
  if (item_->pet && other.pet) return other.pet->isBetterThan(*item_->pet);
  if (item_->vehicle && other.vehicle) return other.vehicle->isBetterThan(*item_->vehicle);
  auto row = item_->item && other.item ? other.item->data() : nullptr;
  if (!row || !row->isEquip() || !item_->item->data()) return false;
  auto& team = *Session::getTeamInfo();
  auto rating = [&](auto& item) { return Data::table<ItemTable>()->CalcRating(*item, team.level()); };
  // The comparison is strict, so an item of equal rating isn't better. A higher rating isn't
  // enough either: the hero's class and level must allow the item.
  return rating(item_->item) < rating(other.item) &&
         row->canApply(team.raceType, team.level(), other.item->gotcha()) == ApplyResult::Success;
}

}  // namespace Kelvo
