#pragma once
#include <algorithm>
#include <array>

#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// A value whose displayed value follows it gradually; a full change takes half a second.
struct CombatantStat {
  float cur = 0, max = 0;
  float appear = 0;  // the displayed value

  float ratio() const { return max > 0 ? appear / max : 0; }
  void update() {
    float step = TovakCoreLib::frameTime.delta * max * 2;
    appear = std::max(appear + std::clamp(cur - appear, -step, step), 0.0f);
  }
};

// The values of five shields. Any other index is ignored.
struct CombatantShield {
  std::array<int, 5> shields{};

  int Get(int index) const { return has(index) ? shields[size_t(index)] : 0; }
  void Set(int idx, int value) {
    if (has(idx)) shields[size_t(idx)] = value;
  }

 private:
  static bool has(int index) { return index >= 0 && index < 5; }
};

}  // namespace Kelvo
