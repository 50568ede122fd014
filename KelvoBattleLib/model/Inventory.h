#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;

// The character's bag.
struct Inventory : Record {
  uint64_t teamId = 0;
  List<Ref<ItemSchema>> equips = empty;
  List<Ref<ItemSchema>> items = empty;
  List<Ref<ItemSchema>> costumes = empty;
  List<Ref<MaterialSchema>> stackables = empty;
  List<Ref<MaterialSchema>> craftMaterials = empty;
  FIELDS(teamId, equips, items, costumes, stackables, craftMaterials)
};

// Where rewards that expire wait for a place in the bag.
struct TempInventory : Record {
  uint64_t teamId = 0;
  List<Ref<ItemSchema>> items = empty;
  List<Ref<MaterialSchema>> materials = empty;
  FIELDS(items, materials)
};

// The character's storage.
struct WarehouseInfo : Record {
  uint64_t teamId = 0;
  List<Ref<ItemSchema>> items = empty;
  List<Ref<ItemSchema>> costumes = empty;
  List<Ref<MaterialSchema>> materials = empty;
  FIELDS(teamId, items, costumes, materials)
};

}  // namespace KelvoBattleLib
