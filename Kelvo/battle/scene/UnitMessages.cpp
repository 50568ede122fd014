/*
 * Applies battle messages to the units and the simulation of this client. Handlers that take a
 * Monster& work on a unit that was found before the call, while those that start with the
 * BattleController look up units themselves or act on the simulation. Results such as hp, mp and
 * damage are taken from the message instead of being worked out here. Movement commands and active
 * skills that the hero has already started locally are not applied a second time. unitHandlers()
 * bundles the functions into one table.
 */
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/BattleMessageHandlers.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/ui/game/AvatarManager.h"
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

// Needs a world proxy, which knows which unit is the hero.
static bool isHero(const Monster& unit, const BattleController& battle) { return battle.worldProxy()->isHero(&unit); }

static void refreshIfHero(const Monster& unit, const BattleController& battle) {
  if (isHero(unit, battle)) refreshHero();
}

// A command that can't be deserialised is logged with its type and size and then dropped. Without
// a skill use handler there is nothing to compare with, so the command goes straight into the
// simulation.
static void onCommand(BattleController& battle, NetMsg_CmdReq::Notify& message) {
  auto type = CmdTypes(message.type);
  auto cmd = CmdSerializer::deserialize(int(type), message.buf);
  if (!cmd) return Logger::error(format("cmd is null! {0} {1}", type, message.buf.size()));
  auto ownCommands = MainUI::skillUseHandler();
  if (ownCommands && ownCommands->isEcho(*cmd)) return;  // the hero is already moving there, and would turn back
  battle.simulation()->addCmd(cmd);
}

static void onAddEntities(BattleController& battle, AddEntities& message) {
  // The try block surrounds the whole loop: if the second of three snapshots throws, the first
  // entity stays and the third is not added. The exception is logged and goes no further.
  try {
    for (auto& entity : message.monSnapshots) battle.simulation()->addEntity(*entity, message.spawned);
  } catch (...) {
    Logger::exception("AddEntities");
  }
}

static void onSkillActivated(Monster& unit, SkillActivated& message, BattleController& battle) {
  auto* skill = unit.findSkill(message.skillType);
  if (!skill) return;
  // Must come before the hero check, because passive skills of the hero are activated by this
  // message too.
  if (skill->isPassive()) return unit.skillMgr.activatePassive(*skill, message.target, message.skillRunId);
  if (isHero(unit, battle)) return;  // the client started these skills itself
  // The unit is placed where the message says before the skill starts, so that the skill begins
  // from there. Pets keep the position they have on this client.
  if (!unit.isPet()) {
    unit.setPos(message.pos.pos);
    unit.setRot(message.pos.rot);
  }
  unit.skillMgr.activate(*skill, message.target, message.skillRunId);
}

static void onSkillDeactivated(Monster& unit, SkillDeactivated& message, BattleController&) {
  auto* skill = unit.findSkill(message.skillType);
  // The run id protects a newer run of the same skill: if run 8 is active when the message for run
  // 7 arrives, nothing is stopped.
  if (skill && skill->SkillRunId() == message.skillRunId) skill->deactivate(message.terminated);
}

static void onRefreshInfo(BattleController& battle, RefreshInfo& message) {
  auto* unit = battle.findMonster(message.uid);
  if (!unit) return;
  // Comes first, because the name check, the figure and the hero's display below work with the
  // unit's new data.
  Entity::Sync(*unit, message.snapshot->buf);
  if (unit->isPlayer() && AvatarManager::OnRenamed(unit->teamId(), unit->info()->teamName))
    MainUI::InvalidateChatWindow();
  // The figure is set up again for the same unit and keeps its team setting. A unit without a
  // figure is still synchronised.
  if (auto figure = battle.worldProxy()->findCombatant(unit)) figure->init(unit, figure->isMyTeam());
  refreshIfHero(*unit, battle);
}

static void onItemUsed(Monster& unit, UseItem::Result& message, BattleController& battle) {
  if (message.ignoreResult) return;
  auto item = Data::row<ItemTable>(message.itemType);
  // An item without a skill, or whose skill has no table row, ends the handler here, so hp and mp
  // stay unchanged as well.
  auto skill = item && item->itemSkill > 0 ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  if (!skill) return;
  // A stateUid of 0 means that the item leaves no state on the unit. Its hp and mp are still set.
  if (message.stateUid) unit.states.addItemSkillState(message.stateUid, *skill, skill->duration);
  unit.setCurHp(message.hp);
  unit.setCurMp(message.mp);
  refreshIfHero(unit, battle);
}

static void onSkillOperation(Monster& unit, SkillOperExecuted& message, BattleController& battle) {
  auto* target = battle.findMonster(message.target);
  if (!target) return;
  // Skill, operation, timing and run together name one operation, so that the result goes to the
  // right run of a skill used repeatedly.
  OperationId id{message.skillType, message.operNum, message.timingIdx, message.skillRunId};
  unit.executeSkillOperationByServer(id, *target, message.result);
}

static void onMoveAround(Monster& unit, MoveAround& message, BattleController&) {
  // This message brings no path, unlike MoveToTarget, so one is built from where the unit stands
  // on this client.
  auto path = NavPath::buildPath(unit.world(), unit.getPos(), message.pos);
  unit.selectMoveToTarget(SkillTarget(message.pos), 0, path.get());
}

