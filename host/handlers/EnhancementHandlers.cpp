#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "TovakCoreLib/random/MersenneTwister.h"

// Making things better.
namespace host {

using EResult = StrengthenItem::EResult;

static Ref<ItemSchema> itemOf(Visitor& visitor, uint64_t id) {
  auto item = visitor.team->inventory->findItem(id);
  if (!item || !item->data()) throw Refusal("UnknownError");
  return item;
}
// What an item does for its wearer changes with it.
static void renewWearer(Visitor& visitor, const ItemSchema& item) {
  if (item.equiped() && visitor.field) visitor.field->renewHero(visitor.team->Id());
}

// --- strengthening

namespace {

struct Stones {
  ItemType stone{}, guard{};
};

void checkStones(const TeamInfo& team, const Stones& stones, int count) {
  auto guard = Data::GetItemData(stones.guard);
  bool isGuard = stones.guard == ItemType::None || (guard && guard->kindType == ItemKindType::GaurdDurable);
  if (!isGuard) throw Refusal("UnknownError");
  for (auto type : {stones.stone, stones.guard})
    if (type != ItemType::None && !team.inventory->hasMaterial(type, count)) throw Refusal("InsufficientMaterial");
}

int costOf(const ItemSchema& item, ItemType stone) {
  auto& row = *item.data();
  auto data = Data::GetItemData(stone);
  auto type = row.isWeapon()      ? StrengthenType::Weapon
              : row.isCloth()     ? StrengthenType::Cloth
              : row.isAccessory() ? StrengthenType::Accessory
                                  : StrengthenType::None;
  int target = item.strengthen.value + 1;
  int cost = Data::table<ItemStrengthenTable>()->GetStrengthenCost(target, row);
  bool canBe = cost >= 0 && target <= ItemStrengthenTable::MaxStrengthen && !item.unidentified() &&
               !item.GetFlag(ItemFlag::Locked) && !item.noStrengthen() && data &&
               data->kindType == ItemKindType::StrengthenStone && type != StrengthenType::None &&
               data->strengthenTypes.contains(type);
  if (!canBe) throw Refusal("UnknownError");
  return cost;
}

// Nobody gets a thing back that breaks.
EResult strengthen(Visitor& visitor, const Ref<ItemSchema>& item, const Stones& stones) {
  auto& table = *Data::table<ItemStrengthenTable>();
  auto& row = *item->data();
  auto guard = Data::GetItemData(stones.guard);
  auto& random = MersenneTwister::instance();
  int target = item->strengthen.value + 1;
  auto result = EResult::Failed;
  if (random.Next(0.f, 1.f) <
      table.CalcStrengthenSuccessProb(target, stones.stone, row, guard ? guard->exp->val : 0, 0))
    result = EResult::Success;
  else if (random.Next(0.f, 1.f) < table.calcDamagedProb(target, row, stones.guard))
    result = EResult::Destroyed;
  if (result == EResult::Success) item->strengthen = uint8_t(target);
  if (result == EResult::Destroyed) visitor.team->inventory->removeItem(item->Id);
  if (result != EResult::Failed) renewWearer(visitor, *item);
  return result;
}

void payStones(TeamInfo& team, const Stones& stones, int count) {
  for (auto type : {stones.stone, stones.guard})
    if (type != ItemType::None) team.inventory->payMaterial(type, count);
}

}  // namespace

static Ref<StrengthenItem::Result> strengthenItem(Visitor& visitor, const StrengthenItem& request) {
  auto& team = *visitor.team;
  auto item = itemOf(visitor, request.itemId);
  Stones stones{request.stone, request.durabledownGuardType};
  int cost = costOf(*item, stones.stone);
  checkStones(team, stones, 1);
  if (!team.hasPoint(RewardType::Gold, cost)) throw Refusal("InsufficientGold");
  auto reply = make<StrengthenItem::Result>();
  team.reducePoint(RewardType::Gold, cost, reply->points);
  payStones(team, stones, 1);
  reply->result = strengthen(visitor, item, stones);
  reply->item = item;
  return reply;
}

static Ref<StrengthenItemMulti::Result> strengthenItems(Visitor& visitor, const StrengthenItemMulti& request) {
  auto& team = *visitor.team;
  Stones stones{request.stone, request.durabledownGuardType};
  List<Ref<ItemSchema>> items = empty;
  int64_t cost = 0;
  for (auto id : request.itemIds) {
    auto item = itemOf(visitor, id);
    if (items.contains(item) || item->strengthen.value + 1 != request.targetStrengthen) throw Refusal("UnknownError");
    cost += costOf(*item, stones.stone);
    items.add(item);
  }
  if (items.isEmpty()) throw Refusal("UnknownError");
  checkStones(team, stones, items.size());
  if (!team.hasPoint(RewardType::Gold, cost)) throw Refusal("InsufficientGold");
  auto reply = make<StrengthenItemMulti::Result>();
  team.reducePoint(RewardType::Gold, cost, reply->points);
  payStones(team, stones, reply->stoneCount = items.size());
  reply->results = empty;
  for (auto& item : items) {
    auto elem = make<StrengthenItemMulti::ResultElem>();
    elem->itemId = item->Id;
    elem->result = strengthen(visitor, item, stones);
    elem->item = item;
    reply->results.add(elem);
  }
  return reply;
}

// --- options

static Ref<AddOptionToItem::Result> addOptionToItem(Visitor& visitor, const AddOptionToItem& request) {
  auto& team = *visitor.team;
  auto item = itemOf(visitor, request.itemId);
  auto rules = Data::table<ItemUpgradeTable>();
  int cost = rules->getOptionPrice(OptionSlotNum(item->optionSlotGrade.value));
  auto option = Data::table<ItemOptionListTable>()->getItemOptionDataByRandom(request.stone);
  if (!option || rules->CanAddOptionToItem(*item, request.stone) != 0) throw Refusal("UnknownError");
  if (!team.inventory->hasMaterial(request.stone, 1)) throw Refusal("InsufficientMaterial");
  if (!team.hasPoint(RewardType::Gold, cost)) throw Refusal("InsufficientGold");
  auto reply = make<AddOptionToItem::Result>();
  team.reducePoint(RewardType::Gold, cost, reply->points);
  team.inventory->payMaterial(request.stone, 1);
  reply->newOptionSlot = item->addOption(option->id);
  reply->item = item;
  renewWearer(visitor, *item);
  return reply;
}

static Ref<DeleteOptionFromItem::Result> deleteOptionFromItem(Visitor& visitor, const DeleteOptionFromItem& request) {
  auto item = itemOf(visitor, request.itemId);
  if (request.optionId == 0 || item->GetOption(request.slotNum) != request.optionId) throw Refusal("UnknownError");
  item->removeOption(request.slotNum, request.optionId);
  renewWearer(visitor, *item);
  auto reply = make<DeleteOptionFromItem::Result>();
  reply->item = item;
  return reply;
}

Handlers enhancementHandlers() {
  return handlers<strengthenItem, strengthenItems, addOptionToItem, deleteOptionFromItem>();
}

}  // namespace host
