#include "KelvoBattleLib/battle/skills/SkillTrigger.h"

namespace KelvoBattleLib {

std::unique_ptr<ITrigger> TriggerFactory::createTriger(Monster&, Skill&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
