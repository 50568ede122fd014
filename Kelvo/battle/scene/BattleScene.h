#pragma once
#include "Kelvo/core/scenes/UnifiedSceneBase.h"

namespace Kelvo {

class BattleController;
class BattleStage;
class MinimapListStore;

// A field or dungeon.
class BattleScene : public UnifiedSceneBase {
 public:
  BattleScene();
  ~BattleScene() override;
  static Live<BattleScene> instance();          // of the open scenes
  static inline Live<BattleStage> battleStage;  // that the selector has found

  Live<BattleController> battleController;
  const Ref<MinimapListStore>& minimapStore_Entity() const { return minimapEntities_; }
  int64_t elapsedTicks() const;  // of the battle

  // Rebooting keeps the old battle for the stage that is built in its place.
  void destroy(bool rebooting);
  static void ClearPrevController();  // once the new one shows the hero
  // The battle can't begin: the log and the player are told, and the first screen comes.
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
