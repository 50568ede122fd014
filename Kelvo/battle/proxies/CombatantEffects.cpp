/*
 * Turns what the simulation reports about a unit, such as activated skills, damage over time,
 * shields and states, into sequences, effects and changes to the look of its model. Effects are
 * played through the character's spawner and identified by an index, with -1 for failure; those
 * that have to end later are remembered by that index. Adding or removing a state leads to
 * refreshStateLook(), which derives transparency, animation speed, shield effects and movement
 * anew from the current state of the unit.
 */
#include <algorithm>

#include "engine/play/AnimationPlayer.h"
#include "engine/view/Renderer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/GameObjectHolder.h"
#include "Kelvo/effects/EffectTargetPos.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/effects/Sequence.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/TweenData.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// --- skills

void Combatant::onMonsterSkillActivated(Monster& monster, Skill& skill, const SkillTarget& target) {
  auto& data = skill.getData();
  // A skill that isn't passive dismounts the unit before its sequence starts.
  if (!data.isPassive()) rideOn({});
  auto& world = monster.world();
  auto* aimedAt = target.getMonster(world);
  // A unit keeps its direction if the skill has no target, is aimed at the unit itself or the unit
  // currently can't move.
  if (!target.IsNone() && aimedAt != &monster && monster.getMoveSpeed() > 0) lookPos(target.getPos(world));
  executeSkill(data.seq, target, aimedAt, data.postAniDelay);
  tweenSkillPath();
  if (isUser()) {
    if (auto control = MainUI::heroControlWidget()) control->onSkillExecuted(skill, target);
  } else if (monster.boss()) {
    showTargetingEffect(monster, skill, target);
  }
  if (data.initCameraShake && BattleCamera::instance)
    BattleCamera::instance->shake(monster, aimedAt, *data.initCameraShake);
}

// Aims the sequence at the target's character if there is one, otherwise at the fixed position
// stored in the skill target. Without a character or a sequence name nothing is played.
void Combatant::executeSkill(const Text& seq, const SkillTarget& target, Monster* aimedAt, float priorityDuration) {
  if (!character_ || seq.isEmpty()) return;
  auto* victim = aimedAt ? aimedAt->getProxy<Combatant>() : nullptr;
  Ref<Character> body = victim ? victim->character() : nullptr;
  auto place = make<EffectTargetPos>(
      target.pos, EffectTargetPos::Owner{character_->myChr(), character_->starterId(), character_->isHidden()});
  character_->StartSequence(seq, {.priority = 31,
                                  .target = body ? Live<IEffectTarget>(*body) : Live<IEffectTarget>(*place),
                                  .playNow = true,
                                  .priorityDuration = priorityDuration});
}

// Moves the model along the path in TweenData, if its template has one.
void Combatant::tweenSkillPath() {
  if (!tweenData_ || !character_ || !character_->model) return;
  auto players = character_->model->getBelow<AnimationPlayer>(true);
  if (players.empty()) return;
  // The path moves the node of the first animation player below the model, so pos_ and the unit's
  // own node stay where they are.
  auto& body = players.front()->node();
  // The old path has to end before the body is reset, or it would go on moving the same node.
  skillTween_.kill();
  body.setPos({});
  List<Vector3> places = empty;
  // Waypoints are offsets from the model: with the model at (10, 0, 5), the waypoint (0, 0, 2)
  // becomes (10, 0, 7).
  for (auto& place : tweenData_->wpsList) places.add(place + character_->model->worldPos());
  if (places.isEmpty()) return;
  skillTween_ =
      tweenPath(body, places, tweenData_->pathType, tweenData_->duration).ease(tweenData_->easeType).onDone([] {
        Logger::log("Complete TweenMove");
      });
}

void Combatant::cancelSkill(Skill& skill, bool terminated) {
  if (character_) character_->StopSequence(skill.getData().seq, false, terminated);
}

