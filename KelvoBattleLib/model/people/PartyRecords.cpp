/*
 * Packs rates and field positions into small integers and tells whether the state of a party
 * member has changed.
 */
#include "KelvoBattleLib/model/people/PartyRecords.h"

#include <cmath>
#include <tuple>

#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

RECORDS(PartyMemberState, PartyMember, FriendPartyMemberState, FriendPartyMember)

uint16_t VitalSigns::fromRate(float rate) { return saturate<uint16_t>(std::ceil(rate * 65535)); }

// toInt drops the fraction of the halved value, so the result is even and rounded towards zero:
// -3.9 gives -1.95, then -1, then -2.
int PartyMemberState::FPos2IPos(float pos) { return toInt(pos * 0.5f) << 1; }

Vector3 PartyMemberState::FVec32IVec(const Vector3& v) { return {float(FPos2IPos(v.x)), 0, float(FPos2IPos(v.z))}; }

void PartyMemberState::setPosition(const Vector3& pos) {
  posX = FPos2IPos(pos.x);
  posY = FPos2IPos(pos.z);
}

bool PartyMemberState::changed(const PartyMemberState& other) const {
  auto seen = [](const PartyMemberState& s) {
    // A field missing here changes without being noticed.
    return std::tie(s.battleStateId, s.hp, s.mp, s.flag, s.buffs, s.debuffs, s.fieldId, s.level, s.channelNumber,
                    s.posX, s.posY);
  };
  return seen(*this) != seen(other);
}

}  // namespace KelvoBattleLib
