#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;

// Improving items. The replies have the items in their new state.

struct StrengthenItem : Request<221> {
  ENUM(EResult, Success, Failed, Destroyed);
  uint64_t itemId = 0;
  ItemType stone{};
  ItemType durabledownGuardType{};  // protects the item from wear; None for no protection
  FIELDS(itemId, stone, durabledownGuardType)

  struct Result : Reply<1022> {
    Ref<ItemSchema> item;
    EResult result{};
    FIELDS(item, result)
  };
};

struct StrengthenItemMulti : Request<1544> {
  struct ResultElem : Record {
    uint64_t itemId = 0;
    Ref<ItemSchema> item;
    StrengthenItem::EResult result{};
    FIELDS(itemId, item, result)
  };

  int targetStrengthen = 0;  // level to reach
  List<uint64_t> itemIds;
  ItemType stone{};
  ItemType durabledownGuardType{};
  FIELDS(targetStrengthen, itemIds, stone, durabledownGuardType)

  struct Result : Reply<1545> {
    int stoneCount = 0;  // number of stones that were used
    List<Ref<ResultElem>> results;
    FIELDS(stoneCount, results)
  };
};

// Transfers the improvements of the source to the target, and removes the source.
struct InheritItem : Request<1321> {
  uint64_t srcItemUid = 0;
  uint64_t targetItemUid = 0;
  bool useBoost = false;
  ItemType boostItemType{};
  FIELDS(srcItemUid, targetItemUid, named("useMaterial", useBoost), boostItemType)

  struct Result : Reply<1322> {
    uint64_t srcItemRemoved = 0;
    Ref<ItemSchema> targetItem;
    FIELDS(srcItemRemoved, targetItem)
  };
};

struct IdentifyItem : Request<1317> {
  uint64_t itemUid = 0;
  bool highclass = false;
  FIELDS(itemUid, highclass)

  struct Result : Reply<1318> {
    List<Ref<MaterialSchema>> removed;
    Ref<ItemSchema> result;
    FIELDS(removed, result)
  };
};

struct ReidentifyItem : Request<1548> {
  List<uint64_t> itemUids;
  ItemType stoneType{};
  FIELDS(itemUids, stoneType)

  struct Result : Reply<1549> {
    List<Ref<MaterialSchema>> removed;
    List<Ref<ItemSchema>> results;
    FIELDS(removed, results)
  };
};

struct PromoteItem : Request<223> {
  uint64_t itemId = 0;
  uint64_t composeItemId = 0;  // item that is used up
  ItemType stone{};
  FIELDS(itemId, composeItemId, stone)

  struct Result : Reply<1024> {
    Ref<ItemSchema> item;
    bool success = false;
    List<Ref<MaterialSchema>> returnStones;
    FIELDS(item, success, returnStones)
  };
};

struct LevelUpItem : Request<220> {
  uint64_t itemId = 0;
  List<uint64_t> items = empty;  // items that are used up, like the materials
  List<Ref<MaterialSchema>> materials = empty;
  FIELDS(itemId, items, materials)

  struct Result : Reply<1021> {
    Ref<ItemSchema> item;
    FIELDS(item)
  };
};

struct AddOptionToItem : Request<222> {
  uint64_t itemId = 0;
  ItemType stone{};
  FIELDS(itemId, stone)

  struct Result : Reply<1023> {
    Ref<ItemSchema> item;
    int newOptionSlot = 0;  // slot that was filled
    FIELDS(item, newOptionSlot)
  };
};

struct DeleteOptionFromItem : Request<1131> {
  uint64_t itemId = 0;
  int slotNum = 0;
  int optionId = 0;
  FIELDS(itemId, slotNum, optionId)

  struct Result : Reply<1132> {
    Ref<ItemSchema> item;
    FIELDS(item)
  };
};

// Adds an option slot to each of the items.
struct ItemSlotAdds : Request<1550> {
  struct ResultElem : Record {
    Ref<ItemSchema> item;
    FIELDS(item)
  };

  AsNumber<ItemType> sloatAddMaterialType;
  List<uint64_t> itemIds;
  FIELDS(sloatAddMaterialType, itemIds)

  struct Result : Reply<1551> {
    int slotaddMaterialCount = 0;  // number left in the bag
    List<Ref<ResultElem>> results;
    FIELDS(slotaddMaterialCount, results)
  };
};

// Repairs a damaged item.
struct RestoreItem : Request<224> {
  uint64_t itemId = 0;
  bool useSub = false;  // uses the second of the materials that can repair it
  FIELDS(itemId, useSub)

  struct Result : Reply<1025> {
    Ref<ItemSchema> item;
    ItemType removedType{};
    int removedCount = 0;
    FIELDS(item, removedType, removedCount)
  };
};

}  // namespace KelvoBattleLib