// Prepares an inactive marker that showTargetingEffect() later finds by skill type. There is one
// per type, so a repeated call destroys the previous marker before storing the new one.
void Combatant::createTargetingEff(const Skill& skill) {
  static const ResourcePath path("Effect/TargetingEff/TargetingEffectObj_Boss.template");
  auto& data = skill.getData();
  auto original =
      data.IsTargetable() && AssetLoader::Instance ? AssetLoader::Instance->LoadGameObject(path, false, true) : nullptr;
  if (!original) return;
  auto& node = copy(*original, GameObjectHolder::Instance ? GameObjectHolder::Instance->tr.get() : nullptr);
  auto marker = node.get<SkillTargetingEffect>();
  // A copy without the component would stay in the scene with nothing referring to it, so it is
  // destroyed at once.
  if (!marker) return engine::destroy(node);
  marker->init(&data);
  node.setActive(false);
  auto& kept = targetingEffects_.getOrAdd(skill.getSkillType());
  if (kept) engine::destroy(kept->node());
  kept = marker;
}

void Combatant::showTargetingEffect(Monster& monster, Skill& skill, const SkillTarget& target) {
  auto& data = skill.getData();
  auto marker = data.IsTargetable() ? GetTargetingEffect(skill.getSkillType()) : nullptr;
  if (!marker) return;
  marker->showStrike(monster, skill, target.getPos(monster.world()));
}

// --- effects

int Combatant::SpawnEffect(const EffectId& effectId, Live<IEffectTarget> target) {
  if (!effects() || !target) return -1;
  // The effect is credited to the target if that can start effects itself, otherwise to id 0.
  auto* starter = dynamic_cast<IEffectStarter*>(target.get());
  return effects()->Play(*character_, target, starter ? starter->starterId() : 0, effectId);
}

int Combatant::SpawnEffect(const EffectId& effectId, bool isFlagHolder) {
  if (!effects()) return -1;
  uint64_t attacker = monster_->attackerId;
  // Both 0 and the highest 64-bit value mean that there is no attacker; the unit then counts as
  // the starter of its own effect.
  bool known = attacker != 0 && attacker != ~uint64_t(0);
  return effects()->Play(*character_, *character_, known ? attacker : character_->starterId(), effectId, isFlagHolder);
}

List<int> Combatant::SpawnAllEffects(const EffectPath& effectPath) {
  if (!effects()) return nullptr;
  return effects()->PlayAll(*character_, *character_, character_->starterId(), effectPath);
}

void Combatant::createAliveEffects() {
  aliveEffects_ = SpawnAllEffects(*EffectPath::createAlive(monster_->getInfo().data()->id));
}

void Combatant::removeAliveEffects() {
  // The list is emptied before its effects are destroyed, so a second call has nothing left to do.
  for (int effect : std::exchange(aliveEffects_, nullptr)) destroyEffect(effect, false);
}

void Combatant::destroyEffect(int idx, bool rightNow) {
  if (effects()) effects()->destroy(idx, rightNow ? EffectSpawner::Stop::Terminate : EffectSpawner::Stop::Leave);
}

void Combatant::removeAllEffects() {
  if (effects()) effects()->destroyAll(EffectSpawner::Stop::Stop, false);
  // The indexes are forgotten along with the effects. Otherwise the next update would take these
  // effects as still shown and wouldn't play them again.
  dotEffs_.clear();
  shieldEffs_.fill(-1);
}

void Combatant::playRendererEffect(const Text& name) {
  if (character_) character_->playRendererEffect(name);
}
void Combatant::stopRendererEffect(const Text& name) {
  if (character_) character_->stopRendererEffect(name);
}

