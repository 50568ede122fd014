#pragma once
#include <vector>

#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct BattleParam;
}

namespace Kelvo {

ENUM(GameGuideType, None, Collect = 10, Mining, Fishing, ItemStrength, ItemOption, Weapons, Costume, Collection,
     ItemCraft, DailyQuest, Shortcut, Skills, Party, FieldBoss, InfTower, Arena, DailyDungeon, ChaosDungeon,
     WorldBossDungeon, NormalDungeon, ShowDown, ResourceDungeon, Guild, GuildRaid, GuildPVP, CastleBattle1,
     CastleBattle2, GuildStore, Pet, Vehicle);

// Hints that open when the player meets something new, each of them once per device. Code that notices something new
// calls one of the judge functions, and the first matching hint opens, unless another one is already open.
class GameGuideMgr : public Module<GameGuideMgr> {
 public:
  static constexpr auto setting = "GameGuideTypeKeys";  // hints that were shown, such as "Weapons;ItemStrength"
  bool DevMode = false;                                 // hints are never marked as shown

  GameGuideMgr();
  void judgeGameGuide_Reward(const Ref<RewardInfo>& reward);
  void judgeGameGuide_Quest(const Ref<QuestInfo>& quest);
  void judgeGameGuide_Field(const BattleParam& battle);
  void judgeGameGuide_PrevGuide(GameGuideType closed);
  // Opens this hint, if its condition is met. A repeatable hint isn't marked as shown.
  void judgeGameGuide_EtcAction(GameGuideType type, bool repeatable);

  void showGameGuide(GameGuideType type, bool haveAction, bool repeatable);
  void processClose(GameGuideType type, bool repeatable);   // called when the player has read the hint
  void processAction(GameGuideType type, bool repeatable);  // runs the hint's action, then closes it
  // Despite the name, true while the hint has NOT been shown.
  bool checkGuidePassed(GameGuideType type) const { return !shown_.has(type); }

  Routine Init() override;
  void OnLogOut() override;

 private:
  struct Checker;
  template <class Check, class... Event>
  void judge(Check Checker::* check, bool repeatable, const Event&... event);
  const Checker* find(GameGuideType type) const;
  void loadGameGuideTypes();
  void saveGameGuideTypes() const;

  std::vector<const Checker*> checkUnits_;  // hints that can still be shown
  Set<GameGuideType> shown_ = empty;
};

}  // namespace Kelvo
