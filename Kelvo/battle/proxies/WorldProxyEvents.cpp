/*
 * Passes the world's events on to the figures, the hero's controls, the camera, effects and
 * sounds. listen() subscribes the handlers, and the subscriptions last until Release() clears
 * them. A handler typically looks up the figure by the monster's uid, through findAlive() where a
 * dead figure must be left alone, and adds work that concerns only the hero. Projectiles have
 * their own list, searched through eachProxyOf(). Gathering spans two events: the start sets up a
 * looping sound and a tool, which the end stops and hides.
 */
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/ProjectileProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/proxies/WorldRules.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleMessageHandlers.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/effects/EffectMgr.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "Kelvo/world/models/Equipment.h"
#include "Kelvo/world/models/Factory.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/log/Logger.h"

// Shows the events of the world on its figures. Events of entities without a figure are ignored.
namespace Kelvo {

void WorldProxy::listen() {
  auto& events = world()->events;
  subscriptions_.push_back(events.addEventCallback(*this));
  auto subscribe = [&](auto& event, auto handler) { subscriptions_.push_back(event.listen(*this, handler)); };
  subscribe(events.onMonsterStop, &WorldProxy::onMonsterStop);
  subscribe(events.onMonsterRide, &WorldProxy::onMonsterRide);
  subscribe(events.onMonsterMoveStarted, &WorldProxy::onMonsterMoveStarted);
  subscribe(events.onDotChanged, &WorldProxy::onDotChanged);
  subscribe(events.onOperateStarted, &WorldProxy::onOperateStarted);
  subscribe(events.onOperateEnded, &WorldProxy::onOperateEnded);
  subscribe(events.onSummonMonster, &WorldProxy::onSummonMonster);
  subscribe(events.onEntityAdded, &WorldProxy::onEntityAdded);
  subscribe(events.onEntityRemoved, &WorldProxy::onEntityRemoved);
  subscribe(events.onArrivedToNpc, &WorldProxy::onArrivedToNpc);
  subscribe(events.onSetMainTarget, &WorldProxy::onSetMainTarget);
  subscribe(events.onSkillDeactivated, &WorldProxy::onSkillDeactivated);
  // The type is copied, so the check needs neither this object nor its field data later. Returning
  // false keeps the window closed. Only the store is held back, and a toast tells the player.
  subscriptions_.push_back(WindowManager::RegisterWindowCheck([type = fieldData()->type](const ComponentClass& window) {
    if (window.name != "StoreWindow" || !WorldRules::isStoreClosed(type)) return true;
    Toast::ShowMsg(Toast::Key("store.show_fail"));
    return false;
  }));
}

Live<Combatant> WorldProxy::findAlive(const Monster& monster) const {
  auto combatant = findCombatant(&monster);
  return combatant && !combatant->isDead() ? combatant : nullptr;
}

static Live<HeroControlWidget> controlPanel() { return MainUI::heroControlWidget(); }

// --- movement

void WorldProxy::onMonsterWarp(Monster& monster, const WarpInfo& warp) {
  auto combatant = findAlive(monster);
  if (!combatant) return;
  // Measured from where the figure is drawn, not from the simulated position. The height is left
  // out so that the direction stays level: from (0, 0, 0) to (3, 2, 4), `ahead` is (3, 0, 4).
  auto ahead = warp.warpPos - combatant->node().worldPos();
  ahead.y = 0;
  switch (warp.type) {
    case MonsterWarpType::Push:
      // Pushed and back-dashing units get the direction opposite to their movement, here (-3, 0,
      // -4). Mind the order of arguments: push() takes the height before the duration, pull()
      // after it.
      return combatant->push(warp.warpPos, warp.height, warp.duration, -ahead);
    case MonsterWarpType::Pull:
      return combatant->pull(warp.warpPos, warp.duration, warp.height);
    case MonsterWarpType::BackDash:
      return combatant->dash(warp.warpPos, 0, warp.duration, -ahead, warp.speed);
    case MonsterWarpType::Teleport:
    case MonsterWarpType::Dash:
      return combatant->dash(warp.warpPos, 0, warp.duration, ahead, warp.speed);
    default:
      return;
  }
}

void WorldProxy::onMonsterStop(Monster& monster, const Vector3& pos) {
  // A dead figure isn't moved, but the hero's controls are told to stop in any case.
  if (auto combatant = findAlive(monster)) combatant->stop(pos);
  if (auto panel = isHero(&monster) ? controlPanel() : nullptr) panel->stopMove();
}
void WorldProxy::onMonsterMoveStarted(Monster& monster) {
  if (auto panel = isHero(&monster) ? controlPanel() : nullptr) panel->onMoveStarted();
}
void WorldProxy::onMonsterRide(Monster& monster, const Text& vehicleId) {
  if (auto combatant = findCombatant(&monster)) combatant->rideOn(vehicleId);
}
void WorldProxy::onArrivedToNpc(Monster& monster, const Text& npcId) {
  auto npc = isHero(&monster) ? findNpc(npcId) : nullptr;
  if (auto panel = npc ? controlPanel() : nullptr) panel->OnOperateByWorldevent(npc);
}

// --- life and states

void WorldProxy::onMonsterDie(Monster& monster, const DamageInfo& damage, Monster* killer) {
  // Most units already begin to die with their last hit, but the server can also kill a unit without one.
  if (auto combatant = findCombatant(&monster)) combatant->dead(killer, false, damage.isBlowaway);
  if (!isHero(&monster)) return;
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
  if (auto panel = controlPanel()) panel->onHeroDied();
}
void WorldProxy::onMonsterRevive(Monster& monster) {
  // findAlive() would skip exactly the figures that need this.
  if (auto combatant = findCombatant(&monster)) combatant->revive(true);
}

// Only enemies are marked on the minimap, and this state makes players enemies.
static void updateMinimap(const MonsterState& changed) {
  auto scene = changed.getType() == MonsterStateType::PK ? BattleScene::instance() : nullptr;
  if (scene) scene->minimapStore_Entity()->Notify();
}

void WorldProxy::onMonsterStateAdd(Monster& monster, MonsterState& added) {
  // A dead figure gets no new state. onMonsterStateRemove() uses findCombatant() instead, so that
  // states can still be taken off after death.
  if (auto combatant = findAlive(monster)) combatant->addState(added, added.source().showBufText());
  updateMinimap(added);
  if (isHero(&monster)) BattleMessages::refreshHero();
}
void WorldProxy::onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) {
  if (auto combatant = findCombatant(&monster)) combatant->removeState(removed);
  for (auto& state : removed) updateMinimap(*state);
  if (isHero(&monster)) BattleMessages::refreshHero();
}
void WorldProxy::onDotChanged(Monster& monster) {
  if (auto combatant = findCombatant(&monster)) combatant->onDotChanged();
}

