#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class ItemIconWidget;
class ItemSelectWidget;
class MaterialSelectGrid;
class SmartGrid;
class WidgetWindow;

// Parts of the windows that improve things.
namespace EnhancementParts {

// In front of everything, until the player taps beside it or the window goes.
void showCard(Live<Node> card, WidgetWindow& owner, Callback<> onClose = {});
void play(Live<Node> effect);  // from its start

// --- of their plain looks

// A list that shares with others what a window leaves, and above it what it is for.
SmartGrid& addList(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell);
// List that is always as high as this.
SmartGrid& addShelf(Node& column, const char* name, const Text& category, const Text& key, const Vector2& cell,
                    float height);
// Row of what one has picked. The bag needs the room.
SmartGrid& addChosen(Node& column);
// A list for what one picks from the bag. It has no tabs: each window offers things of one kind.
ItemSelectWidget& addPicker(Node& column, const char* name, const Text& category = {}, const Text& key = {});
// Caption of the part below it.
void addCaption(Node& column, const Text& category, const Text& key);
// Row of stones, of which one is picked.
MaterialSelectGrid& addStones(Node& column, const char* name, const Text& category, const Text& key);
// An icon, and a text beside it that has a parent of its own.
void addThing(Node& column, const char* name, Live<ItemIconWidget>& icon, Live<Label>& text, float side = 64);
// Beside an icon that addThing has made, while it is empty: what belongs there.
void explainEmpty(ItemIconWidget& icon, const Text& category, const Text& key);
// Card for showCard. Its parts belong below the node that this gives, whose parent is the card itself.
Node& addCard(Node& column, const char* name, const Text& category, const Text& key);
void addOk(Node& card);  // the last of its parts: closes the card
// Takes all fingers while it is seen, and says what they wait for.
Live<Node> addBlock(Node& column, const char* name, const Text& category = {}, const Text& key = {});

}  // namespace EnhancementParts
}  // namespace Kelvo
