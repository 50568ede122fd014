#pragma once
#include "Kelvo/battle/modes/DungeonModes.h"

namespace Kelvo {

class FieldSettingSpawn;
class PathPointPathData;
class QuestDungeonUI;

// A private dungeon into which a quest sends the hero. Whom he protects there is set in its scene, and goes into the
// row of the field.
class QuestBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  // Asks to enter; the server's new battle changes the scene. False for what is no field.
  static bool GoToBattle(const Text& dungeonId, int questId);
  Routine initTest(Text fieldId) override;

 protected:
  void hearResult();
  virtual void onWon() {}

 private:
  void OnGameResult(QuestDungeon_Result::Result& message);
  void tellQuest();
  Routine setGameResult(bool win);
};

class QuestDungeonBattleSceneParam : public QuestBattleSceneParam {
 public:
  List<Live<FieldSettingSpawn>> vips = empty;
  FIELDS(base<QuestBattleSceneParam>(this), vips)
  static void GoToBattle(const Text& dungeonId, int questId);  // of any of these kinds; tells when there is none

  BattleType battleType() const override { return BattleType::QuestDungeon; }
  void doInit() override;
  Routine doStartArea(int area, Ref<AreaStartedNotify> notify) override;
  void save(FieldData& data) const override;

 private:
  Live<QuestDungeonUI> ui_;
};

// Escort: somebody is to be led to a place. The hero goes before him, as he clears the way.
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

// Defence: somebody is to be protected for a time.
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

// Duel of a quest: somebody is to be beaten, perhaps not to death. Then his people go on living, too.
class QuestDungeonSingleBossBattleSceneParam : public QuestBattleSceneParam {
 public:
  Live<FieldSettingSpawn> boss;
  float clearBossHpRate = 0;  // at which he gives up
  List<Live<FieldSettingSpawn>> vips = empty;
  FIELDS(base<QuestBattleSceneParam>(this), boss, clearBossHpRate, vips)

  BattleType battleType() const override { return BattleType::QuestDungeon_SingleBoss; }
  void doInit() override;
  void save(FieldData& data) const override;

 private:
  void onWon() override;
};

}  // namespace Kelvo
