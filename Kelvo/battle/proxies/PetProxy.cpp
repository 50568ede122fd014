/*
 * Builds a pet's figure from its Monster and drives it through a small state machine. create sets
 * the fields that init reads, and init ends in the Idle state; run again for a newer snapshot, it
 * replaces the model and the states but keeps the HUD. In each frame the current state acts before
 * the character is updated. An activated skill with a sequence leads to the Attack state, and
 * damage that finds the monster dead hides the figure after a delay. destroy and onDestroy share
 * releaseResources.
 */
#include "Kelvo/battle/proxies/PetProxy.h"

#include "engine/play/AnimationPlayer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetHud.h"
#include "Kelvo/battle/proxies/PetStates.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

Live<PetProxy> PetProxy::create(Ref<Monster> monster, Ref<WorldProxy> worldProxy, Node& parent, bool isMyPet) {
  auto& made = createProxy<PetProxy>(format("[{0}]{1}", monster->getInfo().raceType, monster->Id()), parent);
  // Has to be set before init, which asks the WorldProxy whose pet this is and whether the
  // simulation is paused.
  made.worldProxy_ = std::move(worldProxy);
  made.isMyTeam_ = isMyPet;
  made.init(std::move(monster));
  return made;
}

// Looks for the row under the race's name, then for the first row with that race, and falls back
// to a default row. The result is never null, so petdata() can dereference it.
static Ptr<const PetData> petRow(RaceType race) {
  static const PetData plain;
  auto table = Data::table<PetTable>();
  if (!table) return &plain;
  if (auto row = table->Get(toText(race))) return row;
  for (auto [id, row] : table->GetAll())
    if (row->raceType == race) return row.get();
  return &plain;
}

void PetProxy::init(Ref<Monster> monster) {
  // A newer snapshot may come within the second that dead() waits; the old wait would then hide
  // the new model.
  stop(dying_);
  monster_ = std::move(monster);
  petdata_ = petRow(monster_->getInfo().raceType);
  setPos(monster_->getPos() + Vector3{2, 0, 0});
  createModel();
  createAliveEffects();
  if (character_) character_->StartIdleSequence(false);
  auto hudRoot = MainUI::hudRoot();
  if (!hud_ && hudRoot && AssetLoader::Instance) {
    static const ResourcePath path("UI/Combat/PetHud.template");
    hud_ = AssetLoader::Instance->LoadUI<PetHud>(path, hudRoot, false);
    if (hud_) hud_->init(*this);
  }
  if (worldProxy_ && worldProxy_->simul() && worldProxy_->simul()->isPaused()) SetHudVisible(false);
  states_[size_t(StateType::Idle)] = std::make_unique<IdleState>();
  states_[size_t(StateType::MoveToAttack)] = std::make_unique<MoveToAttackState>();
  states_[size_t(StateType::Attack)] = std::make_unique<AttackState>();
  changeState(StateType::Idle);
}

void PetProxy::createModel() {
  // The effects are ended through the old character's spawner, so this has to come before the
  // character is destroyed.
  removeAliveEffects();
  if (character_) character_->destroy();
  character_ = Character::create(
      monster_->getInfo(),
      {.myChr = worldProxy_ && worldProxy_->isMyPet(*this), .parent = node(), .preferIdleSeq = "idle"});
  // The new model hasn't been told to move yet. With the old value, setMoving(true) could return
  // early and the pet would glide without its sequence.
  moving_ = false;
  if (character_ && character_->model)
    for (auto& player : character_->model->getBelow<AnimationPlayer>(true)) {
      player->setEnabled(false);  // enabling it again restarts it with the new sequence
      player->setEnabled(true);
    }
  rightHandBone_ = node().findBelow("Bip01 R Hand");
  // Models name this bone differently; without either name the pet's own node serves, so the bone
  // is never null.
  if (!rightHandBone_) rightHandBone_ = node().findBelow("Bone_Rhand");
  if (!rightHandBone_) rightHandBone_ = node();
}

// May run twice, from destroy and then from onDestroy; the cleared pointers leave the second run
// nothing to do. The monster's link is cut only if it still leads here, so that another figure's
// link stays intact.
void PetProxy::releaseResources() {
  if (monster_ && monster_->getProxy<PetProxy>() == this) monster_->setProxy(nullptr);
  if (hud_) hud_->destroy();
  hud_ = nullptr;
  if (character_) character_->destroy();
  character_ = nullptr;
}

void PetProxy::destroy() {
  releaseResources();
  engine::destroy(node());
}

// --- behaviour

void PetProxy::changeState(StateType type) {
  // None has no state object, so it leaves the pet without behaviour.
  curState_ = states_[size_t(type)].get();
  if (curState_) curState_->onEnter(*this);
}

