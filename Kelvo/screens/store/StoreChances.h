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
  float prob = 0;      // a share; of rows that don't say how they pick, all have the same
  int groupCount = 1;  // these all
  // Its picture, where it is a box: the slot of a row of ImgRewardBoxTable.
  int index = 0;
  Text rwdID;
};

// Chances that players are told before they buy a box.
namespace StoreChances {

List<RewardItemInfo> of(const StoreData& entry, RaceType race);
List<RewardItemInfo> GetRewardList(const Text& rewardID, RewardItemType type, RaceType race);  // what is in a group
// Entry that can be pressed to see what is in it.
constexpr bool isBox(RewardItemType type) {
  return type >= RewardItemType::ItemGroup && type <= RewardItemType::Reward;
}
Ptr<const RewardItem> onlyBox(const RewardData& row);  // that is all there is in a reward, beside points
// A box with a single thing in it may say so: then it shows in place of the box.
RewardItemInfo look(const RewardItemInfo& info, RaceType race);
std::string percent(const RewardItemInfo& info);

}  // namespace StoreChances

}  // namespace Kelvo
