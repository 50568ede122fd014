#pragma once
#include "KelvoBattleLib/tables/fields/FieldTypes.h"

namespace KelvoBattleLib {

struct BattleTypeHelper {
  static constexpr bool IsFieldOrQuestDungeon(BattleType type) {
    return type == BattleType::GlobalField || isInvitable(type);
  }
  static constexpr bool needParty(BattleType type) {
    return type == BattleType::NormalDungeon || type == BattleType::BossDungeon;
  }
  // Returns true if a player in such a battle can be invited to another place.
  static constexpr bool isInvitable(BattleType type) {
    return type == BattleType::Field ||
           (BattleType::QuestDungeon <= type && type <= BattleType::QuestDungeon_SingleBoss);
  }
};

}  // namespace KelvoBattleLib
