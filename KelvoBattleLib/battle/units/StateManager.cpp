/*
 * Keeps the abilities, HP and MP of a unit in step with its states. Additions go through add(),
 * which lists the state, applies its buffs and then tells the unit. Removals pick their states by
 * a test, or by time in updateTime(), and meet in remove(), which undoes the buffs, restores what
 * a potion has left and reports the group once. sync() reads the list without these steps and just
 * applies the buffs again.
 */
#include "KelvoBattleLib/battle/units/StateManager.h"

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

// --- adding states

void StateManager::add(const Ref<MonsterState>& state) {
  // The state is listed and its buffs are applied before the unit is told, so callbacks see the
  // finished change.
  states_.add(state);
  onStart(*state);
  body_.onStateAdded(*state);
}

void StateManager::addSkillState(const AbnormalStateInfo& info) {
  // A skill replaces its earlier state even if the uid differs. Otherwise its buffs would stack
  // with each use.
  if (auto& skill = info.skillData) removeStates(skill->raceType, skill->skillType);
  auto state = make<MonsterState>();
  state->init(info);
  add(state);
}

uint64_t StateManager::addItemSkillState(uint64_t uid, const ItemSkillData& data, float keepTime) {
  // A buff type is held by one state at a time, so the older one goes first.
  if (auto* old = getItemSkillState(data.buffType)) removeIf([&](auto& state) { return &state == old; });
  auto state = make<MonsterState>();
  state->init(uid, data, keepTime);
  add(state);
  return uid;
}

void StateManager::addLegacyState(const LegacyState& values) {
  auto state = make<MonsterState>();
  state->init(values);
  add(state);
}

void StateManager::onStart(MonsterState& state) {
  if (state.units().isEmpty()) return;
  body_.abilities().addMutableBuffDebuff(state.units());
  // Must follow the buffs, since rates are taken from a maximum that the state itself may raise.
  fillPotion(state);
}

// --- removing states

// Selects all states before removing them, since callbacks may remove further ones.
void StateManager::removeIf(FunctionRef<bool(MonsterState&)> test) {
  List<Ref<MonsterState>> chosen;
  // The test may run callbacks that change the list, so the loop goes by index and holds a Ref to
  // the state being tested.
  for (int i = 0; i < states_.size(); ++i)
    if (Ref<MonsterState> state = states_[i]; test(*state)) chosen.add(state);
  chosen.removeIf([this](auto& state) { return !states_.contains(state); });  // already removed by a callback of "test"
  remove(chosen);
}

void StateManager::remove(const List<Ref<MonsterState>>& chosen) {
  // Also ends recursion: a callback that removes states again finds none left and isn't called for
  // an empty group.
  if (chosen.isEmpty()) return;
  for (auto& state : chosen) {
    states_.remove(state);
    onEnd(*state);
  }
  // Comes after the whole group has left the list, so callbacks can't remove one of its states
  // twice.
  body_.onStateRemoved(chosen);
}

void StateManager::onEnd(MonsterState& state) {
  body_.abilities().removeMutableBuffDebuff("MonsterState.onEnd", state.source().itemSkillId(), state.units());
  // The maximum may just have dropped. The potion comes last, so that its rest is capped at the
  // lowered maximum too.
  if (body_.getCurHp() > body_.getMaxHp()) body_.setCurHp(body_.getMaxHp());
  if (body_.getCurMp() > body_.getMaxMp()) body_.setCurMp(body_.getMaxMp());
  settlePotion(state);
}

void StateManager::removeState(MonsterStateType type) {
  removeIf([&](auto& state) { return state.getType() == type; });
}
void StateManager::removeLegacyStates(MonsterStateType type) {
  removeIf(
      [&](auto& state) { return state.source().sourceType() == StateSourceType::Legacy && state.getType() == type; });
}
void StateManager::removeStates(RaceType raceType, int skillType) {
  removeIf([&](auto& state) { return state.isSkillOf(raceType, skillType); });
}
void StateManager::removeStates(const List<uint64_t>& uids) {
  removeIf([&](auto& state) { return uids.contains(state.id()); });
}
void StateManager::removeStateByCaster(uint64_t casterUid) {
  removeIf([&](auto& state) {
    return state.source().sourceType() == StateSourceType::Skill && state.source().caster() == casterUid;
  });
}
void StateManager::removeAllAbnormalState() {
  // Static states go as well, though removeGoodBufs() and removeBadBufs() spare them.
  removeIf([](auto& state) { return !state.source().isPermanent(); });
}

static bool canBeTaken(const MonsterState& state) {
  return !state.source().isPermanent() && !state.source().isStatic();
}

void StateManager::removeGoodBufs() {
  removeIf([](auto& state) { return state.IsGood() && canBeTaken(state); });
}
void StateManager::removeBadBufs() {
  removeIf([](auto& state) { return !state.IsGood() && canBeTaken(state); });
}
void StateManager::removeAllShields() {
  removeIf([](auto& state) { return bool(state.Shield()); });
}

// Shortens the state and tells whether it is over. With a total time of 10 and 6 left, a rate of
// 0.5 leaves 6 - 5 = 1, while 0.6 leaves 0 and ends it.
static bool endsWhenShortened(MonsterState& state, float reduceRate) {
  state.SetKeepTime(state.KeepTime() - state.totalTime() * reduceRate);
  return state.KeepTime() <= 0;
}

