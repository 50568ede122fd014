#pragma once
#include "Kelvo/battle/modes/DungeonModes.h"

namespace Kelvo {

class FieldSettingSpawn;
class PathPointPathData;
class QuestDungeonUI;

// Base of private dungeons that belong to a quest. The units to protect are set in the scene, and saved with the field
// data.
class QuestBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  // Requests to enter; the scene changes when the server starts the battle. Returns false if the field doesn't exist.
  static bool GoToBattle(const Text& dungeonId, int questId);
  Routine initTest(Text fieldId) override;

 protected:
  void listenForResult();
  virtual void onWon() {}

 private:
  void OnGameResult(QuestDungeon_Result::Result& message);
  void notifyQuestFailed();
  Routine setGameResult(bool win);
};

class QuestDungeonBattleSceneParam : public QuestBattleSceneParam {
 public:
  List<Live<FieldSettingSpawn>> vips = empty;
  FIELDS(base<QuestBattleSceneParam>(this), vips)
  // For any type of quest dungeon; shows a message if it doesn't exist.
  static void GoToBattle(const Text& dungeonId, int questId);

  BattleType battleType() const override { return BattleType::QuestDungeon; }
  void doInit() override;
  Routine doStartArea(int area, Ref<AreaStartedNotify> notify) override;
  void save(FieldData& data) const override;

 private:
  Live<QuestDungeonUI> ui_;
};

// Escort: the hero leads a unit to its destination, and clears the way.
class QuestDungeonEscortBattleSceneParam : public QuestBattleSceneParam {
 public:
  QuestDungeonEscortBattleSceneParam();
  ~QuestDungeonEscortBattleSceneParam() override;
  Live<FieldSettingSpawn> vip, vip1, vip2, vip3;
  FIELDS(base<QuestBattleSceneParam>(this), vip, vip1, vip2, vip3)

  BattleType battleType() const override { return BattleType::QuestDungeon_Escort; }
  void doInit() override;
  void doStart() override;
  void save(FieldData& data) const override;
  HeroBehaviour::Status onQuestActionUpdate(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  std::unique_ptr<PathPointPathData> pathData_;
};

// Defence: the hero protects units for a given time.
class QuestDungeonDefenseBattleSceneParam : public QuestBattleSceneParam {
 public:
  float totalTime = 30;  // seconds
  Live<FieldSettingSpawn> vip, vip2, vip3, vip4;
  FIELDS(base<QuestBattleSceneParam>(this), totalTime, vip, vip2, vip3, vip4)

  BattleType battleType() const override { return BattleType::QuestDungeon_Defense; }
  Ref<QuestDungeonBattleParam> param() const { return battleParam().as<QuestDungeonBattleParam>(); }
  void doInit() override;
  void doEnd(int winTeamFlag) override;
  Routine doStartArea(int area, Ref<AreaStartedNotify> notify) override {
    return onlyCountDown(area, std::move(notify));
  }
  void save(FieldData& data) const override;
  void onDisable() override;
};

// Duel: the hero defeats a boss. If the boss gives up before dying, its allies survive as well.
class QuestDungeonSingleBossBattleSceneParam : public QuestBattleSceneParam {
 public:
  Live<FieldSettingSpawn> boss;
  float clearBossHpRate = 0;  // HP ratio at which the boss gives up
  List<Live<FieldSettingSpawn>> vips = empty;
  FIELDS(base<QuestBattleSceneParam>(this), boss, clearBossHpRate, vips)

  BattleType battleType() const override { return BattleType::QuestDungeon_SingleBoss; }
  void doInit() override;
  void save(FieldData& data) const override;

 private:
  void onWon() override;
};

}  // namespace Kelvo
