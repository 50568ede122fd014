#pragma once
#include "Kelvo/core/scenes/UnifiedSceneBase.h"

namespace Kelvo {

class BattleController;
class BattleStage;
class MinimapListStore;

// The scene of a field or dungeon.
class BattleScene : public UnifiedSceneBase {
 public:
  BattleScene();
  ~BattleScene() override;
  static Live<BattleScene> instance();          // the open battle scene; null if there is none
  static inline Live<BattleStage> battleStage;  // set by BattleStageSelector

  Live<BattleController> battleController;
  const Ref<MinimapListStore>& minimapStore_Entity() const { return minimapEntities_; }
  int64_t elapsedTicks() const;  // game ticks since the start of the battle

  // If rebooting, the old battle is kept while the new stage is being built, until ClearPrevController().
  void destroy(bool rebooting);
  static void ClearPrevController();  // destroys the old battle, once the new one shows the hero
  // Called when a battle can't start. Logs the reason, shows it to the player, and returns to the login screen.
  static void Fail(const Text& reason);

  SceneType sceneType() const override { return SceneType::Battle; }
  Routine onPreLoad(Callback<> postloadCallback) override;
  void onPostLoad() override;

 private:
  static inline Live<BattleScene> instance_;
  static inline Live<BattleController> prevBattleController;
  Ref<MinimapListStore> minimapEntities_;
};

}  // namespace Kelvo
