/*
 * Draws one offer in a store's list and formats the texts about limits and times that go with it.
 * Set stores the offer and redraws at once; DoInvalidate fills in picture, name and prices, and
 * showLimit decides whether the cell can be tapped. A tap passes the offer to callback, unless it
 * is a recipe the character knows. While a limit is used up but will be reset, onFrame looks once
 * a second whether it has been, and redraws.
 */
#include "Kelvo/screens/store/StoreListItem.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/UIUtil.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoreListItem)

using SceneHelper::setActive;

static Text text(const Text& key) { return LocalStringMgr::getString("store", key); }

// --- texts

Text StoreListItem::getBuyableString(const StoreData& entry, bool shortForm) {
  // With a limit of 5 and 3 purchases, 2 are left and go into the text "buyablecount_" plus the
  // name of the reset type. At 0 or below, "buyexceed_" is used instead, without a number. Each
  // reset type of limited goods thus needs both texts.
  int left = entry.restrictLimit - StoreHelper::GetPurchaseCount(entry);
  auto reset = toText(entry.restrictResetType);
  Text line =
      left < 1 ? text("buyexceed_" + reset) : LocalStringMgr::getFormat("store", "buyablecount_" + reset, {left});
  return shortForm ? line : Text(line.str() + " " + text(format("restrictType_{0}", entry.restrictType)).str());
}

Text StoreListItem::getRemainTimeString(const DateOffset& time) {
  const std::pair<int64_t, const char*> units[] = {
      {ticksPerDay, "overday"}, {ticksPerHour, "overhour"}, {ticksPerMinute, "overmin"}, {ticksPerSecond, "oversec"}};
  // A time in the past counts as 0 and ends at the seconds, which accept any rest. Otherwise the
  // largest unit that fits is used and the remainder dropped: 90 minutes read as 1 hour, 30
  // seconds as 30 seconds. From 365 days on there is no number.
  auto left = std::max<int64_t>(0, time - TimeUtil::Now());
  if (left >= 365 * ticksPerDay) return text("overyear");
  for (auto& [length, key] : units)
    if (left >= length || length == ticksPerSecond) return LocalStringMgr::getFormat("store", key, {left / length});
  return {};
}

// Sales end at the local time of the device.
static DateOffset onDevice(const DateTime& clock) {
  // The clock time comes without a zone. With the device's present offset of 120 minutes, 18:00
  // means 16:00 UTC.
  return {clock, TimeUtil::ConvertToDateTime(TimeUtil::NowTicks()).offsetMinutes()};
}

USec StoreListItem::endOfSale(const StoreData& entry) { return TimeUtil::ToUSec(onDevice(entry.periodEnd)); }

Text StoreListItem::getPeriodTimeString(const StoreData& entry) {
  if (entry.periodEnd == DateTime()) return "";
  return getRemainTimeString(onDevice(entry.periodEnd)).str() + text("periodend").str();
}

Text StoreListItem::getResetTimeString(const StoreData& entry) {
  auto next = StoreRules::nextResetTime(entry.restrictResetType);
  // 0 means that the limit has no reset.
  if (next == 0) return "";
  return getRemainTimeString(TimeUtil::FromUSec(next)).str() + text("resetend").str();
}

// --- StoreListItem

