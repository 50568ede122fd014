#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class FishingGame;
class StoryWindow;

// Brings the device up to date, and starts the modules of the game. A player who has much to wait for may read a story
// or fish meanwhile, and goes on when he likes.
class PatchWindow : public Component {
 public:
  Live<Button> Btn_PatchConfirm, btnClose, btnMiniGame;
  Live<Node> patchConfirmWnd, status, patchGauge, storyLoading, objDownInfo, objPatchGage, btnGotoLogin;
  Live<Label> tmp_patchSize, tmp_msg, tmp_speed, tmp_progressRate;
  Live<Slider> progress, progress2;
  Live<Rect> aniHandle;  // runs along the gauge
  Live<Image> imgBg;
  Live<StoryWindow> storyWindow;
  Live<FishingGame> miniGame;
  FIELDS(Btn_PatchConfirm, btnClose, btnMiniGame, patchConfirmWnd, status, patchGauge, storyLoading, objDownInfo,
         objPatchGage, btnGotoLogin, tmp_patchSize, tmp_msg, tmp_speed, tmp_progressRate, progress, progress2,
         aniHandle, imgBg, storyWindow, miniGame)

  static inline bool Inited = false;  // the game was started once in this run
  static bool IsCompleted() { return Inited; }
  static void StaticInit() { Inited = false; }

  void StartPatch(bool testShowStory);
  void OnPatchConfirm();
  void OnPatchClose();
  void OnClose();
  void playStory();  // from its first page
  void setError(const Text& text);
  void hideSpeed();
  static Text SizeSuffix(int64_t value, int decimalPlaces);  // 1,500,000 is "1.43 MB"

  // Callbacks from modules while they load.
  void OnPreload(ModuleBase& module);
  void OnLoadStep(ModuleBase& module, const Text& step, float progress, float curRate, float speed);
  void OnPostload(ModuleBase& module);
  void OnLog(const Text& line);

  void onWake() override;
  void onBegin() override;
  void onEnable() override;
  void onDisable() override;

 private:
  Routine patch(bool download);
  void OnGotoLogin();
  void beginPhase(int64_t weight);
  void addProcessed(int64_t weight);
  void showProgress(float rate);

  void showMiniGame(bool withWaysOut);

  bool autoClose_ = false;
  int64_t totalWeight_ = 1, processed_ = 0;
};

}  // namespace Kelvo
