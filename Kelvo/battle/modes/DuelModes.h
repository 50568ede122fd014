#pragma once
#include "Kelvo/battle/modes/DungeonModes.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"

namespace KelvoBattleLib {
struct ShowDownSingle_Result;
struct ShowDownSingle_StateNotify;
struct ShowDownSingle_StormDamage;
}  // namespace KelvoBattleLib

namespace Kelvo {

class DuelUI;
class ShowDownSingleUI;

// Base of modes in which players fight each other. A window introduces them until shortly before the start.
class DuelBattleSceneParam : public DungeonBattleSceneParam {
 public:
  FIELDS(base<DungeonBattleSceneParam>(this))
  Routine doStartArea(int area, Ref<AreaStartedNotify> notify) override;
  void onFrame() override;

 protected:
  virtual void onFighting() {}
  Live<DuelUI> duelUI_;

 private:
  int64_t startTick_ = -1;  // game tick at which the battle starts; -1 until it is known
};

// A duel between two players.
class ArenaBattleSceneParam : public DuelBattleSceneParam {
 public:
  FIELDS(base<DuelBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::Arena; }
  int myTeamFlag() const override;  // -1 for observers
  void doInit() override;

 private:
  void OnGameResult(Arena_EndBattle::Result& message);
};

// A free-for-all battle, won by the last player standing.
class ShowDownSingleBattleSceneParam : public DuelBattleSceneParam {
 public:
  FIELDS(base<DuelBattleSceneParam>(this))
  BattleType battleType() const override { return BattleType::ShowDown_Single; }
  int myTeamFlag() const override;
  void doInit() override;

 private:
  void onFighting() override;
  void OnGameResult(ShowDownSingle_Result& message);
  void OnStateNotify(ShowDownSingle_StateNotify& message);
  void OnStormDamage(ShowDownSingle_StormDamage& message);
  Live<ShowDownSingleUI> ui_;
};

}  // namespace Kelvo
