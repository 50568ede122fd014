#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Puts the picture of an item on an image, as the race has it. False when there is none; the log says so once for each
// type.
namespace Kelvo::IconManager {

bool setIcon(Live<Image> image, const ItemData& item);  // for the signed-in character
bool setIcon(Live<Image> image, const ItemData& item, const RaceType& race);

}  // namespace Kelvo::IconManager
