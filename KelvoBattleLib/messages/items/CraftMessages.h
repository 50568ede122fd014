#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;
struct RewardInfo;

struct CombineItem : Request<1323> {
  Text combineId;  // ID of the recipe
  List<Ref<MaterialSchema>> materials;
  bool useBoost = false;
  FIELDS(named("combindId", combineId), materials, useBoost)

  struct Result : Reply<1324> {
    List<Ref<MaterialSchema>> removed;
    Ref<RewardInfo> reward;
    JobType job{};  // job that has gained "exp"
    int exp = 0;
    FIELDS(removed, reward, job, exp)
  };
};

struct CraftItem : Request<216> {
  ItemType itemType{};  // product of the recipe
  int count = 0;        // how often to craft it
  FIELDS(itemType, count)

  struct Result : Reply<1017> {
    List<Ref<MaterialSchema>> removed;
    List<Ref<ItemSchema>> addedItems;
    Ref<MaterialSchema> addedMaterial;
    Ref<RewardInfo> reward;
    JobType job{};  // job that has gained "exp"
    int exp = 0;
    FIELDS(removed, addedItems, addedMaterial, reward, job, exp)
  };
};

// Dismantles items, pets, vehicles or materials into other materials.
struct ExtractItem : Request<1466> {
  ExtractType type{};
  List<uint64_t> ids;        // items, pets or vehicles
  Dict<int, int> materials;  // count by material type, here and in the reply
  FIELDS(type, ids, materials)

  struct Result : Reply<1467> {
    List<uint64_t> removed;
    Dict<int, int> removedMaterials;
    Dict<int, int> addedMaterials;
    FIELDS(removed, removedMaterials, addedMaterials)

    void AddMaterial(int matType, int matCount) { addedMaterials.getOrAdd(matType) += matCount; }
  };
};

struct CreateRune : Request<225> {
  ItemType runeType{};
  FIELDS(runeType)

  struct Result : Reply<1026> {
    Ref<ItemSchema> rune;
    Ref<MaterialSchema> stoneUsed;
    FIELDS(rune, stoneUsed)
  };
};

struct UpgradeRune : Request<226> {
  uint64_t runeId = 0;
  FIELDS(runeId)

  struct Result : Reply<1027> {
    Ref<ItemSchema> rune;
    Ref<MaterialSchema> stoneUsed;
    FIELDS(rune, stoneUsed)
  };
};

}  // namespace KelvoBattleLib
