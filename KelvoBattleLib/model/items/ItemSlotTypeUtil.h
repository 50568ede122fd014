#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct ItemSchema;

// A costume can be worn for its looks alone: in the appearance slot of its main slot, where it hides the costume that
// is worn for its abilities.
namespace ItemSlotTypeUtil {

inline constexpr int FromMainToAppearance = 256;

constexpr bool isOf(ItemSlotType slot, ItemSlotType family) { return int(slot) & int(family); }
constexpr bool IsCostumeSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Costume); }  // of either kind
constexpr bool IsEquipSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Equip); }
constexpr bool IsAccSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Accessory); }
constexpr bool IsRuneSlot(ItemSlotType slot) { return isOf(slot, ItemSlotType::Mask_Rune); }
constexpr bool IsCostumeSlotOnly(ItemSlotType slot) {
  return slot >= ItemSlotType::Costume_Set && slot <= ItemSlotType::Costume_HeadUp;
}
constexpr bool IsCostumeAppearanceSlotOnly(ItemSlotType slot) {
  return slot >= ItemSlotType::Costume_Set_Sub && slot <= ItemSlotType::Costume_HeadUp_Sub;
}

// Those that show on the character.
List<Ref<ItemSchema>> RemoveStatEquipment(const List<Ref<ItemSchema>>& items);

}  // namespace ItemSlotTypeUtil
}  // namespace KelvoBattleLib
