#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"

// Helpers for screens that open boxes of the bag.
namespace Kelvo::OpenBoxes {

Ref<OpenBox> makeRequest(const List<ItemType>& boxes);  // creates a request for all boxes of these types in the bag
Ref<OpenBox> makeRequest(ItemType box, int count);
bool fitsLevel(const ItemData& box);            // shows a message if it returns false
bool hasRoom();                                 // shows a toast if it returns false
void applyReply(const OpenBox::Result& reply);  // adds the content of the boxes to the bag, and removes the boxes

}  // namespace Kelvo::OpenBoxes