void StateManager::removeAbnormal(float reduceRate) {
  removeIf([&](auto& state) { return state.source().isAbnormal() && endsWhenShortened(state, reduceRate); });
}
// Endless states have a negative time, which would count as expired after shortening, so they are
// skipped before their time is touched.
void StateManager::reduceDebuffTime(float reduceRate) {
  removeIf(
      [&](auto& state) { return !state.IsGood() && state.KeepTime() >= 0 && endsWhenShortened(state, reduceRate); });
}

// --- potions: the amount that they can restore is tracked, and the rest is restored at the end

static bool isPotion(const MonsterState& state, BuffItemSlotType type) {
  return state.ItemSkillBuffType() == int(type);
}

// Adds up what the healing units may restore. With a maximum of 200, 10 points and a rate of 50%
// give 10 + 100 = 110, and a rate of 300% counts as 200.
void StateManager::fillPotion(MonsterState& state) {
  using enum MonsterAbilityType;
  if (!isPotion(state, BuffItemSlotType::HpPotion) && !isPotion(state, BuffItemSlotType::MpPotion)) return;
  float all = 0;
  for (auto& unit : state.units()) {
    if (unit->abilityType != HpHeal && unit->abilityType != MpHeal) continue;
    float max = unit->abilityType == HpHeal ? body_.getMaxHp() : body_.getMaxMp();
    if (unit->amount->type == Amount::Type::POINT) all += unit->amount->val;
    if (unit->amount->type == Amount::Type::RATE) all += std::min(unit->amount->val * max, max);
  }
  state.potion_ = make<PotionAbsoluteValue>();
  state.potion_->checkRemain = all;
}

void StateManager::settlePotion(MonsterState& state) {
  float rest = state.potion() ? state.potion()->checkRemain : 0;
  if (rest <= 0) return;
  // The rest of a potion must not revive a dead unit.
  if (isPotion(state, BuffItemSlotType::HpPotion) && !body_.IsDead())
    body_.setCurHp(std::min(body_.getCurHp() + rest, body_.getMaxHp()));
  // Has no check for death, so a dead unit still gets its MP.
  if (isPotion(state, BuffItemSlotType::MpPotion)) body_.setCurMp(std::min(body_.getCurMp() + rest, body_.getMaxMp()));
}

// --- updates

void StateManager::updateTime(float deltaTime) {
  bool decides = body_.world().isServer();  // a client keeps expired states until the server removes them
  // Time passes on a client too, because updateTime() is called before "decides" is looked at.
  // Expired states are collected first, as removing them changes the list.
  List<Ref<MonsterState>> over;
  for (auto& state : states_)
    if (!state->updateTime(deltaTime) && decides) over.add(state);
  remove(over);
}
void StateManager::updateEvent(MonsterStateEventType type, Monster* invoker) {
  // Doesn't ask for the server: used up events end a state on a client as well.
  removeIf([&](auto& state) { return !state.updateEvent(type, invoker); });
}

// --- queries

bool StateManager::canAddState(MonsterStateType type) const {
  // States without a type don't exclude each other.
  return type == MonsterStateType::None || !checkState(type);
}

// Gives the first match in the order of adding, or null.
template <class Test>
static MonsterState* findState(const List<Ref<MonsterState>>& states, Test test) {
  auto* state = states.find([&](auto& active) { return test(*active); });
  return state ? state->get() : nullptr;
}

MonsterState* StateManager::getState(MonsterStateType type) const {
  return findState(states_, [&](auto& state) { return state.getType() == type; });
}
MonsterState* StateManager::getItemSkillState(int buffType) const {
  return findState(states_, [&](auto& state) { return state.ItemSkillBuffType() == buffType; });
}
MonsterState* StateManager::getItemSkillStateByItemSkillId(int itemSkillId) const {
  return findState(states_, [&](auto& state) { return state.source().itemSkillId() == itemSkillId; });
}

StateCounts StateManager::hasState() const {
  StateCounts counts;
  for (auto& state : states_) {
    if (state->getType() == MonsterStateType::FlagHolder) {
      counts.flagHolder = true;
      continue;
    }
    counts.buff += state->IsGood();
    counts.debuff += state->source().isAbnormal();
  }
  return counts;
}
bool StateManager::hasBadState() const {
  // Same condition as in removeBadBufs(), so it is true exactly when that would remove something.
  return states_.any([](auto& state) { return !state->IsGood() && canBeTaken(*state); });
}
void StateManager::foreachState(FunctionRef<void(MonsterState&)> visit) const {
  for (int i = 0; i < states_.size(); ++i) visit(*Ref<MonsterState>(states_[i]));
}

// Reading a snapshot creates new abilities, which don't include the states yet.
void StateManager::sync(ISynchronizer& s) {
  s("m_states", states_);
  if (!s.reading()) return;
  // Null entries must go before the buffs are applied. Since add() isn't used, no callbacks run
  // and potions keep the amount from the snapshot instead of being filled again.
  states_.removeAll(nullptr);
  body_.abilities().addMutableBuffDebuff(states_);
}

}  // namespace KelvoBattleLib
