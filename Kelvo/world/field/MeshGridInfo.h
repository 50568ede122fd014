#pragma once
#include <algorithm>
#include <vector>

#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/math/Vector2.h"
#include "TovakCoreLib/math/Vector3.h"

namespace Kelvo {

// Grass on the ground of a scene, as its file tells. The ground is cut into blocks of cells, and a cell has one blade
// or none.
struct MeshGridInfo {
  // A cell of the older files.
  struct VertInfo {
    bool isUse = false;
    float height = 0;  // above the grid's start
    friend bool operator==(const VertInfo&, const VertInfo&) = default;
  };
  struct MeshInfo {
    Vector3 startPos;               // seen from the grid's start
    int32_t width = 0, height = 0;  // cells along x and along z
    Vector2 cellSize{1, 1};
    // Runs of cells: a number of the height table, and how many cells have it. They go on from row to row.
    std::vector<uint16_t> grassBuffer;
    std::vector<VertInfo> vertInfoList;  // of an older file, in place of the runs
    bool isLegacy() const { return !vertInfoList.empty(); }

    // Visits the cells with grass: (column, row, number of the height).
    template <class F>
    void eachCell(F visit) const {
      int64_t cells = int64_t(width) * height, at = 0;
      for (size_t i = 0; i + 1 < grassBuffer.size() && at < cells; i += 2) {
        int64_t end = std::min(cells, at + grassBuffer[i + 1]);
        if (grassBuffer[i] == NULL_INDEX)
          at = end;
        else
          for (; at < end; ++at) visit(int(at % width), int(at / width), grassBuffer[i]);
      }
    }
  };
  static constexpr float NULL_HEIGHT = -100000;  // of a cell without grass
  static constexpr uint16_t NULL_INDEX = 0;

  Vector3 startPos;
  std::vector<float> heightTable;  // of all blocks
  std::vector<MeshInfo> blocks;

  // Refuse a damaged file with an Error. Another version is logged, and read like this one.
  static MeshGridInfo read(ByteView file);
  static MeshGridInfo readLegacy(ByteView dat);
  // Of either kind: an older one is an archive with "bin/SCENE.dat".
  static MeshGridInfo read(ByteView file, const Text& scene);
  static bool isCurrent(ByteView file);
  std::vector<uint8_t> write() const;
  std::vector<uint8_t> writeLegacy() const;

  static std::vector<uint16_t> toRuns(const std::vector<VertInfo>& cells, std::vector<float>& heightTable);
  void convertLegacy();

  static bool IsEqualsValue(float a, float b);
  static uint16_t GetHeightIndex(std::vector<float>& table, float height);  // added when it is new
  static float GetHeightValue(const std::vector<float>& table, uint16_t index);
};

}  // namespace Kelvo
