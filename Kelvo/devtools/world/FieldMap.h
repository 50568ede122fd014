#pragma once
#include <string>
#include <vector>

#include "engine/assets/Texture.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Map of a field as a text file, with one character per cell and north at the top.
//
// Walkable cells: "." grass, "," earth, ":" sand, "*" frozen ground, ";" flagstones. Obstacles: "#" rock, "T" tree, "H"
// house, "~" water, "=" fence.
class FieldMap {
 public:
  FieldMap(const std::string& file, int width, int height);  // throws if the file has another size
  int width() const { return width_; }
  int height() const { return int(rows_.size()); }
  char at(int x, int z) const;  // from the lower left corner; a position outside returns the nearest cell
  static bool isWalkable(char cell);
  bool isCold() const;  // whether there is frozen ground, which means that trees and rocks are covered with snow
  bool isCave() const;  // whether there is only rock and stone

  // Pictures of the field from above: the ground texture with `margin` cells around the field, and the small map for
  // players.
  Ref<Texture> groundPicture(int margin) const;
  static constexpr int smallMapPixels = 4;  // per cell
  Ref<Texture> smallMap() const;

 private:
  int width_;
  std::vector<std::string> rows_;
};

}  // namespace Kelvo
