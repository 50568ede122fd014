#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class ItemIconWidget;
class ItemSelectWidget;
class MaterialSelectGrid;
class SmartGrid;

// Shared parts of the windows that enhance items.
namespace EnhancementParts {

void play(Live<Node> effect);  // restarts the effect

// --- plain templates

// Adds a list with a caption above it. Such lists share the free space of the window.
SmartGrid& addList(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell);
// Adds a list with a fixed height.
SmartGrid& addFixedList(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell,
                        float height);
// Adds a single row for the selected items, which leaves more space for the bag.
SmartGrid& addSelectedRow(Node& column);
// Adds a list to select items from the bag. It has no tabs, since each window offers only one kind of item.
ItemSelectWidget& addPicker(Node& column, const char* name, const Text& category = {}, const Text& key = {});
// Adds a caption for the part below it.
void addCaption(Node& column, const Text& category, const Text& key);
// Adds a row of stones, of which one is selected.
MaterialSelectGrid& addStones(Node& column, const char* name, const Text& category, const Text& key);
Live<Label> addSelectedName(MaterialSelectGrid& stones);  // to the right of the caption
// Adds an icon with a text next to it. The text has a parent node of its own.
void addIconWithText(Node& column, const char* name, Live<ItemIconWidget>& icon, Live<Label>& text, float side = 64);
// Adds a text next to an icon of addIconWithText(), which is shown while the icon is empty and says what belongs there.
void explainEmpty(ItemIconWidget& icon, const Text& category, const Text& key);
// Adds a card for MainUI::showModal(). Returns the parent for its content; the card itself is the parent of that node.
Node& addCard(Node& column, const char* name, const Text& category, const Text& key);
void addOk(Node& card);  // adds the button that closes the card, as its last part
// Adds a layer that blocks all input while it is active, with a text that explains why.
Live<Node> addBlock(Node& column, const char* name, const Text& category = {}, const Text& key = {});

}  // namespace EnhancementParts
}  // namespace Kelvo
