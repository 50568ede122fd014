#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"

namespace Kelvo {

Live<BattleResourcePoolHelper> BattleResourcePoolHelper::ReserveForField(Ptr<const FieldData>, bool) { return {}; }
Live<BattleResourcePoolHelper> BattleResourcePoolHelper::ReserveForHero(Ptr<const ChrData>) { return {}; }

}  // namespace Kelvo
