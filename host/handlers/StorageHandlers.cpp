/*
 * Moves items and materials between a character's bag and its warehouse, and from the warehouse to
 * another character of the same account. Each move looks the thing up on the side it leaves,
 * checks it and changes something only afterwards, so a refused request leaves both sides as they
 * were. Most refusals are thrown, but warehouseSendItem() reports its own in the state of the
 * reply.
 */
#include "host/Handlers.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/StorageRules.h"

// The warehouse of a character.
namespace host {

static Ref<LoadWarehouse::Result> loadWarehouse(ClientSession& session, const LoadWarehouse&) {
  auto& storage = *session.team->warehouse;
  auto reply = make<LoadWarehouse::Result>();
  // Costumes are kept in a list of their own but sent together with the other items.
  reply->items = concat(storage.items, storage.costumes);
  reply->mats = storage.materials;
  return reply;
}

static void check(const TeamInfo& team, const Ref<IBelongItem>& entry, WAREHOUSE_ACTION_TYPE way) {
  // An id that wasn't found arrives here as null, so callers can pass on the result of a search
  // directly and use the entry once this returns.
  if (!entry || !entry->data()) throw Refusal("UnknownError");
  auto refusal = StorageRules::check(team, *entry, way);
  // Only a full bag has a message of its own. The other reasons share a general one.
  if (refusal == StorageRules::Refusal::InventoryFull) throw Refusal("insufficient_inventory");
  if (refusal != StorageRules::Refusal::None) throw Refusal("UnknownError");
}

static Ref<WarehouseItem::Result> warehouseItem(ClientSession& session, const WarehouseItem& request) {
  auto& team = *session.team;
  bool comesBack = request.actionType == WAREHOUSE_ACTION_TYPE::TO_INVENTORY;
  // Only TO_INVENTORY searches the warehouse. Any other action looks in the bag, so an item on the
  // wrong side isn't found and check() refuses it.
  auto item = comesBack ? team.findWarehouseItem(request.item_id) : team.findItem(request.item_id);
  check(team, item, request.actionType);
  if (item->equiped()) throw Refusal("UnknownError");
  StorageRules::moveItem(team, request.item_id, request.actionType);
  auto reply = make<WarehouseItem::Result>();
  reply->actionType = request.actionType;
  reply->item_id = request.item_id;
  return reply;
}

static Ref<WarehouseMaterial::Result> warehouseMaterial(ClientSession& session, const WarehouseMaterial& request) {
  auto& team = *session.team;
  auto& bag = *team.inventory;
  auto& storage = *team.warehouse;
  bool comesBack = request.actionType == WAREHOUSE_ACTION_TYPE::TO_INVENTORY;
  auto stack = comesBack ? storage.findMaterial(request.item_id) : bag.findMaterial(request.item_id);
  check(team, stack, request.actionType);
  bool hasSoMany =
      comesBack ? storage.hasMaterial(request.item_id, request.count) : bag.hasMaterial(request.item_id, request.count);
  // Asked before the amount is judged, because a negative count could pass as available and would
  // turn the move around.
  if (request.count < 1) throw Refusal("UnknownError");
  if (!hasSoMany) throw Refusal("notenoughitems");
  StorageRules::moveMaterial(team, request.item_id, request.count, request.actionType);
  auto reply = make<WarehouseMaterial::Result>();
  reply->actionType = request.actionType;
  reply->item_id = request.item_id;
  // Both counts are read after the move, so they are the new totals: moving 3 of 10 potions into
  // an empty warehouse gives 7 and 3.
  reply->inven_count = toInt(bag.countMaterial(request.item_id));
  reply->warehouse_count = toInt(storage.countMaterial(request.item_id));
  return reply;
}

static Ref<WarehouseSendItem::Result> warehouseSendItem(ClientSession& session, const WarehouseSendItem& request) {
  auto& team = *session.team;
  auto reply = make<WarehouseSendItem::Result>();
  auto item = team.findWarehouseItem(request.itemId);
  auto receiver = session.account->find(request.charNid);
  // The receiver was searched among the characters of this account, so a stranger's id gives null.
  // Sending to oneself is ruled out separately. If a condition fails, the reply keeps the state it
  // was created with.
  bool maySend = item && !item->noWrapping() && receiver && receiver != session.team &&
                 team.inventory->hasMaterial(StorageRules::wrappingPaper, 1);
  if (!maySend) return reply;
  // Set in advance for the check of the receiver's space, and replaced by Ok once the item has
  // moved.
  reply->resultState = WarehouseSendItem::eResultState::Full;
  if (!receiver->hasEmptyWarehouse(*item->data(), 1)) return reply;
  // Everything that could refuse the parcel has been checked by now. The three steps belong
  // together: without one of them the item would exist twice, be lost or travel for free.
  team.warehouse->removeItem(item->Id);
  receiver->warehouse->addItem(item);
  team.inventory->payMaterial(StorageRules::wrappingPaper, 1);
  reply->resultState = WarehouseSendItem::eResultState::Ok;
  return reply;
}

Handlers storageHandlers() { return handlers<loadWarehouse, warehouseItem, warehouseMaterial, warehouseSendItem>(); }

}  // namespace host
