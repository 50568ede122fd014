/*
 * Turns what happens in a BattleWorld into messages and hands each one to sendToAll_. The
 * constructor registers the object in two ways: as a callback, which leads to the overridden
 * methods, and as a listener to single events; subscriptions_ holds both kinds. Damage is reported
 * twice, to the clients in a message and to onHit_ as the amount that really hit. The listeners
 * capture this, so the object has to stay where it was created.
 */
#include "KelvoBattleLib/battle/server/FieldBroadcaster.h"

#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/OperationExecution.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {

// Returns the damage before the target's shields have absorbed a part of it. Clients subtract that part themselves.
static Ref<DamageInfo> beforeShields(const Ref<DamageInfo>& damage) {
  if (!damage) return nullptr;
  // A copy is changed because the given damage still belongs to the event and is read again for
  // onHit_. With a damage of 3 and 2 absorbed, clients get 5.
  auto whole = make<DamageInfo>(*damage);
  whole->dmg += whole->shieldDmg;
  return whole;
}

FieldBroadcaster::FieldBroadcaster(BattleWorld& world, SendToAll sendToAll, OnHit onHit)
    : sendToAll_(std::move(sendToAll)), onHit_(std::move(onHit)) {
  auto& events = world.events;
  subscriptions_.push_back(events.addEventCallback(*this));
  // The entity's own uid is the exception, so the player with this character gets no message about
  // it.
  subscriptions_.push_back(events.onEntityAdded.listen([this](Entity& entity, const EntitySpawn& spawn) {
    auto news = make<AddEntities>();
    news->monSnapshots = {make<EntitySnapshot>(Entity::Write(entity))};
    news->spawned = spawn.spawned;
    send(news, entity.getUid());
  }));
  subscriptions_.push_back(events.onEntityRemoved.listen([this](Entity& entity) {
    auto news = make<RemoveEntities>();
    news->uids = {entity.getUid()};
    send(news, entity.getUid());
  }));
  listenToUnits(events);
  listenToSkills(events);
}

// Returns the character whose client moves the unit itself and is ahead of the server, or 0. Summoned units belong to a
// character as well, but the server moves them.
static uint64_t moverOf(const Monster& unit) { return unit.isPlayer() || unit.isPet() ? unit.teamId() : 0; }

void FieldBroadcaster::listenToUnits(BattleWorldEvents& events) {
  subscriptions_.push_back(events.onMonsterMoveStarted.listen([this](Monster& unit) {
    // The second check comes before moveToTarget() is read, as a unit that isn't moving to a
    // target has nothing to send.
    if (moverOf(unit) || !unit.isMovingToTarget()) return;  // the movement of players is sent as commands
    auto& way = unit.moveToTarget();
    auto news = make<MoveToTarget::Notify>();
    news->monsterUid = unit.getUid();
    news->pos = unit.getPos();
    news->path = make<NavPath>(way.getPath());
    news->target = way.getTarget();
    news->moveToDist = way.getMoveToDist();
    send(news);
  }));
  // Unlike the start of a movement, a stop is sent for players' units too, but not to the client
  // that moves them.
  subscriptions_.push_back(events.onMonsterStop.listen([this](Monster& unit, const Vector3& pos) {
    auto news = make<StopMove>();
    news->monsterUid = unit.getUid();
    news->pos = Vec3(pos);
    send(news, moverOf(unit));
  }));
  subscriptions_.push_back(events.onMonsterRide.listen([this](Monster& unit, const Text& vehicle) {
    auto news = make<RideVehicle::Result>();
    news->monsterUid = unit.getUid();
    news->vehicleType = vehicle;
    send(news);
  }));
  subscriptions_.push_back(events.onSetMainTarget.listen([this](Monster& unit, uint64_t target) {
    auto news = make<SetMainTarget::Result>();
    news->monsterUid = unit.getUid();
    news->targetUid = target;
    news->reqPacketIdx = -1;
    send(news, moverOf(unit));
  }));
  subscriptions_.push_back(events.onAddLegacyState.listen([this](Monster& unit, const LegacyState& state) {
    auto news = make<LegacyStateAdded>();
    news->monsterUid = unit.getUid();
    news->stateUid = state.uid;
    news->type = state.type;
    news->isGood = state.isGood;
    news->units = state.units;
    news->keepTime = state.keepTime;
    // The shield goes along because clients have to subtract what it absorbs from the damage they
    // receive.
    news->shield = state.shield;
    send(news);
  }));
  subscriptions_.push_back(
      events.onDotDamage.listen([this](Monster& unit, uint64_t attacker, int level, const DamageInfo& damage) {
        auto news = make<DotDamageNotify>();
        news->monsterUid = unit.getUid();
        news->attackerUid = attacker;
        news->attackerLevel = level;
        // The event only lends its damage, so it is copied into a Ref that beforeShields can take.
        news->dmgInfo = beforeShields(make<DamageInfo>(damage));
        send(news);
        // The causer may have left the world before its damage takes effect. The message is sent
        // even then, but no hit is reported.
        if (auto* by = unit.world().findMonster(attacker)) onHit_(*by, unit, damage.realDmg);
      }));
}

