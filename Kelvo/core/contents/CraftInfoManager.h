#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct CraftData;
}

namespace Kelvo {

// Recipes by their materials, and which of them the character may see.
class CraftInfoManager : public Module<CraftInfoManager> {
 public:
  struct CraftableData : Object {
    CraftableData(ItemType type, bool able) : itemType(type), enable(able) {}
    const ItemType itemType;  // of the recipe
    bool enable;              // the character may see it
  };
  using Craftables = List<Ref<CraftableData>>;

  static Craftables GetCraftable(ItemType material);  // by the level of what is made
  void onAvailableChanged();                          // the character has learned recipes

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& team) override;

 private:
  using ByMaterial = Dict<ItemType, Craftables>;
  ByMaterial ordinary_ = empty, ofEvents_ = empty;
};

}  // namespace Kelvo
