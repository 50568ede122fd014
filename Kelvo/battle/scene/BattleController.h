#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace KelvoBattleLib {
class BattleSimulation;
class Entity;
class Monster;
struct BattleParam;
struct FieldData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleSceneParam;
class WorldProxy;

// One running battle on this side: it owns the simulation and its mirror, and lets the server's messages move them.
class BattleController : public Component, public IReceiveFilter {
 public:
  BattleController();
  ~BattleController() override;
  static inline Live<BattleController> instance;  // the last one that was begun

  const Ref<BattleSimulation>& simulation() const { return simulation_; }
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }
  Live<BattleSceneParam> sceneParam() const { return sceneParam_; }
  Ref<BattleParam> battleParam() const;  // none without a simulation
  int myTeamFlag() const;
  int64_t elapsedTicks() const;
  int winTeamFlag() const { return winTeamFlag_; }  // -1 until the battle has ended
  Monster* findMonster(uint64_t uid) const;

  Routine init(Ptr<const FieldData> fieldData, Live<BattleSceneParam> sceneParam);
  void process();
  void Release(bool rebooting);
  static Live<BattleSceneParam> createSceneParam(int battleType);  // by the field's type, on a node of its own

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  Ref<BattleSimulation> simulation_;
  Ref<WorldProxy> worldProxy_;
  Live<BattleSceneParam> sceneParam_;
  int winTeamFlag_ = -1;
};

}  // namespace Kelvo
