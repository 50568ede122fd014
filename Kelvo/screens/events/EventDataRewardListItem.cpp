/*
 * Shows one reward in a cell, either as a day of a calendar or as a plain item. For a calendar,
 * initListItem stores the day and its callback, sets the button, cover and glow from the state,
 * and passes the reward on to Set. The overloads of Set reduce their input to an item type, a
 * number and a strengthen level, which DoSet puts on the labels and the icon. A press on the
 * button reports the day to the callback, while a tap or a long press on the cell shows the
 * tooltip of the item.
 */
#include "Kelvo/screens/events/EventDataRewardListItem.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/ui/game/IconManager.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EventDataRewardListItem)

using SceneHelper::setActive;

// --- plain template

// A narrow column: day, reward, number and button.
void EventDataRewardListItem::plain(Node& node) {
  using namespace PlainParts;
  // These heights add up to plainHeight: the day takes 4 to 22, the picture ends at 66, the number
  // at 84, and the button takes 86 to 118 of 120. A change to one of them moves the others.
  constexpr float press = 32, line = 18, picture = 44;
  node.add<FitContent>();
  Rect::of(node).setSize({picture + look.gap, plainHeight});
  auto& size = node.add<LayoutSize>();
  size.setMin({picture, -1});
  size.setPreferred({picture + look.gap, plainHeight});
  size.setFlexible({1, -1});
  // The order matters: onSelectChange shows the first background for today and the second for
  // other days.
  for (auto& colour : {look.button, look.row}) {
    auto& back = addPlate(node, "back", colour, look.round);
    back.hitTarget = true;
    daybg.add(back);
  }
  auto& day = below(addText(node, "day", look.small), 4, line);
  shrinkToFit(day);
  fmtDay = localize(day, "starterpack", "day");
  auto& icon = addPicture(node, "icon", {}, {picture, picture}, {0, 0, 0, 0});
  pin(icon.node(), {0.5f, 1}, {0, -4 - line});
  this->icon = icon;
  tmp_num = below(addText(node, "pieces", look.small), 4 + line + picture, line);
  tmp_strengthen = below(addText(node, "strengthen", look.small), 4 + line, line);
  tmp_strengthen->colour = look.title;
  // Both anchors lie on the bottom edge, so the insets alone give the height: from 2 to 34 above
  // the edge, which is the 32 of press.
  auto placeBelow = [](auto& part) -> auto& { return stretch(part, {0, 0}, {1, 0}, {2, 2}, {2, -2 - press}); };
  Btn_Reward = placeBelow(addTextButton(node, "Btn_TakeDay", {}, {}, "Take"));
  Btn_Reward->node().get<Image>()->bare = {0.25f, 0.62f, 0.32f, 1};
  // Each field gets its own glow on the same button. initListItem shows at most one of them,
  // depending on whether the day is today.
  for (auto* glow : {&fxReceiveToday, &fxReceive}) *glow = LevelEffects::addPlainGlow(Btn_Reward->node());
  auto& shade = addPlate(node, "taken", {0.02f, 0.03f, 0.05f, 0.55f}, look.round);
  placeBelow(addPlate(shade.node(), "cover", look.disabled, look.round));  // covers the button
  placeBelow(addText(shade.node(), "text", look.small)).setText("Taken");
  disabled.add(shade.node());
  skipPlainFields(node, {"selected", "tmp_day", "tmp_level"});
}

// --- calendar days

void EventDataRewardListItem::onWake() {
  GUIHelper::AddLongButtonHandler(node(), *this, &EventDataRewardListItem::OnTab, &EventDataRewardListItem::OnHold,
                                  &EventDataRewardListItem::OnRelease);
  GUIHelper::AddButtonHandler(Btn_Reward, *this, &EventDataRewardListItem::onRewardRequest);
}

void EventDataRewardListItem::initListItem(std::optional<EventDataListItem> data, Callback<int> callback) {
  node().setActive(data.has_value());
  // Clear also drops the old day and callback, so a hidden cell can't report a claim.
  if (!data) return Clear();
  data_ = data;
  callback_ = std::move(callback);
  auto& [day, isToday, state, reward] = *data;
  // Days start at 1, so 0 matches no day and the cell gets the background of other days. data_
  // must be set before this call, since the day is compared with it.
  onSelectChange(isToday ? day : 0);
  // A cell with backgrounds shows the bare number, one without them the localized text.
  if (tmp_day)
    tmp_day->setText(daybg.isEmpty() ? LocalStringMgr::getFormat("starterpack", "day", {day})
                                     : Text(std::to_string(day)));
  if (fmtDay) fmtDay->setParams({day});

  using enum EventDataRewardState;
  // A claimed day keeps its button, but disabled; a day that isn't available yet has none.
  setActive(Btn_Reward, state != NotAvail);
  GUIHelper::SetInteractable(Btn_Reward, state != Received);
  for (auto& part : disabled) setActive(part, state == Received);
  setActive(fxReceive, state == CanReceive && !isToday);
  setActive(fxReceiveToday, state == CanReceive && isToday);
  Set(*reward);
}

