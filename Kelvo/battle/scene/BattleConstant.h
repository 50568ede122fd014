/*
 * Fixed times, grid sizes, positions and offsets for battles, as inline constants that share one
 * definition wherever they are included.
 */
#pragma once
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

namespace Kelvo::BattleConstant {
using TovakCoreLib::GridPos;
using TovakCoreLib::Vector3;

// Delays and durations in seconds.
inline constexpr float GameOverDelay = 2;
inline constexpr float DeadDelay = 3;
inline constexpr float AdvanceDelay = 0.033f;
inline constexpr float FinishCountDuration = 2;

inline constexpr int CellSize = 1;
inline constexpr int GridWidth = 100, GridHeight = 100;
inline constexpr int MaxFormationWidth = 7, MaxFormationHeight = 7;

inline const Vector3 ExplosionEffectOffset{0, 0.7f, 0};
inline const Vector3 DefaultBasePos{0, 0, 0};
// Close to the middle of the 100 by 100 grid. It isn't derived from the grid size, so change both
// together.
inline const GridPos DefaultTeamBasePos{47, 50};
inline const GridPos DefaultTeamSpace{2, 3};
inline const GridPos DefaultTeamSpaceRaid{3, 4};

}  // namespace Kelvo::BattleConstant
