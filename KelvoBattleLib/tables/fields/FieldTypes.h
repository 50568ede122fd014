/*
 * Names the kinds of battle and how units relate; a kind without a number takes the one before it
 * plus one (InfTowerDungeon is 101), so inserting one shifts those after it.
 */
#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

ENUM(BattleType, None, Field = 2, NormalDungeon, Arena, BossDungeon, ExpDungeon = 100, InfTowerDungeon, DailyDungeon,
     ResourceDungeon, WorldBoss, ChaosDungeon, TutorialDungeon, ShowDown_Single, GuildBattleField, DatingDungeon,
     GuildRaid = 200, GuildPvP, CastleBattle, GuildExpDungeon, GlobalField = 300, QuestDungeon = 1000,
     QuestDungeon_Escort, QuestDungeon_Defense, QuestDungeon_SingleBoss, Test = 10000);

// The relation of one unit to another.
ENUM(Relation, Neutral, Friend, Enemy);

}  // namespace KelvoBattleLib
