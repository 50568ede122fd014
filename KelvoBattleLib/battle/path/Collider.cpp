#include "KelvoBattleLib/battle/path/Collider.h"

#include <cstdlib>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(RectBoundCollider)

bool RectBoundCollider::isInArea(int gx, int gy) const {
  return std::abs(gx - center.X) <= size.X && std::abs(gy - center.Y) <= size.Y;
}

bool RectBoundCollider::isMovable(int gx, int gy) const {
  bool onBorder = std::abs(gx - center.X) == size.X || std::abs(gy - center.Y) == size.Y;
  return !isInArea(gx, gy) || !(filled || onBorder);
}

}  // namespace KelvoBattleLib
