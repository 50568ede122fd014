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

// Hints that open as the player meets new things, each once on this device. Whoever sees something new tells it here;
// the first hint that fits opens, unless one is open already.
class GameGuideMgr : public Module<GameGuideMgr> {
 public:
  static constexpr auto setting = "GameGuideTypeKeys";  // those that were shown: "Weapons;ItemStrength"
  bool DevMode = false;                                 // hints come again and again

  GameGuideMgr();
  void judgeGameGuide_Reward(const Ref<RewardInfo>& reward);
  void judgeGameGuide_Quest(const Ref<QuestInfo>& quest);
  void judgeGameGuide_Field(const BattleParam& battle);
  void judgeGameGuide_PrevGuide(GameGuideType closed);
  // A screen names the hint itself. One that is shown as repeatable comes again until it was shown as another.
  void judgeGameGuide_EtcAction(GameGuideType type, bool repeatable);

  void showGameGuide(GameGuideType type, bool haveAction, bool repeatable);
  void processClose(GameGuideType type, bool repeatable);                        // the player has read it
  void processAction(GameGuideType type, bool repeatable);                       // goes where it leads, and closes it
  bool checkGuidePassed(GameGuideType type) const { return !shown_.has(type); }  // true while it has NOT been shown

  Routine Init() override;
  void OnLogOut() override;

 private:
  struct Checker;
  template <class Check, class... Event>
  void judge(Check Checker::* check, bool repeatable, const Event&... event);
  const Checker* find(GameGuideType type) const;
  void loadGameGuideTypes();
  void saveGameGuideTypes() const;

  std::vector<const Checker*> checkUnits_;  // of hints that may still come
  Set<GameGuideType> shown_ = empty;
};

}  // namespace Kelvo
