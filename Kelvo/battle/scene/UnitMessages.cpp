#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/MessageRow.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::BattleMessages {

static bool isHero(const Monster& unit, const BattleController& battle) { return battle.worldProxy()->isHero(&unit); }

static void refreshIfHero(const Monster& unit, const BattleController& battle) {
  if (isHero(unit, battle)) refreshHero();
}

static void onCommand(BattleController& battle, NetMsg_CmdReq::Notify& message) {
  auto type = CmdTypes(message.type);
  auto cmd = CmdSerializer::deserialize(int(type), message.buf);
  if (!cmd) return Logger::error(format("cmd is null! {0} {1}", type, message.buf.size()));
  auto ownCommands = MainUI::instance ? MainUI::instance->skillUseHandler() : nullptr;
  if (ownCommands && ownCommands->isEcho(*cmd)) return;  // he is on his way already, and would turn back
  battle.simulation()->addCmd(cmd);
}

static void onAddEntities(BattleController& battle, AddEntities& message) {
  try {
    for (auto& entity : message.monSnapshots) battle.simulation()->addEntity(*entity, message.spawned);
  } catch (...) {
    Logger::exception("AddEntities");
  }
}

static void onSkillActivated(Monster& unit, SkillActivated& message, BattleController& battle) {
  auto* skill = unit.findSkill(message.skillType);
  if (!skill) return;
  if (skill->isPassive()) return unit.skillMgr.activatePassive(*skill, message.target, message.skillRunId);
  if (isHero(unit, battle)) return;  // they began with the player's finger
  if (!unit.isPet()) {
    unit.setPos(message.pos.pos);
    unit.setRot(message.pos.rot);
  }
  unit.skillMgr.activate(*skill, message.target, message.skillRunId);
}

static void onSkillDeactivated(Monster& unit, SkillDeactivated& message, BattleController&) {
  auto* skill = unit.findSkill(message.skillType);
  if (skill && skill->SkillRunId() == message.skillRunId) skill->deactivate(message.terminated);
}

static void onRefreshInfo(BattleController& battle, RefreshInfo& message) {
  auto* unit = battle.findMonster(message.uid);
  if (!unit) return;
  Entity::Sync(*unit, message.snapshot->buf);
  if (auto figure = battle.worldProxy()->findCombatant(unit)) figure->init(unit, figure->isMyTeam());
  refreshIfHero(*unit, battle);
}

static void onItemUsed(Monster& unit, UseItem::Result& message, BattleController& battle) {
  if (message.ignoreResult) return;
  auto item = Data::row<ItemTable>(message.itemType);
  auto skill = item && item->itemSkill > 0 ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  if (!skill) return;
  if (message.stateUid) unit.states.addItemSkillState(message.stateUid, *skill, skill->duration);
  unit.setCurHp(message.hp);
  unit.setCurMp(message.mp);
  refreshIfHero(unit, battle);
}

static void onSkillOperation(Monster& unit, SkillOperExecuted& message, BattleController& battle) {
  auto* target = battle.findMonster(message.target);
  if (!target) return;
  OperationId id{message.skillType, message.operNum, message.timingIdx, message.skillRunId};
  unit.executeSkillOperationByServer(id, *target, message.result);
}

static void onMoveAround(Monster& unit, MoveAround& message, BattleController&) {
  auto path = NavPath::buildPath(unit.world(), unit.getPos(), message.pos);
  unit.selectMoveToTarget(SkillTarget(message.pos), 0, path.get());
}

static void onMoveState(Monster& unit, MoveState::Result& message, BattleController&) {
  unit.setPos(Vec3::ToVector3(message.pos));
  unit.setMoveDir(message.dirIdx);
  unit.rideOn(message.vehicleType);
}

static void tellRevival(Monster& unit, BattleController& battle) {
  if (auto mode = battle.sceneParam()) mode->onMonsterRevive(unit);
}

static void onReviveStart(Monster& unit, Revive::StartNotify& message, BattleController& battle) {
  unit.reviveStart(message.hpRate, message.mpRate, message.revivePos, message.angle);
  tellRevival(unit, battle);
}

static void onReviveEnd(Monster& unit, Revive::EndNotify& message, BattleController& battle) {
  unit.reviveEndOnClient();
  Entity::Sync(unit, message.buf);
  tellRevival(unit, battle);
}

