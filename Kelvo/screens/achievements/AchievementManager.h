#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keeps the counters of achievements and missions.
class AchievementManager : public Living {
 public:
  static inline Live<AchievementManager> instance;
  virtual void init() = 0;
};

}  // namespace Kelvo
