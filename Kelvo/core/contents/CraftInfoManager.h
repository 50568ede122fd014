#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// What can be crafted from what.
class CraftInfoManager : public Module<CraftInfoManager> {
 public:
  struct CraftableData : Object {
    ItemType itemType{};  // of the recipe
    bool enable = false;
  };
  static List<Ref<CraftableData>> GetCraftable(ItemType material) {
    return Instance ? Instance->craftableFrom(material) : List<Ref<CraftableData>>(empty);
  }
  virtual void onAvailableChanged() = 0;  // the character has learned recipes

 protected:
  virtual List<Ref<CraftableData>> craftableFrom(ItemType /*material*/) { return empty; }
};

}  // namespace Kelvo
