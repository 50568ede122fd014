#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Starts the managers that receive the server's messages about game content, and refreshes the mail periodically.
class GameContentsModule : public Module<GameContentsModule> {
 public:
  GameContentsModule();
  void resetMailRefreshTime();  // restarts the interval, for example after a manual refresh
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
