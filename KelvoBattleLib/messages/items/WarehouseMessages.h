#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;

struct LoadWarehouse : Request<1379> {
  FIELDS()

  struct Result : Reply<1382> {
    List<Ref<ItemSchema>> items;
    List<Ref<MaterialSchema>> mats;
    FIELDS(items, mats)
  };
};

// Direction of a transfer between the bag and the warehouse.
ENUM(WAREHOUSE_ACTION_TYPE, TO_WAREHOUSE, TO_INVENTORY);

struct WarehouseItem : Request<1385> {
  AsNumber<WAREHOUSE_ACTION_TYPE> actionType;
  uint64_t item_id = 0;
  FIELDS(actionType, item_id)

  struct Result : Reply<1387> {
    AsNumber<WAREHOUSE_ACTION_TYPE> actionType;
    uint64_t item_id = 0;
    FIELDS(actionType, item_id)
  };
};

struct WarehouseMaterial : Request<1386> {
  AsNumber<WAREHOUSE_ACTION_TYPE> actionType;
  AsNumber<ItemType> item_id;
  int count = 0;
  FIELDS(actionType, item_id, count)

  struct Result : Reply<1388> {
    AsNumber<WAREHOUSE_ACTION_TYPE> actionType;
    AsNumber<ItemType> item_id;
    int inven_count = 0;      // new count in the bag
    int warehouse_count = 0;  // new count in the warehouse
    FIELDS(actionType, item_id, inven_count, warehouse_count)
  };
};

// Sends a wrapped item to another character.
struct WarehouseSendItem : Request<1392> {
  ENUM(eResultState, Error, Ok, Full);
  uint64_t charNid = 0;
  uint64_t itemId = 0;
  FIELDS(charNid, itemId)

  struct Result : Reply<1393> {
    eResultState resultState{};
    FIELDS(resultState)
  };
};

}  // namespace KelvoBattleLib
