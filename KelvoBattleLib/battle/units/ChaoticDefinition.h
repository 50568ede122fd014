#pragma once
#include <functional>

#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

class Monster;
struct MonsterInfo;

// The grades of players who kill players.
struct ChaoticDefinition {
  static constexpr bool AGGRESSIVE = false;  // whether the first grade counts, too
  ENUM(ChaoGrade, None, Step_1, Step_2, Step_3, Step_4, Step_5);
  using OnPenalty = std::function<void(int count, int ratio)>;

  static ChaoGrade GetCalcChaoStep(int killCount);
  static uint32_t GetCalcChaoReleaseTime(int killCount);  // seconds
  static uint32_t GetCalcChaoReleaseTime(ChaoGrade step);
  static void CalcChaoPenalty(ChaoGrade step, const OnPenalty& onPenalty);
  static void CalcChaoPenalty(int killCount, const OnPenalty& onPenalty);
  static float Convert100ToNormalizedRatio(int ratio);
  static bool IsChaotic(const MonsterInfo& info, bool aggressive);
  static bool IsChaotic(const Monster& monster, bool aggressive);
};

}  // namespace KelvoBattleLib
