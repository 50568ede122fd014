#pragma once
#include <map>
#include <string>
#include <vector>

#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct FieldData;
}

// Makes the scenes of a field, so that nobody has to draw them: its ground with all that stands in the way, and its
// stage with what battles ask for.
namespace Kelvo {

// What authors draw of a field, a character for each cell, north at the top.
//
// One can walk on "." grass, "," earth, ":" sand and ";" flagstones. "#" is rock, "T" a tree, "H" a house, "~" water,
// "=" a fence.
class FieldMap {
 public:
  FieldMap(const std::string& file, int width, int height);  // throws when the file has another size
  int width() const { return width_; }
  int height() const { return int(rows_.size()); }
  char at(int x, int z) const;  // from the lower left corner; outside, what is nearest
  static bool isWalkable(char cell);

 private:
  int width_;
  std::vector<std::string> rows_;
};

using SceneFiles = std::map<std::string, std::vector<uint8_t>>;  // by the names that they have in archives
SceneFiles groundScene(const FieldData& field, const FieldMap& map);
Bytes mapPicture(const FieldMap& map);  // as a PNG, with mapPixels for each cell
constexpr int mapPixels = 8;
SceneFiles stageScene(const Text& map, const List<Ptr<const FieldData>>& fields);  // all that lie on that map

}  // namespace Kelvo
