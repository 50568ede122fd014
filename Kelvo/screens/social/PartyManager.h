#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct PartyMemberState;
}

namespace Kelvo {

class PartyManager : public Living {
 public:
  static inline Live<PartyManager> instance;
  virtual void ClearFieldPartyMembers() = 0;
  virtual bool isMember(uint64_t /*teamId*/) const { return false; }
  virtual Ref<PartyMemberState> GetState(uint64_t uid) const = 0;  // the last that is known; none for a stranger
  virtual float getPartyExpBonus() const { return 0; }             // of the party in the field, as a rate
};

}  // namespace Kelvo
