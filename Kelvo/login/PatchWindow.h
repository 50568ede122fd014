#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class Button;
class Label;
class Slider;
}  // namespace engine

namespace Kelvo {

// Brings the device up to date, and starts the modules of the game.
class PatchWindow : public Component {
 public:
  Live<Button> Btn_PatchConfirm;
  Live<Node> patchConfirmWnd, status, patchGauge;
  Live<Label> tmp_patchSize, tmp_msg, tmp_speed, tmp_progressRate;
  Live<Slider> progress, progress2;
  FIELDS(Btn_PatchConfirm, patchConfirmWnd, status, patchGauge, tmp_patchSize, tmp_msg, tmp_speed, tmp_progressRate,
         progress, progress2)

  static bool IsCompleted();  // once in this run
  void StartPatch(bool testShowStory);
  void OnPreload(ModuleBase& module);
  void OnLoadStep(ModuleBase& module, const Text& step, float progress, float curRate, float speed);
  void OnPostload(ModuleBase& module);
  void OnLog(const Text& line);
  void setError(const Text& text);
  static Text SizeSuffix(int64_t value, int decimalPlaces);
};

}  // namespace Kelvo
