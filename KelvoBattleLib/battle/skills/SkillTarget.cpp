/*
 * Resolves the target of a skill to a unit or a position. The plain info looks its unit up by UID
 * in each call, while SkillTarget keeps the link that it was built with or has found.
 */
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SkillTargetInfo)

SkillTargetInfo::SkillTargetInfo(const NpcPointData& npc) : type(Type::Npc), npcId(npc.id), pos(npc.pos) {}

Monster* SkillTargetInfo::getMonster(const BattleWorld& world) const {
  return monsterUid ? world.findMonster(monsterUid) : nullptr;
}

SkillTarget::SkillTarget(Monster* monster) {
  if (!monster) return;
  type = Type::Monster;
  monsterUid = monster->getUid();
  pos = monster->getPos();
  link_ = monster->getLink();
}

Monster* SkillTarget::getMonster(const BattleWorld& world) const {
  // Once found, the link stays cached even when its unit is gone, and then yields null without
  // another search.
  if (!link_ && monsterUid) link_ = world.findMonsterLink(monsterUid);
  return link_ ? link_->get() : nullptr;
}

Vector3 SkillTarget::getPos(const BattleWorld& world) const {
  auto* monster = hasMonster() ? getMonster(world) : nullptr;
  return monster ? monster->getPos() : pos;
}

void SkillTarget::sync(ISynchronizer& s) {
  s("type", type);
  if (type == Type::Monster) s("monsterUid", monsterUid);
  if (type == Type::Pos || type == Type::Npc) s("pos", pos);
  if (type == Type::Npc) s("npcId", npcId);
  // The old link may belong to another unit than the UID just read, so getMonster has to search
  // again.
  if (s.reading()) link_ = nullptr;
}

}  // namespace KelvoBattleLib
