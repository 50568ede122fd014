#include "KelvoBattleLib/battle/units/Monster.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

namespace KelvoBattleLib {

Monster::Monster(BattleWorld& world) : Entity(world) {}
Monster::~Monster() {
  if (link_) link_->clear();
}

void Monster::init(Ref<MonsterInfo>, int, const Vector3&, float) { throw Error("not built"); }
void Monster::init(const Monster&, const Vector3&, float) { throw Error("not built"); }
void Monster::resetInfo(Ref<MonsterInfo>) { throw Error("not built"); }
void Monster::reset(const Vector3&) { throw Error("not built"); }
bool Monster::isPlayer() const { throw Error("not built"); }
bool Monster::boss() const { throw Error("not built"); }
bool Monster::attackable() const { throw Error("not built"); }
bool Monster::isInvalidTarget() const { throw Error("not built"); }
Monster* Monster::owner() const { throw Error("not built"); }
void Monster::setOwner(Monster*) { throw Error("not built"); }
const Ref<MonsterLink>& Monster::getLink() {
  if (!link_) link_ = make<MonsterLink>(*this);
  return link_;
}
int Monster::getEnemyTeamFlag() const { throw Error("not built"); }
Relation Monster::getRelation(Entity*) const { throw Error("not built"); }
bool Monster::controlOwner_Skill() const { throw Error("not built"); }
bool Monster::controlOwner_Move() const { throw Error("not built"); }
uint32_t Monster::getDespawnTime() const { throw Error("not built"); }
float Monster::getSight() const { throw Error("not built"); }
float Monster::getHelpRange() const { throw Error("not built"); }
float Monster::getRadius() const { throw Error("not built"); }
bool Monster::isPushable() const { throw Error("not built"); }
float Monster::getGlobalSkillDelay() const { throw Error("not built"); }
float Monster::getActionSpeed() const { throw Error("not built"); }
float Monster::getDamageChangeRateByRaceGroup(MonsterRaceGroupType) const { throw Error("not built"); }
void Monster::refreshParameter() { throw Error("not built"); }
float Monster::getMaxHp() const { throw Error("not built"); }
float Monster::getMaxMp() const { throw Error("not built"); }
void Monster::addLegacyState(const LegacyState&) { throw Error("not built"); }
StateCounts Monster::hasState() const { throw Error("not built"); }
void Monster::EquipInfoBuffCheck() { throw Error("not built"); }
void Monster::onStateAdded(MonsterState&) { throw Error("not built"); }
void Monster::onStateRemoved(const List<Ref<MonsterState>>&) { throw Error("not built"); }
bool Monster::canBeSetTarget() const { throw Error("not built"); }
void Monster::onSetTarget() { throw Error("not built"); }
void Monster::setAggro(Ref<IAggro>) { throw Error("not built"); }
void Monster::setBrain(std::unique_ptr<IBrain>) { throw Error("not built"); }
BattleWorldEvents& Monster::events() const { throw Error("not built"); }
IMonsterProxy& Monster::proxy() const { throw Error("not built"); }
Ref<RelativePos> Monster::hitEffectPos() const { throw Error("not built"); }
void Monster::SetCollision(GridPos, GridPos) { throw Error("not built"); }
void Monster::clearCollider() { throw Error("not built"); }
uint64_t Monster::getGuildId() const { throw Error("not built"); }
uint64_t Monster::getPartyId() const { throw Error("not built"); }
EntitySyncRange Monster::syncRange() const { throw Error("not built"); }
const IDynamicCollider* Monster::collider() const { throw Error("not built"); }
void Monster::updateTimeScale() { throw Error("not built"); }
void Monster::invalidateSkillChecker() { throw Error("not built"); }

}  // namespace KelvoBattleLib
