#pragma once
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/PathList.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/math/Colour.h"

namespace KelvoBattleLib {

struct ItemData;
struct ItemSchema;
struct OptionNumProbabilityData;

// Limits for adding options to items with a certain number of option slots.
struct AddOptionToItemData : Record {
  int maxOptionNum = 0;
  int coinPrice = 0;
  FIELDS(maxOptionNum, coinPrice)
};

// The rules of improving items that belong to no table, and how grades look.
struct ItemUpgradeTable : KeyValueTable {
  List<Text> itemColors;                                      // by grade, from None on
  List<Colour> itemColorsConverted;                           // the same
  List<TexturePath> edgeSprites;                              // frames of icons by grade, from C on
  List<Ref<const AddOptionToItemData>> addOptionToItemDatas;  // by OptionSlotNum
  List<Ref<const OptionNumProbabilityData>> optionNumProbabilityDatas;
  List<Text> optionColors;
  TexturePath growthItemSprite;

  // Stones that it takes to restore an item, by its strengthening and by the grades of its options. There is a second
  // choice.
  ItemType restoreStone = ItemType::RestoreStone;
  List<float> restoreStoneByStrengthen, restoreStoneByOption;
  ItemType restoreStone2{};
  List<float> restoreStoneByStrengthen2, restoreStoneByOption2;

  List<ItemType> identifyPrice_normal = {ItemType::Ticket_Identify_normal};
  List<ItemType> identifyPrice_highclass = {ItemType::Ticket_Identify_super};
  List<ItemType> inheritTickets = {ItemType::Percent_Up_Inherite, ItemType::Percent_Up_InheriteAll};
  FIELDS(itemColors, pathList(edgeSprites), addOptionToItemDatas, optionNumProbabilityDatas, optionColors,
         growthItemSprite, named("repairStone", restoreStone), restoreStoneByStrengthen, restoreStoneByOption,
         named("repairStone2", restoreStone2), restoreStoneByStrengthen2, restoreStoneByOption2, identifyPrice_normal,
         identifyPrice_highclass)
  MEMBERS(itemColors, itemColorsConverted, edgeSprites, addOptionToItemDatas, optionNumProbabilityDatas, optionColors,
          growthItemSprite, restoreStone, restoreStoneByStrengthen, restoreStoneByOption, restoreStone2,
          restoreStoneByStrengthen2, restoreStoneByOption2, identifyPrice_normal, identifyPrice_highclass,
          inheritTickets)

  void OnPostLoadData(bool fromRawFiles) override;

  // --- how grades look

  Text GetItemColorString(GradeType grade) const;  // as it stands behind "<color=#"
  Colour GetItemColor(GradeType grade) const;      // a clear one without any
  Colour getOptionColor(int idx) const;            // white for an unknown one
  const TexturePath& getEdgeSprites(std::string_view growthType, GradeType grade) const;

  // --- options

  Ref<const AddOptionToItemData> getAddOptionToItemData(OptionSlotNum num) const {
    return addOptionToItemDatas.get(int(num));
  }
  int getMaxOptionNum(OptionSlotNum num) const;
  int getOptionPrice(OptionSlotNum num) const;  // more than anybody has where none is to be had
  bool CanAddOption(const ItemData& itemData) const;
  bool CanResetOption(const ItemSchema& item) const;
  // 0 when the stone may add an option, 1 when one of the two is no good for that, 2 when all slots are taken, and 3
  // when the item has such an option already.
  int CanAddOptionToItem(const ItemSchema& targetItem, ItemType optionStone) const;

  // --- other improvements

  bool CanStrengthen(const ItemData& itemData) const { return CanAddOption(itemData); }
  // For an item's numRestoreStone, its strengthening and the sum of its options' grades.
  std::pair<ItemType, int> getRestoreStoneCount(float itemBase, int strengthen, int option, bool subStone) const;
  const List<ItemType>& GetIdentifyCostType(bool highclass) const {
    return highclass ? identifyPrice_highclass : identifyPrice_normal;
  }
  bool IsIdentifyTicket(ItemType id) const;
  bool IsInheritTicket(ItemType id) const { return inheritTickets.contains(id); }
};

}  // namespace KelvoBattleLib
