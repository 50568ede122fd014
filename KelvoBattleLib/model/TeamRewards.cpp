/*
 * Decides whether a reward fits a character, and grants it. checkApplyReward changes nothing and
 * returns the first reason for refusal, while applyReward repeats none of its checks, so a caller
 * that cares about limits has to ask first. The slot checks compare the number of list entries,
 * not the amounts in stacks, with the sizes in the team record. When granting, entries that expire
 * go to the temporary inventory, unless the caller asks to ignore it. The reward object is updated
 * on the way, so that afterwards it shows what was granted.
 */
#include <algorithm>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace KelvoBattleLib {

// --- free slots

int TeamInfo::getTotalInventoryCount() const { return inventory->items.size() + inventory->stackables.size(); }
int TeamInfo::getTotalCraftInventoryCount() const { return inventory->craftMaterials.size(); }
int TeamInfo::getTotalWarehouseCount() const { return warehouse ? warehouse->GetCountAll() : 0; }
// Never negative: with 30 slots and 32 entries, the result is 0, not -2.
int TeamInfo::getEmptyInventoryCount() const {
  return std::max(team->CurrentInventorySize() - getTotalInventoryCount(), 0);
}

// Unlike getEmptyInventoryCount(), this compares the unclamped difference. If the bag holds more
// than its size, even a cnt of 0 gives false.
bool TeamInfo::hasEmptyInventory(int cnt) const {
  return team->CurrentInventorySize() - getTotalInventoryCount() >= cnt;
}
bool TeamInfo::hasEmptyCraftInventory(int cnt) const {
  return team->CurrentCraftInventorySize() - getTotalCraftInventoryCount() >= cnt;
}
bool TeamInfo::hasEmptyWarehouse(int cnt) const {
  return team->CurrentWarehouseSize() - getTotalWarehouseCount() >= cnt;
}

bool TeamInfo::hasEmptyInventory(const ItemData& item, int cnt) const {
  if (!item.isStackable()) return hasEmptyInventory(cnt);
  // A stack that is already held takes the new amount without another slot.
  if (inventory->hasMaterial(item.id, 1)) return true;
  return item.isMaterial() ? hasEmptyCraftInventory(cnt) : hasEmptyInventory(1);
}
bool TeamInfo::hasEmptyWarehouse(const ItemData& item, int cnt) const {
  if (!item.isStackable()) return hasEmptyWarehouse(cnt);
  // Without a warehouse, no stack is found and the count of its entries is 0, so only the size in
  // the team record matters.
  return (warehouse && warehouse->hasMaterial(item.id, 1)) || hasEmptyWarehouse(1);
}

bool TeamInfo::shouldBeAddedToTemp(const IBelongItem& entry) { return entry.HasExpiration(); }

// --- checking for room

// Returns whether all expansions of this kind together would exceed the limit.
static bool exceeds(const RewardInfo& reward, SystemSupport::SupportType kind, int size, int limit) {
  auto slots = reward.systemSupports.sum(
      [&](auto& support) { return int64_t(support->curType == kind ? support->supportValueInt : 0); });
  // The test for 0 keeps a team whose size is already above the limit from being refused rewards
  // without an expansion. Reaching the limit exactly is allowed.
  return slots != 0 && size + slots > limit;
}