// Compares the current dots with the effects shown for each attribute. Several dots of one
// attribute share one effect, which ends with the last of them. A failed effect isn't recorded, so
// the next change tries it again.
void Combatant::onDotChanged() {
  using enum AttributeType;
  for (auto attr : {Fire, Ice, Lightning, Poison, Physical}) {
    bool wanted = monster_->getDots().any([&](auto& dot) { return dot->attr == attr; });
    int* shown = dotEffs_.find(attr);
    if (wanted == bool(shown)) continue;
    if (shown) {
      destroyEffect(*shown, false);
      dotEffs_.remove(attr);
    } else if (int effect = SpawnEffect(EffectId::createDot(attr)); effect != -1) {
      dotEffs_.add(attr, effect);
    }
  }
}

void Combatant::updateShieldEffects() {
  for (auto type : {ShieldType::All, ShieldType::Magic, ShieldType::Physical}) {
    auto* state = monster_->hasShield(type);
    // The general shield effect is only for shields whose state has no effect of its own, so that
    // one shield isn't shown twice.
    bool wanted = state && !hasStateEff(*state);
    // The type is used directly as an index, so the values of these three types must stay within 0
    // to 2.
    int& shown = shieldEffs_[size_t(type)];
    if (wanted == (shown != -1)) continue;
    if (wanted) {
      shown = SpawnEffect(EffectId::createShield(type));
    } else {
      destroyEffect(shown, false);
      shown = -1;
    }
  }
}

// --- states

void Combatant::addState(MonsterState& state, bool showText) {
  if (hud_) hud_->onAddState(state, showText);
  removeStateEffects(&state);  // a newer snapshot may add the same state again
  // The effect of the state's source comes first. The one for the state's type replaces it both
  // when the source names none and when it can't be played.
  if (!spawnStateEffect(state, state.source().effStateId()))
    spawnStateEffect(state, EffectId::createState(state.getType()));
  if (character_) {
    if (state.getType() == MonsterStateType::Growth && character_->model)
      tweenScale(*character_->model, Vector3::one * 1.3f, 0.3f);
    if (auto row = state.data()) {
      auto running = character_->GetSequence(character_->CurSequence());
      // Only a sequence started with playNow is interrupted, as executeSkill() does for skills;
      // others, such as idling, go on.
      if (row->stopSkill && running && running->playNow) character_->StopSequence(running->name, false, true);
      if (!row->rendererEffect.isEmpty()) character_->playRendererEffect(row->rendererEffect);
    }
  }
  // Must follow the spawning of the state's effect, since updateShieldEffects() checks
  // stateEffects_ before it adds a general one.
  refreshStateLook();
  if (state.getType() == MonsterStateType::Sheep) showSheep();
}

void Combatant::removeState(const List<Ref<MonsterState>>& removeds) {
  for (auto& state : removeds) {
    if (hud_) hud_->onRemoveState(*state);
    // This compares with the unit's current states, so the ended ones must have left
    // monster_->states before removeState() is called.
    removeStateEffects();
    if (state->getType() == MonsterStateType::Sheep) removeSheep();
    if (!character_) continue;
    if (state->getType() == MonsterStateType::Growth && character_->model)
      tweenScale(*character_->model, Vector3::one, 0.6f);
    if (state->getType() == MonsterStateType::Frozen) SpawnEffect(EtcEffId::frozenend);
    auto row = state->data();
    // Another state with the same table row may still be active. The renderer effect they share
    // then has to stay.
    bool goesOn = monster_->states.getAllState().any([&](auto& other) { return other->data() == row; });
    if (row && !goesOn && !row->rendererEffect.isEmpty()) character_->stopRendererEffect(row->rendererEffect);
  }
  refreshStateLook();
}

void Combatant::refreshStateLook() {
  InvalidateAlpha();
  InvalidateTimeScale();
  updateShieldEffects();
  setAniMoving(moving());
}

// Records the effect together with a reference to its state. After a failure nothing is recorded,
// so hasStateEff() remains false and a shield can still get its general effect.
bool Combatant::spawnStateEffect(MonsterState& state, const EffectId& effectId) {
  int effect = effectId ? SpawnEffect(effectId, state.getType() == MonsterStateType::FlagHolder) : -1;
  if (effect != -1) stateEffects_.push_back({&state, effect});
  return effect != -1;
}

