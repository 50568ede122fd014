#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct RewardPoint;
}

namespace Kelvo {

// Returns the points that the hero can receive: at the highest level, there is no more experience.
List<Ref<const RewardPoint>> receivablePoints(const List<Ref<const RewardPoint>>& points);

}  // namespace Kelvo
