/*
 * Describes what each monster state blocks and shows, as one table row per state that is looked up
 * by its type.
 */
#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"

namespace KelvoBattleLib {

// The effects of a state on a unit, and how it is displayed.
struct MonsterStateData : CSVTableData {
  MonsterStateType type{};
  bool abnormal = false;
  bool stopAttack = false;
  bool stopSkill = false;
  bool stopMove = false;
  bool pauseAni = false;
  TexturePath icon;
  Text rendererEffect;
  TexturePath addSprite, removeSprite;
  MonsterStateType GetId() const { return type; }
  // The two lists differ in order: icon comes second in table lines but after pauseAni here. A new
  // member has to be added to both.
  FIELDS(type, abnormal, stopAttack, stopSkill, stopMove, pauseAni, icon, rendererEffect, addSprite, removeSprite)
  COLUMNS(type, icon, abnormal, stopAttack, stopSkill, stopMove, pauseAni, rendererEffect, addSprite, removeSprite)
};

struct MonsterStateTable : DataTable<MonsterStateData> {};

}  // namespace KelvoBattleLib
