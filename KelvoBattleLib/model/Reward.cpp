/*
 * Builds rewards whose contents the caller names. The create functions make a RewardInfo and fill
 * it through the add functions, which append to its lists of items, stacks, pets and vehicles, or
 * to its points. Items come in two ways: doAddItem() applies options and respects disabled rows,
 * while addItemReward() adds plain ones. Experience takes a path of its own, because it depends on
 * the character's level and present experience.
 */
#include "KelvoBattleLib/model/Reward.h"

#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Single items, pets, vehicles, points, and fixed rewards. Random rolls are in RewardRolls.cpp.
namespace KelvoBattleLib::Reward {

// Each thread has its own generator, so no lock is needed, but the reference must not be passed to
// another thread.
MersenneTwister& randomStatic() {
  static thread_local auto random = MersenneTwister::unpredictable();
  return random;
}

static uint32_t endOf(int periodHours) {
  // 0 hours gives 0 instead of the current time, so something without a period doesn't look as if
  // it ended at once. 2 hours gives the current time plus 2 * Const_SecPerHour.
  return periodHours == 0 ? 0 : TimeUtil::GetCurrentUSec() + uint32_t(periodHours) * TimeUtil::Const_SecPerHour;
}

// --- items

static ItemSchema& addNewItem(RewardInfo& out, ItemType type) {
  auto item = make<ItemSchema>(Uid::genUnique(), 0);
  item->type = int(type);
  return *out.items.add(item);
}

// Gotcha is set for certain; the flags as a whole depend on one draw. With flagProb 0.3, a draw of
// 0.25 sets all of them and 0.6 sets none of the others.
static void setFlags(ItemSchema& item, const ItemData& row, const NewItemOptions& options) {
  if (options.flags.contains(ItemFlag::Gotcha)) item.SetFlag(ItemFlag::Gotcha);
  if (options.flagProb > 0 && !options.flags.isEmpty() && randomStatic().NextFloat() < options.flagProb)
    for (auto flag : options.flags) item.SetFlag(flag);
  if (!item.gotcha() || !item.unidentified()) return;
  // An item that is both Gotcha and Unidentified is identified at once: it loses the flag, and its
  // tier is drawn by required level and grade, replacing the one from the options.
  item.UnsetFlag(ItemFlag::Unidentified);
  item.tier = Data::table<ItemTierProbByGotchaTable>()->PickTier(row.reqLvMin, row.grade);
}

bool doAddItem(RewardInfo& out, Ptr<const ItemData> itemData, int count, const NewItemOptions& options) {
  if (!itemData || itemData->disabled) return false;
  if (itemData->isStackable()) {
    // Adds to a stack of the same type if the reward has one: 3 held and 2 more make one stack of
    // 5.
    if (auto* held = out.materials.find([&](auto& stack) { return stack->type() == itemData->id; }))
      (*held)->addNum(count);
    else
      out.materials.add(make<MaterialSchema>(0, itemData->id, count));
    return true;
  }
  for (int i = 0; i < count; ++i) {
    auto& item = addNewItem(out, itemData->id);
    item.tier = options.tier;
    item.strengthen = options.strengthen;
    item.optionSlotGrade = uint8_t(options.slotNum);
    item.periodEndTime = endOf(options.periodHours);
    // Must come after the tier is set, because it may replace it.
    setFlags(item, *itemData, options);
  }
  return true;
}

// Doesn't look for an existing stack, so two calls with the same stackable type add two stacks.
bool addItemReward(ItemType type, RewardInfo& out, int count) {
  auto row = Data::GetItemData(type);
  if (!row) return false;
  if (row->isStackable())
    out.materials.add(make<MaterialSchema>(0, type, count));
  else
    for (int i = 0; i < count; ++i) addNewItem(out, type);
  return true;
}

Ref<RewardInfo> createRewardItem(ItemType itemType, int count, const NewItemOptions& options) {
  auto row = Data::GetItemData(itemType);
  if (!row) return nullptr;
  auto out = make<RewardInfo>();
  // The result is ignored, so a disabled item gives an empty reward, not null.
  doAddItem(*out, row, count, options);
  return out;
}

// --- pets, vehicles and inventory expansions

template <class T>
static T& addNew(List<Ref<T>>& owned, const Text& type, int periodHours = 0) {
  auto added = make<T>(Uid::genUnique(), 0, type);
  // A negative period counts as 0 and gives no end time, whereas endOf() alone would calculate
  // one.
  added->periodEndTime = endOf(std::max(periodHours, 0));
  return *owned.add(added);
}
void doAddPet(RewardInfo& out, const Text& petType, int periodHours) { addNew(out.pets, petType, periodHours); }
void doAddVehicle(RewardInfo& out, const Text& vehicleId, int periodHours) {
  addNew(out.vehicles, vehicleId, periodHours);
}

Ref<RewardInfo> createPet(const Text& petID, bool isRebuy) {
  auto out = make<RewardInfo>();
  auto& pet = addNew(out->pets, petID);
  if (isRebuy) pet.SetRebought();
  return out;
}
Ref<RewardInfo> createVehicle(const Text& vehicleID, bool isRebuy) {
  auto out = make<RewardInfo>();
  auto& vehicle = addNew(out->vehicles, vehicleID);
  if (isRebuy) vehicle.SetRebought();
  return out;
}

bool doAddSystemSupport(RewardInfo& out, const Text& supportType, int supportValue, SystemSupport::SrcType srcType) {
  auto type = SystemSupport::getSupportType(supportType);
  // An unknown type name or a value of 0 adds nothing.
  if (type == SystemSupport::SupportType::None || supportValue == 0) return false;
  auto support = make<SystemSupport>();
  support->curType = type;
  support->supportValueInt = supportValue;
  support->srcTargetType = srcType;
  out.systemSupports.add(support);
  return true;
}

// --- points

void addPointReward(const BonusInfo& bonusInfo, RewardInfo& out, RewardType pointType, int64_t num) {
  // Experience depends on the character's level, which isn't known here.
  if (pointType == RewardType::Exp) return Logger::error("Exp reward should be used by AddExpReward()");
  // 100 gold with a bonus of 0.5 becomes 150. Other points get no bonus.
  if (pointType == RewardType::Gold && bonusInfo.goldDropBonus > 0) num += toLong(bonusInfo.goldDropBonus * float(num));
  out.points->Add(pointType, num);
}

int64_t relativeExp(int level, float rate) {
  auto& curve = Data::table<GameParameters>()->monsterExpTableId;
  return toLong(float(Data::table<LevelTable>()->GetReqExp(curve, level, GradeType::None)) * rate);
}

void addExpReward(const TeamInfo& teamInfo, int mobLv, RewardInfo& out, int64_t expPoint, float expRate,
                  bool isForPartyExp) {
  // Written as a negation so that a NaN rate also counts as none.
  if (expPoint < 1 && !(expRate > 0)) return;
  auto& curve = Data::table<GameParameters>()->monsterExpTableId;
  auto levels = Data::table<LevelTable>();
  int level = teamInfo.level();
  // Added before the level rate, which therefore scales both parts: 100 points plus 50 relative
  // ones at a rate of 0.5 give 75.
  if (expRate > 0) expPoint += relativeExp(level, expRate);
  float rate = isForPartyExp ? AbilityCalcParameter::calcExpRateByLevelForParty(level, mobLv)
                             : AbilityCalcParameter::calcExpRateByLevel(level, mobLv);
  auto gain = toLong(rate * float(expPoint));
  // Starts from the team's stored experience, not from a gain already in `out`, so a second call
  // replaces the first. A gain below 1 leaves `out` as it was.
  if (gain >= 1) out.exp = levels->applyGainExp(curve, level, teamInfo.team->exp, gain, GradeType::None);
}

Ref<RewardInfo> createPointReward(const TeamInfo& teamInfo, int mobLv, const BonusInfo& bonusInfo,
                                  const List<PointDefInfo>& points, bool isForPartyExp) {
  auto out = make<RewardInfo>();
  for (auto [type, count] : points) {
    // Entries without a type or a positive count are skipped.
    if (type == RewardType::None || count <= 0) continue;
    if (type == RewardType::Exp)
      addExpReward(teamInfo, mobLv, *out, count, 0, isForPartyExp);
    else
      addPointReward(bonusInfo, *out, type, count);
  }
  return out;
}

Ref<RewardInfo> createPartyPointReward(const TeamInfo& teamInfo, int partyMemberLevel,
                                       const List<PointDefInfo>& points) {
  // The member's level takes the place of the monster's, so the party rate compares the two
  // characters. Gold gets no bonus.
  return createPointReward(teamInfo, partyMemberLevel, BonusInfo::Null, points, true);
}

Ref<RewardInfo> createRewardInfo(const List<ItemType>& itemTypes) {
  auto out = make<RewardInfo>();
  // Unknown types are skipped without an error.
  for (auto type : itemTypes) addItemReward(type, *out, 1);
  return out;
}

Ref<RewardInfo> createRewardInfo(const List<PointDefInfo>& pointTypes, const List<ItemDefInfo>& itemTypes) {
  auto out = make<RewardInfo>();
  // No character is given, so an Exp entry is only logged and adds nothing.
  for (auto [type, count] : pointTypes) addPointReward(BonusInfo::Null, *out, type, count);
  for (auto [type, count] : itemTypes) addItemReward(type, *out, count);
  return out;
}

}  // namespace KelvoBattleLib::Reward
