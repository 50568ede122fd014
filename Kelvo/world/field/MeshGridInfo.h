#pragma once
#include <algorithm>
#include <vector>

#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/math/Vector2.h"
#include "TovakCoreLib/math/Vector3.h"

namespace Kelvo {

// The grass of a scene, as stored in its file. The ground is divided into blocks of cells, and each cell has at most
// one blade of grass.
struct MeshGridInfo {
  // A cell in the old file format.
  struct VertInfo {
    bool isUse = false;
    float height = 0;  // above the grid's startPos
    friend bool operator==(const VertInfo&, const VertInfo&) = default;
  };
  struct MeshInfo {
    Vector3 startPos;               // relative to the grid's startPos
    int32_t width = 0, height = 0;  // number of cells along x and z
    Vector2 cellSize{1, 1};
    // Runs of cells, row by row, as pairs: an index of the height table, and the number of cells with it.
    std::vector<uint16_t> grassBuffer;
    std::vector<VertInfo> vertInfoList;  // cells in the old file format, used instead of grassBuffer
    bool isLegacy() const { return !vertInfoList.empty(); }

    // Calls visit(column, row, height index) for each cell with grass.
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
  static constexpr float NULL_HEIGHT = -100000;  // height of a cell without grass
  static constexpr uint16_t NULL_INDEX = 0;

  Vector3 startPos;
  std::vector<float> heightTable;  // shared by all blocks
  std::vector<MeshInfo> blocks;

  // Throw an Error if the file is damaged. A different version is logged, but read in the same way.
  static MeshGridInfo read(ByteView file);
  static MeshGridInfo readLegacy(ByteView dat);
  // Reads both formats. A file in the old one is an archive that contains "bin/SCENE.dat".
  static MeshGridInfo read(ByteView file, const Text& scene);
  static bool isCurrent(ByteView file);
  std::vector<uint8_t> write() const;
  std::vector<uint8_t> writeLegacy() const;

  static std::vector<uint16_t> toRuns(const std::vector<VertInfo>& cells, std::vector<float>& heightTable);
  void convertLegacy();

  static bool IsEqualsValue(float a, float b);
  static uint16_t GetHeightIndex(std::vector<float>& table, float height);  // adds the height if it is new
  static float GetHeightValue(const std::vector<float>& table, uint16_t index);
};

}  // namespace Kelvo
