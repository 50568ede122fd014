#pragma once
#include "Kelvo/Base.h"
#include "Kelvo/ui/plain/PlainParts.h"

// The plain look of everything that is shown over the world. It is dark and translucent; only parts that are switched
// on or need attention are gold. Buttons have a picture, "ui/hud/…" of data/figures/pictures.json, and a word if the
// picture alone isn't clear.
namespace Kelvo::HudLook {

constexpr float edge = 12, gap = 5;  // distance to the edge of the screen, and between neighbours
constexpr Vector2 tile{78, 70};      // a picture above a word
constexpr Vector2 menuTile{98, 82};  // the same in a menu; long words fit, also in two lines
constexpr float map = 190;           // width and height of the minimap
constexpr Vector2 status{96, 32};    // below the minimap: time and battery, with the channel beside them
constexpr float textSize = 18;

constexpr Colour glass{0.05f, 0.065f, 0.1f, 0.64f};
constexpr Colour lit{0.36f, 0.27f, 0.11f, 1};  // background inside of a gold border
constexpr Colour gold = look.title;

// Ignores touches.
Image& addIcon(Node& parent, std::string_view picture, const Vector2& pos, float size);

// Adds a mark to the corner of a button that needs attention. It covers no text.
Node& addMark(Node& button, const char* name);

// Adds a shade over a button that is disabled for now.
inline Node& addShade(Node& button, const char* name) {
  return PlainParts::addPlate(button, name, {0.05f, 0.06f, 0.08f, 0.6f}, look.round).node();
}

// Makes a button, tab or plate translucent. A tab is gold while it is selected.
void makeGlass(Node& node);
// For the main button of a notification.
Node& makeGold(Node& plate);

// The same for buttons and tabs, with a picture above the word, beside it, or instead of it. A taller tile has room for
// two lines.
void makeTile(Node& button, std::string_view picture, const Vector2& size = tile);
void makeLine(Node& button, std::string_view picture);
void makeIconButton(Node& button, std::string_view picture, float size = 28);

// Replaces the name at the beginning of a line by a picture.
void replaceNameWithIcon(Node& line, std::string_view picture);

}  // namespace Kelvo::HudLook
