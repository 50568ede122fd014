#pragma once
#include "Kelvo/core/UnifiedSceneBase.h"

namespace Kelvo {

// A field or dungeon.
class BattleScene : public UnifiedSceneBase {
 public:
  static Live<BattleScene> instance();  // of the open scenes
  // Rebooting keeps the old battle for the stage that is built in its place.
  void destroy(bool rebooting);

  SceneType sceneType() const override { return SceneType::Battle; }
  Routine onPreLoad(Callback<> postloadCallback) override;
  void onPostLoad() override;
};

}  // namespace Kelvo