void StoreListItem::plain(Node& node) {
  using namespace PlainParts;
  colorDefault = look.text;
  constexpr float side = 84, tag = 24;
  PlainIconRow row(node, side, 3);
  selected = addPlate(node, "selected", chosen, look.round).node();
  itemIcon = row.addIcon();
  // The strip is 24 high and the icon 84, so its centre lies 30 below that of the icon and their
  // lower edges meet. The sign for a period sits 30 above the icon's centre instead, in the top
  // right corner.
  auto& recipe = addPicture(node, "recipe", {}, {side, tag}, {0.02f, 0.03f, 0.05f, 0.75f});
  iconCraftRecipe = pin(recipe, {0, 0.5f}, {look.gap, (tag - side) / 2}).node();
  auto& word = addText(*iconCraftRecipe, "word", look.small);
  localize(word, "itemtypes", "blueprint");
  shrinkToFit(word);
  iconPeriod =
      pin(HudLook::addIcon(node, "soon", {}, tag), {0, 0.5f}, {look.gap + side - tag, (side - tag) / 2}).node();
  tmp_name = row.addLine("name", 0, look.normal);
  tmp_purchase = row.addLine("limit", 1, look.small);
  // The label's own node also serves as purchasedObj, so both are switched together in showLimit.
  purchasedObj = tmp_purchase->node();
  auto learned = row.addLine("learned", 1, look.small);
  localize(*learned, "store", "learned");
  craftAlreadyLearned = learned->node();
  tmp_periodRemain = row.addLine("sale", 2, look.small);
  periodRemain = tmp_periodRemain->node();
  tmp_resetRemain = row.addLine("reset", 1, look.small, TextSide::Right);
  for (auto& label : {tmp_purchase, learned}) label->colour = look.title;
  for (auto& label : {tmp_periodRemain, tmp_resetRemain}) label->colour = look.faint;
  // The prices are placed from right to left, so the first one is at the right edge.
  float right = -look.gap;
  for (auto* price : {&this->price, &price2}) {
    *price = addPrice(node, "price");
    auto& place = Rect::of((*price)->node());
    place.setAnchors({1, 0}, {1, 0});
    place.setAnchoredPos({right - place.size().x / 2, look.gap + place.size().y / 2});
    right -= place.size().x + 2 * look.gap;
  }
  skipPlainFields(node, {"tmp_desc", "tmp_amount", "tmp_extraDesc", "img"});  // a tap shows the description
}

void StoreListItem::onWake() {
  // Kept because showLimit switches this button on and off.
  btn_ = GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &StoreListItem::OnSelect);
}

void StoreListItem::OnSelect() {
  if (data_ && callback && !isLearned_) callback(data_);
}

// Compares pointers, so it must get the same table row as Set did.
void StoreListItem::onSelectedMsg(Ptr<const StoreData> data) { setActive(selected, data_ == data); }

void StoreListItem::Set(Ptr<const StoreData> data, bool isselected) {
  data_ = data;
  setActive(selected, isselected);
  InvalidateEffect();
  InvalidateNow();
}

void StoreListItem::InvalidateEffect() {
  // An unchanged path keeps the present effect instead of loading it again. Needs data_, so Set
  // assigns it first.
  if (data_->effect == effectPath_) return;
  if (effect_) destroy(*effect_);
  effectPath_ = data_->effect;
  effect_ = effectPath_.isAbsent() || !AssetLoader::Instance
                ? nullptr
                : AssetLoader::Instance->LoadUI(effectPath_, Live<Node>(node()), true);
  if (auto place = effect_ ? effect_->rect() : nullptr)
    place->setAnchoredPos({});  // stays there if the cell is resized
}

void StoreListItem::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!data_ || !team) return;
  auto& entry = *data_;
  showPicture();
  if (price) price->Set(entry.priceInfo, 1);
  bool hasSecond = entry.priceInfo2.paymentType != RewardType::None;
  setActive(price2, hasSecond);
  if (price2 && hasSecond) price2->Set(entry.priceInfo2, 1);

  bool isRecipe = entry.category == StoreCategory::CraftRecipe;
  auto item = Data::GetItemData(entry.itemType);
  // A recipe for a stackable item gets a colour of its own; other recipes look like normal goods.
  auto& colour = isRecipe && item && item->isStackable() ? colorConsumtionCraftRecipe : colorDefault;
  GUIHelper::setText(tmp_name, format("<color=#{0}>{1}", UIUtil::ColorToHex(colour), StoreDescTool::BuildName(entry)));
  GUIHelper::setText(tmp_desc, StoreDescTool::BuildDesc(entry));
  // Goods and points are added up: 500 points and no items read 500. A total of 1 or less shows
  // nothing.
  int amount = entry.count1 + entry.count2 + entry.pointCount;
  GUIHelper::setText(tmp_amount, amount > 1 ? std::to_string(amount) : "");
  auto rewards = Data::table<RewardTable>();
  setActive(iconPeriod,
            rewards && (rewards->IsPeriodReward(entry.rewardId1) || rewards->IsPeriodReward(entry.rewardId2)));
  setActive(periodRemain, entry.HasPeriod());
  // The updater reads data_ from the cell each time it runs, so it follows when Set assigns
  // another offer.
  if (entry.HasPeriod())
    UITimeUpdater::SetCustomUpdater(tmp_periodRemain, *this, [](StoreListItem& self) {
      GUIHelper::setText(self.tmp_periodRemain, getPeriodTimeString(*self.data_));
    });
  showLimit();

  isLearned_ = StoreHelper::isLearned(entry);
  setActive(craftAlreadyLearned, isLearned_);
  setActive(iconCraftRecipe, isRecipe);
}

