/*
 * Turns reward presets into granted rewards by drawing from the caller's random generator. Most
 * functions here create a RewardInfo and let a Roll choose entries of the preset, which
 * addItemReward() then writes into that reward. An entry that names another preset leads through
 * addNested() back to pickRewardItemsFromPreset(), and the Roll objects linked by outer reveal a
 * preset that contains itself. The createRewardInfo() functions sum up experience and grant it
 * after the entries. The generator is shared, so adding, removing or reordering draws changes the
 * later results for the same seed.
 */
#include <cmath>

#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/HarvestTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib::Reward {

// --- choosing the entries of a preset

void Roll::pickRewardItemsFromPreset(const RewardData& rewardPreset, int totalCount, int periodHours,
                                     RewardPickType defaultPickType) const {
  auto& items = rewardPreset.items;
  if (items.isEmpty()) return;
  // Records this preset and links to the current Roll, so that addNested() can see the whole chain
  // of presets being rolled.
  Roll here{race, random, out, &rewardPreset, this};
  auto add = [&](Ptr<const RewardItem> item) { return item && here.addItemReward(*item, periodHours); };
  // Counts the entries that gave something, not those that won: a winner that draws an amount of 0
  // isn't counted.
  auto addWinners = [&] {
    int added = 0;
    for (int i = 0; i < totalCount; ++i)
      for (auto& item : rewardPreset.pickEachProbability(race, random)) added += add(item);
    return added;
  };
  using enum RewardPickType;
  // The preset's own pick type takes precedence, and the caller's default applies only if it is
  // undefined. PickEach has no case of its own and ends in the default branch, with one pick for
  // each round.
  switch (rewardPreset.pickType == Undefined ? defaultPickType : rewardPreset.pickType) {
    case EachProb:
      addWinners();
      return;
    case EachProbMin1:
      // The fallback gives a single entry if all rounds together added nothing, not one for each
      // round. With equal leading probabilities such as 0.1 and 0.1 it picks among the entries,
      // while 0.5 and 0.1 give the first one.
      if (addWinners() > 0) return;
      if (items.size() > 1 && items[0]->prob == items[1]->prob)
        add(rewardPreset.pick(random, race));
      else
        add(items[0].get());
      return;
    case PickOneForAll:
      // Picks once and multiplies the amount: with a totalCount of 10 and a drawn amount of 3, one
      // entry gives 30.
      if (auto item = rewardPreset.pick(random, race))
        here.addItemReward(*item, periodHours, PickOneForAll, totalCount);
      return;
    default:
      for (int i = 0; i < totalCount; ++i) add(rewardPreset.pick(random, race));
  }
}

// --- adding what an entry gives

static bool isEmptyGroup(const ItemTable::Items& rows, const RewardItem& item, RaceType race) {
  if (rows.isEmpty()) Logger::warning(format("ItemGroup({0} + {1}) is empty ", item.group, toText(race)));
  return rows.isEmpty();
}

// Picks a random pet or vehicle of the entry's group, or null if the group is empty.
template <class Table>
static auto pickOf(const RewardItem& item, MersenneTwister& random) {
  auto rows = Data::table<Table>()->getListsByGroup(item.group);
  if (rows.isEmpty()) Logger::error(format("{0}({1}) is empty ", item.type, item.group));
  return Pick(rows, random);
}

bool Roll::addItemReward(const RewardItem& item, int periodHours, RewardPickType pickTypeForReward,
                         int rewardCount) const {
  // The + 1 makes item.max itself a possible draw. An amount below 1 ends the call before anything
  // else is drawn.
  int drawn = random.Next(item.min, item.max + 1);
  if (drawn < 1) return false;
  int count = rewardCount * drawn;
  // A period from the caller overrides the entry's own, and 0 means that the caller has none.
  int period = periodHours != 0 ? periodHours : item.period;

  auto addItem = [&](Ptr<const ItemData> row, int num) {
    auto [strengthen, slots] = item.GetStrengthenAndOptionSlotNum(random, row ? row->grade : GradeType::None);
    return doAddItem(out, row, num, {strengthen, 0, slots, period, item.flags, item.flagProb});
  };
  // Draws a row for each unit, so a count of 3 can give three different items, each with its own
  // strengthening. A plain Item entry draws the strengthening once for the whole count.
  auto addRandomItems = [&](const ItemTable::Items& rows) {
    if (isEmptyGroup(rows, item, race)) return false;
    bool added = false;
    for (int i = 0; i < count; ++i) added |= addItem(Pick(rows, random), 1);
    return added;
  };
  auto ofRace = [&]() -> auto& { return Data::table<ItemTable>()->getItemsByGroupAndRace(item.group, race); };

  using enum RewardItemType;
  switch (item.type) {
    case Item:
      return addItem(item.itemData(), count);
    case ItemGroup:
      return addRandomItems(Data::table<ItemTable>()->getItemsByGroup(item.group));
    case ItemGroupStore:
      return addRandomItems(ofRace());
    // Takes the last row for the race instead of a random one, and gives the full count of it.
    case ItemGroupQuest:
      return !isEmptyGroup(ofRace(), item, race) && addItem(ofRace().last(), count);
    case Pet:
      for (int i = 0; i < (count == 0 ? 1 : count); ++i) doAddPet(out, item.petId, period);
      return true;
    case Vehicle:
      for (int i = 0; i < (count == 0 ? 1 : count); ++i) doAddVehicle(out, item.vehicleId, period);
      return true;
    case PetGroup: {
      auto row = pickOf<PetTable>(item, random);
      if (row) doAddPet(out, row->id, period);
      return bool(row);
    }
    case VehicleGroup: {
      auto row = pickOf<VehicleTable>(item, random);
      if (row) doAddVehicle(out, row->id, period);
      return bool(row);
    }
    case RewardItemType::Reward:
      return addNested(item, count, period, pickTypeForReward);
    case SystemSupport:
      // SystemSupport means the record here although an enumerator of that name is in scope,
      // because a name before :: is looked up among types and namespaces only.
      if (doAddSystemSupport(out, item.group, item.max, SystemSupport::SrcType::Reward)) return true;
      Logger::error("SystemSupport(" + item.group + ") is Notable ");
      return false;
    default:
      // The remaining types are points, added without any bonus. Experience is refused, as it has
      // to go through addExpReward().
      auto points = RewardTypeUtil::Convert(item.type);
      if (points == RewardType::None || points == RewardType::Exp) return false;
      out.points->Add(points, count);
      return true;
  }
}

