#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class ItemIconWidget;

// Names of collections, and icons of the items they require.
namespace CollectionDescTool {
Text BuildName(int collectionId);
Text BuildTypeName(CollectionType type);
void SetIconTex(const CollectionData& collection, const CollectionMaterial& material, ItemIconWidget& icon);
}  // namespace CollectionDescTool

}  // namespace Kelvo
