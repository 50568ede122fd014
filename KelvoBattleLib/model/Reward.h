#pragma once
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace KelvoBattleLib {

struct FishingJobData;
struct TeamInfo;

// Makes rewards: by chance, as the rows of RewardTable (presets) say, and fixed ones.
//
//   Reward::createRewardInfo(random, hero, wolf.level, {}, Data::row<RewardTable>("wolf"))
//
// What is chosen, how many and how strong, comes from the caller's generator in a fixed order of draws, so a seed tells
// it all; ids, flags, option slots and tiers are drawn elsewhere. A preset that there isn't gives none.
namespace Reward {

// The calling thread's own, for who has no other.
MersenneTwister& randomStatic();

// Shares on top of what is given.
struct BonusInfo {
  float expBonus = 0;  // for those who show it: experience comes without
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

// A quest's or a box's reward. Without a monster its level is -1.
Ref<RewardInfo> createRewardInfo(MersenneTwister& random, const TeamInfo& teamInfo, int mobLv,
                                 const BonusInfo& bonusInfo, Ptr<const RewardData> rewardPreset, int64_t bonusExp = 0);
// All that a killed monster drops. Each entry has its own chance here, whatever the preset's pick type says. A monster
// far below the character gives half. None when there is nothing to roll.
Ref<RewardInfo> createRewardInfo(MersenneTwister& random, const TeamInfo& teamInfo, int mobLv,
                                 const BonusInfo& bonusInfo, const List<Ptr<const RewardData>>& rewardPresets,
                                 int64_t bonusExp = 0);
// For nobody in particular, so without experience.
Ref<RewardInfo> createRewardInfoNoTeam(MersenneTwister& random, const BonusInfo& bonusInfo,
                                       Ptr<const RewardData> rewardPreset);
// None when the store's draw gave nothing.
Ref<RewardInfo> gotchaItemInStore(MersenneTwister& random, const TeamInfo& teamInfo, Ptr<const RewardData> rewardPreset,
                                  int totalCount);
Ref<RewardInfo> createRebuyReward(MersenneTwister& random, const TeamInfo& teamInfo,
                                  Ptr<const RewardData> rewardPreset);
// One catch. The angler's job level decides how much rarer the fish of higher levels are.
Ref<RewardInfo> createFishRewardInfo(MersenneTwister& random, const FishingJobData& jobData,
                                     Ptr<const RewardData> rewardPreset);
// Only which entries win.
List<Ptr<const RewardItem>> createItems(MersenneTwister& random, Ptr<const RewardData> rewardPreset,
                                        RaceType myRaceType);
// Adds what one entry gives to the reward, or to a new one when there is none yet.
void createRewardItem(const TeamInfo& teamInfo, MersenneTwister& random, const RewardItem& rewardItem,
                      Ref<RewardInfo>& reward);

// Roll of a reward: for whom, with which draws, and where everything goes. A period of 0 hours leaves it to the
// entries.
struct Roll {
  RaceType race;
  MersenneTwister& random;
  RewardInfo& out;
  const RewardData* preset = nullptr;  // whose entries are rolled
  const Roll* outer = nullptr;         // of the preset that names this one

  // The last argument counts where the preset has no pick type of its own.
  void pickRewardItemsFromPreset(const RewardData& rewardPreset, int totalCount, int periodHours = 0,
                                 RewardPickType defaultPickType = RewardPickType::EachProb) const;
  // False when nothing came of it. The pick type is for a reward that the entry names.
  bool addItemReward(const RewardItem& item, int periodHours = 0,
                     RewardPickType pickTypeForReward = RewardPickType::EachProb, int rewardCount = 1) const;

 private:
  bool addNested(const RewardItem& item, int count, int periodHours, RewardPickType pickType) const;
};

// --- single things

// Strength, slots, flags and lifetime of granted items.
struct ItemMake {
  uint8_t strengthen = 0;
  uint8_t tier = 0;
  OptionSlotNum slotNum = OptionSlotNum::Num1;
  int periodHours = 0;
  List<ItemFlag> flags;  // all of them by the chance below; Gotcha always
  float flagProb = 0;
};
bool doAddItem(RewardInfo& out, Ptr<const ItemData> itemData, int count, const ItemMake& how);  // false without a row
void doAddPet(RewardInfo& out, const Text& petType, int periodHours = 0);
void doAddVehicle(RewardInfo& out, const Text& vehicleId, int periodHours = 0);
bool doAddSystemSupport(RewardInfo& out, const Text& supportType, int supportValue, SystemSupport::SrcType srcType);

// Gold with its bonus. Experience has an operation of its own and is refused here.
void addPointReward(const BonusInfo& bonusInfo, RewardInfo& out, RewardType pointType, int64_t num);
// The rate is a share of what the character's level takes. Only the last gain of a reward counts.
void addExpReward(const TeamInfo& teamInfo, int mobLv, RewardInfo& out, int64_t expPoint, float expRate = 0,
                  bool isForPartyExp = false);
bool addItemReward(ItemType type, RewardInfo& out, int count);  // plain ones, disabled ones too

// --- fixed rewards

Ref<RewardInfo> createPointReward(const TeamInfo& teamInfo, int mobLv, const BonusInfo& bonusInfo,
                                  const List<PointDefInfo>& points, bool isForPartyExp = false);
// What a party member of that level earned for the character.
Ref<RewardInfo> createPartyPointReward(const TeamInfo& teamInfo, int partyMemberLevel,
                                       const List<PointDefInfo>& points);
Ref<RewardInfo> createRewardInfo(const List<ItemType>& itemTypes);
Ref<RewardInfo> createRewardInfo(const List<PointDefInfo>& pointTypes, const List<ItemDefInfo>& itemTypes);
Ref<RewardInfo> createRewardItem(ItemType itemType, int count, const ItemMake& how = {});  // none without a row
Ref<RewardInfo> createPet(const Text& petID, bool isRebuy);
Ref<RewardInfo> createVehicle(const Text& vehicleID, bool isRebuy);

}  // namespace Reward
}  // namespace KelvoBattleLib
