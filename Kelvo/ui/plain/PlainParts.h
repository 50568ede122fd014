#pragma once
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

inline Image& addPicture(Node& parent, std::string name, const Vector2& pos, const Vector2& size, const Colour& bare) {
  auto& image = addPart(parent, std::move(name), pos, size).add<Image>();
  image.bare = bare;
  image.hitTarget = false;
  return image;
}

inline Label& addText(Node& parent, std::string name, const Vector2& pos, const Vector2& size, float letters) {
  auto& label = addPart(parent, std::move(name), pos, size).add<Label>();
  label.side = TextSide::Centre;
  label.setWraps(false);
  label.setSize(letters);
  label.hitTarget = false;
  return label;
}

// A name that is too long for its line gets smaller letters, and isn't cut.
inline void keepWhole(Label& label) { label.node().add<PlainLine>(); }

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

// So far below the upper edge of its parent, and as wide as that share of it.
inline void below(Node& part, float top, float height, float left = 0, float right = 1) {
  stretch(part, {left, 1}, {right, 1}, {0, -top - height}, {0, top});
}

// A small text with such margins in a part of its row, seen in shares of that.
inline Live<Label> addLine(Node& row, std::string name, const Vector2& low, const Vector2& high, float left = 0,
                           float right = 0, TextSide side = TextSide::Left) {
  auto& label = addText(row, std::move(name), {}, {}, look.small);
  stretch(label.node(), low, high, {left, 0}, {right, 0});
  label.side = side;
  return label;
}

// As large as the parent.
inline Image& addPlate(Node& parent, std::string name, const Colour& bare) {
  auto& image = addPicture(parent, std::move(name), {}, {}, bare);
  image.rect().fill();
  return image;
}

// A border around what is chosen. What is added to the parent after it stands on its ground.
inline Node& addFrame(Node& parent, std::string name, const Colour& ground) {
  constexpr float border = 3;
  auto& frame = addPlate(parent, std::move(name), look.title);
  frame.round = look.round;
  auto& inner = addPlate(frame.node(), "ground", ground);
  inner.round = look.round - border;
  stretch(inner.node(), {0, 0}, {1, 1}, Vector2::one * border, Vector2::one * border);
  return frame.node();
}

// A strip over all scenes, which cuts off what runs through it. No finger finds it.
inline Image& addTicker(Node& node, const Vector2& size, const Vector2& share, const Vector2& pos) {
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 940;  // below toasts
  node.add<FitContent>();
  auto& strip = addPicture(node, "strip", {}, size, look.panel);
  strip.round = look.round;
  pin(strip.node(), share, pos);
  strip.node().add<Mask>();
  return strip;
}

constexpr Colour chosen{1, 0.87f, 0.6f, 0.25f};  // over what is selected

// Something to press.
inline Button& addPress(Node& parent, std::string name, const Vector2& pos, const Vector2& size, const char* caption) {
  auto& image = addPicture(parent, std::move(name), pos, size, look.press);
  image.hitTarget = true;
  image.round = look.round;
  addText(image.node(), "text", {}, size, look.small).setText(caption);
  return image.node().add<Button>();
}

}  // namespace Kelvo::PlainParts
