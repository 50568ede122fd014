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

// Base of all dungeon modes. They show no wave at the start, and most of them end with the same result window.
class DungeonBattleSceneParam : public BattleSceneParam {
 public:
  FIELDS(base<BattleSceneParam>(this))
  void doStart() override {}

 protected:
  // Applies the reward and shows it in the result window. After the return to the field, `entryWindow` is opened if it
  // isn't empty.
  template <class Result>
  void finish(const Result& result, std::string_view entryWindow = {}) {
    finish(result.winTeamFlag == myTeamFlag(), result.reward, result.rewardMailSent, entryWindow);
  }
  void finish(bool win, const Ref<RewardInfo>& reward, bool rewardMailSent, std::string_view entryWindow);
  // Casts the field data to the type of this mode. Throws if it has another type.
  template <class Row, class Data>
  static Row& rowOf(Data& data) {
    auto* row = dynamic_cast<Row*>(&data);
    if (!row) throw Error(format("The field data of {0} isn't a {1}", data.id, typeName<Row>()));
    return *row;
  }
  void removeUI();
  void hideUntilStart();  // hides all units
  // For modes in which dead players watch the others. If the hero has died, stops the quest and hides the controls.
  // Returns whether the camera needs another target.
  bool handleDeathOfWatched(const Monster& dead);
  // For doStartArea(): only shows the countdown before the first area.
  Routine onlyCountDown(int area, Ref<AreaStartedNotify> notify);
  // For developers: sends the request, and ends when the server has started the battle or refused to.
  Routine enterForTest(Ref<NetMsgBase> request);
  static bool isForDevelopers();  // whether this build may request points and tickets from the server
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
  Ref<RewardInfo> accumedReward_;  // won by dice in this dungeon
};

// Boss dungeon, in which dead players watch the others.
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

// Dungeon behind a chaos gate. Opening the gate costs a ticket.
class ChaosDungeonBattleSceneParam : public DungeonBattleSceneParam {
 public:
  ItemType ticketType{};
  int limitLevel = 10, spawnCount = 5;
  int durationInSec = 300;
  FIELDS(base<DungeonBattleSceneParam>(this), ticketType, limitLevel, spawnCount, durationInSec)
  static void GoToBattle(uint64_t chaosId);  // requests to enter; the scene changes when the server starts the battle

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
  static Handle GoToBattle(const Text& dungeonId, int difficulty);  // done when the server has replied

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
  static Handle GoToBattle(const Text& dungeonId, int difficulty);  // done when the server has replied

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

// Dungeon for gathering resources. The server limits how long a player may stay.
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
