#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class FishingGame;
class StoryWindow;

// Downloads the patch, and starts the modules of the game. During a download, the player can watch a story or play a
// mini-game, and then continues by a button.
class PatchWindow : public Component {
 public:
  Live<Button> Btn_PatchConfirm, btnClose, btnMiniGame;
  Live<Node> patchConfirmWnd, status, patchGauge, storyLoading, objDownInfo, objPatchGage, btnGotoLogin;
  Live<Label> tmp_patchSize, tmp_msg, tmp_speed, tmp_progressRate;
  Live<Slider> progress, progress2;
  Live<Rect> aniHandle;  // moves along the progress bar
  Live<Image> imgBg;
  Live<StoryWindow> storyWindow;
  Live<FishingGame> miniGame;
  FIELDS(Btn_PatchConfirm, btnClose, btnMiniGame, patchConfirmWnd, status, patchGauge, storyLoading, objDownInfo,
         objPatchGage, btnGotoLogin, tmp_patchSize, tmp_msg, tmp_speed, tmp_progressRate, progress, progress2,
         aniHandle, imgBg, storyWindow, miniGame)

  static inline bool& Inited = resetAtStart(false);  // the patch has been completed since the program was started
  static bool IsCompleted() { return Inited; }

  void StartPatch(bool testShowStory);
  void OnPatchConfirm();
  void OnPatchClose();
  void OnClose();
  void playStory();  // starts with its first page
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

  void showMiniGame(bool withExits);

  bool autoClose_ = false;
  int64_t totalWeight_ = 1, processed_ = 0;
};

}  // namespace Kelvo
