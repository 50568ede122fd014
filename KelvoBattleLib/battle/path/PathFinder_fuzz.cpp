#include "KelvoBattleLib/battle/path/PathFinder.h"

// The input is a grid file followed by its jump map. It is either rejected, or all searches stay inside the grid.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace KelvoBattleLib;
  try {
    auto grid = make<CollisionData>();
    grid->Load({data, size});
    auto map = make<PrecomputeMap>(grid);
    map->LoadMap(ByteView(data, size).subspan(8 + grid->Datas().size()));
    List<GridPos> path;
    PathFinder finder("fuzz", map);
    finder.GetPath({0, 0}, {grid->w() - 1, grid->h() - 1}, path, false);
    finder.GetPath({grid->w() - 1, 0}, grid->GetCenter(), path, false);
  } catch (const Error&) {
  }
  return 0;
}
