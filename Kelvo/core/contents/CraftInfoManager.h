#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct CraftData;
}

namespace Kelvo {

// Finds recipes by their materials, and stores which of them are visible to the character.
class CraftInfoManager : public Module<CraftInfoManager> {
 public:
  struct CraftableData : Object {
    CraftableData(ItemType type, bool able) : itemType(type), enable(able) {}
    const ItemType itemType;  // item that the recipe makes
    bool enable;              // visible to the character
  };
  using Craftables = List<Ref<CraftableData>>;

  static Craftables GetCraftable(ItemType material);  // sorted by the level of the crafted item
  void onAvailableChanged();                          // called when the character has learned recipes

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& team) override;

 private:
  using ByMaterial = Dict<ItemType, Craftables>;
  ByMaterial ordinary_ = empty, ofEvents_ = empty;
};

}  // namespace Kelvo