void PetProxy::onFrame() {
  if (curState_) curState_->onUpdate(*this, BattleTime::deltaTime());
  if (character_) character_->update();
}

void PetProxy::onLateFrame() {
  if (curState_) curState_->onLateUpdate(*this);
}

// Returns early if nothing changes, so repeated calls don't restart the sequence.
void PetProxy::setMoving(bool moving) {
  if (moving == moving_) return;
  moving_ = moving;
  if (!character_) return;
  character_->StopSequence("move", false, true);
  if (moving) character_->StartSequence("move", {.priority = 10});
  character_->ResetPeacefulSeqTime();
}

void PetProxy::onMonsterSkillActivated(Monster& monster, Skill& skill, const SkillTarget& target) {
  if (!character_) return;
  auto& world = monster.world();
  // A skill aimed at the pet itself gives no direction to look in.
  if (!target.IsNone() && target.getMonster(world) != &monster) character_->look(target.getPos(world));
  auto& seq = skill.getData().seq;
  if (seq.isEmpty()) return;
  setMoving(false);
  // Has to start before the change of state, as AttackState remembers the current sequence when it
  // is entered.
  character_->StartSequence(seq, {.priority = 30, .playNow = true});
  changeState(StateType::Attack);
}

void PetProxy::onTakeDamage(Monster*, const DamageInfo&) {
  if (!monster_->IsDead()) return;
  // A further hit on the dead monster restarts the wait instead of adding a second one.
  stop(dying_);
  dying_ = start(dead());
}

Routine PetProxy::dead() {
  co_await seconds(1);
  removeAliveEffects();
  if (character_) character_->setActive(false);
  SetHudVisible(false);
}

// --- queries

Live<Combatant> PetProxy::findOwner() const {
  // The cached handle is empty once the owner's figure has been destroyed, which leads to a new
  // lookup. The result isn't stored here, so const queries can use this too; owner() stores it.
  if (owner_ || !monster_) return owner_;
  auto* unit = monster_->owner();
  return unit ? unit->getProxy<Combatant>() : nullptr;
}
Live<Combatant> PetProxy::owner() { return owner_ = findOwner(); }

Live<Combatant> PetProxy::target() const {
  auto* unit = monster_->mainTarget();
  return unit ? unit->getProxy<Combatant>() : nullptr;
}

bool PetProxy::isMyShot() const {
  auto owner = findOwner();
  return owner && owner->isMyTeam();
}
uint64_t PetProxy::myId() const {
  auto owner = findOwner();
  return owner ? owner->getUid() : 0;
}

Text PetProxy::getName() const {
  if (!monster_) return "";
  auto& info = monster_->getInfo();
  auto* owner = monster_->owner();
  // The team name of the present owner goes before the one saved in the info.
  return PetDescTool::buildCustomName(info.petName, owner ? owner->teamName() : info.teamName);
}

void PetProxy::onNameChanged(const Text& name) {
  monster_->info()->petName = name;
  invalidateHud();
}

void PetProxy::invalidateHud() {
  if (hud_) hud_->Invalidate();
}
void PetProxy::SetHudVisible(bool active) {
  if (hud_) hud_->node().setActive(active);
}

float PetProxy::modelScale() const { return character_ && character_->model ? character_->model->scale().x : 1; }

Vector3 PetProxy::getHudAddPos() const {
  auto row = monster_ ? monster_->getInfo().data() : nullptr;
  // A hudHeight of 2 on a model scaled to 1.5 puts the name 3 above the pet.
  return {0, row ? modelScale() * row->model().hudHeight : 0, 0};
}

// --- position and effects

void PetProxy::setRot(float angle) { setDir(MathHelper::RotateVector(Vector3::forward, angle)); }
void PetProxy::setDir(const Vector3& dir) { node().setWorldRot(Quaternion::LookRotation(dir)); }
void PetProxy::setLightProbe(bool on) {
  if (character_) character_->setLightProbe(on);
}

void PetProxy::createAliveEffects() {
  if (auto row = monster_->getInfo().data()) aliveEffects_ = SpawnAllEffects(*EffectPath::createAlive(row->id));
}
void PetProxy::removeAliveEffects() {
  // The list is emptied before the loop, so a second call ends no effect twice.
  for (int effect : std::exchange(aliveEffects_, nullptr)) destroyEffect(effect, false);
}
List<int> PetProxy::SpawnAllEffects(const EffectPath& effectPath) {
  if (!character_ || !character_->effectSpawner) return nullptr;
  return character_->effectSpawner->PlayAll(*character_, *character_, getUid(), effectPath);
}
void PetProxy::destroyEffect(int idx, bool rightNow) {
  if (character_ && character_->effectSpawner)
    character_->effectSpawner->destroy(idx, rightNow ? EffectSpawner::Stop::Terminate : EffectSpawner::Stop::Leave);
}

}  // namespace Kelvo
