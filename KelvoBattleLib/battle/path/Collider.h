#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

// The cells that an entity blocks.
class IDynamicCollider {
 public:
  virtual bool isMovable(int gx, int gy) const = 0;

 protected:
  ~IDynamicCollider() = default;
};

// A rectangle of cells, or only its border.
struct RectBoundCollider final : Record, IDynamicCollider {
  GridPos center;
  GridPos size;  // half of it: cells to each side of the centre
  bool filled = false;

  RectBoundCollider() = default;
  RectBoundCollider(GridPos c, GridPos s, bool f) : center(c), size(s), filled(f) {}
  FIELDS(center, size, filled)

  bool isMovable(int gx, int gy) const override;
  bool isInArea(int gx, int gy) const;
};

}  // namespace KelvoBattleLib
