#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct TeamUniqueElementSchemaBase;
struct VehicleSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// One thing that the player has got, for the pop-ups that tell of it.
struct GetItemInfo : Object {
  explicit GetItemInfo(Ref<ItemSchema> got, Ref<TeamUniqueElementSchemaBase> eater = nullptr);
  explicit GetItemInfo(Ref<MaterialSchema> got);
  explicit GetItemInfo(Ref<PetSchema> got);
  explicit GetItemInfo(Ref<VehicleSchema> got);
  GetItemInfo(TexturePath picture, Text message);
  ~GetItemInfo() override;

  // One of them is there.
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  Ref<PetSchema> pet;
  Ref<VehicleSchema> vehicle;
  Text text;  // of what the hero has done, with its own picture
  TexturePath icon;
  Ref<TeamUniqueElementSchemaBase> feededTo;  // the pet or vehicle that ate the item
};

}  // namespace Kelvo