static void onMoveState(Monster& unit, MoveState::Result& message, BattleController&) {
  unit.setPos(Vec3::ToVector3(message.pos));
  unit.setMoveDir(message.dirIdx);
  unit.rideOn(message.vehicleType);
}

// Called for both the start and the end of a revival, so a mode can be told twice about the same
// one. Without a mode nothing happens.
static void notifyRevival(Monster& unit, BattleController& battle) {
  if (auto mode = battle.sceneParam()) mode->onMonsterRevive(unit);
}

static void onReviveStart(Monster& unit, Revive::StartNotify& message, BattleController& battle) {
  unit.reviveStart(message.hpRate, message.mpRate, message.revivePos, message.angle);
  notifyRevival(unit, battle);
}

static void onReviveEnd(Monster& unit, Revive::EndNotify& message, BattleController& battle) {
  unit.reviveEndOnClient();
  // Synchronising after reviveEndOnClient() gives the data in the message the last word over what
  // that call sets.
  Entity::Sync(unit, message.buf);
  notifyRevival(unit, battle);
}

static void onDie(BattleController& battle, MonsterDieNotify& message) {
  auto* unit = battle.findMonster(message.deadMonsterUid);
  if (!unit) return;
  // A unit that is already dead here isn't killed again, and its vehicle and the menu are left
  // alone. The mode below is told in either case.
  if (!unit->IsDead() && !unit->didDead()) {
    // For a player's unit, the player is looked up by team id and taken off the vehicle before the
    // death is applied.
    if (auto rider = unit->isPlayer() ? battle.worldProxy()->findPlayerByTeamId(unit->teamId()) : nullptr)
      rider->rideOn({});
    auto& world = battle.simulation()->world();
    if (unit->boss() && world.isField())
      if (auto menu = MainUI::mainMenuWindow()) menu->RefreshBattleStatus();
    world.deadFromServer(*unit, message.immediately);
  }
  if (auto mode = battle.sceneParam()) mode->onMonsterDie(*unit);
}

static void onRecovered(Monster& unit, PeaceRecoverNotify& message, BattleController& battle) {
  unit.setCurHp(message.hp);
  unit.setCurMp(message.mp);
  // Just the heal effect needs a figure; hp and mp are set without one.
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
  // Gathers the buffers in the order of the message, because createProjectiles() takes the
  // projectiles of one skill timing as a single list.
  List<Bytes> states = empty;
  for (auto& projectile : message.projSyncDatas) states.add(projectile->buf);
  unit.skillMgr.createProjectiles(message.skillType, message.timingNum, states);
}

static void onRemoveEntities(BattleController& battle, RemoveEntities& message) {
  for (auto uid : message.uids) battle.simulation()->removeEntity(uid);
}

static void onSkillSelected(Monster& unit, SelectSkill::Notify& message, BattleController&) {
  unit.selectSkill(message.skillType, SkillTarget(message.target), message.skillRunId, {.force = true});
}

static void onMainTarget(Monster& unit, SetMainTarget::Result& message, BattleController&) {
  unit.SetMainTarget(message.targetUid);
}

static void onProjectileExecuted(Monster& unit, ProjectileExecuted& message, BattleController&) {
  unit.skillMgr.executeProjectileByServer(message.skillType, message.timingNum, message.skillRunId);
}

static void onStop(Monster& unit, StopMove& message, BattleController&) { unit.stopMove(Vec3::ToVector3(message.pos)); }

static void onLevelUp(Monster& unit, MonsterLevelUpNotify& message, BattleController& battle) {
  // Avatars exist for teams, so this step is for players. The world proxy is told about other
  // units too.
  if (unit.isPlayer()) AvatarManager::OnLevelUp(unit.teamId(), message.level);
  battle.worldProxy()->onMonsterLevelUp(unit);
}

static void onMoveToTarget(Monster& unit, MoveToTarget::Notify& message, BattleController&) {
  unit.selectMoveToTarget(message.target, message.moveToDist, message.path.get());
}

static void onRide(Monster& unit, RideVehicle::Result& message, BattleController&) { unit.rideOn(message.vehicleType); }

static void onStatesRemoved(Monster& unit, StateRemoved& message, BattleController&) {
  unit.states.removeStates(message.stateIds);
}

static void onDotDamage(Monster& unit, DotDamageNotify& message, BattleController& battle) {
  // The attacker may be gone by now. The damage is still applied, with a null attacker.
  unit.takeDamage(battle.findMonster(message.attackerUid), *message.dmgInfo, {.byServer = true});
}

// The handlers are static, so this list is their only way out. A new handler has no effect until
// it is added here.
MessageHandlers unitHandlers() {
  return messageHandlers<onCommand, onAddEntities, onRemoveEntities, onSkillActivated, onSkillDeactivated,
                         onRefreshInfo, onItemUsed, onSkillSelected, onMainTarget, onSkillOperation,
                         onProjectileExecuted, onMoveAround, onStop, onLevelUp, onMoveState, onMoveToTarget,
                         onReviveStart, onReviveEnd, onDie, onRide, onLegacyState, onStatesRemoved, onRecovered,
                         onProjectiles, onDotDamage>();
}

}  // namespace Kelvo::BattleMessages
