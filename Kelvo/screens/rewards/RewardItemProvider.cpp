/*
 * Flattens rewards into a list of cells. Set clears the list and calls AddToList for each id,
 * which walks through the items, descends into nested rewards and then adds the points; the grid
 * later fills single cells by index.
 */
#include "Kelvo/screens/rewards/RewardItemProvider.h"

#include "Kelvo/ui/game/RewardWidgets.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

void RewardItemProvider::Set(const List<Text>& rewardIds, const List<Text>& more) {
  Clear();
  for (auto& ids : {rewardIds, more})
    for (auto& id : ids) AddToList(id);
}

void RewardItemProvider::AddToList(const Text& rewardId) {
  auto row = rewardId.isEmpty() ? nullptr : Data::row<RewardTable>(rewardId);
  // adding_ is a stack of the rewards being expanded: if A contains B and B contains A, the inner
  // A is skipped, but a reward nested twice side by side is expanded twice.
  if (!row || adding_.contains(rewardId)) return;
  adding_.add(rewardId);
  TovakCoreLib::Set<Text> groups = empty;
  for (auto& item : row->items) {
    // A group is handled once per reward, since its first item already stands for it.
    if (!item->group.isEmpty() && !groups.add(item->group)) continue;
    auto itemData = item->itemData();
    if (item->type == RewardItemType::Reward)
      AddToList(item->group);
    else if (itemData && !itemData->rewardId.isEmpty())
      AddToList(itemData->rewardId);
    else if (!item->group.isEmpty())
      for (auto& one : Data::table<ItemTable>()->getItemsByGroup(item->group)) list_.add({one, nullptr});
    else
      list_.add({nullptr, item});
  }
  for (auto& point : row->points) addPoint(*point);
  adding_.removeAt(adding_.size() - 1);
}

void RewardItemProvider::addPoint(const RewardPoint& point) {
  // Relies on the order of RewardType: kinds outside Crystal to SkyLight are dropped.
  if (point.type < RewardType::Crystal || point.type > RewardType::SkyLight) return;
  auto type = RewardTypeUtil::Convert(point.type);
  // If a type occurs again, the minimum and maximum of the first one remain.
  if (list_.any([=](auto& entry) { return entry.rewardItem && entry.rewardItem->type == type; })) return;
  auto item = make<RewardItem>();
  item->type = type;
  item->min = toInt(point.min);
  item->max = toInt(point.max);
  list_.add({nullptr, item});
}

void RewardItemProvider::Set(int idx, Node& cell) {
  auto widget = cell.get<RewardWidget_Item>();
  auto& entry = list_[idx];
  if (!widget) return;
  if (entry.rewardItem)
    widget->Set(*entry.rewardItem, true);
  else
    widget->Set(entry.itemData->id, 0, 0);
}

}  // namespace Kelvo
