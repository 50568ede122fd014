#pragma once
#include <cstdlib>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

// Walks along a line of cells. Each step follows the longer axis, and some are diagonal.
class GridLine {
 public:
  GridLine(GridPos from, GridPos to) : at(from), sign_(GridPos::GetNormalizedDir(from, to)) {
    int width = std::abs(to.X - from.X), height = std::abs(to.Y - from.Y);
    bool flat = height < width;
    length_ = flat ? width : height;
    short_ = flat ? height : width;
    straight_ = flat ? GridPos{sign_.X, 0} : GridPos{0, sign_.Y};
    sum_ = length_ / 2;
  }

  GridPos at;
  int length() const { return length_; }  // steps to the last cell
  // Returns true if the next step is diagonal. It then passes between the cells sideX() and sideY().
  bool isDiagonalStep() const { return sum_ + short_ >= length_; }
  GridPos sideX() const { return {at.X + sign_.X, at.Y}; }
  GridPos sideY() const { return {at.X, at.Y + sign_.Y}; }
  void step() {
    bool corner = isDiagonalStep();
    GridPos way = corner ? sign_ : straight_;
    sum_ += short_ - (corner ? length_ : 0);
    at = {at.X + way.X, at.Y + way.Y};
  }

 private:
  GridPos sign_, straight_;
  int length_, short_, sum_;
};

}  // namespace KelvoBattleLib