void StoreListItem::showPicture() {
  auto& entry = *data_;
  auto race = Session::raceTypeVarient();
  auto item = Data::GetItemData(entry.itemType);
  int count = entry.count1 + entry.count2;
  if (count == 1) count = 0;  // a single item needs no number
  // With an icon widget the entry's own image comes first, then the item, then the points. img is
  // the fallback for cells without the widget.
  if (itemIcon) {
    if (!entry.img.isAbsent())
      itemIcon->SetWithVarient(entry.img, race, count);
    else if (entry.itemType != ItemType::None)
      itemIcon->Set(entry.itemType, count, false);
    else if (entry.pointType != RewardType::None)
      itemIcon->SetPoint(entry.pointType, entry.pointCount);
    else
      itemIcon->Clear();
    return;
  }
  if (!img) return;
  if (!entry.img.isAbsent())
    GUIHelper::setSpriteWithVarient(img, entry.img, race);
  else if (item)
    GUIHelper::setSprite(img, ItemDescTool::getIcon(*item));
  else
    ItemIconWidget::SetPoint(entry.pointType, img);
  img->setNativeSize();
  setActive(img, true);
}

// If several reasons prevent a purchase, the last one is shown.
void StoreListItem::showLimit() {
  auto& entry = *data_;
  bool isLimited = entry.restrictType != StoreRestrictType::None;
  // A later refusal also replaces the count: an offer with 2 purchases left that is disabled shows
  // "buylock" and can't be tapped.
  bool isLeft = StoreHelper::GetPurchasableCountByLimit(entry) > 0;
  Text reason = isLimited ? getBuyableString(entry, true) : Text();
  auto refuse = [&](const char* key) {
    reason = text(key);
    isLeft = false;
  };
  auto events = EventDataManager::Instance;
  // Without event data, a content unlock counts as not available.
  if (entry.category == StoreCategory::ContentOpen && !(events && events->isHaveContentOpen(entry)))
    refuse("alreadybuywait");
  if (StoreLockManager::Instance && StoreLockManager::Instance->isDisable(entry.id)) refuse("buylock");
  setActive(purchasedObj, !reason.isAbsent());
  setActive(tmp_purchase, !reason.isAbsent());
  GUIHelper::setText(tmp_purchase, reason);
  GUIHelper::SetInteractable(btn_, isLeft);

  // Also turns on the check in onFrame, so it stays false for limits that are never reset.
  resetable_ = isLimited && StoreHelper::GetPurchasableCountByLimit(entry) < 1 &&
               entry.restrictResetType != StoreRestrictResetType::None;
  setActive(tmp_resetRemain, resetable_);
  if (resetable_)
    UITimeUpdater::SetCustomUpdater(tmp_resetRemain, *this, [](StoreListItem& self) {
      GUIHelper::setText(self.tmp_resetRemain, getResetTimeString(*self.data_));
    });
}

// The limit may be reset while the item is visible.
void StoreListItem::onFrame() {
  if (!resetable_ || (resetInfoCheckTime_ -= frameTime.delta) > 0) return;
  resetInfoCheckTime_ = 1;
  // The redraw runs showLimit, which clears resetable_ and so ends this check.
  if (StoreHelper::GetPurchasableCountByLimit(*data_) > 0) Invalidate();
}

}  // namespace Kelvo
