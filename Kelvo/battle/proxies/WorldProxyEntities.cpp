/*
 * Reacts to entities entering and leaving the world by creating, reusing or destroying their
 * figures. onEntityAdded() chooses by entity type: units go through enterMonster(), which splits
 * off pets and then treats the hero and the others differently, while further types get a figure
 * under a parent node or a notice. A figure is registered by uid or as the entity's proxy, and
 * onEntityRemoved() finds it again by the same route. In both directions, the scene's mode is told
 * after the figure has been handled.
 */
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/ModeObjectProxies.h"
#include "Kelvo/battle/proxies/PetHud.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/proxies/WorldRules.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/widgets/BossWarningPopUp.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/devtools/battle/TestController.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/field/MakeTerrainMesh.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/StepTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Creates figures for entities that enter the world, and destroys them when the entities leave.
namespace Kelvo {

static void playSound(const char* soundId) { SoundPlayer::play(soundId); }

void WorldProxy::onEntityAdded(Entity& entity, const EntitySpawn& spawn) {
  // The cast goes sideways from the figure's class to IEntityProxy. If no figure is made, the
  // entity gets no proxy here, and onEntityRemoved() has nothing to destroy.
  auto show = [&](Live<Node> group) {
    if (auto figure = createModeObjectProxy(entity, *this, *group))
      entity.setProxy(dynamic_cast<IEntityProxy*>(figure.get()));
  };
  switch (entity.entityType()) {
    case EntityType::Monster:
      enterMonster(dynamic_cast<Monster&>(entity), true, spawn.delay, spawn.spawned);
      break;
    case EntityType::BossMark:
      // The mark gets no figure. Its notice may have to wait until an area is reached, so it runs
      // as a routine of the scene.
      if (auto scene = BattleScene::instance())
        scene->start(showBossSpawnNotify(this, &dynamic_cast<BossMark&>(entity)));
      break;
    case EntityType::EventShop:
      enterEventShop(entity, spawn.spawned);
      break;
    case EntityType::Chaos:
      show(setup_.parent);
      if (spawn.spawned) playSound("chaos_gate");
      break;
    case EntityType::TempObject:
      show(tempObjectParent_);
      break;
    case EntityType::Flag:
      show(monsterParent_);
      break;
    case EntityType::StartArea:
    case EntityType::FlagGoalArea:
    case EntityType::Storm:
    case EntityType::SkyLightTower:
      show(setup_.parent);
      break;
    default:
      break;
  }
  if (auto mode = sceneParam()) mode->onEntityAdded(entity);
}

void WorldProxy::onEntityRemoved(Entity& entity) {
  if (auto* monster = dynamic_cast<Monster*>(&entity)) {
    removeCombatant(*monster);
    if (auto pet = findPetProxyByUid(monster->getUid())) pet->destroy();
    pets_.remove(monster->getUid());
  } else if (auto* figure = entity.getProxy<ClientProxy>(); figure && figure->isAlive()) {
    if (auto* shop = dynamic_cast<EventShopProxy*>(figure)) RemoveEventShopProxy(*shop);
    figure->destroy();
  }
  if (auto mode = sceneParam()) mode->onEntityRemoved(entity);
}

void WorldProxy::removeCombatant(Monster& monster) {
  auto combatant = findCombatant(&monster);
  combatants_.remove(monster.getUid());
  // The team's entry is dropped only if it still points to this figure. If the player has
  // meanwhile entered with another one, that entry must survive.
  if (monster.isPlayer() && findPlayerByTeamId(monster.teamId()) == combatant)
    playersByTeamId_.remove(monster.teamId());
  if (combatant) combatant->destroy();
}

// --- units

void WorldProxy::enterMonster(Monster& monster, bool inBattle, float delay, bool spawned) {
  auto& group = monster.teamFlag == MonsterTeamFlagType::Red ? *playerParent_ : *monsterParent_;
  if (monster.isPet()) return enterPet(monster, group);
  bool isMine = monster.teamId() == myTeamId();
  if (monster.isPlayer() && !isHero(&monster) && FriendList::instance)
    FriendList::instance->AddNearBy(monster.getUid(), monster.teamName());

  auto combatant = findCombatant(&monster);
  if (combatant) {
    // A unit that already has a figure keeps it. The figure is bound to the monster anew, without
    // spawn() and its effect.
    combatant->init(&monster, isMine);
  } else {
    combatant = Combatant::create(&monster, this, isMine, group);
    // Registered before spawn(), so that the figure can already be found, and hero_ is set, while
    // it spawns.
    registerCombatant(*combatant);
    combatant->spawn(delay, inBattle, spawned ? WorldRules::spawnEffect(monster) : EffectId(), spawned);
  }
  // A unit on foot passes an empty id, so a reused figure also learns that its unit has left the
  // vehicle.
  combatant->rideOn(monster.isRiding() ? monster.vehicle()->id : Text());
  monster.setProxy(combatant.get());
  // The unit was dead before it entered, so there is no killer to pass. The second argument marks
  // this case; onMonsterDie() passes false.
  if (monster.IsDead()) combatant->dead(nullptr, true, false);
  if (isHero(&monster))
    enterHero(*combatant);
  else
    enterOther(monster, spawned);
}

void WorldProxy::enterPet(Monster& monster, Node& group) {
  bool isMine = monster.teamId() == myTeamId();
  auto pet = findPetProxyByUid(monster.getUid());
  if (pet) {
    pet->init(&monster);
  } else {
    pet = PetProxy::create(&monster, this, group, isMine);
    registerPet(*pet);
  }
  monster.setProxy(pet.get());
  bool hidden = !isMine && OptionManager::Instance && OptionManager::Instance->IsHidePlayer();
  if (auto character = pet->character()) character->showModel(!hidden);
  if (auto plate = pet->Hud(); plate && HUDVisibleManager::Instance) HUDVisibleManager::Instance->subscribe(plate);
}

void WorldProxy::registerCombatant(Combatant& combatant) {
  auto& monster = *combatant.monster();
  if (isHero(&monster)) hero_ = combatant;
  combatants_.set(monster.getUid(), combatant);
  if (monster.isPlayer()) playersByTeamId_.set(monster.teamId(), combatant);
}

// Joins the pet to the hero's controller. Pet and hero may enter in either order: registerPet()
// calls this if the hero is there already, otherwise enterHero() does so later.
static void setPetOfController(PetProxy& pet) {
  if (auto controller = MainUI::heroController()) controller->SetPet(pet.monster());
}

void WorldProxy::registerPet(PetProxy& pet) {
  if (isMyPet(pet)) {
    heroPet_ = pet;
    if (hero_) setPetOfController(pet);
  }
  pets_.set(pet.getUid(), pet);
}

void WorldProxy::enterOther(Monster& monster, bool spawned) {
  // Asks for each type in turn. With a null target, onOperateStarted() shows the animation and the
  // tool, but doesn't turn the figure.
  for (auto& entry : enumNames<OperateType>().entries())  // of a unit that was already gathering
    if (auto type = OperateType(entry.value); monster.IsOperating(type))
      onOperateStarted(type, monster, nullptr, 0, 0, 0);
  if (auto& ui = MainUI::instance) {
    // Outside open fields, a boss gets its display as soon as it enters, without being targeted.
    if (auto hud = ui->bossTargetHud(); hud && monster.boss() && !fieldData()->isField()) {
      SceneHelper::setActive(hud, true);
      hud->Set(&monster, simul());
    }
    ui->RefreshMinimap(monster, true);
  }
  if (spawned && !monster.IsDead() && SoundPlayer::Instance)
    SoundPlayer::Instance->PlaySfx3D("monster_respawn", monster.getPos(), false);
}

// BattleWorld can't find the hero yet at this point, but WorldProxy can.
void WorldProxy::enterHero(Combatant& combatant) {
  auto& monster = *combatant.monster();
  BattleScene::ClearPrevController();
  TestController::init(combatant);
  StepTime::check("SceneLoader.Time", "heroEntered");
  if (auto scene = BattleScene::instance()) scene->setSceneLoaded();
  if (MainUI::instance) MainUI::instance->setHero(&monster);
  if (heroPet_) setPetOfController(*heroPet_);
  if (auto camera = BattleCamera::instance) {
    // The target is set before the updates begin, so that the first one already has the hero to
    // follow.
    camera->setMainTarget(combatant);
    camera->startUpdate(true);
  }
  if (MakeTerrainMesh::instance) MakeTerrainMesh::instance->ApplyDistanceReference();
  // A hero who is already dead on entering causes no new death event, so the mode is told here.
  if (!monster.IsDead()) {
    if (fieldData()->isField()) playSound("field_entry");
  } else if (auto mode = sceneParam()) {
    mode->onMonsterDie(monster);
  }
  combatant.SetPathData(triggerMgr_);
}

// --- event shops and boss notices

void WorldProxy::enterEventShop(Entity& entity, bool spawned) {
  auto& shop = dynamic_cast<EventShop&>(entity);
  if (auto figure = EventShopProxy::create(shop, *this, *npcParent_, *battleStage())) {
    shop.setProxy(dynamic_cast<IEntityProxy*>(figure.get()));
    AddEventShopProxy(*figure);
  }
  if (spawned) playSound("spawn_event_shop");
}

// Static, with counted references as parameters: the routine keeps its own copies, so proxy and
// mark stay alive while it waits over many frames. For a mark in area 3 it waits while curArea()
// is 1 or 2, and goes on at 3 or once the scene's parameters are gone.
Routine WorldProxy::showBossSpawnNotify(Ref<WorldProxy> self, Ref<BossMark> bossMark) {
  while (self->sceneParam() && self->sceneParam()->curArea() < bossMark->area) co_await nextFrame();
  auto notice = WorldRules::bossNotice(*bossMark, uint32_t(TimeUtil::GetCurrentUSec()), isInField());
  // Fetched after the wait, since the UI may have appeared or gone in the meantime.
  auto ui = MainUI::instance;
  if (notice == WorldRules::BossNotice::None || !ui) co_return;
  bool ofField = notice == WorldRules::BossNotice::FieldBoss;
  if (auto warning = ofField ? ui->fieldBossWarning : ui->popups.bossWarning) warning->Show(bossMark->bossType);
  if (ofField && GameGuideMgr::Instance)
    GameGuideMgr::Instance->judgeGameGuide_EtcAction(GameGuideType::FieldBoss, false);
}

}  // namespace Kelvo
