#pragma once
#include <functional>

#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct PartyMember;
struct PartyMemberState;
}  // namespace KelvoBattleLib

namespace Kelvo {

class PartyManager : public Living {
 public:
  static inline Live<PartyManager> instance;
  using Members = List<Ref<PartyMember>>;
  // The listener hears of both parties at once, and then of each change for as long as the token lives.
  [[nodiscard]] virtual Subscription Subscribe(std::function<void(const Members& field, const Members& dungeon)>) {
    return {};
  }
  virtual void ClearFieldPartyMembers() = 0;
  virtual bool isMember(uint64_t /*teamId*/) const { return false; }
  virtual Ref<PartyMemberState> GetState(uint64_t uid) const = 0;  // the last that is known; none for a stranger
  virtual float getPartyExpBonus() const { return 0; }             // of the party in the field, as a rate
};

}  // namespace Kelvo