bool Roll::addNested(const RewardItem& item, int count, int periodHours, RewardPickType pickType) const {
  auto nested = Data::row<RewardTable>(item.group);
  bool returns = false;
  // Walks from this Roll outwards. If preset A contains B and B contains A, the Roll for B finds A
  // in the chain and stops there.
  for (auto* around = this; around && nested; around = around->outer) returns |= around->preset == nested.get();
  if (!nested || returns) {
    Logger::error("Reward(" + item.group + (nested ? ") contains itself" : ") is empty "));
    return false;
  }
  // Nested points get no bonus. The count becomes the number of rounds for the nested entries, and
  // the period passed on overrides theirs unless it is 0. The result is true even if those rounds
  // add nothing.
  for (auto& point : nested->points) addPointReward(BonusInfo::Null, out, point->type, point->getValue(random));
  pickRewardItemsFromPreset(*nested, count, periodHours, pickType);
  return true;
}

// --- rolling whole presets

namespace {
// Experience is summed up first, since the actual gain depends on the character's level.
struct Exp {
  int64_t points = 0;
  float rate = 0;
};
}  // namespace

static void addPoints(const RewardData& preset, MersenneTwister& random, const BonusInfo& bonus, RewardInfo& out,
                      Exp& exp, bool halfGold = false) {
  for (auto& point : preset.points) {
    auto value = point->getValue(random);
    // Experience goes into exp instead of the reward; the caller decides what becomes of it.
    if (point->type == RewardType::Exp) {
      exp.points += value;
      exp.rate += point->rate;
      continue;
    }
    if (halfGold && point->type == RewardType::Gold) value = toLong(float(value) * 0.5f);
    addPointReward(bonus, out, point->type, value);
  }
}

Ref<RewardInfo> createRewardInfo(MersenneTwister& random, const TeamInfo& teamInfo, int mobLv,
                                 const BonusInfo& bonusInfo, Ptr<const RewardData> rewardPreset, int64_t bonusExp) {
  if (!rewardPreset) return nullptr;
  auto out = make<RewardInfo>();
  // The bonus experience is the starting value of the sum, so it is granted together with the
  // preset's own. The rate starts at 0.
  Exp exp{bonusExp};
  addPoints(*rewardPreset, random, bonusInfo, *out, exp);
  Roll{teamInfo.raceType, random, *out}.pickRewardItemsFromPreset(*rewardPreset, 1);
  addExpReward(teamInfo, mobLv, *out, exp.points, exp.rate);
  return out;
}

Ref<RewardInfo> createRewardInfo(MersenneTwister& random, const TeamInfo& teamInfo, int mobLv,
                                 const BonusInfo& bonusInfo, const List<Ptr<const RewardData>>& rewardPresets,
                                 int64_t bonusExp) {
  // Bonus experience alone is enough for a reward, even without presets.
  if (rewardPresets.isEmpty() && bonusExp < 1) return nullptr;
  auto out = make<RewardInfo>();
  bool farBelow = AbilityCalcParameter::calcExpRateByLevel(teamInfo.level(), mobLv) == 0;
  // An experience rate of 0 halves both the drop chance and the gold. With a drop bonus of 0.5 the
  // factor is then 1.5 * 0.5 = 0.75, so a probability of 0.4 becomes 0.3.
  float chance = (bonusInfo.itemDropBonus + 1) * (farBelow ? 0.5f : 1);
  Exp exp{bonusExp};
  for (auto& preset : rewardPresets) {
    if (!preset) continue;
    addPoints(*preset, random, bonusInfo, *out, exp, farBelow);
    // The entries are tried one by one here, whatever the pick type of the preset, so the Roll
    // must be given the preset for the check in addNested(). The race is tested first, and an
    // entry of another race uses up no random number.
    Roll roll{teamInfo.raceType, random, *out, preset.get()};
    for (auto& item : preset->items)
      if (item->CheckRaceType(roll.race) && random.NextFloat() < chance * item->prob) roll.addItemReward(*item);
  }
  addExpReward(teamInfo, mobLv, *out, exp.points, exp.rate);
  return out;
}