static void onDie(BattleController& battle, MonsterDieNotify& message) {
  auto* unit = battle.findMonster(message.deadMonsterUid);
  if (!unit) return;
  if (!unit->IsDead() && !unit->didDead()) {
    if (auto rider = unit->isPlayer() ? battle.worldProxy()->findPlayerByTeamId(unit->teamId()) : nullptr)
      rider->rideOn({});
    auto& world = battle.simulation()->world();
    if (unit->boss() && world.isField() && MainUI::instance)
      if (auto menu = MainUI::instance->mainMenuWindow()) menu->RefreshBattleStatus();
    world.deadFromServer(*unit, message.immediately);
  }
  if (auto mode = battle.sceneParam()) mode->onMonsterDie(*unit);
}

static void onRecovered(Monster& unit, PeaceRecoverNotify& message, BattleController& battle) {
  unit.setCurHp(message.hp);
  unit.setCurMp(message.mp);
  if (auto figure = battle.worldProxy()->findCombatant(&unit)) figure->SpawnEffect(EtcEffId::heal);
}

static void onLegacyState(Monster& unit, LegacyStateAdded& message, BattleController&) {
  unit.addLegacyState({.uid = message.stateUid,
                       .type = message.type,
                       .isGood = message.isGood,
                       .units = message.units,
                       .keepTime = message.keepTime,
                       .shield = message.shield});
}

static void onProjectiles(Monster& unit, ProjectileCreateNotify& message, BattleController&) {
  List<Bytes> states = empty;
  for (auto& projectile : message.projSyncDatas) states.add(projectile->buf);
  unit.skillMgr.createProjectiles(message.skillType, message.timingNum, states);
}

std::span<const Row> unitRows() {
  static constexpr Row rows[] = {
      on<NetMsg_CmdReq::Notify>([](auto& battle, auto& message) { onCommand(battle, message); }),
      on<AddEntities>([](auto& battle, auto& message) { onAddEntities(battle, message); }),
      on<RemoveEntities>([](auto& battle, auto& message) {
        for (auto uid : message.uids) battle.simulation()->removeEntity(uid);
      }),
      onUnit<SkillActivated>([](auto&... all) { onSkillActivated(all...); }),
      onUnit<SkillDeactivated>([](auto&... all) { onSkillDeactivated(all...); }),
      on<RefreshInfo>([](auto&... all) { onRefreshInfo(all...); }),
      onUnit<UseItem::Result>([](auto&... all) { onItemUsed(all...); }),
      onUnit<SelectSkill::Notify>([](auto& unit, auto& message, auto&) {
        unit.selectSkill(message.skillType, SkillTarget(message.target), message.skillRunId, {.force = true});
      }),
      onUnit<SetMainTarget::Result>([](auto& unit, auto& message, auto&) { unit.SetMainTarget(message.targetUid); }),
      onUnit<SkillOperExecuted>([](auto&... all) { onSkillOperation(all...); }),
      onUnit<ProjectileExecuted>([](auto& unit, auto& message, auto&) {
        unit.skillMgr.executeProjectileByServer(message.skillType, message.timingNum, message.skillRunId);
      }),
      onUnit<MoveAround>([](auto&... all) { onMoveAround(all...); }),
      onUnit<StopMove>([](auto& unit, auto& message, auto&) { unit.stopMove(Vec3::ToVector3(message.pos)); }),
      onUnit<MonsterLevelUpNotify>(
          [](auto& unit, auto&, auto& battle) { battle.worldProxy()->onMonsterLevelUp(unit); }),
      onUnit<MoveState::Result>([](auto&... all) { onMoveState(all...); }),
      onUnit<MoveToTarget::Notify>([](auto& unit, auto& message, auto&) {
        unit.selectMoveToTarget(message.target, message.moveToDist, message.path.get());
      }),
      onUnit<Revive::StartNotify>([](auto&... all) { onReviveStart(all...); }),
      onUnit<Revive::EndNotify>([](auto&... all) { onReviveEnd(all...); }),
      on<MonsterDieNotify>([](auto&... all) { onDie(all...); }),
      onUnit<RideVehicle::Result>([](auto& unit, auto& message, auto&) { unit.rideOn(message.vehicleType); }),
      onUnit<LegacyStateAdded>([](auto&... all) { onLegacyState(all...); }),
      onUnit<StateRemoved>([](auto& unit, auto& message, auto&) { unit.states.removeStates(message.stateIds); }),
      onUnit<PeaceRecoverNotify>([](auto&... all) { onRecovered(all...); }),
      onUnit<ProjectileCreateNotify>([](auto&... all) { onProjectiles(all...); }),
      onUnit<DotDamageNotify>([](auto& unit, auto& message, auto& battle) {
        unit.takeDamage(battle.findMonster(message.attackerUid), *message.dmgInfo, {.byServer = true});
      }),
  };
  return rows;
}

}  // namespace Kelvo::BattleMessages
