#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

namespace CollectionDescTool {
inline Text BuildTypeName(CollectionType /*type*/) { return ""; }
inline Text BuildName(int /*collectionId*/) { return ""; }
}  // namespace CollectionDescTool

}  // namespace Kelvo
