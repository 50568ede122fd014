#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class ItemIconWidget;

// Names of collections, and pictures of what they ask for.
namespace CollectionDescTool {
Text BuildName(int collectionId);
Text BuildTypeName(CollectionType type);
void SetIconTex(const CollectionData& collection, const CollectionMaterial& material, ItemIconWidget& icon);
}  // namespace CollectionDescTool

}  // namespace Kelvo