void EventDataRewardListItem::onSelectChange(int day) {
  bool isIt = data_ && data_->day == day;
  setActive(selected, isIt);
  setActive(daybg.get(0), isIt);
  setActive(daybg.get(1), !isIt);
}

void EventDataRewardListItem::Clear() {
  material_ = nullptr;
  item_ = nullptr;
  callback_ = {};
  data_.reset();
  itemType_ = {};
  setActive(selected, false);
  if (tmp_day) tmp_day->setText("");
  if (fmtDay) fmtDay->setString("");
  setActive(Btn_Reward, false);
  setActive(icon, false);
}

void EventDataRewardListItem::onRewardRequest() {
  auto callback = callback_;  // copied, since the callback sets this cell again
  if (data_ && callback) callback(data_->day);
}

void EventDataRewardListItem::OnTab() {
  // Points have item types below 1 and so show no tooltip.
  if (int(itemType_) > 0) ItemTooltip::Show(itemType_, icon ? icon->node() : node());
}

// --- items

void EventDataRewardListItem::DoSet(ItemType itemType, int num, int strengthen) {
  // Types from 1 up are looked up in the item table, lower ones stand for points. A positive type
  // found in neither hides the icon and leaves the labels as they were.
  itemType_ = itemType;
  bool isPoint = int(itemType) < 1;
  auto row = isPoint ? nullptr : Data::GetItemData(itemType);
  auto point = RewardTypeUtil::pointsOf(itemType);
  setActive(icon, row || point != RewardType::None);
  if (row)
    IconManager::setIcon(icon, *row);
  else if (point != RewardType::None)
    ItemIconWidget::SetPoint(point, icon);
  else if (!isPoint)
    return;
  // isPoint is tested first, because points have no row that could tell whether they stack.
  setActive(tmp_num, num > 0 && (isPoint || row->isStackable()));
  if (tmp_num) tmp_num->setText(std::to_string(num));
  setActive(tmp_level, false);
  bool isStrong = row && row->isEquip() && strengthen > 0;
  setActive(tmp_strengthen, isStrong);
  if (isStrong) GUIHelper::setFormat(tmp_strengthen, {strengthen});
}

void EventDataRewardListItem::Set(const EventRewardItemUnit& reward) {
  // Without a reward item the cell keeps what it showed before.
  if (reward.rewardItem) Set(reward.rewardItem->getItemType(), reward.rewardItem->getItemCount());
}
void EventDataRewardListItem::Set(ItemType type, int num) {
  // DoSet doesn't touch these two, so without the reset material() and item() would still return
  // the previous content.
  material_ = nullptr;
  item_ = nullptr;
  DoSet(type, num, 0);
}
void EventDataRewardListItem::Set(const RewardItem& reward) {
  using enum RewardItemType;
  if (reward.type == Item || reward.type == Gold || reward.type == Crystal) Set(reward.itemType, reward.min);
}
void EventDataRewardListItem::Set(const Ref<ItemSchema>& data) {
  if (!data) return Clear();
  item_ = data;
  material_ = nullptr;
  // The number 0 hides the number label; the strengthen level appears if the item is equipment and
  // the level is above 0.
  DoSet(data->itemType(), 0, data->strengthen.value);
}
void EventDataRewardListItem::Set(ItemType type) {
  if (type == ItemType::None) return Clear();
  DoSet(type, 0, 0);
}
void EventDataRewardListItem::Set(const Ref<MaterialSchema>& mat, int num) {
  if (!mat) return Clear();
  material_ = mat;
  item_ = nullptr;
  // With a stack of 12, a `num` of -1 shows 12, 5 shows 5, and 0 hides the number.
  DoSet(mat->type(), num < 0 ? mat->num : num, 0);
}

void EventDataRewardListItem::SetStrengthen(int level) {
  // Writes the label without asking whether the item is equipment: 3 becomes "+3". DoSet sets the
  // same label, so call this after Set.
  setActive(tmp_strengthen, level > 0);
  if (tmp_strengthen) tmp_strengthen->setText(format("+{0}", level));
}

}  // namespace Kelvo
