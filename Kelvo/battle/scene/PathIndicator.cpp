#include "Kelvo/battle/scene/PathIndicator.h"

namespace Kelvo {

Live<PathIndicator> PathIndicator::create(Combatant&) { return {}; }
void PathIndicator::SkipRefreshUpdateTime() {}
void PathIndicator::SetPathData(Live<IPathData>) {}
void PathIndicator::destroy() {}

}  // namespace Kelvo
