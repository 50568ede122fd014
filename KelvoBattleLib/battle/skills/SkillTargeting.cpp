#include "KelvoBattleLib/battle/skills/Skill.h"

namespace KelvoBattleLib {

bool Skill::isValidTarget(const SkillTarget&) const { throw Error("not built"); }
bool Skill::isValidTarget(const Monster*) const { throw Error("not built"); }
SkillTarget Skill::findSkillTarget(Monster&, float, Vector3) const { throw Error("not built"); }
SkillTarget Skill::updateSkillTarget(Monster&, Monster*) const { throw Error("not built"); }
bool Skill::inValidSituation(Monster&, const SkillTarget&) const { throw Error("not built"); }
bool Skill::hasEnemyInRangeNow(Monster&, const SkillTarget&) const { throw Error("not built"); }
Vector3 Skill::getRangePivotPos(int, const Vector3&) const { throw Error("not built"); }
List<Ref<Monster>> Skill::getSkillTargetMobs(Monster&, const SkillTarget&, const TargetSearch&) const {
  throw Error("not built");
}
int Skill::getRandom(int) const { throw Error("not built"); }

}  // namespace KelvoBattleLib
