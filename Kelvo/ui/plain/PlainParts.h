#pragma once
#include <concepts>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/Slider.h"

// Plates over the world, with their parts, as long as nobody has drawn them. No finger finds them.
namespace Kelvo::PlainParts {

inline Node& addPart(Node& parent, std::string name, const Vector2& pos, const Vector2& size) {
  auto& node = create(std::move(name), &parent);
  auto& rect = node.add<Rect>();
  rect.setSize(size);
  rect.setAnchoredPos(pos);
  return node;
}

inline Image& addPicture(Node& parent, std::string name, const Vector2& pos, const Vector2& size, const Colour& bare,
                         float round = 0) {
  auto& image = addPart(parent, std::move(name), pos, size).add<Image>();
  image.bare = bare;
  image.round = round;
  image.hitTarget = false;
  return image;
}

template <class Kind = Label>
Label& addText(Node& parent, std::string name, const Vector2& pos, const Vector2& size, float letters) {
  auto& label = addPart(parent, std::move(name), pos, size).add<Kind>();
  label.side = TextSide::Centre;
  label.setWraps(false);
  label.setSize(letters);
  label.hitTarget = false;
  return label;
}
// As large as the parent, until stretch or below say where it stands.
inline Label& addText(Node& parent, std::string name, float letters, TextSide side = TextSide::Centre) {
  auto& label = addText(parent, std::move(name), {}, {}, letters);
  label.rect().fill();
  label.side = side;
  return label;
}

// A name that is too long for its line gets smaller letters, and isn't cut.
inline void keepWhole(Label& label) { label.node().add<PlainLine>(); }

// For tabs and buttons that are smaller than others.
inline void writeSmall(Node& control) {
  for (auto& words : control.getBelow<PlainLabel>(true)) words->setSize(look.small);
}

// A plate under all that stands in it.
inline Image& addGround(Node& node, const Colour& ground = look.row, float round = look.round) {
  auto& image = node.add<Image>();
  image.bare = ground;
  image.round = round;
  return image;
}

// Keeps what a plate has where it is: no column, no panel. Its parts stand over its place.
inline void standFree(Node& node, const Vector2& size) {
  auto& rect = Rect::of(node);
  rect.setPivot({0.5f, 0});
  rect.setSize(size);
  node.add<FitContent>();
  auto& image = node.add<Image>();
  image.bare = {0, 0, 0, 0};
  image.hitTarget = false;
}

// The same with a ground, on which a finger finds it: a row, a card.
inline void standFree(Node& node, const Vector2& size, const Colour& ground, float round = look.round) {
  standFree(node, size);
  auto& image = *node.get<Image>();
  image.bare = ground;
  image.round = round;
  image.hitTarget = true;
}

// Takes all of the screen, for parts that are pinned to its edges: a pop-up itself is put in the middle.
inline void standOverAll(Node& node) {
  standFree(node, {});
  auto& rect = Rect::of(node);
  rect.setPivot({0.5f, 0.5f});
  rect.fill();
}

// A bar that only shows how much there is.
inline Slider& addGauge(Node& parent, std::string name, const Vector2& pos, const Vector2& size, const Colour& colour) {
  auto& gauge = addPart(parent, std::move(name), pos, size).add<Slider>();
  gauge.interactable = false;
  auto& fill = addPicture(gauge.node(), "fill", {}, {}, {});
  fill.colour = colour;
  fill.rect().fill();
  gauge.fill = fill.rect();
  return gauge;
}

// Cooldown as a shade over something with such corners.
inline Slider& addWait(Node& parent, float round) {
  auto& node = addPart(parent, "cooltime", {}, {});
  Rect::of(node).fill();
  auto& sweep = addPicture(node, "sweep", {}, {}, {0.02f, 0.03f, 0.05f, 0.72f});
  sweep.rect().fill();
  sweep.round = round;
  sweep.fillKind = FillKind::Radial;
  auto& wait = node.add<Slider>();
  wait.interactable = false;
  wait.fill = sweep.rect();
  return wait;
}

// A place that is the same share of the parent, whatever its size.
inline void pin(Node& node, const Vector2& share, const Vector2& pos) {
  auto& rect = Rect::of(node);
  rect.setAnchors(share, share);
  rect.setPivot(share);
  rect.setAnchoredPos(pos);
}

// Fills a share of the parent but for these margins.
inline Rect& stretch(Node& node, const Vector2& low, const Vector2& high, const Vector2& lowMargin = {},
                     const Vector2& highMargin = {}) {
  auto& rect = Rect::of(node);
  rect.setAnchors(low, high);
  rect.setSizeDelta(-(lowMargin + highMargin));
  rect.setAnchoredPos({lowMargin.x - (lowMargin.x + highMargin.x) * rect.pivot().x,
                       lowMargin.y - (lowMargin.y + highMargin.y) * rect.pivot().y});
  return rect;
}

// So far below the upper edge of its parent. It is as wide as that, or a share of it, but for margins left and right.
inline void below(Node& part, float top, float height, const Vector2& margins = {}, const Vector2& share = {0, 1}) {
  stretch(part, {share.x, 1}, {share.y, 1}, {margins.x, -top - height}, {margins.y, top});
}

// The same three for a component, which they give back.
template <std::derived_from<Component> Part>
Part& pin(Part& part, const Vector2& share, const Vector2& pos) {
  pin(part.node(), share, pos);
  return part;
}
template <std::derived_from<Component> Part>
Part& stretch(Part& part, const Vector2& low, const Vector2& high, const Vector2& lowMargin = {},
              const Vector2& highMargin = {}) {
  stretch(part.node(), low, high, lowMargin, highMargin);
  return part;
}
template <std::derived_from<Component> Part>
Part& below(Part& part, float top, float height, const Vector2& margins = {}, const Vector2& share = {0, 1}) {
  below(part.node(), top, height, margins, share);
  return part;
}

// A small text with such margins in a part of its row, seen in shares of that.
inline Live<Label> addLine(Node& row, std::string name, const Vector2& low, const Vector2& high, float left = 0,
                           float right = 0, TextSide side = TextSide::Left) {
  return stretch(addText(row, std::move(name), look.small, side), low, high, {left, 0}, {right, 0});
}

// As large as the parent: one shows nothing itself, the other its colour.
inline Node& addPane(Node& parent, std::string name) {
  auto& node = addPart(parent, std::move(name), {}, {});
  Rect::of(node).fill();
  return node;
}
inline Image& addPlate(Node& parent, std::string name, const Colour& bare, float round = 0) {
  auto& image = addPicture(parent, std::move(name), {}, {}, bare, round);
  image.rect().fill();
  return image;
}

// A border around what is chosen. What is added to the parent after it stands on its ground.
inline Node& addFrame(Node& parent, std::string name, const Colour& ground) {
  constexpr float border = 3;
  auto& frame = addPlate(parent, std::move(name), look.title, look.round);
  addPlate(frame.node(), "ground", ground, look.round - border).rect().fill({border, border});
  return frame.node();
}

// A strip over all scenes, which cuts off what runs through it. No finger finds it.
inline Image& addTicker(Node& node, const Vector2& size, const Vector2& share, const Vector2& pos) {
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 940;  // below toasts
  node.add<FitContent>();
  auto& strip = addPicture(node, "strip", {}, size, look.panel, look.round);
  pin(strip.node(), share, pos);
  strip.node().add<Mask>();
  return strip;
}

constexpr Colour chosen{1, 0.87f, 0.6f, 0.25f};  // over what is selected

// Something to press.
inline Button& addPress(Node& parent, std::string name, const Vector2& pos, const Vector2& size, const char* caption) {
  auto& image = addPicture(parent, std::move(name), pos, size, look.press, look.round);
  image.hitTarget = true;
  auto& text = addText(image.node(), "text", size.y > 0 && size.y < look.line ? look.small : look.normal);
  text.rect().fill({look.gap / 2, 0});
  text.setText(caption);
  keepWhole(text);
  return image.node().add<Button>();
}

}  // namespace Kelvo::PlainParts
