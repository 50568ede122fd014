#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Knows which points of this field can't be gathered yet.
class HarvestManager : public Living {
 public:
  static inline Live<HarvestManager> instance;
  virtual bool IsInCooltime(uint64_t npcUid) = 0;
  virtual void AddCooltime(uint64_t /*npcUid*/, float /*seconds*/) {}
};

}  // namespace Kelvo
