#pragma once
#include "Kelvo/battle/modes/DuelModes.h"

namespace KelvoBattleLib {
struct CastleBattle_Result;
struct CastleBattle_StateNotify;
struct GuildBattleField_Result;
struct GuildBattleField_SkyLightTowerRewardNotify;
struct GuildBattleField_SkyLightTowerStateNotify;
struct GuildExpDungeonResult;
struct GuildPvPBattle_Result;
struct GuildPvPBattle_StateNotify;
struct GuildRaidBattleResult;
}  // namespace KelvoBattleLib

namespace Kelvo {

class CastleBattleUI;
class GuildPvPUI;
class GuildRaidDungeonUI;
class GuildWindow;

// Base of guild modes. Before each area, all units disappear one after the other, and reappear at their new positions.
class GuildBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  void doStart() override;
  Routine doPrepareArea(int area, Ref<AreaPreparedNotify> notify) override;
  void onMonsterDie(Monster& monster) override;

 protected:
  virtual bool isAgainstBoss() const { return false; }  // true if the guild fights a boss instead of other players
  void finish(bool win, void (GuildWindow::*page)(uint64_t guildId));
  // Returns to the field after a delay, for modes whose own panel shows the result.
  void returnLater(Callback<> onReturn);

 private:
  void showBoss();
  Live<Combatant> fighter(uint64_t uid) const;
};

class GuildRaidBattleSceneParam : public GuildBattleSceneParam {
 public:
  FIELDS(base<GuildBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::GuildRaid; }
  void doInit() override;
  Routine initTest(Text fieldId) override;

 private:
  bool isAgainstBoss() const override { return true; }
  void OnGameResult(GuildRaidBattleResult& message);
  void OnDamageRanking(DamageRanking& message);
  Live<GuildRaidDungeonUI> ui_;
};

class GuildExpDungeonBattleSceneParam : public GuildBattleSceneParam {
 public:
  FIELDS(base<GuildBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::GuildExpDungeon; }
  void doInit() override;
  Routine initTest(Text) override { co_return; }

 private:
  bool isAgainstBoss() const override { return true; }
  void OnGameResult(GuildExpDungeonResult& message);
};

// Castle battle, in which guilds build towers. Each side wears its own costumes.
class CastleBattleSceneParam : public GuildBattleSceneParam {
 public:
  List<ItemType> teamItem0 = empty, teamItem1 = empty, teamItem2 = empty, teamItem3 = empty;  // costumes by side
  FIELDS(base<GuildBattleSceneParam>(this), teamItem0, teamItem1, teamItem2, teamItem3)
  BattleType battleType() const override { return BattleType::CastleBattle; }
  void doInit() override;
  List<Ref<ItemSchema>> GetOverrideItems(bool myChr, Monster& monster) const override;
  List<Ref<ItemSchema>> GetCostumes(int teamFlag) const;  // null if there is no such side
  Routine initTest(Text fieldId) override;
  void onFrame() override;  // estimates the progress of towers between the server's messages

 private:
  void OnStateNotify(CastleBattle_StateNotify& message);
  void OnGameResult(CastleBattle_Result& message);
  Live<CastleBattleUI> ui_;
};

// Two guilds fight for a flag.
class GuildPvPBattleSceneParam : public GuildBattleSceneParam {
 public:
  FIELDS(base<GuildBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::GuildPvP; }
  int myTeamFlag() const override;  // -1 if the player is on neither side
  void doInit() override;
  void onEntityAdded(Entity& entity) override;  // these two only update the minimap of the mode
  void onEntityRemoved(Entity& entity) override;
  Routine initTest(Text fieldId) override;

 private:
  void OnStateNotify(GuildPvPBattle_StateNotify& message);
  void OnGameResult(GuildPvPBattle_Result& message);
  Live<GuildPvPUI> ui_;
};

// Battlefield of all guilds, with sky light towers.
class GuildBattleFieldBattleSceneParam : public DuelBattleSceneParam {
 public:
  FIELDS(base<DuelBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::GuildBattleField; }
  void doInit() override;
  void onMonsterDie(Monster& monster) override;

 private:
  void OnGameResult(GuildBattleField_Result& message);
  void OnTowerStateNotify(GuildBattleField_SkyLightTowerStateNotify& message);
  void OnTowerRewardNotify(GuildBattleField_SkyLightTowerRewardNotify& message);
};

}  // namespace Kelvo
