#pragma once
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"

namespace KelvoBattleLib {

// Battle clock: scaled game ticks since the battle started.
class TimeFrameController {
 public:
  TimeFrameController(int64_t startTick, float timeScale) : startTick_(startTick), timeScale_(timeScale) {}

  void start();
  void update(float timeScaleAdd, bool paused);
  bool isStarted() const;

  float getDeltatime() const { return deltaTime_; }
  int64_t getDeltaTick() const { return deltaTick_; }
  int64_t getElapsedTicks() const { return elapsed_; }
  int64_t getStartTick() const { return startTick_; }
  float getTimeScale() const { return timeScale_; }
  void setTimeScale(float scale) { timeScale_ = scale; }
  void resetElapsedTicks() { elapsed_ = 0; }

 private:
  int64_t startTick_;
  int64_t elapsed_ = 0;
  int64_t lastTick_ = 0;
  float timeScale_;
  float deltaTime_ = 0;
  int64_t deltaTick_ = 0;
};

// Drives one battle: its clock, its commands and its world. A server sends entities and commands; the owner calls
// update() once per frame. Nothing happens before start() or SetSnapshot().
class BattleSimulation : public Object {
 public:
  BattleSimulation(Ref<BattleParam> param, Ptr<const FieldData> field, BattleWorld::Options options);
  ~BattleSimulation() override;

  void start();                                      // on the server
  void SetSnapshot(const BattleSnapshot& snapshot);  // on clients
  Ref<BattleSnapshot> makeSnapshot() const;
  void update(float timeScale, PerfCounter* pf = nullptr);
  void destroy();
  Event<> onAdvance;  // raised at the end of each frame, also while paused
  int testSleep = 0;  // milliseconds added to each world update, to simulate a slow phone

  void addCmd(Ref<Cmd> cmd);
  void addEntity(const EntitySnapshot& snapshot, bool spawned);
  void removeEntity(uint64_t uid);
  std::function<bool(Entity&)> filterAddEntity;  // returns true to drop an entity that a server sent

  int64_t pause(int64_t duration);  // in ticks; below 0 pauses until resume()
  void resume();
  void pauseUntil(int64_t tick);
  int64_t getPauseUntil() const { return pauseUntilTick_; }
  bool isPaused() const;

  bool IsStarted() const;
  int64_t elapsedTicks() const;  // -1 before SetSnapshot()
  int64_t calcElapsedTick(int64_t ticks) const;

  void setResult(int winTeam);
  void end();
  bool isGameOver() const { return isGameOver_; }
  int winTeamFlag() const { return winTeamFlag_; }

  uint64_t id() const { return param_->id; }
  BattleType getBattleType() const;
  BattleWorld& world() const { return *world_; }
  const Ref<BattleParam>& param() const { return param_; }

 private:
  void applyCmds(int64_t passed, int64_t now, BattleWorld& world);

  Ref<BattleParam> param_;
  Ref<BattleWorld> world_;
  std::unique_ptr<TimeFrameController> frameController_;
  std::vector<Ref<Cmd>> cmds_;
  int64_t pauseUntilTick_ = 0;
  bool isGameOver_ = false;
  int winTeamFlag_ = 0;
};

}  // namespace KelvoBattleLib
