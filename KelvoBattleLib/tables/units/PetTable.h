#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/GroupedTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

// Column of the skill levels that holds for a pet.
ENUM(PetSkillLevelType, type1, type2, type3, type4, type5, type6, MaxCount);

struct PetData : CSVTableData {
  Text id;
  RaceType raceType;  // the kind of unit that it is
  GradeType grade = GradeType::C;
  List<Text> groups;
  TexturePath icon;
  Vector3 windowPos;
  Vector3 windowScale{1, 1, 1};
  float followMin = 2, followMax = 2;  // distances to its owner
  float search = 1;
  PetSkillLevelType petSkillLevelType = PetSkillLevelType::MaxCount;
  float durability = 1;
  ItemType favoriteFood{};
  float intimacy = 1, intimacyDecSpeed = 1;
  RewardType sellPriceType = RewardType::Topaz;
  int sellPrice = 0;
  float combineProb = 0, rebuyProb = 0;
  FIELDS(id, raceType, grade, groups, icon, windowPos, windowScale, followMin, followMax, search, petSkillLevelType,
         durability, favoriteFood, intimacy, intimacyDecSpeed, sellPriceType, sellPrice, combineProb, rebuyProb)
  COLUMNS(id, raceType, grade, groups, icon, windowPos, windowScale, followMin, followMax, search, petSkillLevelType,
          durability, lenient(favoriteFood), intimacy, intimacyDecSpeed, sellPriceType, sellPrice, combineProb,
          rebuyProb)
};

struct PetTable : GroupedTable<PetData> {};

}  // namespace KelvoBattleLib
