/*
 * Decides per cell whether a rectangle, straight or rotated, blocks movement.
 */
#include "KelvoBattleLib/battle/path/Collider.h"

#include <cstdlib>

#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

RECORDS(RectBoundCollider)

bool RectBoundCollider::isInArea(int gx, int gy) const {
  return std::abs(gx - center.X) <= size.X && std::abs(gy - center.Y) <= size.Y;
}

bool RectBoundCollider::isMovable(int gx, int gy) const {
  // Also true for cells outside that lie in line with a border, hence the check of isInArea()
  // below.
  bool onBorder = std::abs(gx - center.X) == size.X || std::abs(gy - center.Y) == size.Y;
  return !isInArea(gx, gy) || !(filled || onBorder);
}

bool GridCollider::isMovable(int gx, int gy) const {
  // Turning the offset back by the angle allows a plain comparison with the half sizes. The edge
  // itself is blocked.
  auto way = MathHelper::RotateVector(Vector2(float(gx - center_.X), float(gy - center_.Y)), -angle_);
  return std::abs(way.x) > half_.x || std::abs(way.y) > half_.y;
}

}  // namespace KelvoBattleLib
