#pragma once
#include "Kelvo/Base.h"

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
  ~GetItemInfo() override;

  // One of them is there.
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  Ref<PetSchema> pet;
  Ref<VehicleSchema> vehicle;
  Ref<TeamUniqueElementSchemaBase> feededTo;  // the pet or vehicle that ate the item
};

}  // namespace Kelvo
