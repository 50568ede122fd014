#include "Kelvo/world/field/MeshGridInfo.h"

// Reads a grass file in both formats. It must be refused, or all its grass must have a valid height.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace Kelvo;
  for (bool isOld : {false, true}) try {
      auto grid = isOld ? MeshGridInfo::readLegacy({data, size}) : MeshGridInfo::read({data, size});
      grid.convertLegacy();
      for (auto& block : grid.blocks)
        block.eachCell([&](int column, int row, uint16_t height) {
          if (column >= block.width || row >= block.height) __builtin_trap();
          MeshGridInfo::GetHeightValue(grid.heightTable, height);
        });
    } catch (const Error&) {
    }
  return 0;
}
