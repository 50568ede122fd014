#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector2.h"

namespace KelvoBattleLib {

// Cells that an entity blocks.
class IDynamicCollider {
 public:
  virtual bool isMovable(int gx, int gy) const = 0;

 protected:
  ~IDynamicCollider() = default;
};

// Rectangle of cells that is blocked as a whole, or only along its border.
struct RectBoundCollider final : Record, IDynamicCollider {
  GridPos center;
  GridPos size;  // half the extent: cells on each side of the centre
  bool filled = false;

  RectBoundCollider() = default;
  RectBoundCollider(GridPos c, GridPos s, bool f) : center(c), size(s), filled(f) {}
  FIELDS(center, size, filled)

  bool isMovable(int gx, int gy) const override;
  bool isInArea(int gx, int gy) const;
};

// Rotated rectangle.
class GridCollider final : public IDynamicCollider {
 public:
  GridCollider(GridPos center, float angle, Vector2 size) : center_(center), angle_(angle), half_(size * 0.5f) {}
  bool isMovable(int gx, int gy) const override;

 private:
  GridPos center_;
  float angle_;  // degrees
  Vector2 half_;
};

}  // namespace KelvoBattleLib