// Removes the effects of `renewed` and of all states that have ended.
void Combatant::removeStateEffects(const MonsterState* renewed) {
  auto& states = monster_->states.getAllState();
  std::erase_if(stateEffects_, [&](StateEff& one) {
    // States are compared as objects, not by type, so two states of the same type keep separate
    // effects.
    bool gone = one.state == renewed || !states.any([&](auto& state) { return state == one.state; });
    if (gone) destroyEffect(one.eff, false);
    return gone;
  });
}

bool Combatant::hasStateEff(const MonsterState& state) const {
  return std::ranges::any_of(stateEffects_, [&](auto& one) { return one.state.get() == &state; });
}

void Combatant::showSheep() {
  // Replaces a sheep that is already there, so that a renewed state doesn't leave two of them.
  removeSheep();
  sheep_ = Character::create(0, RaceType("Sheep"), empty, {.parent = node(), .preferIdleSeq = "idle"});
  if (!sheep_) return;
  sheep_->SetMoveSeq("move", 30);
  sheep_->setRotation(getRotation());
  showBody();
}

void Combatant::removeSheep() {
  if (!sheep_) return;
  sheep_->destroy();
  sheep_ = nullptr;
  showBody();
}

// --- transparency and animation speed

void Combatant::InvalidateAlpha() {
  if (isDead_ || isDisappeared_ || !character_) return;
  bool unseen = isHidden() || monster_->checkState(MonsterStateType::Disappear);
  // An unseen unit remains half visible to its own side and vanishes for the others.
  setAlpha(!unseen ? 1 : isMyTeam_ ? 0.5f : 0);
  bool seated = vehicle_ && vehicle_->linkBone;
  character_->showShadow(!unseen && !seated);  // only the vehicle is on the ground
  character_->hidden = isHidden();
}

void Combatant::setAlpha(float alpha) {
  if (alpha == alpha_) return;
  alpha_ = alpha;
  if (!character_ || !character_->model) return;
  if (alpha == 1) {
    for (auto& [material, shader] : std::exchange(ownShaders_, {})) {
      material->shader = shader;
      material->set("_Alpha", 1.f);
    }
    return;
  }
  static const Text seeThrough = "shaders/Outline_Basic_Rim_OneLight_Alpha.shader";
  for (auto& renderer : character_->model->getBelow<Renderer>(true))
    for (auto& material : renderer->ownMaterials()) {
      if (!material) continue;
      // Remembers a shader only when the material is first made transparent. Going from 1 to 0.5
      // and then to 0, the second step already finds the transparent shader, and saving that would
      // lose the original needed on the return to 1.
      if (material->shader != seeThrough) ownShaders_.emplace_back(material, material->shader);
      material->shader = seeThrough;
      material->set("_Alpha", alpha);
    }
}

void Combatant::InvalidateTimeScale() {
  if (!character_) return;
  bool paused =
      monster_->states.getAllState().any([](auto& state) { return state->data() && state->data()->pauseAni; });
  float action = 0, move = 0;
  if (!paused) {
    float usual = monster_->getInfo().data()->moveSpeed2;
    action = monster_->getTimeScale() * monster_->getActionSpeed();
    // Movement animation follows only half of a change in speed, so that it neither stalls nor
    // races. With a usual speed of 4, a current one of 6 and a time scale of 1, it is 0.5 + 0.5 *
    // 1.5 = 1.25. Without a usual speed the ratio counts as 1.
    move = (0.5f + 0.5f * (usual > 0 ? monster_->getMoveSpeed() / usual : 1)) * monster_->getTimeScale();
  }
  character_->setAniSpeed(action, move, paused);
  // Effects keep normal speed while the unit is paused or almost still, so those of the pausing
  // state itself go on playing.
  if (effects()) effects()->setTimeScale(action < 0.1f ? 1 : action);
}

}  // namespace Kelvo