Ref<RewardInfo> createRewardInfoNoTeam(MersenneTwister& random, const BonusInfo& bonusInfo,
                                       Ptr<const RewardData> rewardPreset) {
  if (!rewardPreset) return nullptr;
  auto out = make<RewardInfo>();
  // Without a team there is no level to grant experience for, so this sum is dropped. Entries
  // aren't filtered by race either.
  Exp nobodys;
  addPoints(*rewardPreset, random, bonusInfo, *out, nobodys);
  for (auto& item : rewardPreset->items)
    if (random.NextFloat() < item->prob) Roll{RaceType(), random, *out, rewardPreset.get()}.addItemReward(*item);
  return out;
}

Ref<RewardInfo> gotchaItemInStore(MersenneTwister& random, const TeamInfo& teamInfo, Ptr<const RewardData> rewardPreset,
                                  int totalCount) {
  if (!rewardPreset) return nullptr;
  auto out = make<RewardInfo>();
  for (auto& point : rewardPreset->points) {
    auto value = point->getValue(random);
    if (point->type == RewardType::Exp)
      addExpReward(teamInfo, -1, *out, value, point->rate);
    else
      addPointReward(BonusInfo::Null, *out, point->type, value);
  }
  // PickEach is merely the default: unless the preset sets its own pick type, totalCount separate
  // picks are made.
  Roll{teamInfo.raceType, random, *out}.pickRewardItemsFromPreset(*rewardPreset, totalCount, 0,
                                                                  RewardPickType::PickEach);
  // Unlike the other functions, returns null instead of a reward that gives nothing.
  return RewardInfoUtil::IsEmpty(out) ? nullptr : out;
}

Ref<RewardInfo> createRebuyReward(MersenneTwister& random, const TeamInfo& teamInfo,
                                  Ptr<const RewardData> rewardPreset) {
  if (!rewardPreset) return nullptr;
  auto out = make<RewardInfo>();
  // Rolls the entries alone; the preset's points and experience are left out.
  Roll{teamInfo.raceType, random, *out}.pickRewardItemsFromPreset(*rewardPreset, 1);
  return out;
}

Ref<RewardInfo> createFishRewardInfo(MersenneTwister& random, const FishingJobData& jobData,
                                     Ptr<const RewardData> rewardPreset) {
  if (!rewardPreset) return nullptr;
  auto out = make<RewardInfo>();
  if (rewardPreset->items.isEmpty()) return out;
  float sum = 0;
  // Builds running sums of the weights. If the products inside log10 are 0.1 and 1, the weights
  // are 2 and 1 and the sums 2 and 3. A random 0.5 then gives a pick of 1.5 and the first entry,
  // and 0.8 gives 2.4 and the second. An entry without a row adds no weight and repeats the
  // previous sum.
  auto sums = rewardPreset->items.convertAll([&](auto& item) {
    auto row = item->itemData();
    if (row) sum += float(1 - std::log10(double(jobData.constVal * float(row->level) * jobData.fishSelect)));
    return sum;
  });
  float pick = sum * random.NextFloat();
  int caught = sums.indexIf([&](float upTo) { return upTo >= pick; });
  if (caught < 0) return out;
  auto& item = *rewardPreset->items[caught];
  auto row = item.itemData();
  // A catch gives at least one item, even where addItemReward() would give nothing for a draw of
  // 0.
  int count = std::max(1, random.Next(item.min, item.max + 1));
  auto [strengthen, slots] = item.GetStrengthenAndOptionSlotNum(random, row ? row->grade : GradeType::None);
  doAddItem(*out, row, count, {strengthen, 0, slots, item.period, item.flags, item.flagProb});
  return out;
}

// Returns the winning entries without granting them. The list is absent if there is no preset or
// it has no entries.
List<Ptr<const RewardItem>> createItems(MersenneTwister& random, Ptr<const RewardData> rewardPreset,
                                        RaceType myRaceType) {
  if (!rewardPreset || rewardPreset->items.isEmpty()) return nullptr;
  return rewardPreset->pickEachProbability(myRaceType, random);
}

void createRewardItem(const TeamInfo& teamInfo, MersenneTwister& random, const RewardItem& rewardItem,
                      Ref<RewardInfo>& reward) {
  // Creates the reward on first use, so repeated calls with the same reference collect in one
  // reward. It stays set even if the entry gives nothing.
  if (!reward) reward = make<RewardInfo>();
  Roll{teamInfo.raceType, random, *reward}.addItemReward(rewardItem);
}

}  // namespace KelvoBattleLib::Reward
