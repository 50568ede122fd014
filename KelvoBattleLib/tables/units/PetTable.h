/*
 * Holds the fixed properties of each kind of pet, one row per id, with defaults for empty cells.
 * Pets can also be listed by group.
 */
#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/GroupedTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

// The column of PetSkillLevelTable that applies to a pet.
ENUM(PetSkillLevelType, type1, type2, type3, type4, type5, type6, MaxCount);

struct PetData : CSVTableData {
  Text id;
  RaceType raceType;  // kind of unit
  GradeType grade = GradeType::C;
  List<Text> groups;
  TexturePath icon;
  Vector3 windowPos;
  Vector3 windowScale{1, 1, 1};
  float followMin = 2, followMax = 2;  // distance to its owner
  float search = 1;
  // MaxCount is 6, one past the last column, so a pet without a type gets zero points from
  // PetSkillLevelData::GetValue.
  PetSkillLevelType petSkillLevelType = PetSkillLevelType::MaxCount;
  float durability = 1;
  ItemType favoriteFood{};
  float intimacy = 1, intimacyDecSpeed = 1;
  RewardType sellPriceType = RewardType::Topaz;
  int sellPrice = 0;
  float combineProb = 0, rebuyProb = 0;
  // Table lines use the same order. There favoriteFood is lenient: an unknown item name is read as
  // None, so it doesn't stop the table from loading.
  FIELDS(id, raceType, grade, groups, icon, windowPos, windowScale, followMin, followMax, search, petSkillLevelType,
         durability, favoriteFood, intimacy, intimacyDecSpeed, sellPriceType, sellPrice, combineProb, rebuyProb)
  COLUMNS(id, raceType, grade, groups, icon, windowPos, windowScale, followMin, followMax, search, petSkillLevelType,
          durability, lenient(favoriteFood), intimacy, intimacyDecSpeed, sellPriceType, sellPrice, combineProb,
          rebuyProb)
};

struct PetTable : GroupedTable<PetData> {};

}  // namespace KelvoBattleLib
