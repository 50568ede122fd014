#include "KelvoBattleLib/battle/skills/SkillTarget.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SkillTargetInfo)

void SkillTarget::sync(ISynchronizer& s) {
  s("type", type);
  if (type == Type::Monster) s("monsterUid", monsterUid);
  if (type == Type::Pos || type == Type::Npc) s("pos", pos);
  if (type == Type::Npc) s("npcId", npcId);
  if (s.reading()) link = nullptr;
}

}  // namespace KelvoBattleLib
