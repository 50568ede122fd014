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

// How a roll chooses among the entries of a reward.
ENUM(RewardPickType, Undefined, PickEach, EachProb, PickOneForAll, EachProbMin1);

namespace RewardTypeUtil {
RewardType Convert(RewardItemType type);  // None for what isn't a kind of points
RewardItemType Convert(RewardType type);
}  // namespace RewardTypeUtil

struct RewardPoint : Record {
  RewardType type{};
  int64_t min = 0, max = 0;
  float rate = 0;  // in place of them, for experience as a share
  RewardPoint() = default;
  RewardPoint(RewardType t, int64_t least, int64_t most, float r = 0) : type(t), min(least), max(most), rate(r) {}
  FIELDS(type, min, max, rate)

  int64_t getValue(MersenneTwister& random) const;
};

// Entry of a reward: an item, a pet, a vehicle, points, or another reward by its id.
struct RewardItem : Record {
  using Type = RewardItemType;

  Type type{};
  ItemType itemType{};
  Text petId, vehicleId;
  Text group;            // or the id of a reward or a system support
  int min = 0, max = 0;  // how many
  float prob = 0;
  uint8_t strengthen = 0;
  uint8_t tier = 0;
  Text strengthenProbId;  // draws the strengthening in place of that
  int period = 0;         // hours until the item expires; 0 for never
  List<ItemFlag> flags;   // that it may get
  float flagProb = 0;
  int flagMin = 0, flagMax = 0;
  List<RaceType> raceTypes;  // who is offered it; absent for everybody
  FIELDS(type, itemType, petId, vehicleId, group, min, max, prob, strengthen, tier, strengthenProbId, period, flags,
         flagProb, flagMin, flagMax, raceTypes)

  bool CheckRaceType(RaceType race) const { return raceTypes.isNone() || raceTypes.contains(race); }
  Ptr<const ItemData> itemData() const;
  // The strengthening of a granted item and its option slots. For a drawn one they take a draw each, in this order.
  std::pair<uint8_t, OptionSlotNum> GetStrengthenAndOptionSlotNum(MersenneTwister& random, GradeType grade) const;
};

// Reward of a quest, a box, a monster or a rank.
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

  // One entry by its weight among those that the race is offered, with one draw. None when they all weigh nothing.
  Ptr<const RewardItem> pick(MersenneTwister& random, RaceType race) const;
  // Each entry by its own chance, with one draw for each that the race is offered.
  List<Ptr<const RewardItem>> pickEachProbability(RaceType race, MersenneTwister& random) const;
  // Whether it depends on chance what comes out.
  bool isHaveProb() const;
  // Whether the test holds for an entry, or for one of a reward that it contains. It hears the chance of all the way.
  bool anyEntry(FunctionRef<bool(const RewardItem& entry, float prob)> test) const;
};

struct RewardTable : DataTable<RewardData> {
  bool IsPeriodReward(const Text& rewardId) const;  // whether something in it expires

  // Whether the reward can yield the item, also by way of other rewards.
  bool IsIncludedInReward(const RewardData& reward, const ItemData& item) const;
  bool IsIncludedInReward(const Text& rewardId, const ItemData& item) const;
  bool IsIncludedInReward(const ISpawnInfoData& spawn, const ItemData& item) const;  // dropped there
};

}  // namespace KelvoBattleLib
