#pragma once
#include <concepts>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/Slider.h"

// Building blocks for plain templates, which stand in for templates that nobody has drawn yet. They ignore touches
// unless noted otherwise.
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
Label& addText(Node& parent, std::string name, const Vector2& pos, const Vector2& size, float textSize) {
  auto& label = addPart(parent, std::move(name), pos, size).add<Kind>();
  label.side = TextSide::Centre;
  label.setWraps(false);
  label.setSize(textSize);
  label.hitTarget = false;
  return label;
}
// Fills the parent, until stretch() or below() places it.
inline Label& addText(Node& parent, std::string name, float textSize, TextSide side = TextSide::Centre) {
  auto& label = addText(parent, std::move(name), {}, {}, textSize);
  label.rect().fill();
  label.side = side;
  return label;
}

// Shrinks a text that is too long for its line, instead of cutting it off.
inline void shrinkToFit(Label& label) { label.node().add<PlainLine>(); }

// Uses small letters, for tabs and buttons that are smaller than usual.
inline void useSmallText(Node& control) {
  for (auto& words : control.getBelow<PlainLabel>(true)) words->setSize(look.small);
}

// Adds a background behind the node's children.
inline Image& addBackground(Node& node, const Colour& ground = look.row, float round = look.round) {
  auto& image = node.add<Image>();
  image.bare = ground;
  image.round = round;
  return image;
}

// Keeps PlainLayout from rearranging the node's children. The node's position is the bottom centre of its area.
inline void setFixedLayout(Node& node, const Vector2& size) {
  auto& rect = Rect::of(node);
  rect.setPivot({0.5f, 0});
  rect.setSize(size);
  node.add<FitContent>();
  auto& image = node.add<Image>();
  image.bare = {0, 0, 0, 0};
  image.hitTarget = false;
}

// The same with a visible background that receives touches, for rows and cards.
inline void setFixedLayout(Node& node, const Vector2& size, const Colour& ground, float round = look.round) {
  setFixedLayout(node, size);
  auto& image = *node.get<Image>();
  image.bare = ground;
  image.round = round;
  image.hitTarget = true;
}

// Makes the node cover the whole screen, so that its parts can be pinned to the edges. Other pop-ups are centred.
inline void coverScreen(Node& node) {
  setFixedLayout(node, {});
  auto& rect = Rect::of(node);
  rect.setPivot({0.5f, 0.5f});
  rect.fill();
}

// Adds a gauge that players can't change.
inline Slider& addGauge(Node& parent, std::string name, const Vector2& pos, const Vector2& size, const Colour& colour) {
  auto& gauge = addPart(parent, std::move(name), pos, size).add<Slider>();
  gauge.interactable = false;
  auto& fill = addPicture(gauge.node(), "fill", {}, {}, {});
  fill.colour = colour;
  fill.rect().fill();
  gauge.fill = fill.rect();
  return gauge;
}

// Adds a cooldown shade. `round` is the corner radius of the part that it covers.
inline Slider& addCooldown(Node& parent, float round) {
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

// Anchors the node at a fraction of the parent's size, with an offset.
inline void pin(Node& node, const Vector2& share, const Vector2& pos) {
  auto& rect = Rect::of(node);
  rect.setAnchors(share, share);
  rect.setPivot(share);
  rect.setAnchoredPos(pos);
}

// Stretches the node over the area from `low` to `high`, as fractions of the parent's size, minus margins.
inline Rect& stretch(Node& node, const Vector2& low, const Vector2& high, const Vector2& lowMargin = {},
                     const Vector2& highMargin = {}) {
  auto& rect = Rect::of(node);
  rect.setAnchors(low, high);
  rect.setSizeDelta(-(lowMargin + highMargin));
  rect.setAnchoredPos({lowMargin.x - (lowMargin.x + highMargin.x) * rect.pivot().x,
                       lowMargin.y - (lowMargin.y + highMargin.y) * rect.pivot().y});
  return rect;
}

// Places the node `top` units below the parent's upper edge. It is as wide as the parent, or as the fraction of it from
// share.x to share.y, minus the left and right margins.
inline void below(Node& part, float top, float height, const Vector2& margins = {}, const Vector2& share = {0, 1}) {
  stretch(part, {share.x, 1}, {share.y, 1}, {margins.x, -top - height}, {margins.y, top});
}

// The same three for a component, which they return.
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

// Adds a small text to the area of a row from `low` to `high`, as fractions of the row's size, minus margins.
inline Live<Label> addLine(Node& row, std::string name, const Vector2& low, const Vector2& high, float left = 0,
                           float right = 0, TextSide side = TextSide::Left) {
  return stretch(addText(row, std::move(name), look.small, side), low, high, {left, 0}, {right, 0});
}

// Both fill the parent. A pane is invisible, a plate has a colour.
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

// Adds a border that marks a selected item. Add its content to the parent afterwards, so that it is drawn on top.
inline Node& addFrame(Node& parent, std::string name, const Colour& ground) {
  constexpr float border = 3;
  auto& frame = addPlate(parent, std::move(name), look.title, look.round);
  addPlate(frame.node(), "ground", ground, look.round - border).rect().fill({border, border});
  return frame.node();
}

// Adds a strip in front of all scenes, which clips the text that scrolls through it.
inline Image& addTicker(Node& node, const Vector2& size, const Vector2& share, const Vector2& pos) {
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 790;  // behind the loading screen
  node.add<FitContent>();
  auto& strip = addPicture(node, "strip", {}, size, look.panel, look.round);
  pin(strip.node(), share, pos);
  strip.node().add<Mask>();
  return strip;
}

constexpr Colour chosen{1, 0.87f, 0.6f, 0.25f};  // drawn over a selected item

// Adds a button with a caption.
inline Button& addTextButton(Node& parent, std::string name, const Vector2& pos, const Vector2& size,
                             const char* caption) {
  auto& image = addPicture(parent, std::move(name), pos, size, look.button, look.round);
  image.hitTarget = true;
  auto& text = addText(image.node(), "text", size.y > 0 && size.y < look.line ? look.small : look.normal);
  text.rect().fill({look.gap / 2, 0});
  text.setText(caption);
  shrinkToFit(text);
  return image.node().add<Button>();
}

}  // namespace Kelvo::PlainParts
