#include "KelvoBattleLib/battle/skills/SkillTarget.h"

#include "KelvoBattleLib/battle/BattleWorld.h"

namespace KelvoBattleLib {

RelativePos::RelativePos(BattleWorld& world) : world_(world.link()) {}
RelativePos::RelativePos(BattleWorld&, const Vector3&) { throw Error("not built"); }
RelativePos::RelativePos(BattleWorld&, Monster*, const Vector3&) { throw Error("not built"); }
RelativePos::RelativePos(BattleWorld&, Monster*, Text, const Vector3&) { throw Error("not built"); }

Monster* RelativePos::monster() const { throw Error("not built"); }
Vector3 RelativePos::getBasePos() const { throw Error("not built"); }
float RelativePos::getRot() const { throw Error("not built"); }
Vector3 RelativePos::getPosition() const { throw Error("not built"); }
void RelativePos::addOffset(const Vector3&) { throw Error("not built"); }
void RelativePos::makeAbsolute() { throw Error("not built"); }
void RelativePos::sync(Ref<RelativePos>&, ISynchronizer&, BattleWorld&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