void WorldProxy::onMonsterLevelUp(Monster& monster) {
  if (auto combatant = findCombatant(&monster)) combatant->SpawnEffect(EtcEffId::levelup);
}
void WorldProxy::onRewardDrop(const Ref<RewardInfo>& reward, uint64_t deadId, bool isFieldBoss) {
  auto combatant = findCombatant(deadId);
  // Coins and pop-up are independent: the coins need a figure that is still there, the pop-up
  // doesn't.
  if (combatant && reward->points && reward->points->Gold() > 0) combatant->SpawnEffect(EtcEffId::rewardcoin);
  auto popup = isFieldBoss ? MainUI::popups.fieldBossReward : nullptr;
  if (popup) popup->Show(reward);
}

void WorldProxy::onSetMainTarget(Monster& monster, uint64_t targetId) {
  auto hud = isHero(&monster) ? MainUI::mainTargetHud() : nullptr;
  if (!hud) return;
  // An id of 0 means no target. An id that the world doesn't find, for example of a unit that has
  // left, clears the display just the same.
  auto* target = targetId ? world()->findMonster(targetId) : nullptr;
  if (!target) return hud->Set(nullptr, nullptr, false);
  auto boss = MainUI::bossTargetHud();
  hud->Set(target, simul(), boss && boss->target() == target);
}

// --- skills

static EffectId effectOf(const OperationExecution& execution, const char* key) {
  return {execution.skill.getData().getEffPath(execution.oper), key};
}

