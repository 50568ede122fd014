#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"

// Opening of boxes in the bag, for all screens that do it.
namespace Kelvo::OpenBoxes {

Ref<OpenBox> ask(const List<ItemType>& boxes);  // for all that the bag holds of them
Ref<OpenBox> ask(ItemType box, int count);
bool fitsLevel(const ItemData& box);      // or the player is told which level it is for
bool hasRoom();                           // or that there is none
void take(const OpenBox::Result& reply);  // puts into the bag what was in them, and takes them out

}  // namespace Kelvo::OpenBoxes
