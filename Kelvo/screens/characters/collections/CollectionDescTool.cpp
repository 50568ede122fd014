/*
 * Looks up the localized names of collections and their types, and fills an item icon with what a
 * slot asks for. Pets and vehicles get an icon without a grade; the other types get the item
 * together with the collection's minimum requirements.
 */
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "KelvoBattleLib/model/items/PetRecords.h"

namespace Kelvo {

Text CollectionDescTool::BuildName(int collectionId) {
  return LocalStringMgr::getString("collectionnames", std::to_string(collectionId));
}

Text CollectionDescTool::BuildTypeName(CollectionType type) {
  return LocalStringMgr::getString("collectiontypes", toText(type));
}

// Shows the minimum requirements for an item.
static void SetLimit(ItemIconWidget& icon, const CollectionData& collection) {
  icon.SetGrade(collection.limitGrade > GradeType::None, collection.limitGrade);
  icon.SetTier(collection.limitTier);
  // The flag is true only above Num1, so a limit of Num1 passes false, just as a grade of None
  // does above.
  icon.SetOptionSlotNum(collection.limitSocket > OptionSlotNum::Num1, collection.limitSocket);
  icon.SetStrengthen(collection.limitStrengthen);
}

void CollectionDescTool::SetIconTex(const CollectionData& collection, const CollectionMaterial& material,
                                    ItemIconWidget& icon) {
  switch (collection.type) {
    case CollectionType::Pet:
      // A temporary record, with zeros in front of matId, because the slot names a kind of pet and
      // not one that the team owns.
      icon.Set(make<PetSchema>(0, 0, material.matId));
      return icon.SetGrade(false, GradeType::None);
    case CollectionType::Vehicle:
      icon.Set(make<VehicleSchema>(0, 0, material.matId));
      return icon.SetGrade(false, GradeType::None);
    case CollectionType::Item:
    case CollectionType::Costume:
    case CollectionType::Monster:
      icon.Set(material.getItemType(), false);
      return SetLimit(icon, collection);
  }
}

}  // namespace Kelvo
