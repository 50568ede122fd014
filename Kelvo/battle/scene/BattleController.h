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

// Running battle on this side: it owns the simulation and its mirror, and lets the server's messages move them.
class BattleController : public Component, public IReceiveFilter {
 public:
  BattleController();
  ~BattleController() override;
  static inline Live<BattleController> instance;  // the last one that was begun

  const Ref<BattleSimulation>& simulation() const { return simulation_; }
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }  // none before the battle stands
  Live<BattleSceneParam> sceneParam() const { return sceneParam_; }
  Ref<BattleParam> battleParam() const;  // none without a simulation
  int myTeamFlag() const;
  int64_t elapsedTicks() const;
  int winTeamFlag() const { return winTeamFlag_; }  // -1 until the battle has ended
  Monster* findMonster(uint64_t uid) const;

  // Of the scene, in this order. The first one ends when the battle stands, or can't.
  Routine init(Ptr<const FieldData> fieldData, Live<BattleSceneParam> sceneParam);
  void process();
  void Release(bool rebooting);
  // Second half of init, once the server has let the character in.
  void build(Ptr<const FieldData> fieldData, Ref<BattleParam> param, const BattleSnapshot& snapshot);
  // Only what is seen of a battle, which somebody else drives.
  void show(Ref<BattleSimulation> simulation, Live<BattleSceneParam> sceneParam);
  // The rules of a field whose stage has none, below that stage. None for a type that nobody has written yet.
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
