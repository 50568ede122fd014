#pragma once
#include "Kelvo/Base.h"
#include "Kelvo/ui/plain/PlainParts.h"

// The look of all that lies over the world, until somebody has drawn it. It is dark glass, so that one sees the world
// through it; only what is on, or wants to be looked at, is gold. What is pressed has a picture, "ui/hud/…" of
// data/figures/pictures.json, and a word where that alone wouldn't be understood.
namespace Kelvo::OverWorld {

constexpr float edge = 12, gap = 5;  // to the edge of the screen, and between its neighbours
constexpr Vector2 tile{64, 60};      // a picture over its word
constexpr float map = 190;           // as high as three of them
constexpr Vector2 status{96, 26};    // below it: the hour and the battery, and beside them the channel
constexpr float letters = 14;

constexpr Colour glass{0.05f, 0.065f, 0.1f, 0.64f};
constexpr Colour lit{0.36f, 0.27f, 0.11f, 1};  // in a border of gold
constexpr Colour gold = look.title;

// No finger finds it.
Image& addSign(Node& parent, std::string_view picture, const Vector2& pos, float size);

// On the corner of a button that wants to be pressed, where it covers no letter.
Node& addMark(Node& button, const char* name);

// Over a button that refuses now.
inline Node& addShade(Node& button, const char* name) {
  return PlainParts::addPlate(button, name, {0.05f, 0.06f, 0.08f, 0.6f}, look.round).node();
}

// Makes glass of a button, a tab or a plate. A tab is gold while it is selected.
void makeGlass(Node& node);
// For the one button that a notice is there for.
Node& makeGold(Node& plate);

// The same for buttons and tabs, with a picture over the word, beside it, or in its place. A tile that is higher than
// others has room for two lines.
void makeTile(Node& button, std::string_view picture, const Vector2& size = tile);
void makeLine(Node& button, std::string_view picture);
void makeSign(Node& button, std::string_view picture, float size = 28);

// In a line that begins with the name of what it counts.
void nameByPicture(Node& line, std::string_view picture);

}  // namespace Kelvo::OverWorld
