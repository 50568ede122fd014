#include "KelvoBattleLib/battle/server/Referee.h"

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

DateTime hostTime() { return DateTime(TimeUtil::NowTicks()); }

Referee::Referee(BattleWorld& world) : world_(world) {
  heard_.push_back(world.events.onPassiveTriggered.listen(
      [this](Monster& unit, Skill& skill, const SkillTarget& target, Monster* invoker, bool state) {
        if (state)
          unit.skillMgr.executePassive(skill, target, runIds_.Alloc(), invoker);
        else
          skill.deactivate(true);
      }));
  heard_.push_back(
      world.events.onSummonMonster.listen([this](const OperationExecution& execution, const Ref<MonsterInfo>& info,
                                                 const Vector3& pos) { summon(execution, info, pos); }));
}

void Referee::summon(const OperationExecution& execution, const Ref<MonsterInfo>& info, const Vector3& pos) {
  auto& oper = *execution.oper.summonOp;
  auto& self = execution.self;
  auto unit = world_.createMonster(info, self.teamFlag, pos, self.getRot(), &self);
  unit->setSummonSkill(execution.skill.getData().GetId());
  unit->setSpawnKeepDuration(oper.keepTime);
  unit->setActionDelay(oper.spawnDelay);
  unit->setMoveDelay(oper.spawnDelay);
  if (onSummoned) onSummoned(*unit);
  world_.addEntity(unit, {.delay = oper.spawnDelay, .spawned = true});
}

}  // namespace KelvoBattleLib
