#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Shows the icon of an item, which may depend on the race. Returns false if there is none, and logs that once per item
// type.
namespace Kelvo::IconManager {

bool setIcon(Live<Image> image, const ItemData& item);  // for the race of the signed-in character
bool setIcon(Live<Image> image, const ItemData& item, const RaceType& race);

}  // namespace Kelvo::IconManager