void WorldProxy::onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                                    const Vector3& rangePivotPos) {
  auto& self = execution.self;
  auto& oper = execution.oper;
  auto combatant = findCombatant(&self);
  auto character = combatant ? combatant->character() : nullptr;
  // Plays even if the attacker has no figure; `character` is then null, and the effect is placed
  // by the pivot alone.
  if (auto effects = EffectMgr::instance())
    effects->SpawnEffect(effectOf(execution, "explosion"), rangePivotPos, character.get(), self.getUid(),
                         isHero(&self));
  // The camera stays null unless the hero is involved, so that the fights of others don't shake
  // the view.
  auto camera = WorldRules::isHeroInvolved(myTeamId(), self, targets) ? BattleCamera::instance : nullptr;
  if (!camera) return;
  // The shake for hits wins over the general one, which also applies if there are targets but the
  // operation has no shake for hits.
  if (!targets.isEmpty() && oper.cameraShakeOnHit)
    camera->shake(self, targets, *oper.cameraShakeOnHit);
  else if (oper.cameraShake)
    camera->shake(self, *oper.cameraShake);
}

void WorldProxy::onExecuteOperationEffectToTarget(const OperationExecution& execution, Monster& target) {
  auto struck = findCombatant(&target);
  if (!struck) return;
  auto& self = execution.self;
  auto owner = findCombatant(&self);
  // If the attacker has no figure, the struck one stands in for it, so that the hit effect can
  // still be shown.
  if (!owner) owner = struck;
  if (auto body = struck->character()) {
    // The rule is told whether the figure is free to turn, that is, plays nothing or only its idle
    // sequence.
    auto sequence = body->CurSequence();
    if (WorldRules::turnsToAttacker(execution, target, sequence.isEmpty() || sequence == body->idleSeq()))
      struck->lookPos(self.getPos());
  }
  // The team id makes hits by the hero's pets count as the hero's own. For the skip check, a boss
  // counts the same way.
  bool isMine = self.teamId() == myTeamId() || isHero(&self);
  auto character = owner->character();
  if (!character || EffectSpawner::effectSkip(character->starterId(), isMine || self.boss())) return;
  if (WorldRules::showsHit(execution, target))
    struck->SpawnEffect(effectOf(execution, "hit"), Live<IEffectTarget>(*character));
}

void WorldProxy::onExecuteOperationByProjectile(const OperationExecution& execution, Projectile&) {
  auto* target = execution.firstTarget.getMonster(*world());
  if (!isHero(&execution.self) && !isHero(target)) return;
  if (target && execution.oper.cameraShakeOnHit && BattleCamera::instance)
    BattleCamera::instance->shake(execution.self, target, *execution.oper.cameraShakeOnHit);
}

void WorldProxy::onSummonMonster(const OperationExecution& execution, const Ref<MonsterInfo>&, const Vector3& pos) {
  // Shows only the effect. The figure of the summoned unit is a matter of onEntityAdded().
  if (auto effects = EffectMgr::instance())
    effects->SpawnEffect(effectOf(execution, "summon"), pos, nullptr, execution.self.getUid(), isHero(&execution.self));
}

void WorldProxy::onSkillDeactivated(Monster& monster, Skill& skill, int, bool terminated) {
  auto combatant = findCombatant(&monster);
  if (!combatant) return;
  if (auto panel = isHero(&monster) ? controlPanel() : nullptr) panel->onSkillCanceled(skill);
  combatant->cancelSkill(skill, terminated);
}

// --- projectiles

template <class Visit>
void WorldProxy::eachProxyOf(const Projectile& projectile, Visit visit) const {
  // Runs over a copy, since onProjectileDestroyed() removes proxies from the list during the
  // visit. Projectiles are matched by address.
  for (auto& proxy : List(projectileProxies_))
    if (proxy && proxy->projectile() == &projectile) visit(*proxy);
}

void WorldProxy::onProjectileCreated(Projectile& projectile) {
  if (auto proxy = ProjectileProxy::createProjectile(*this, &projectile)) projectileProxies_.add(proxy);
}
void WorldProxy::onProjectileFired(Projectile& projectile) {
  eachProxyOf(projectile, [](auto& proxy) { proxy.onFired(); });
}
void WorldProxy::onProjectileEvent(Projectile& projectile, std::string_view event, const SkillTarget& at) {
  eachProxyOf(projectile, [&](auto& proxy) { proxy.onEvent(event, at); });
}
void WorldProxy::onProjectileDestroyed(Projectile& projectile, bool hit) {
  eachProxyOf(projectile, [&](auto& proxy) {
    // Taken off the list first, so that nothing called from here finds a proxy that is being
    // destroyed. carryShooter() works on the proxy, so it comes before destroy().
    projectileProxies_.remove(proxy);
    proxy.carryShooter();
    proxy.destroy(hit);
  });
}

