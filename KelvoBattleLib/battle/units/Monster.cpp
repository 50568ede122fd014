/*
 * Sets a battle unit up, answers questions about its identity and relations, and keeps values
 * derived from its abilities and states. The abilities are built from the unit's info. Speeds,
 * radius and cooldown are cached copies, so refreshParameter() has to follow each change of the
 * abilities. Added and removed states lead to the same recalculation of clock, skill locks and
 * parameters before listeners hear of them.
 */
#include "KelvoBattleLib/battle/units/Monster.h"

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

Monster::Monster(BattleWorld& world) : Entity(world) {}
Monster::~Monster() {
  // The link was built on this unit and others may still hold it, so it is cleared before the unit
  // is gone.
  if (link_) link_->clear();
}

// --- setup

void Monster::init(Ref<MonsterInfo> info, int team, const Vector3& pos, float rot) {
  teamFlag = team;
  info_ = std::move(info);
  initPosRot(pos, rot);
  abilities_ = std::make_unique<MonsterAbilityContext>(info_);
  comboNum_ = 0;
  skillMgr.resetInfo(info_->skillInfos);
  // Needs the new abilities, which supply the maximum.
  setCurHp(getMaxHp());
  setCurMp(getMaxMp());
  refreshParameter();
  skillMgr.executeStaticPassiveSkill();
}

void Monster::init(const Monster& copied, const Vector3& pos, float rot) {
  init(copied.info(), copied.teamFlag, pos, rot);
  // Has to come after the other init(), which fills up both values.
  setCurHp(copied.getCurHp());
  setCurMp(copied.getCurMp());
}

void Monster::resetInfo(Ref<MonsterInfo> info) {
  info_ = std::move(info);
  // Kept so that new info doesn't heal the unit. At the end they are only capped: 800 hp stay 800
  // if the maximum rises to 1200, but become 600 if it falls to 600.
  float hp = curHp_, mp = curMp_;
  skillMgr.deactivateStaticPassiveSkill();
  abilities_ = std::make_unique<MonsterAbilityContext>(info_);
  // The fresh context knows only the info, so the effects of the states that still last are added
  // again.
  abilities_->addMutableBuffDebuff(states.getAllState());
  skillMgr.resetInfo(info_->skillInfos);
  refreshParameter();
  skillMgr.executeStaticPassiveSkill();
  setCurHp(std::min(hp, getMaxHp()));
  setCurMp(std::min(mp, getMaxMp()));
}

void Monster::reset(const Vector3& pos) {
  setPos(pos);
  // Comes before refreshParameter(), which copies speeds from the result.
  abilities_->applyAndCalcAll();
  skillMgr.resetInfo(info_->skillInfos);
  actionDelay_ = moveDelay_ = 0;
  refreshParameter();
  skillMgr.executeStaticPassiveSkill();
}

// --- identity

bool Monster::isPlayer() const { return !info_->isAI() && owner_ == 0; }
bool Monster::boss() const { return Uid::isBoss(Id()); }
bool Monster::attackable() const { return !skillMgr.getActiveSkills().isEmpty() || skillMgr.getDefaultSkillNum() > 0; }
bool Monster::isInvalidTarget() const {
  return isPet() || IsDead() || shouldDespawn() || checkState(MonsterStateType::Disappear) ||
         checkState(MonsterStateType::CheatHide);
}

// The owner is kept as an id and looked up on each call. The result can be null for a unit that
// has an owner id, while isPlayer() tests the id itself.
Monster* Monster::owner() const { return owner_ ? world().findMonster(owner_) : nullptr; }
void Monster::setOwner(Monster* owner) { owner_ = owner ? owner->getUid() : 0; }
const Ref<MonsterLink>& Monster::getLink() {
  if (!link_) link_ = make<MonsterLink>(*this);
  return link_;
}

