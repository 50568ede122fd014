/*
 * Splits a received reward into single elements and shows each one on a card that can be opened.
 * `StoreResultElem` holds the thing itself and decides whether it is announced;
 * `StoreResultItem::Set` keeps the element, the threshold and the tap callback, and fills the
 * widgets. `OpenCard` then flips an ordinary card at once, while a high-grade one only plays a
 * hint and waits for `OnClickItemCard`, which hands it to the callback. `OnMoveComplete` later
 * brings that card back with its front up. `Set` has to run first, because the choice depends on
 * the grade it puts into the grade widget.
 */
#include "Kelvo/screens/store/StoreResultItem.h"

#include "engine/play/AnimationPlayer.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoreResultItem)

using SceneHelper::setActive;

// --- StoreResultElem

StoreResultElem StoreResultElem::of(const Ref<IRebuyable>& petOrVehicle) {
  return {.vehicle = petOrVehicle.as<VehicleSchema>(), .pet = petOrVehicle.as<PetSchema>()};
}

List<StoreResultElem> StoreResultElem::of(const Ref<RewardInfo>& reward) {
  List<StoreResultElem> elems = empty;
  // A null reward gives an empty list, so the window has no cards to turn.
  if (!reward) return elems;
  for (auto& vehicle : reward->vehicles) elems.add(StoreResultElem{.vehicle = vehicle});
  for (auto& pet : reward->pets) elems.add(StoreResultElem{.pet = pet});
  for (auto& item : reward->items) elems.add(StoreResultElem{.item = item});
  for (auto& material : reward->materials) elems.add(StoreResultElem{.material = material});
  if (reward->points)
    for (auto& point : reward->points->vals) elems.add(StoreResultElem{.point = point});
  return elems;
}

RewardItemType StoreResultElem::Type() const {
  if (item) return RewardItemType::Item;
  if (pet) return RewardItemType::Pet;
  return vehicle ? RewardItemType::Vehicle : RewardItemType::None;
}

uint64_t StoreResultElem::Id() const { return item ? item->Id : pet ? pet->Id : vehicle ? vehicle->Id : 0; }

// A missing object or table row counts as `GradeType::None`, so callers can compare grades without
// checking for null.
static GradeType gradeOf(const auto& owned) {
  auto row = owned ? owned->data() : nullptr;
  return row ? row->grade : GradeType::None;
}

// Each kind has its own threshold, and a grade equal to it is enough. Stacks and points end at the
// null vehicle and give false.
bool StoreResultElem::NeedSystemMsg(const SystemMsgConfig& config) const {
  if (item) return gradeOf(item) >= config.ItemGrade;
  if (pet) return gradeOf(pet) >= config.PetGrade;
  return vehicle && gradeOf(vehicle) >= config.VehicleGrade;
}

void StoreResultElem::announce(const Ref<SystemMsgConfig>& config) const {
  auto parameters = Data::table<GameParameters>();
  // A given config wins over the default one. With neither config nor parameters, `rule` is null
  // and nothing is sent.
  auto rule = config || !parameters ? config : parameters->systemMsgConfigs->defaultConfig;
  if (!rule || !NeedSystemMsg(*rule) || Id() == 0) return;
  auto news = make<GachaSystemMsgNotify>();
  news->itemUid = Id();
  NetMsgExtension::Request(news);
}

// --- content of the card

void StoreResultItem::onWake() { GUIHelper::AddButtonHandler(back, *this, &StoreResultItem::OnClickItemCard); }

// Reads the widget, not the element, so a card without a grade widget has grade `None` for
// `isHigh()`, too.
GradeType StoreResultItem::gradeShown() const { return grade ? grade->grade() : GradeType::None; }

