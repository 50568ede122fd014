/*
 * Reads the text map of a field and paints pictures of it. The constructor checks the size, and
 * `at` then gives access to the cells, counting z from the south and clamping positions outside.
 * Both pictures come from pictureOf, which blends the cells along wavy borders made with `cloud`;
 * they differ in the rim and in the functions that give a cell's colour and shade.
 */
#include "Kelvo/devtools/world/FieldMap.h"

#include <algorithm>
#include <cmath>
#include <fstream>

#include "Kelvo/devtools/world/Body.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

FieldMap::FieldMap(const std::string& path, int width, int height) : width_(width) {
  std::ifstream file(path);
  if (!file) throw Error(path + ": the field has no map");
  auto fail = [&] {
    throw Error(format("{0}:{1}: the field has {2} lines of {3} cells", path, rows_.size(), height, width));
  };
  for (std::string row; std::getline(file, row);) {
    // Stored before the check, so that rows_.size() is the number of the faulty line in the
    // message. An empty line at the end counts as a row too.
    rows_.push_back(row);
    if (int(rows_.size()) > height || int(row.size()) != width) fail();
  }
  if (int(rows_.size()) != height) fail();
}

char FieldMap::at(int x, int z) const {
  // The last line of the file is z = 0: with height 10, z = 0 reads row 9, and so does z = -3.
  // There must be at least one cell.
  return rows_[size_t(height() - 1 - std::clamp(z, 0, height() - 1))][size_t(std::clamp(x, 0, width_ - 1))];
}

bool FieldMap::isWalkable(char cell) { return std::string_view(".,:*;").find(cell) != std::string_view::npos; }

bool FieldMap::isCold() const {
  return std::ranges::any_of(rows_, [](auto& row) { return row.find('*') != row.npos; });
}

bool FieldMap::isCave() const {
  return std::ranges::all_of(rows_, [](auto& row) { return row.find_first_not_of("#;") == row.npos; });
}

namespace {

float cloud(float x, float z, int salt) {
  // A plain cast would round -0.5 up to 0 and break the pattern at negative coordinates.
  int left = int(std::floor(x)), low = int(std::floor(z));
  // Its slope is 0 at both ends, so neighbouring squares meet without a crease.
  auto soft = [](float t) { return t * t * (3 - 2 * t); };
  float across = soft(x - float(left)), up = soft(z - float(low));
  return mix(mix(chance(left, low, salt), chance(left + 1, low, salt), across),
             mix(chance(left, low + 1, salt), chance(left + 1, low + 1, salt), across), up);
}

constexpr Colour grass{0.36f, 0.5f, 0.25f}, earth{0.54f, 0.43f, 0.3f}, sand{0.7f, 0.61f, 0.42f},
    frost{0.62f, 0.67f, 0.73f}, flagstones{0.48f, 0.48f, 0.5f}, water{0.25f, 0.44f, 0.56f}, scree{0.42f, 0.44f, 0.35f},
    caveFloor{0.28f, 0.28f, 0.36f};

Colour groundOf(char cell) {
  switch (cell) {
    case ',':
      return earth;
    case ':':
      return sand;
    case '*':
      return frost;
    case ';':
      return flagstones;
    case '~':
      return water;
    case '#':
      return scree;
    // Also the ground under trees, houses and fences.
    default:
      return grass;
  }
}

// Colour of a cell on the small map.
Colour topOf(char cell) {
  switch (cell) {
    case 'T':
      return {0.22f, 0.4f, 0.18f};
    case 'H':
      return {0.62f, 0.3f, 0.22f};
    case '~':
      return {0.3f, 0.54f, 0.68f};
    case '=':
      return {0.42f, 0.31f, 0.21f};
    default:
      return FieldMap::isWalkable(cell) ? groundOf(cell) : Colour{0.4f, 0.39f, 0.38f};
  }
}

// Blends neighbouring cells along irregular edges, which hide the grid. The picture includes `rim` cells around the
// field. colourOf and shadeOf return the values of a cell.
template <class ColourOf, class ShadeOf>
Ref<Texture> pictureOf(const FieldMap& map, int rim, int pixels, ColourOf colourOf, ShadeOf shadeOf) {
  int width = (map.width() + 2 * rim) * pixels, height = (map.height() + 2 * rim) * pixels;
  Bytes bytes;
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column) {
      // Centre of the pixel in cells, with row 0 in the north: at 4 pixels per cell and a rim of
      // 14, column 0 is at x = 0.125 - 14 = -13.875.
      float x = (float(column) + 0.5f) / float(pixels) - float(rim),
            z = (float(height - row) - 0.5f) / float(pixels) - float(rim);
      // Cell values count at the centres of cells, hence the 0.5. The noise moves the position by
      // up to a quarter of a cell, with a different salt for each direction.
      float atX = x - 0.5f + 0.5f * (cloud(x * 1.7f, z * 1.7f, 1) - 0.5f),
            atZ = z - 0.5f + 0.5f * (cloud(x * 1.7f, z * 1.7f, 2) - 0.5f);
      int left = int(std::floor(atX)), low = int(std::floor(atZ));
      auto between = [&](auto valueOf) {
        // Outside of the field, `at` repeats the border cells, which fills the rim.
        auto at = [&](int dx, int dz) { return valueOf(map.at(left + dx, low + dz)); };
        return mix(mix(at(0, 0), at(1, 0), atX - float(left)), mix(at(0, 1), at(1, 1), atX - float(left)),
                   atZ - float(low));
      };
      auto colour = between(colourOf);
      float light = between(shadeOf) * (0.86f + 0.16f * cloud(x / 5, z / 5, 3) + 0.12f * cloud(x * 0.9f, z * 0.9f, 4) +
                                        0.05f * (chance(column, row, 5) - 0.5f));
      for (float part : {colour.r, colour.g, colour.b}) bytes.add(uint8_t(std::clamp(part * light * 255, 0.f, 255.f)));
      bytes.add(255);
    }
  return make<Texture>(width, height, std::move(bytes));
}

}  // namespace

Ref<Texture> FieldMap::groundPicture(int margin) const {
  // The ground is darker below obstacles.
  auto shade = [](char cell) { return isWalkable(cell) || cell == '~' ? 1.f : 0.62f; };
  // isCave scans the map, so its result is kept here rather than computed again for each pixel.
  auto colour = [isDark = isCave()](char cell) { return isDark && cell == '#' ? caveFloor : groundOf(cell); };
  return pictureOf(*this, margin, 4, colour, shade);
}

Ref<Texture> FieldMap::smallMap() const {
  return pictureOf(*this, 0, smallMapPixels, topOf, [](char) { return 1.f; });
}

}  // namespace Kelvo
