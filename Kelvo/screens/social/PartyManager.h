#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class PartyManager : public Living {
 public:
  static inline Live<PartyManager> instance;
  virtual void ClearFieldPartyMembers() = 0;
  virtual bool isMember(uint64_t teamId) const = 0;
};

}  // namespace Kelvo
