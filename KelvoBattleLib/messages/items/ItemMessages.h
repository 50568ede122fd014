#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct MaterialSchema;
struct RewardInfo;

// Puts each item into the slot at the same index in the other list. Without that list, each item goes into the slot of
// its row.
struct EquipItems : Request<218> {
  List<uint64_t> ids;
  List<int> slots;  // ItemSlotType values
  FIELDS(ids, slots)

  struct Result : Reply<1019> {
    FIELDS()
  };
};

struct UnequipItem : Request<217> {
  AsNumber<ItemSlotType> slotType;
  FIELDS(slotType)

  struct Result : Reply<1018> {
    FIELDS()
  };
};

struct UseItem : Request<228> {
  ItemType itemType{};
  int count = 0;
  FIELDS(itemType, count)

  struct Result : Reply<1029> {
    uint64_t monsterUid = 0;  // the unit that has used the item
    uint64_t stateUid = 0;    // state that the item has added to the unit; 0 for none
    ItemType itemType{};
    bool ignoreResult = false;  // clients ignore this message
    float hp = 0, mp = 0;       // new values of the unit
    FIELDS(monsterUid, stateUid, itemType, ignoreResult, hp, mp)
  };
};

struct UseTempObject : Request<1126> {
  ItemType itemType{};
  FIELDS(itemType)

  struct Result : Reply<1127> {
    ItemType itemType{};
    FIELDS(itemType)
  };
};

struct LockItem : Request<1332> {
  uint64_t id = 0;
  bool islocked = false;
  FIELDS(id, islocked)

  struct Result : Reply<1333> {
    bool islocked = false;
    FIELDS(islocked)
  };
};

// Fixes an item or a stack, or releases it. The member for the other kind stays 0.
struct FixItem : Request<1539> {
  uint64_t id = 0;
  AsNumber<ItemType> matType;
  bool isFixed = false;
  FIELDS(id, matType, named("isHide", isFixed))

  struct Result : Reply<1540> {
    uint64_t id = 0;
    AsNumber<ItemType> matType;
    bool isFixed = false;
    FIELDS(id, matType, named("isHide", isFixed))
  };
};

struct HideCostume : Request<1336> {
  uint64_t id = 0;
  bool isHide = false;
  FIELDS(id, isHide)

  struct Result : Reply<1337> {
    bool isHide = false;
    FIELDS(isHide)
  };
};

struct SellItems : Request<215> {
  Text sellTo;  // "inventory", "costume" or the NPC that buys; if empty, the goods are thrown away without payment
  List<uint64_t> items = empty;
  List<Ref<MaterialSchema>> mats = empty;  // with the number to sell
  FIELDS(sellTo, items, mats)

  bool throwAway() const { return sellTo.isEmpty(); }

  // The payment is in "points".
  struct Result : Reply<1016> {
    FIELDS()
  };
};

struct OpenBox : Request<227> {
  struct ItemBox : Record {
    int boxId = 0;
    int count = 0;
    FIELDS(boxId, count)
  };

  List<Ref<ItemBox>> itemBoxList;
  FIELDS(itemBoxList)

  struct Result : Reply<1028> {
    Ref<RewardInfo> reward;
    List<Ref<ItemBox>> openItemBoxList;  // boxes that were opened
    FIELDS(reward, openItemBoxList)
  };
};

struct ExpandInventory : Request<325> {
  FIELDS()

  struct Result : Reply<1102> {
    int inventoryCount = 0;  // new size
    FIELDS(inventoryCount)
  };
};

struct MoveInventoryFromTemp : Request<235> {
  List<uint64_t> items;
  FIELDS(items)

  struct Result : Reply<1035> {
    List<uint64_t> items;     // items that were moved
    List<uint64_t> expireds;  // items that had already expired
    FIELDS(items, expireds)
  };
};

// Reports expired entries in the temporary inventory, which the client has found.
struct TempItemExpired : Request<236> {
  List<uint64_t> itemId;
  FIELDS(itemId)

  struct Result : Reply<1036> {
    FIELDS()
  };
};

}  // namespace KelvoBattleLib
