#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class ItemIconWidget;

// What collections are called, and pictures of what they ask for.
namespace CollectionDescTool {
Text BuildName(int collectionId);
Text BuildTypeName(CollectionType type);
void SetIconTex(const CollectionData& collection, const CollectionMaterial& material, ItemIconWidget& icon);
}  // namespace CollectionDescTool

}  // namespace Kelvo
