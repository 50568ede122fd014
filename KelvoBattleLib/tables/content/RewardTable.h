#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct ISpawnInfoData;
struct ItemData;

// How entries are picked from a reward.
ENUM(RewardPickType, Undefined, PickEach, EachProb, PickOneForAll, EachProbMin1);

namespace RewardTypeUtil {
RewardType Convert(RewardItemType type);  // None if it isn't a type of points
RewardItemType Convert(RewardType type);
inline bool isPoints(RewardType type) { return Convert(type) != RewardItemType::None; }
// The item that stands for the points in mails and events, or None.
ItemType itemOf(RewardType type);
RewardType pointsOf(ItemType type);
}  // namespace RewardTypeUtil

struct RewardPoint : Record {
  RewardType type{};
  int64_t min = 0, max = 0;
  float rate = 0;  // for experience: a relative amount that replaces min and max
  RewardPoint() = default;
  RewardPoint(RewardType t, int64_t least, int64_t most, float r = 0) : type(t), min(least), max(most), rate(r) {}
  FIELDS(type, min, max, rate)

  int64_t getValue(MersenneTwister& random) const;
};

// An entry of a reward: an item, a pet, a vehicle, points, or the id of another reward.
struct RewardItem : Record {
  using Type = RewardItemType;

  Type type{};
  ItemType itemType{};
  Text petId, vehicleId;
  Text group;            // an item, pet or vehicle group, or the id of a reward or a system support
  int min = 0, max = 0;  // number of pieces
  float prob = 0;
  uint8_t strengthen = 0;
  uint8_t tier = 0;
  Text strengthenProbId;  // id of a row that picks the strengthening level; replaces `strengthen`
  int period = 0;         // hours until the item expires; 0 for never
  List<ItemFlag> flags;   // flags that the item may get
  float flagProb = 0;
  int flagMin = 0, flagMax = 0;
  List<RaceType> raceTypes;  // races that can get the entry; absent for all
  FIELDS(type, itemType, petId, vehicleId, group, min, max, prob, strengthen, tier, strengthenProbId, period, flags,
         flagProb, flagMin, flagMax, raceTypes)

  bool CheckRaceType(RaceType race) const { return raceTypes.isAbsent() || raceTypes.contains(race); }
  Ptr<const ItemData> itemData() const;
  // Returns the strengthening level of a granted item and its number of option slots. With strengthenProbId, both are
  // picked at random, in this order.
  std::pair<uint8_t, OptionSlotNum> GetStrengthenAndOptionSlotNum(MersenneTwister& random, GradeType grade) const;
};

// The reward of a quest, a box, a monster or a rank.
struct RewardData : CSVTableDataMultiLine {
  Text id;
  TexturePath chestIcon;
  List<Ref<const RewardPoint>> points;
  List<Ref<const RewardItem>> items;
  Text questScrollRewardId;
  float questScrollProb = 0;
  RewardPickType pickType{};
  FIELDS(id, chestIcon, points, items, questScrollRewardId, questScrollProb, pickType)
  bool checkError() const override;

  // Picks one of the entries that the race can get, by weight. Returns null if all weights are 0.
  Ptr<const RewardItem> pick(MersenneTwister& random, RaceType race) const;
  // Picks each entry with its own probability. Draws one random number for each entry that the race can get.
  List<Ptr<const RewardItem>> pickEachProbability(RaceType race, MersenneTwister& random) const;
  // Returns whether the content of the reward is random.
  bool isHaveProb() const;
  // Returns whether `test` is true for any entry, including those of nested rewards. `prob` is the product of all
  // probabilities down to the entry.
  bool anyEntry(FunctionRef<bool(const RewardItem& entry, float prob)> test) const;
};

struct RewardTable : DataTable<RewardData> {
  bool IsPeriodReward(const Text& rewardId) const;  // whether any of its items expires

  // Return whether the reward can contain the item, directly or through nested rewards.
  bool IsIncludedInReward(const RewardData& reward, const ItemData& item) const;
  bool IsIncludedInReward(const Text& rewardId, const ItemData& item) const;
  // Checks all rewards of the spawned monster.
  bool IsIncludedInReward(const ISpawnInfoData& spawn, const ItemData& item) const;
};

}  // namespace KelvoBattleLib
