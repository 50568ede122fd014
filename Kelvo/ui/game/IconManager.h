#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace engine {
class Image;
}  // namespace engine
namespace KelvoBattleLib {
struct ItemData;
}  // namespace KelvoBattleLib

namespace Kelvo {

namespace IconManager {
void setIcon(Image& image, const ItemData& item);  // as the hero's race has it
}

}  // namespace Kelvo
