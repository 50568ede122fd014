#pragma once
#include <vector>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

// Walkable cells of a field: a byte for each cell, walkable when it is 1.
class CollisionData : public Object {
 public:
  static constexpr uint8_t Movable = 1;
  static constexpr uint8_t Blocked = 255;   // something that never moves stands there
  static constexpr int MaxLength = 0x7FFF;  // of a side; routes count cells in 16 bits

  int w() const { return w_; }
  int h() const { return h_; }
  ByteView Datas() const { return datas_; }  // row by row

  void init(int w, int h);                  // all walkable
  void setData(int x, int y, uint8_t val);  // throws outside
  uint8_t getData(int x, int y) const {     // 0 outside
    return isInside(x, y) ? datas_[size_t(y) * w_ + x] : 0;
  }
  // Leaves no gap where the line crosses a corner: both cells beside it are set too, also past its end.
  void setDataInLine(GridPos s, GridPos e, uint8_t val);

  // Width, height, then the cells column by column. A file that can't be read changes nothing.
  std::vector<uint8_t> Save() const;
  void Load(ByteView file);

  bool IsValid() const;  // something is in the way somewhere
  // Whether one can walk from the cell to one that is `depth` away. Give an empty history; it is for reuse.
  bool Unclosed(int x, int y, std::vector<Tuple2>& history, int depth) const;
  GridPos GetCenter() const { return {w_ / 2, h_ / 2}; }

 private:
  bool isInside(int x, int y) const { return x >= 0 && y >= 0 && x < w_ && y < h_; }
  int w_ = 0, h_ = 0;
  std::vector<uint8_t> datas_;
};

}  // namespace KelvoBattleLib
