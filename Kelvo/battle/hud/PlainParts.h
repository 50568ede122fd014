#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"

// What plain plates are made of. They stand over the world, so no finger finds them.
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

}  // namespace Kelvo::PlainParts
