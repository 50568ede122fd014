/*
 * Turns events of the world into actions on a server. Triggered passive skills are queued during
 * the frame and run when it ends, while summons are carried out as soon as they are announced. The
 * queue is also the record of which skills have reacted in the frame, so it is emptied only after
 * all of them have run.
 */
#include "KelvoBattleLib/battle/server/Referee.h"

#include <algorithm>

#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

DateTime hostTime() { return DateTime(TimeUtil::NowTicks()); }

Referee::Referee(BattleWorld& world, OnSummon onSummon) : world_(world), onSummon_(std::move(onSummon)) {
  auto& events = world.events;
  subscriptions_.push_back(events.onPassiveTriggered.listen(
      [this](Monster& unit, Skill& skill, const SkillTarget& target, Monster* invoker, bool begins) {
        // Finds skills that have already run in this frame too, since their entries stay until
        // react() clears the list. The first trigger wins.
        if (std::ranges::none_of(reactions_, [&](auto& known) { return known.skill == &skill; }))
          reactions_.push_back({&unit, &skill, target, invoker, begins});
      }));
  subscriptions_.push_back(events.onFrameEnd.listen([this] { react(); }));
  subscriptions_.push_back(
      events.onSummonMonster.listen([this](const OperationExecution& execution, const Ref<MonsterInfo>& info,
                                           const Vector3& pos) { summon(execution, info, pos); }));
}

// Reactions are triggered in the middle of a hit and may cause hits themselves. So they run at the end of the frame,
// and each skill reacts only once per frame, even to other reactions.
void Referee::react() {
  // Running a reaction can append others, which may move the elements. Hence the index and the
  // copy instead of iterators and references.
  for (size_t i = 0; i < reactions_.size(); ++i) {
    auto reaction = reactions_[i];
    try {
      run(reaction);
    } catch (...) {
      // A reaction that throws is reported, and the remaining ones still run.
      world_.events.onError(*reaction.unit, Error(messageOf(std::current_exception())), "reaction");
    }
  }
  reactions_.clear();
}

void Referee::run(const Reaction& reaction) {
  auto& [unit, skill, target, invoker, begins] = reaction;
  // Between the trigger and the end of the frame, the unit may have left the world or got another
  // skill of this type.
  if (unit->IsRemovedFromWorld() || unit->findSkill(skill->getSkillType()) != skill.get()) return;
  // Comes before the check for death, so that lasting passives of dead units end too.
  if (!begins) return skill->deactivate(true);
  if (unit->IsDead() && skill->getData().triggerType != MonsterSkillTriggerType::OnDead) return;
  bool isThere = invoker && !invoker->IsRemovedFromWorld();
  unit->skillMgr.executePassive(*skill, target, runIds_.Alloc(), isThere ? invoker.get() : nullptr);
}

static bool summons(const SkillData& data) {
  for (auto* oper : {data.oper0.get(), data.oper1.get(), data.operSelf.get()})
    if (oper && oper->summonOp) return true;
  return false;
}

void Referee::summon(const OperationExecution& execution, const Ref<MonsterInfo>& info, const Vector3& pos) {
  auto& oper = *execution.oper.summonOp;
  auto& self = execution.self;
  // The unit joins the team of its summoner and faces the same way.
  auto unit = world_.createMonster(info, self.teamFlag, pos, self.getRot(), &self);
  unit->setSummonSkill(execution.skill.getData().GetId());
  unit->setSpawnKeepDuration(oper.keepTime);
  unit->setActionDelay(oper.spawnDelay);
  unit->setMoveDelay(oper.spawnDelay);
  // Otherwise, summoned units would summon the next ones at once.
  for (auto& skill : unit->skillMgr.getSkills())
    if (summons(skill->getData())) unit->addCooltime(skill->getSkillType(), skill->getData().cooltime);
  onSummon_(*unit);
  world_.addEntity(unit, {.delay = oper.spawnDelay, .spawned = true});
}

}  // namespace KelvoBattleLib
