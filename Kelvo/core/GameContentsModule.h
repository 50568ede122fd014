#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Starts what listens to the server's messages about the game's contents, and asks for new mail now and then.
class GameContentsModule : public Module<GameContentsModule> {
 public:
  GameContentsModule();
  void resetMailRefreshTime();  // once somebody has looked
  static void OnPathFindingError(const Text& error, const Text& args);

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& teamInfo) override;
  void OnLogOut() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType nextScene, Ptr<const FieldData> nextField) override;
  void onFrame() override;

 private:
  float refreshMailRemainTime_;
};

}  // namespace Kelvo
