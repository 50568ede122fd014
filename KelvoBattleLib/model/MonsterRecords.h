#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// Damage shield of a unit's state: the kind of damage it absorbs, and the amount left.
struct MonsterShield : Record {
  ShieldType shieldType = ShieldType::All;
  float hp = 0;
  MonsterShield() = default;
  MonsterShield(ShieldType type, float amount) : shieldType(type), hp(amount) {}
  FIELDS(shieldType, hp)

  bool isDamagedBy(AttributeType attrType) const;
};

struct MonsterSkillInfo : Record {
  int skillType = 0;
  uint8_t skillLevel = 0;
  FIELDS(skillType, skillLevel)
};

// A tower in a mine.
struct TowerInfo {
  RaceType type;
  int level = 0;
};

}  // namespace KelvoBattleLib