void FieldBroadcaster::onMonsterStateRemove(Monster& unit, const List<Ref<MonsterState>>& removed) {
  // One message carries the ids of all states that were removed together.
  auto news = make<StateRemoved>();
  news->monsterUid = unit.getUid();
  news->stateIds = empty;
  for (auto& state : removed) news->stateIds.add(state->id());
  send(news);
}

void FieldBroadcaster::listenToSkills(BattleWorldEvents& events) {
  subscriptions_.push_back(
      events.onSkillActivated.listen([this](Monster& unit, int skillType, const SkillTarget& target, int runId) {
        auto news = make<SkillActivated>();
        news->monsterUid = unit.getUid();
        news->skillType = skillType;
        news->target = target;
        // The same run id returns in the messages about hits, executed projectiles and the end of
        // the skill, so that they can be matched to this use.
        news->skillRunId = runId;
        news->pos = {unit.getPos(), unit.getRot()};
        send(news);
      }));
  subscriptions_.push_back(
      events.onSkillDeactivated.listen([this](Monster& unit, Skill& skill, int runId, bool terminated) {
        auto news = make<SkillDeactivated>();
        news->monsterUid = unit.getUid();
        news->skillType = skill.getSkillType();
        news->skillRunId = runId;
        news->terminated = terminated;
        send(news);
      }));
  subscriptions_.push_back(
      events.onProjectilesCreated.listen([this](Skill& skill, int timing, const List<Ref<Projectile>>& projectiles) {
        auto* unit = skill.getBody();
        if (!unit || !skill.getData().projectile->needSync()) return;  // clients create the others themselves
        auto news = make<ProjectileCreateNotify>();
        news->monsterUid = unit->getUid();
        news->skillType = skill.getSkillType();
        news->timingNum = timing;
        news->projSyncDatas = empty;
        for (auto& projectile : projectiles)
          news->projSyncDatas.add(make<ProjectileCreateNotify::ProjSyncData>())->buf = projectile->Write();
        send(news);
      }));
}

// Clients simulate the flight of all others. Removing one before it arrives would suppress its hit effect and sound.
void FieldBroadcaster::onExecuteOperationByProjectile(const OperationExecution& execution, Projectile& projectile) {
  if (!projectile.shouldSendProjectileExecuted()) return;
  auto news = make<ProjectileExecuted>();
  news->monsterUid = execution.self.getUid();
  news->skillType = execution.skill.getSkillType();
  // Unit, skill, run and timing name the shot; the single projectile isn't named, even if a timing
  // fires more than one.
  news->skillRunId = execution.skillRunId;
  news->timingNum = execution.timingIdx;
  send(news);
}

// Clients change the health of units only by this message.
void FieldBroadcaster::onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                                      const OperationResult& result) {
  auto news = make<SkillOperExecuted>();
  news->monsterUid = execution.self.getUid();
  news->skillType = execution.skill.getSkillType();
  // This is the place of the operation within the skill's data, such as 1 for oper1.
  news->operNum = execution.skill.getData().getOperNum(execution.oper);
  news->timingIdx = execution.timingIdx;
  news->skillRunId = execution.skillRunId;
  news->target = target.getUid();
  // The given result is constant, so a copy of it gets the raised damages. Either of them may be
  // null and then stays null.
  news->result = make<OperationResult>(result);
  news->result->dmgInfo = beforeShields(result.dmgInfo);
  news->result->selfDmg = beforeShields(result.selfDmg);
  send(news);
  // Sending comes first, so that whatever onHit_ sends follows the damage. Damage to the unit
  // itself is in the message but isn't reported as a hit.
  if (result.dmgInfo) onHit_(execution.self, target, result.dmgInfo->realDmg);
}

}  // namespace KelvoBattleLib