// The order of the checks matters, since the player is shown the first failure.
ApplyRewardResult TeamInfo::checkApplyReward(const Ref<RewardInfo>& reward, bool useTempInven) const {
  using enum ApplyRewardResult;
  using enum SystemSupport::SupportType;
  if (!reward) return Success;
  auto limits = Data::table<GameParameters>();

  auto isHeld = [&](auto& event) { return bool(findEventDataSchema(event->eventId)); };
  // One event that is already held refuses the whole reward, including everything else in it.
  if (reward->contentOpen && reward->contentOpen->eventSchemas.any(isHeld)) return AlreadyHasContents;
  if (exceeds(*reward, ExpandInventory, team->CurrentInventorySize(), limits->getExpandInventoryMaxCount()))
    return MaxInventorySize;
  if (exceeds(*reward, ExpandWarehouse, team->CurrentWarehouseSize(), limits->getExpandWarehouseMaxCount()))
    return MaxWarehouseSize;
  // The list is tested for being empty first, so that a team at or above its maximum can still get
  // rewards without vehicles. The same goes for pets below.
  if (!reward->vehicles.isEmpty() && vehicleList.size() + reward->vehicles.size() > limits->MaxVehicleCount)
    return VehicleFull;
  if (!reward->pets.isEmpty() && petList.size() + reward->pets.size() > limits->MaxPetCount) return PetFull;

  auto need = inventory->calcNeedEmptyInventory(reward->items, reward->materials, reward->checkProbMaterials);
  // A need of 0 must be tested separately, since hasEmptyInventory(0) is false for an overfull
  // bag, and a reward that takes no slot would be refused.
  bool fits = (need.bag == 0 || hasEmptyInventory(need.bag)) && (need.craft == 0 || hasEmptyCraftInventory(need.craft));
  // useTempInven matters only for this last reason. It can't lift any of the refusals above.
  if (fits || (useTempInven && tempInventory->Count() < limits->MaxTempInventory)) return Success;
  return InventoryFull;
}

// --- granting rewards

Ref<RewardInfo> TeamInfo::applyReward(const Ref<RewardInfo>& reward) {
  PointLog log;
  // For callers that don't need the list of point changes: the log is dropped on return.
  return applyReward(reward, log, false);
}

// Returns the same object that was passed in, or null for a null reward. Materials that went to
// the temporary inventory then carry their new expiry, and exp holds the new level and experience.
Ref<RewardInfo> TeamInfo::applyReward(const Ref<RewardInfo>& reward, PointLog& log, bool ignoreTempInven) {
  if (!reward) return nullptr;
  vehicleList.addAll(reward->vehicles);
  petList.addAll(reward->pets);
  applyItemRewards(reward->items, reward->materials, ignoreTempInven);
  if (reward->points)
    for (auto& change : reward->points->vals) addPoint(change, log);
  if (reward->cashPurchased) addCashCrystal(*reward->cashPurchased);

  // This has to be a reference: the result that applyGainExp computes below replaces the one in
  // the reward, where the caller reads it.
  auto& exp = reward->exp;
  if (exp && exp->gainExp > 0) {
    // The server may have computed this already.
    if (exp->newExp == 0)
      exp = Data::table<LevelTable>()->applyGainExp(Data::table<GameParameters>()->monsterExpTableId, team->level,
                                                    team->exp, exp->gainExp, GradeType::None);
    team->level = exp->newLevel;
    team->exp = exp->newExp;
  }
  for (auto& scroll : reward->questScroll) scrollQuest->Add(scroll->subId, scroll->num);
  return reward;
}

void TeamInfo::applyItemRewards(const List<Ref<ItemSchema>>& addedItems,
                                const List<Ref<MaterialSchema>>& addedMaterials, bool ignoreTempInven) {
  for (auto& item : addedItems) {
    if (!ignoreTempInven && shouldBeAddedToTemp(*item))
      tempInventory->addItem(item);
    else
      inventory->addItem(item);
  }
  for (auto& material : addedMaterials) {
    auto type = material->type();
    if (!ignoreTempInven && shouldBeAddedToTemp(*material)) {
      // The temporary inventory decides when the stack expires, so its time replaces the one that
      // came with the reward.
      material->expiredTick = tempInventory->addMaterial(type, material->num)->expiredTick;
      continue;
    }
    // Also moves the stack that the temporary inventory holds.
    if (auto waiting = ignoreTempInven ? tempInventory->findMaterial(type) : nullptr) {
      // The local reference keeps the stack usable after its removal from the temporary inventory,
      // so its amount can still be read. With 3 waiting and 4 in the reward, the inventory gains 3
      // here and 4 below.
      waiting->setBelong();
      tempInventory->removeItem(waiting->ID());
      inventory->addMaterial(type, waiting->num);
    }
    inventory->addMaterial(type, material->num);
  }
}

}  // namespace KelvoBattleLib
