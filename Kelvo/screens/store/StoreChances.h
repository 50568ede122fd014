#pragma once
#include <variant>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace Kelvo {

// Possible content of a box: an entry of its reward, a member of a group, or points.
struct RewardItemInfo {
  using Member = std::variant<std::monostate, Ptr<const ItemData>, Ptr<const PetData>, Ptr<const VehicleData>>;
  Ptr<const RewardItem> item;
  Member groupElement;
  Ptr<const RewardPoint> point;
  RewardPickType pickType{};
  float prob = 0;      // from 0 to 1; without a pickType, all entries have the same chance instead
  int groupCount = 1;  // number of entries in the same row or group
  // If the entry is a box, the index of its image in ImgRewardBoxTable.
  int index = 0;
  Text rwdID;
};

// The chances that players see before they buy a box.
namespace StoreChances {

List<RewardItemInfo> of(const StoreData& entry, RaceType race);
List<RewardItemInfo> GetRewardList(const Text& rewardID, RewardItemType type, RaceType race);  // content of a group
// Returns whether a click on the entry shows its content.
constexpr bool isBox(RewardItemType type) {
  return type >= RewardItemType::ItemGroup && type <= RewardItemType::Reward;
}
// Returns the box if the reward contains nothing else except points, or null.
Ptr<const RewardItem> onlyBox(const RewardData& row);
// Returns what to show for an entry: some boxes with a single item are shown as that item.
RewardItemInfo shownEntry(const RewardItemInfo& info, RaceType race);
std::string percent(const RewardItemInfo& info);

}  // namespace StoreChances

}  // namespace Kelvo
