#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"

namespace KelvoBattleLib {
struct BattleParam;
struct BattleSnapshot;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleSceneParam;
class BattleSimulationUpdator;
class GameClient;
class WorldProxy;

// The running battle on the client. Owns the simulation and the WorldProxy that displays it, and applies the server's
// messages to them.
class BattleController : public Component, public IReceiveFilter {
 public:
  BattleController();
  ~BattleController() override;
  static inline Live<BattleController> instance;  // the one started last

  const Ref<BattleSimulation>& simulation() const { return simulation_; }
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }  // null until the battle has been built
  Live<BattleSceneParam> sceneParam() const { return sceneParam_; }
  Ref<BattleParam> battleParam() const;  // null if there is no simulation
  int myTeamFlag() const;
  int64_t elapsedTicks() const;
  int winTeamFlag() const { return winTeamFlag_; }  // -1 until the battle has ended
  Monster* findMonster(uint64_t uid) const;

  // Called by the scene in this order. init() ends when the battle has been built, or can't be.
  Routine init(Ptr<const FieldData> fieldData, Live<BattleSceneParam> sceneParam);
  void process();
  void Release(bool rebooting);
  // Second half of init(), called when the server has accepted the character.
  void build(Ptr<const FieldData> fieldData, Ref<BattleParam> param, const BattleSnapshot& snapshot);
  // Only displays a battle; the caller updates the simulation.
  void show(Ref<BattleSimulation> simulation, Live<BattleSceneParam> sceneParam);
  // Creates the BattleSceneParam of a stage that has none, as a child of the stage. Returns null if the type has no
  // implementation.
  static Live<BattleSceneParam> createSceneParam(BattleType battleType, Node& stage);

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  Routine EnterBattleState(Ptr<const FieldData> fieldData);
  void onEntered(Ptr<const FieldData> fieldData);
  void requestSocialGroup();
  Routine doProcess();
  Routine waitForDying();

  Ref<BattleSimulation> simulation_;
  Ref<WorldProxy> worldProxy_;
  Live<BattleSceneParam> sceneParam_;
  Live<BattleSimulationUpdator> updator_;
  Live<GameClient> gameClient_;
  int winTeamFlag_ = -1;
};

}  // namespace Kelvo