uint64_t Monster::getGuildId() const {
  // A unit whose owner can't be found falls back to its own info.
  auto* master = owner();
  return (master ? master : this)->getInfo().guildId;
}
uint64_t Monster::getPartyId() const {
  auto* master = owner();
  return (master ? master : this)->getInfo().partyId;
}

// A server decides on the skills of all units, a client only on those of players.
bool Monster::controlOwner_Skill() const { return world().isServer() || isPlayer(); }
// True for players on a client and for all other units on a server, so exactly one of the two
// sides decides on the movement of a unit.
bool Monster::controlOwner_Move() const { return world().isServer() != isPlayer(); }

uint32_t Monster::getDespawnTime() const {
  return spawnKeepDuration_ < 0 ? 0 : TimeUtil::GetCurrentUSec() + toUInt(spawnKeepDuration_);
}

EntitySyncRange Monster::syncRange() const {
  return info_->monsterType == MonsterType::Gate ? EntitySyncRange::Global : EntitySyncRange::Near;
}

BattleWorldEvents& Monster::events() const { return world().events; }

IMonsterProxy& Monster::proxy() const {
  auto* proxy = getProxy<IMonsterProxy>();
  return proxy ? *proxy : IMonsterProxy::none();
}
Ref<RelativePos> Monster::hitEffectPos() { return make<RelativePos>(world(), this, proxy().getHitEffectPos()); }

const IDynamicCollider* Monster::collider() const { return collision_.get(); }
void Monster::SetCollision(GridPos center, GridPos size) {
  collision_ = make<RectBoundCollider>(center, size, true);
  world().onColliderChanged(*this);
}
void Monster::clearCollider() {
  collision_ = nullptr;
  world().onColliderChanged(*this);
}

// --- relations and aggro

int Monster::getEnemyTeamFlag() const { return MonsterTeamFlagType::getEnemy(teamFlag); }

Relation Monster::getRelation(Entity* entity) const {
  if (!entity || !entity->isMonster()) return Relation::Neutral;
  // Tested before the charm, so a charmed unit remains its own friend.
  if (entity == this) return Relation::Friend;
  auto& other = static_cast<const Monster&>(*entity);
  if (other.isPet()) return Relation::Neutral;
  auto relation = world().fieldData()->getRelation(*this, other);
  // Charm swaps friends and enemies but leaves neutral units alone.
  if (relation == Relation::Neutral || !checkState(MonsterStateType::Charm)) return relation;
  return relation == Relation::Friend ? Relation::Enemy : Relation::Friend;
}

bool Monster::canBeSetTarget() const {
  // With the default constants, and if the score doesn't fall meanwhile, targeting raises it to
  // 30, 60, 90 and 120, so a fifth attacker is refused. Outside of fields there is no limit.
  return !world().isField() || aggroScore_ <= Data::table<BattleParameter>()->AggroScoreLimitToSetTarget;
}
void Monster::onSetTarget() {
  auto parameters = Data::table<BattleParameter>();
  aggroScore_ = std::min(aggroScore_ + parameters->AggroScorePerSetTarget, parameters->AggroScoreMax);
}

void Monster::setAggro(Ref<IAggro> aggro) { aggro_ = std::move(aggro); }
void Monster::setBrain(std::unique_ptr<IBrain> brain) { brain_ = std::move(brain); }

// --- abilities

float Monster::getSight() const { return abilities_->data().sight; }
bool Monster::isPushable() const { return abilities_->data().isPushable; }
float Monster::getGlobalSkillDelay() const { return abilities_->data().globalSkillDelay; }
float Monster::getActionSpeed() const { return BattleParameter::calcActionSpeed(attackSpd_); }

float Monster::getHelpRange() const {
  if (isPlayer() || !brain_) return 0;
  float range = brain_->getHelpRange();
  // A negative range from the brain selects the one of the unit's data. Zero is a valid range.
  return range >= 0 ? range : abilities_->data().helpRange;
}

