#pragma once
#include <string>
#include <vector>

#include "engine/assets/Texture.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Map of a field as its authors type it, a character for each cell, north at the top.
//
// One can walk on "." grass, "," earth, ":" sand, "*" frozen ground and ";" flagstones. "#" is rock, "T" a tree, "H" a
// house, "~" water, "=" a fence.
class FieldMap {
 public:
  FieldMap(const std::string& file, int width, int height);  // throws when the file has another size
  int width() const { return width_; }
  int height() const { return int(rows_.size()); }
  char at(int x, int z) const;  // from the lower left corner; outside, what is nearest
  static bool isWalkable(char cell);
  bool isCold() const;  // where the ground is frozen, snow lies on all that stands

  // Seen from above: the ground with so many cells around it, or the small map that players open.
  Ref<Texture> groundPicture(int margin) const;
  static constexpr int smallMapPixels = 4;  // for each cell
  Ref<Texture> smallMap() const;

 private:
  int width_;
  std::vector<std::string> rows_;
};

}  // namespace Kelvo
