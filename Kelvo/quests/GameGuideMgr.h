#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct BattleParam;
struct QuestInfo;
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

ENUM(GameGuideType, None, Collect = 10, Mining, Fishing, ItemStrength, ItemOption, Weapons, Costume, Collection,
     ItemCraft, DailyQuest, Shortcut, Skills, Party, FieldBoss, InfTower, Arena, DailyDungeon, ChaosDungeon,
     WorldBossDungeon, NormalDungeon, ShowDown, ResourceDungeon, Guild, GuildRaid, GuildPVP, CastleBattle1,
     CastleBattle2, GuildStore, Pet, Vehicle);

// Hints that open as the player meets new things.
class GameGuideMgr : public Module<GameGuideMgr> {
 public:
  virtual void judgeGameGuide_Reward(const Ref<RewardInfo>& reward) = 0;
  virtual void judgeGameGuide_Quest(const Ref<QuestInfo>& /*quest*/) {}
  virtual void judgeGameGuide_Field(const BattleParam& /*battle*/) {}
  virtual void judgeGameGuide_EtcAction(GameGuideType type, bool repeatable) = 0;
};

}  // namespace Kelvo
