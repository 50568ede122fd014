#pragma once
#include "Kelvo/core/UnifiedSceneBase.h"

namespace Kelvo {

// The first screen.
class LoginScene : public UnifiedSceneBase {
 public:
  SceneType sceneType() const override { return SceneType::LoginScene; }
  Routine onPreLoad(Callback<> postloadCallback) override;
  void onPostLoad() override;
};

}  // namespace Kelvo
