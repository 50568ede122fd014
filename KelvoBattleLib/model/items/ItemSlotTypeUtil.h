#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct ItemSchema;

// Each costume slot has an appearance slot. A costume in the appearance slot only changes how the character looks. It
// hides the one in the main slot, which still gives its abilities.
namespace ItemSlotTypeUtil {

inline constexpr int FromMainToAppearance = 256;

constexpr bool isOf(ItemSlotType slot, ItemSlotType family) { return int(slot) & int(family); }
// Returns whether it is a main or an appearance slot for costumes.
constexpr bool IsCostumeSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Costume); }
constexpr bool IsEquipSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Equip); }
constexpr bool IsAccSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Accessory); }
constexpr bool IsRuneSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Rune); }
constexpr bool IsCostumeSlotOnly(ItemSlotType slot) {
  return slot >= ItemSlotType::Costume_Set && slot <= ItemSlotType::Costume_HeadUp;
}
constexpr bool IsCostumeAppearanceSlotOnly(ItemSlotType slot) {
  return slot >= ItemSlotType::Costume_Set_Sub && slot <= ItemSlotType::Costume_HeadUp_Sub;
}

// Returns only the items that are visible on the character.
List<Ref<ItemSchema>> RemoveStatEquipment(const List<Ref<ItemSchema>>& items);

}  // namespace ItemSlotTypeUtil
}  // namespace KelvoBattleLib
