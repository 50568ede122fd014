/*
 * Describes a place either relative to a unit, whose position and rotation are read afresh by each
 * query, or as a fixed point in the world. The unit is held as an ID plus a link that is looked up
 * when needed. Only the ID is synchronized, so a copy that was read finds its unit by itself.
 * Without a unit, base position and rotation are zero and the offset alone is the result.
 */
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

RelativePos::RelativePos(BattleWorld& world) : world_(world.link()) {}
RelativePos::RelativePos(BattleWorld& world, const Vector3& pos) : fireOffset(pos), world_(world.link()) {}
RelativePos::RelativePos(BattleWorld& world, Monster* monster, const Vector3& offset)
    : RelativePos(world, monster, nullptr, offset) {}
RelativePos::RelativePos(BattleWorld& world, Monster* monster, Text point, const Vector3& offset)
    : fireOffset(offset), firePos(std::move(point)), world_(world.link()) {
  if (!monster) return;
  monsterUid_ = monster->getUid();
  monster_ = monster->getLink();
}

Monster* RelativePos::monster() const {
  // A failed lookup leaves the link null, so a later call tries again. The ID may thus arrive
  // before its unit.
  if (!monster_ && monsterUid_ != 0)
    if (auto* world = world_->get()) monster_ = world->findMonsterLink(monsterUid_);
  return monster_ ? monster_->get() : nullptr;
}

Vector3 RelativePos::getBasePos() const {
  constexpr float centre = 0.3f;  // share of the height at which the name of the unit is shown
  auto* unit = monster();
  if (!unit) return {};
  auto pos = unit->getPos();
  // A hudHeight of 2 raises the base by 0.6.
  if (firePos == "center") pos.y += centre * unit->abilities().data().model().hudHeight;
  return pos;
}

float RelativePos::getRot() const {
  auto* unit = monster();
  return unit ? unit->getRot() : 0;
}

Vector3 RelativePos::getPosition() const {
  auto* unit = monster();
  return getBasePos() + (unit ? MathHelper::RotateVector(fireOffset, unit->getRot()) : fireOffset);
}
void RelativePos::addOffset(const Vector3& offset) { fireOffset += offset; }

void RelativePos::makeAbsolute() {
  // Has to come first, as getPosition() still needs the unit that is dropped below. Afterwards the
  // base is zero, so getPosition() keeps returning this value.
  fireOffset = getPosition();
  monsterUid_ = 0;
  monster_ = nullptr;
  firePos = nullptr;
}

void RelativePos::sync(Ref<RelativePos>& pos, ISynchronizer& s, BattleWorld& world) {
  bool isPresent = bool(pos);
  s("relpos", isPresent);
  if (s.reading()) pos = isPresent ? make<RelativePos>(world) : nullptr;
  if (pos) s.all("uid, startPos.fireOffset, startPos.firePos", pos->monsterUid_, pos->fireOffset, pos->firePos);
}

}  // namespace KelvoBattleLib