float Monster::getDamageChangeRateByRaceGroup(MonsterRaceGroupType group) const {
  if (group < MonsterRaceGroupType::Human || group > MonsterRaceGroupType::Giant) return 0;
  // The offset carries over from one enum to the other, so both must list the race groups in the
  // same order.
  int place = int(group) - int(MonsterRaceGroupType::Human);
  return abilities_->getAbility(MonsterAbilityType(int(MonsterAbilityType::Race_Human) + place));
}

float Monster::getMaxHp() const { return abilities_->getMaxHp(); }
float Monster::getMaxMp() const { return float(abilities_->getMaxMp()); }

void Monster::refreshParameter() {
  radius_ = abilities_->data().model().radius2;
  moveSpd_ = BattleParameter::calcMoveSpeed(*abilities_);
  attackSpd_ = BattleParameter::calcAttackSpeed(*abilities_);
  globalSkillCooltime_ = Data::table<BattleParameter>()->globalSkillCooltime;
  // A vehicle replaces the walking speed: a speed of 8 with an increase of 0.2 gives 9.6. The cap
  // below comes last, so it covers both cases.
  if (vehicle_)
    moveSpd_ = (1 + abilities_->getAbility(MonsterAbilityType::VehicleAbilityIncrease)) * vehicle_->moveSpeed;
  constexpr float fastest = 1000;  // a server may send any speed, and paths are walked in short steps
  moveSpd_ = std::min(moveSpd_, fastest);
}

// --- states

void Monster::addLegacyState(const LegacyState& state) {
  states.addLegacyState(state);
  events().onAddLegacyState.raise(*this, state);
}

StateCounts Monster::hasState() const {
  auto counts = states.hasState();
  // Adds the set buffs of the equipment, which aren't states. EquipInfoBuffCheck() sets their
  // number, from 0 to 2.
  counts.buff += buffCount_;
  return counts;
}

void Monster::EquipInfoBuffCheck() {
  auto sets = Data::table<ItemSetBuffTable>();
  auto found = sets ? sets->FindSetBuff(abilities_->data(), info_->items) : ItemSetBuffTable::SetBuff();
  buffCount_ = uint8_t(bool(found.strengthenBuff) + bool(found.gradeBuff));
}

void Monster::onStateAdded(MonsterState& state) {
  updateTimeScale();
  invalidateSkillChecker();
  refreshParameter();
  events().onMonsterStateAdd(*this, state);
  // Only a state that blocks attacks or skills interrupts what the unit is doing. Stopping an idle
  // action has no effect.
  if (!state.stopAttack() && !state.stopSkill()) return;
  skillAction_.stop();
  skillMgr.StopAll();
  operateAction_.stop();
}

void Monster::onStateRemoved(const List<Ref<MonsterState>>& removed) {
  // Recalculates from the remaining states instead of undoing the removed ones, since another
  // state may still have the same effect.
  updateTimeScale();
  invalidateSkillChecker();
  refreshParameter();
  events().onMonsterStateRemove(*this, removed);
}

void Monster::updateTimeScale() {
  auto parameters = Data::table<BattleParameter>();
  // Starts from 1 each time, so that repeated calls don't pile up factors. Slow and Berserker
  // together give 0.7 * 1.3 = 0.91 by default.
  timeScale_ = 1;
  if (checkState(MonsterStateType::Slow)) timeScale_ *= parameters->slowStateRate;
  if (checkState(MonsterStateType::Berserker)) timeScale_ *= parameters->berserkerStateRate;
}

void Monster::invalidateSkillChecker() {
  // Cleared first, because the loop can only set the flags. One blocking state is enough.
  stopAttack_ = stopSkill_ = false;
  states.foreachState([this](MonsterState& state) {
    stopAttack_ |= state.stopAttack();
    stopSkill_ |= state.stopSkill();
  });
}

}  // namespace KelvoBattleLib