void StoreResultItem::Set(const StoreResultElem& elem, GradeType highGradeEffect, Callback<StoreResultItem&> onClick) {
  elem_ = elem;
  highGradeEffect_ = highGradeEffect;
  onClick_ = std::move(onClick);
  setActive(locked, false);
  setActive(optionSlots, false);
  setActive(tmp_tier, false);
  auto showOwned = [&](auto& owned, const Text& name) {
    auto row = owned->data();
    showContent(name, 0, row && GUIHelper::setSprite(img, row->icon));
    ExpiredAlertWidgetUtil::SetSafe(expiredAlert, *owned, true);
    setActive(grade, true);
    if (grade) grade->Set(gradeOf(owned));
  };
  if (elem.vehicle) return showOwned(elem.vehicle, VehicleDescTool::buildName(elem.vehicle->type));
  if (elem.pet) return showOwned(elem.pet, PetDescTool::buildName(elem.pet->type));
  if (elem.item) return showItem();
  if (elem.material) {
    auto& stack = *elem.material;
    auto row = Data::GetItemData(stack.type());
    showContent(ItemDescTool::BuildName(stack.type(), true), stack.num,
                row && GUIHelper::setSprite(img, ItemDescTool::getIcon(*row)));
  } else if (elem.point) {
    auto& point = *elem.point;
    showContent(LocalStringMgr::getString("points", toText(point.type)), point.point,
                GUIHelper::setSprite(img, ItemIconWidget::getPointRewardIconPath(point.type)));
  }
  // Reached only without a vehicle, pet or item. The grade is reset as well as hidden, since
  // `gradeShown()` would otherwise still return that of an earlier element.
  setActive(expiredAlert, false);
  setActive(grade, false);
  if (grade) grade->Set(GradeType::None);
}

void StoreResultItem::showContent(const Text& name, int64_t count, bool hasPicture) {
  setActive(img, hasPicture);
  if (tmp_txt) tmp_txt->setText(name);
  // A count of 0 hides the number; owned things pass 0, while a stack of 5 shows it.
  setActive(tmp_num, count > 0);
  if (count > 0) GUIHelper::setFormat(tmp_num, {count});
}

void StoreResultItem::showItem() {
  auto& item = *elem_.item;
  auto row = item.data();
  showContent(ItemDescTool::BuildName(item.itemType(), true), 0,
              row && GUIHelper::setSprite(img, ItemDescTool::getIcon(*row)));
  ExpiredAlertWidgetUtil::SetSafe(expiredAlert, item, true);
  setActive(tmp_tier, item.tier.value != 0);
  if (item.tier.value) GUIHelper::setTier(tmp_tier, item.tier.value);
  bool isCostume = row && row->isCostume();
  setActive(optionSlots, !isCostume);
  if (optionSlots && !isCostume) optionSlots->Set(item);
  setActive(grade, !isCostume);
  // Also set for costumes, whose grade is hidden: a costume of a high grade still waits for a tap.
  if (grade) grade->Set(gradeOf(elem_.item));
  auto team = Session::getTeamInfo();
  if (!row || !team) return;
  using enum ApplyResult;
  auto result = row->canApply(team->raceType, team->level(), item.gotcha());
  // A level that is too low, or `Err_NotEquip`, doesn't count as locked; any other failure shows
  // the lock.
  setActive(locked, result != Success && result != Err_NeedMoreLevel && result != Err_NotEquip);
}

// --- opening the card

void StoreResultItem::SetFront(bool isFront) {
  setActive(back, !isFront);
  setActive(front, isFront);
}

void StoreResultItem::OpenCard() {
  // A high-grade card keeps `IsOpen` false here, which is how the window knows that a tap is still
  // due.
  if (!isHigh()) return FlipCard();
  if (anim) anim->PlayHighGrade(gradeShown());
}

void StoreResultItem::FlipCard() {
  IsOpen = true;
  if (anim) anim->PlayFlip(gradeShown());
}

void StoreResultItem::SetGradeEffect() {
  if (anim) anim->SetGradeEffect(gradeShown());
}

void StoreResultItem::OnClickItemCard() {
  if (IsOpen) return;
  IsOpen = true;
  if (anim) anim->node().setActive(false);
  // Calls a copy, so `onClick_` may be replaced while the callback runs.
  if (auto callback = onClick_) callback(*this);
}

void StoreResultItem::OnMoveComplete() {
  if (!anim) return;
  // Disabled before the node is activated again, so that the animator doesn't play over the front
  // set here.
  if (anim->animator) anim->animator->setEnabled(false);
  SetGradeEffect();
  SetFront(true);
  anim->node().setActive(true);
}

}  // namespace Kelvo
