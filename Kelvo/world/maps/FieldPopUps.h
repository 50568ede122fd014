#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"

namespace Kelvo {

// Shows the name of the field that the hero enters, unless it has the same map as the last one.
class EnterFieldPopUp : public PopUpBase {
 public:
  static inline Text& lastMap = resetAtStart("");  // map of the last shown name, kept until the game ends

  float closeDelay = 5;
  Live<Label> tmp_fieldName;
  FIELDS(closeDelay, tmp_fieldName)
  void plain(Node& node);

  void Show(const Text& fieldId);
  void ShowDungeonAreaEnter(int area);
  void ShowDungeonAreaClear(int area);
  void onFrame() override;

 private:
  void show(const Text& text);
};

// A countdown at a gate. Any action of the hero cancels it.
class WarpFieldPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<Slider> slider;
  Live<Label> fieldName;
  Live<Button> Btn_Cancel;
  FIELDS(closeDelay, slider, fieldName, Btn_Cancel)
  void plain(Node& node);

  void Show(const Text& fieldId, const Text& portalId, bool isLocalWarp, bool immediately);
  void OnCancel();
  void DoClose() override;
  void onWake() override;
  void onFrame() override;

 private:
  std::function<void()> closeAction_;  // the warp, called when the countdown ends
};

class FieldBossRewardPopUp : public RewardPopUp {
 public:
  FIELDS(base<RewardPopUp>(this))
  void plain(Node& node);
};

}  // namespace Kelvo
