#pragma once
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct DamageRanking;
struct DatingDungeon_Result;
struct ResourceDungeon_AcquireDenialNotify;
struct ResourceDungeon_AcquisitionDailyReset;
struct ResourceDungeon_Alarm_KickOut;
struct ResourceDungeon_Alarm_TimeLeft;
struct WorldBoss_Result;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BossDungeonUI;
class WorldBossUI;

// Base of all dungeons. None begins with a wave, and most end with the same window.
class DungeonBattleSceneParam : public BattleSceneParam {
 public:
  FIELDS(base<BattleSceneParam>(this))
  void doStart() override {}

 protected:
  // The reward is taken, and the window shows it. Back in the field, the entry window opens, if one is named.
  template <class Result>
  void finish(const Result& result, std::string_view entryWindow = {}) {
    finish(result.winTeamFlag == myTeamFlag(), result.reward, result.rewardMailSent, entryWindow);
  }
  void finish(bool win, const Ref<RewardInfo>& reward, bool rewardMailSent, std::string_view entryWindow);
  // Row of the field as the kind that this mode has; throws when it is another one.
  template <class Row, class Data>
  static Row& rowOf(Data& data) {
    auto* row = dynamic_cast<Row*>(&data);
    if (!row) throw Error(format("{0} has no {1}", data.id, typeName<Row>()));
    return *row;
  }
  void removeUI();
  void hideUntilStart();  // all fighters
  // Where the dead watch the others. The hero's quest and buttons rest; true when the camera needs somebody else.
  bool loseSightOf(const Monster& dead);
  // In place of what else an area begins with: the countdown before the first one.
  Routine onlyCountDown(int area, Ref<AreaStartedNotify> notify);
  // For developers: sends the request, and ends when the server has begun the battle, or won't.
  Routine enterForTest(Ref<NetMsgBase> request);
  static bool isForDevelopers();  // only these ask the server for points and tickets
  Routine addTicketsForTest(ContentType content);
};

class NormalDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  int recommendedLevel = 0;
  FIELDS(base<DungeonBattleSceneParam>(this), recommendedLevel)

  BattleType battleType() const override { return BattleType::NormalDungeon; }
  void doInit() override;
  void onMonsterDie(Monster& monster) override;
  void save(FieldData& data) const override;
  Routine initTest(Text fieldId) override;
  const Ref<RewardInfo>& accumedReward() const { return accumedReward_; }

 private:
  void OnDiceResultNotify(DiceResultNotify& message);
  void OnGameResult(NormalDungeon_Result::Result& message);
  Ref<RewardInfo> accumedReward_;  // won by dice in this run
};

// Boss dungeon, where the dead watch the others.
class BossDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  DayOfWeek dayOfWeek{};
  List<int> limitLevels = empty;
  AchievementTaskType achievementType{};
  FIELDS(base<DungeonBattleSceneParam>(this), dayOfWeek, limitLevels, achievementType)

  BattleType battleType() const override { return BattleType::BossDungeon; }
  void doInit() override;
  void doStart() override;
  void onMonsterDie(Monster& monster) override;
  void save(FieldData& data) const override;
  Routine initTest(Text fieldId) override;

 private:
  void OnGameResult(BossDungeon_Result& message);
  Routine watchAnother();
  Live<BossDungeonUI> ui_;
};

// Behind a chaos gate. Who opened it has spent a ticket.
class ChaosDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  ItemType ticketType{};
  int limitLevel = 10, spawnCount = 5;
  int durationInSec = 300;
  FIELDS(base<DungeonBattleSceneParam>(this), ticketType, limitLevel, spawnCount, durationInSec)
  static void GoToBattle(uint64_t chaosId);  // asks to enter; the server's new battle then changes the scene

  BattleType battleType() const override { return BattleType::ChaosDungeon; }
  void doInit() override;
  void doStart() override { BattleSceneParam::doStart(); }
  void onMonsterDie(Monster& monster) override;
  int getCurWaveNum(int area) const override { return area + 1; }
  void save(FieldData& data) const override;
  Routine initTest(Text fieldId) override;

 private:
  void payTicket();
  void OnGameResult(ChaosDungeon_Result::Result& message);
};

class ExpDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  static Handle GoToBattle(const Text& dungeonId, int difficulty);  // done when the server has answered

  BattleType battleType() const override { return BattleType::ExpDungeon; }
  void doInit() override;
  Routine doStartArea(int area, Ref<AreaStartedNotify> notify) override {
    return onlyCountDown(area, std::move(notify));
  }
  Routine initTest(Text fieldId) override;

 private:
  void OnGameResult(ExpDungeon_Result::Result& message);
};

class DailyDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  DayOfWeek day{};
  FIELDS(base<DungeonBattleSceneParam>(this), day)
  static Handle GoToBattle(const Text& dungeonId, int difficulty);  // done when the server has answered

  BattleType battleType() const override { return BattleType::DailyDungeon; }
  void doInit() override;
  void save(FieldData& data) const override;
  Routine initTest(Text fieldId) override;

 private:
  void OnGameResult(DailyDungeon_Result::Result& message);
};

class DatingDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::DatingDungeon; }
  void doInit() override;
  Routine initTest(Text) override { co_return; }

 private:
  void OnGameResult(DatingDungeon_Result& message);
};

// Where characters gather, for as long as the server lets them.
class ResourceDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  int difficulty = 0;
  JobType job{};
  FIELDS(base<DungeonBattleSceneParam>(this), difficulty, job)

  BattleType battleType() const override { return BattleType::ResourceDungeon; }
  void doInit() override;
  void onMonsterDie(Monster& monster) override;
  void save(FieldData& data) const override;

 private:
  void OnDenied(ResourceDungeon_AcquireDenialNotify& message);
  void OnNewDay(ResourceDungeon_AcquisitionDailyReset& message);
  void OnTimeLeft(ResourceDungeon_Alarm_TimeLeft& message);
  void OnKickOut(ResourceDungeon_Alarm_KickOut& message);
};

class WorldBossBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::WorldBoss; }
  void doInit() override;
  void doStart() override;
  void onMonsterDie(Monster& monster) override;
  Routine initTest(Text fieldId) override;

 private:
  void OnGameResult(WorldBoss_Result& message);
  void OnDamageRanking(DamageRanking& message);
  Live<WorldBossUI> ui_;
};

}  // namespace Kelvo
