#include "KelvoBattleLib/battle/units/DamageRank.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DamageRank::Elem)

void DamageRank::Add(uint64_t, float) { throw Error("not built"); }
Ref<DamageRank::Elem> DamageRank::Get(uint64_t) const { throw Error("not built"); }
int DamageRank::GetRank(uint64_t) const { throw Error("not built"); }
List<Ref<DamageRank::Elem>> DamageRank::GetListToBroadcast(bool) const { throw Error("not built"); }

}  // namespace KelvoBattleLib
