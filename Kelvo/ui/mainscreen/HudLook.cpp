/*
 * Restyles controls that already exist: backgrounds become glass or gold, and pictures join or
 * replace the words. makeTile(), makeLine() and makeIconButton() each begin with makeGlass() and
 * then arrange the icon from addIcon() and the label from labelOf(), so a button needs its
 * background and a PlainLabel below it before it is passed in.
 */
#include "Kelvo/ui/mainscreen/HudLook.h"

#include "engine/ui/Control.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo::HudLook {

using namespace PlainParts;

Image& addIcon(Node& parent, std::string_view picture, const Vector2& pos, float size) {
  auto& image = addPicture(parent, "sign", pos, {size, size}, {0, 0, 0, 0});
  TexturePath path(format("ui/hud/{0}.png", picture));
  image.setSprite({ResourceLoadHelper::LoadAsset<Sprite>(path), path.path()});
  return image;
}

Node& addMark(Node& button, const char* name) {
  constexpr float size = 22;
  auto& mark = addPicture(button, name, {}, {size, size}, gold, size / 2);
  mark.rect().setAnchors({0, 1}, {0, 1});
  mark.rect().setAnchoredPos({size / 2 + 2, -size / 2 - 2});
  return mark.node();
}

Node& makeGold(Node& plate) {
  constexpr float border = 2;
  // The plate's own image becomes the border, since the plate inside leaves 2 units of it free at
  // each side. The inner corner radius shrinks by the same 2, which keeps the border even.
  plate.get<Image>()->bare = gold;
  auto& ground = addPlate(plate, "ground", lit, look.round - border);
  ground.rect().fill({border, border});
  ground.node().setIndex(0);  // behind the text
  return plate;
}

void makeGlass(Node& node) {
  if (auto tab = node.get<TabMenu>()) {
    for (auto& part : tab->off) part->get<Image>()->bare = glass;
    for (auto& part : tab->on) makeGold(*part);
    return;
  }
  node.get<Image>()->bare = glass;
  auto toggle = node.get<Toggle>();
  if (!toggle) return;
  // The parent of the old mark goes too, so toggle->mark is replaced at once by a plate directly
  // below the button.
  destroyNow(*toggle->mark->parent());
  toggle->mark = makeGold(addPlate(node, "on", {}, look.round).node());
}

static PlainLabel& labelOf(Node& button) {
  auto& word = *button.getBelow<PlainLabel>(true).front();
  word.setSize(textSize);
  word.setWraps(false);
  return word;
}

void makeTile(Node& button, std::string_view picture, const Vector2& size) {
  constexpr float above = 5, side = 36, line = 22;
  makeGlass(button);
  Rect::of(button).setSize(size);
  pin(addIcon(button, picture, {}, side), {0.5f, 1}, {0, -above});
  auto& word = labelOf(button);
  float room = size.y - above - side;
  // The default tile of height 70 leaves 70 - 5 - 36 = 29, less than 1.5 * 22 = 33, so its word
  // stays in one line. A menu tile of 82 leaves 41 and may wrap.
  word.setWraps(room > 1.5f * line);
  stretch(word, {0, 0}, {1, 0}, {1, 1}, {1, 1 - room});
}

void makeLine(Node& button, std::string_view picture) {
  constexpr float size = 22, air = 2, end = 5;  // little air, since long words shrink to fit
  makeGlass(button);
  pin(addIcon(button, picture, {}, size), {0, 0.5f}, {air, 0});
  auto& word = labelOf(button);
  word.side = TextSide::Left;
  stretch(word, {0, 0}, {1, 1}, {size + 2 * air, 0}, {end, 0});
}

void makeIconButton(Node& button, std::string_view picture, float size) {
  makeGlass(button);
  destroyNow(labelOf(button).node());
  addIcon(button, picture, {}, size);
}

void replaceNameWithIcon(Node& line, std::string_view picture) {
  constexpr float size = 24;
  // The name must be the first child. The picture is added later and has to be moved to index 0 to
  // take that place.
  destroyNow(line.child(0));
  auto& sign = addIcon(line, picture, {}, size);
  sign.keepsShape = true;
  sign.node().setIndex(0);
  sign.node().add<LayoutSize>().setPreferred({size, size});
}

}  // namespace Kelvo::HudLook
