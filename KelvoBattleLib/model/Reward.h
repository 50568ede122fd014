#pragma once
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace KelvoBattleLib {

struct FishingJobData;
struct TeamInfo;

// Creates rewards: random ones from presets, which are the rows of RewardTable, and fixed ones.
//
//   Reward::createRewardInfo(random, hero, wolf.level, {}, Data::row<RewardTable>("wolf"))
//
// Items, counts and strength are drawn from the caller's generator in a fixed order, so a seed determines them. Ids,
// flags, option slots and tiers don't depend on it. Returns null if the preset is missing.
namespace Reward {

// Returns a thread-local generator, for callers without their own.
MersenneTwister& randomStatic();

// Bonuses as ratios: 0.5 adds 50%.
struct BonusInfo {
  float expBonus = 0;  // for display only; not applied to experience
  float itemDropBonus = 0;
  float goldDropBonus = 0;
  static const BonusInfo Null;
  void Clear() { *this = {}; }
};
inline constexpr BonusInfo BonusInfo::Null;

struct PointDefInfo {
  RewardType type{};
  int count = 0;
};
struct ItemDefInfo {
  ItemType type{};
  int count = 0;
};

// --- from presets

// Rolls the reward of a quest or a box. mobLv is -1 if there is no monster.
Ref<RewardInfo> createRewardInfo(MersenneTwister& random, const TeamInfo& teamInfo, int mobLv,
                                 const BonusInfo& bonusInfo, Ptr<const RewardData> rewardPreset, int64_t bonusExp = 0);
// Rolls everything that a killed monster drops. Each entry is rolled on its own, whatever the preset's pick type. If
// the monster is far below the character's level, gold and item chances are halved. Returns null if there is nothing to
// roll.
Ref<RewardInfo> createRewardInfo(MersenneTwister& random, const TeamInfo& teamInfo, int mobLv,
                                 const BonusInfo& bonusInfo, const List<Ptr<const RewardData>>& rewardPresets,
                                 int64_t bonusExp = 0);
// Rolls a reward without a character, and therefore without experience.
Ref<RewardInfo> createRewardInfoNoTeam(MersenneTwister& random, const BonusInfo& bonusInfo,
                                       Ptr<const RewardData> rewardPreset);
// Makes a random draw in the store. Returns null if it gives nothing.
Ref<RewardInfo> gotchaItemInStore(MersenneTwister& random, const TeamInfo& teamInfo, Ptr<const RewardData> rewardPreset,
                                  int totalCount);
Ref<RewardInfo> createRebuyReward(MersenneTwister& random, const TeamInfo& teamInfo,
                                  Ptr<const RewardData> rewardPreset);
// Rolls a catch while fishing. Fish of higher levels are rarer; how much rarer depends on the fishing level in jobData.
Ref<RewardInfo> createFishRewardInfo(MersenneTwister& random, const FishingJobData& jobData,
                                     Ptr<const RewardData> rewardPreset);
// Returns the entries that win, without creating a reward.
List<Ptr<const RewardItem>> createItems(MersenneTwister& random, Ptr<const RewardData> rewardPreset,
                                        RaceType myRaceType);
// Adds what an entry gives to the reward, which is created if null.
void createRewardItem(const TeamInfo& teamInfo, MersenneTwister& random, const RewardItem& rewardItem,
                      Ref<RewardInfo>& reward);

// Rolls rewards for a race, and adds them to `out`. A periodHours of 0 uses the period of each entry.
struct Roll {
  RaceType race;
  MersenneTwister& random;
  RewardInfo& out;
  const RewardData* preset = nullptr;  // the preset being rolled
  const Roll* outer = nullptr;         // roll of the enclosing preset, or null

  // defaultPickType applies if the preset has no pick type of its own.
  void pickRewardItemsFromPreset(const RewardData& rewardPreset, int totalCount, int periodHours = 0,
                                 RewardPickType defaultPickType = RewardPickType::EachProb) const;
  // Returns false if nothing was added. pickTypeForReward is the default pick type if the entry is a nested preset.
  bool addItemReward(const RewardItem& item, int periodHours = 0,
                     RewardPickType pickTypeForReward = RewardPickType::EachProb, int rewardCount = 1) const;

 private:
  bool addNested(const RewardItem& item, int count, int periodHours, RewardPickType pickType) const;
};

// --- single items, pets and vehicles

// Strength, slots, flags and lifetime of granted items.
struct NewItemOptions {
  uint8_t strengthen = 0;
  uint8_t tier = 0;
  OptionSlotNum slotNum = OptionSlotNum::Num1;
  int periodHours = 0;
  List<ItemFlag> flags;  // set together with probability flagProb; Gotcha is always set
  float flagProb = 0;
};
// Returns false if itemData is null or disabled.
bool doAddItem(RewardInfo& out, Ptr<const ItemData> itemData, int count, const NewItemOptions& options);
void doAddPet(RewardInfo& out, const Text& petType, int periodHours = 0);
void doAddVehicle(RewardInfo& out, const Text& vehicleId, int periodHours = 0);
bool doAddSystemSupport(RewardInfo& out, const Text& supportType, int supportValue, SystemSupport::SrcType srcType);

// Adds points, and the bonus for gold. Logs an error for experience, which needs addExpReward().
void addPointReward(const BonusInfo& bonusInfo, RewardInfo& out, RewardType pointType, int64_t num);
// Returns a ratio of the experience required for the next level.
int64_t relativeExp(int level, float rate);
// expRate adds relative experience. Replaces any earlier experience in `out`.
void addExpReward(const TeamInfo& teamInfo, int mobLv, RewardInfo& out, int64_t expPoint, float expRate = 0,
                  bool isForPartyExp = false);
bool addItemReward(ItemType type, RewardInfo& out, int count);  // adds items without any properties, even disabled ones

// --- fixed rewards

Ref<RewardInfo> createPointReward(const TeamInfo& teamInfo, int mobLv, const BonusInfo& bonusInfo,
                                  const List<PointDefInfo>& points, bool isForPartyExp = false);
// Creates the reward for points that a party member of the given level earned for the character.
Ref<RewardInfo> createPartyPointReward(const TeamInfo& teamInfo, int partyMemberLevel,
                                       const List<PointDefInfo>& points);
Ref<RewardInfo> createRewardInfo(const List<ItemType>& itemTypes);
Ref<RewardInfo> createRewardInfo(const List<PointDefInfo>& pointTypes, const List<ItemDefInfo>& itemTypes);
Ref<RewardInfo> createRewardItem(ItemType itemType, int count,
                                 const NewItemOptions& options = {});  // null for an unknown type
Ref<RewardInfo> createPet(const Text& petID, bool isRebuy);
Ref<RewardInfo> createVehicle(const Text& vehicleID, bool isRebuy);

}  // namespace Reward
}  // namespace KelvoBattleLib