void WorldProxy::destroyAllProjectile() {
  // The member is emptied first, and the loop owns the old list. Nodes go back to the pool for
  // reuse if there is one, and are destroyed otherwise.
  for (auto& proxy : std::exchange(projectileProxies_, empty)) {
    if (!proxy) continue;
    if (auto pool = BattleResourcePool::Instance)
      pool->poolResource(proxy->node());
    else
      destroy(proxy->node());
  }
}

// --- gathering and other operations

void WorldProxy::onOperateStarted(OperateType type, Monster& monster, Entity* target, float duration, int questId,
                                  int taskIdx) {
  bool isMine = isHero(&monster);
  // The panel needs a target. enterOther() passes none for units that were already gathering.
  if (auto panel = isMine && target ? controlPanel() : nullptr) {
    panel->showHarvest({.time = duration, .target = target, .questId = questId, .taskId = taskIdx});
    if (monster.isRiding()) panel->rideVehicle(false);
  }
  auto combatant = findCombatant(&monster);
  if (!combatant) return;
  auto seq = WorldRules::GetOperateSeq(type);
  if (target) combatant->lookPos(target->getPos());
  // Only the hero's loop is played. Its handle is kept so that onOperateEnded() or Release() can
  // stop it.
  if (isMine && !seq.loopSound.isEmpty() && SoundPlayer::Instance)
    harvestLoopSound_ = SoundPlayer::Instance->PlaySfx(seq.loopSound, true);

  auto character = combatant->character();
  if (!character) return;
  Character::Start how{.priority = 30, .showWeapon = false};
  // The starting animation passes into the loop when it completes. The callback can outlive the
  // figure, so it holds a Live reference and tests it; it copies the name, since `seq` is local.
  if (!seq.loop.isEmpty())
    how.onComplete = [body = Live<Character>(*character), loop = seq.loop] {
      if (body) body->StartSequence(loop, {.priority = 30, .showWeapon = false});
    };
  character->StartSequence(seq.start, how);
  if (!seq.tool) return;
  // onOperateEnded() only hides the tool, so the same one can be shown again. A tool with another
  // resource is removed and replaced by a new one.
  if (auto held = character->GetEquipment(PartType::Harvest); held && held->data.resrcPath == seq.tool->resrcPath)
    return character->showEquipment(PartType::Harvest, true);
  character->RemoveEquipment(PartType::Harvest);
  Factory::Instance()->CreateEquipment(*character, *seq.tool);
}

void WorldProxy::onOperateEnded(OperateType type, Monster& monster, Entity* target, bool finished) {
  constexpr float cooltime = 10;  // seconds
  bool isMine = isHero(&monster);
  auto harvests = HarvestManager::instance;
  // The target's cooldown begins only when the hero has finished, and one that is still running
  // isn't restarted.
  if (finished && isMine && target && harvests && !harvests->IsInCooltime(target->getUid()))
    harvests->AddCooltime(target->getUid(), cooltime);
  // Taken only for the hero: when another unit stops working, the hero's loop must go on.
  if (auto sound = isMine ? std::exchange(harvestLoopSound_, nullptr) : nullptr) sound->Stop(true);

  auto combatant = findCombatant(&monster);
  if (auto character = combatant ? combatant->character() : nullptr) {
    // The operation's animations were started with the weapon hidden, so it is brought back here.
    character->showEquipment(PartType::Weapon, true);
    // Fishing ends in its own way: success plays a closing animation and a sound, while breaking
    // off stops the sequence without naming one.
    if (type != OperateType::Fishing) {
      character->StopSequence(WorldRules::GetOperateSeq(type).start, false, true);
    } else if (!finished) {
      character->StopSequence({}, false, true);
    } else {
      character->StartSequence("fishing_finish", {.priority = 30, .playNow = true, .showWeapon = false});
      if (SoundPlayer::Instance) SoundPlayer::Instance->PlaySfx3D("fishing_success", combatant->getPos(), false);
    }
    character->showEquipment(PartType::Harvest, false);
  }

  // Reached even if the hero has no figure, so that the harvest display is closed in that case
  // too.
  auto panel = isMine ? controlPanel() : nullptr;
  if (!panel) return;
  if (auto controller = panel->getHeroController()) controller->cancelTaskFindNextTarget();
  panel->hideHarvest(finished, false);
}

void WorldProxy::onError(Entity& entity, const Error& error, std::string_view where) {
  Logger::error(WorldRules::errorReport(*simul(), entity, error, where));
}

}  // namespace Kelvo
