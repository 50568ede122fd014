/*
 * Names the categories that decide how quests are started and found.
 */
#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

ENUM(QuestCategory, Main, Daily, Weekly, Scroll, Special, NotUse, BattleStage, NpcQuest);

}  // namespace KelvoBattleLib
