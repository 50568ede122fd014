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

// General rules for improving items, and the colours and frames of grades.
struct ItemUpgradeTable : KeyValueTable {
  List<Text> itemColors;                                      // by grade, beginning with None
  List<Colour> itemColorsConverted;                           // itemColors as Colour
  List<TexturePath> edgeSprites;                              // icon frames by grade, beginning with C
  List<Ref<const AddOptionToItemData>> addOptionToItemDatas;  // indexed by OptionSlotNum
  List<Ref<const OptionNumProbabilityData>> optionNumProbabilityDatas;
  List<Text> optionColors;
  TexturePath growthItemSprite;

  // The number of stones for restoring an item, by its strengthening level and by the total grade of its options.
  // restoreStone2 is an alternative.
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

  // --- colours and frames of grades

  Text GetItemColorString(GradeType grade) const;  // as used after "<color=#"
  Colour GetItemColor(GradeType grade) const;      // transparent if there is none
  Colour getOptionColor(int idx) const;            // white for an unknown index
  const TexturePath& getEdgeSprites(std::string_view growthType, GradeType grade) const;

  // --- options

  Ref<const AddOptionToItemData> getAddOptionToItemData(OptionSlotNum num) const {
    return addOptionToItemDatas.get(int(num));
  }
  int getMaxOptionNum(OptionSlotNum num) const;
  int getOptionPrice(OptionSlotNum num) const;  // 999999 if no option can be added
  bool CanAddOption(const ItemData& itemData) const;
  bool CanResetOption(const ItemSchema& item) const;
  // Returns 0 if the stone can add an option, 1 if the item or the stone isn't suitable, 2 if the item has no free
  // option slot, and 3 if it already has this option.
  int CanAddOptionToItem(const ItemSchema& targetItem, ItemType optionStone) const;

  // --- other improvements

  bool CanStrengthen(const ItemData& itemData) const { return CanAddOption(itemData); }
  // Returns the type and number of stones. The arguments are the item's numRestoreStone, its strengthening level and
  // the total grade of its options.
  std::pair<ItemType, int> getRestoreStoneCount(float itemBase, int strengthen, int option, bool subStone) const;
  const List<ItemType>& GetIdentifyCostType(bool highclass) const {
    return highclass ? identifyPrice_highclass : identifyPrice_normal;
  }
  bool IsIdentifyTicket(ItemType id) const;
  bool IsInheritTicket(ItemType id) const { return inheritTickets.contains(id); }
};

}  // namespace KelvoBattleLib
