#pragma once
#include <vector>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

// Grid of the walkable cells of a field, with one byte per cell. Only cells with the value Movable are walkable.
class CollisionData : public Object {
 public:
  static constexpr uint8_t Movable = 1;
  static constexpr uint8_t Blocked = 255;   // by a permanent obstacle
  static constexpr int MaxLength = 0x7FFF;  // cells per side; jump distances have 16 bits

  int w() const { return w_; }
  int h() const { return h_; }
  ByteView Datas() const { return datas_; }  // row by row

  void init(int w, int h);                  // makes all cells walkable
  void setData(int x, int y, uint8_t val);  // throws outside the grid
  uint8_t getData(int x, int y) const {     // 0 outside the grid
    return isInside(x, y) ? datas_[size_t(y) * w_ + x] : 0;
  }
  // Sets the cells of a line without diagonal gaps: where it steps diagonally, both cells beside the step are set as
  // well, even for the step after its end.
  void setDataInLine(GridPos s, GridPos e, uint8_t val);

  // The file has the width, the height, then the cells column by column. Load() throws if the file is invalid, and
  // changes nothing then.
  std::vector<uint8_t> Save() const;
  void Load(ByteView file);

  bool IsValid() const;  // true if any cell is blocked
  // Returns true if a path leads from the cell to one that is "depth" cells away. "history" must be empty; callers pass
  // it to reuse its memory.
  bool Unclosed(int x, int y, std::vector<Tuple2>& history, int depth) const;
  GridPos GetCenter() const { return {w_ / 2, h_ / 2}; }

 private:
  bool isInside(int x, int y) const { return x >= 0 && y >= 0 && x < w_ && y < h_; }
  int w_ = 0, h_ = 0;
  std::vector<uint8_t> datas_;
};

}  // namespace KelvoBattleLib
