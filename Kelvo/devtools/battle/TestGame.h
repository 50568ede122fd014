#pragma once
#include <functional>
#include <memory>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/balance/TeamBattle.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class BattleStage;
class Combatant;
class GameClient;
class TestBattleSceneParam;
class WorldProxy;

// A battle without a server, for testing. It exists only in its own scene. It starts the client's modules itself, and
// restores the state of the client when it is destroyed.
class TestGame : public Component, public TeamBattle::Watcher {
 public:
  static inline Live<TestGame> instance;

  struct Spawn {  // a character of the player
    RaceType race;
    int level = 1;
    ItemType costume{};
    bool isBoss = false;
    Text petType = "", vehicleType = "";
    int skillLevel = 1;
    FIELDS(race, level, costume, isBoss, petType, vehicleType, skillLevel)
  };
  List<Spawn> my = empty;  // the first one is the player's character
  bool usePool = false, showHudAlways = false;
  bool strongHero = true;  // gives the hero his best skills and enough mana for all of them
  int seed = 1;            // random seed of the battle, as for ./run battle
  Text archives = "build/world/archives";
  Live<BattleStage> stage;
  Live<Node> root;  // parent of all nodes created for the battle
  // Unused, but stored in existing scenes.
  float skillDelay = 1;
  bool useReactionSkillAlways = true, redTeamImmotals = true, blueTeamImmotals = true, followCamera = true,
       pause1 = true, pause2 = true, skillCooltimeReset = true, skillNoManaUse = true;
  bool random1 = false, random2 = false, autoSkill1 = false, autoSkill2 = false, tweenTest = false;
  FIELDS(my, usePool, showHudAlways, strongHero, seed, archives, stage, root, skillDelay, useReactionSkillAlways,
         redTeamImmotals, blueTeamImmotals, followCamera, pause1, pause2, skillCooltimeReset, skillNoManaUse, random1,
         random2, autoSkill1, autoSkill2, tweenTest)

  TestGame();
  ~TestGame() override;
  const uint64_t HeroPartyId;
  Ref<BattleSimulation> simul;
  Ref<WorldProxy> worldProxy;
  Live<Combatant> hero;
  std::function<void()> onUpdate;  // called each frame
  Live<TestBattleSceneParam> sceneParam() const;

  Routine Init();  // starts with a new session
  Routine DoInit();
  void Reset();  // reloads the design data and restarts
  void Clear();  // removes the battle

  Ref<Monster> createPlayerTeam(BattleStage& battleStage, uint64_t teamId, bool random, bool autoSkill,
                                List<Spawn>& spawns);
  Ref<Monster> createPlayerPet(BattleStage& battleStage, const Text& petType, Monster& owner);
  void setTeamImmortals(int teamFlag, bool val);
  Routine advance();
  Routine doAfter(float delay, std::function<void()> act);
  // Rotates the points of a path into the direction that the target faces.
  static List<Vector3> GetRotatedPoints(const Node& target, const List<Vector3>& path);

  void onWake() override;
  void onFrame() override;
  void onDestroy() override;

 protected:
  const Ref<TeamBattle>& battle() const { return battle_; }
  virtual void onBattleReady() {}

 private:
  struct SavedState;
  Routine startModules();
  void signIn();
  void startBattle();
  void onSummonMonster(Monster& summoner);
  void onDeath(Monster& unit, Monster* killer) override;
  void raiseDeathEvents();

  std::unique_ptr<SavedState> saved_;
  Live<GameClient> client_;
  Ref<TeamBattle> battle_;
  Handle advancing_;
  std::vector<std::pair<Ref<Monster>, Ref<Monster>>> deaths_;  // units that died in this step, with their killers
  std::vector<Subscription> subscriptions_;
};

}  // namespace Kelvo
