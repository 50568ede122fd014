#pragma once
#include <functional>

#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

class Monster;
struct MonsterInfo;

// Grades of players who kill other players.
struct ChaoticDefinition {
  static constexpr bool AGGRESSIVE = false;  // true counts the first grade as chaotic, too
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
