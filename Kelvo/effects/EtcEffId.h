/*
 * Defines shared constants that name effects by a folder, a name and the text "0"; since they are
 * inline, all sources that include them use the same objects.
 */
#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

// Effects that any unit may show.
namespace Kelvo::EtcEffId {

inline const EffectId appearpc{"effectdata/_etc", "appearpc", "0"};
inline const EffectId appearmob{"effectdata/_etc", "appearmob", "0"};
inline const EffectId appearboss{"effectdata/_etc", "appearboss", "0"};
inline const EffectId disappear{"effectdata/_etc", "disappear", "0"};
inline const EffectId ride{"effectdata/_etc", "ride", "0"};
inline const EffectId heal{"effectdata/_etc", "heal", "0"};
inline const EffectId rewardcoin{"effectdata/_etc", "rewardcoin", "0"};
inline const EffectId levelup{"effectdata/_etc", "levelup", "0"};
inline const EffectId critical{"effectdata/_etc", "critical", "0"};
inline const EffectId revivestart{"effectdata/_etc", "revivestart", "0"};
// This one lies in the _state folder, unlike the others, which lie in _etc.
inline const EffectId frozenend{"effectdata/_state", "frozenend", "0"};

}  // namespace Kelvo::EtcEffId
