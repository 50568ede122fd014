#pragma once
#include "Kelvo/screens/rewards/RewardPopUp.h"

namespace Kelvo {

// Names the field that the hero enters. Those on one map count as one.
class EnterFieldPopUp : public PopUpBase {
 public:
  static inline Text lastMap = "";  // whose name was shown last, for as long as the game runs

  float closeDelay = 5;
  Live<Label> tmp_fieldName;
  FIELDS(closeDelay, tmp_fieldName)
  static void plain(Node& node);

  void Show(const Text& fieldId);
  void ShowDungeonAreaEnter(int area);
  void ShowDungeonAreaClear(int area);
  void onFrame() override;

 private:
  void show(const Text& text);
};

// Counts down at a gate; whatever the hero does ends it.
class WarpFieldPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<Slider> slider;
  Live<Label> fieldName;
  Live<Button> Btn_Cancel;
  FIELDS(closeDelay, slider, fieldName, Btn_Cancel)
  static void plain(Node& node);

  void Show(const Text& fieldId, const Text& portalId, bool isLocalWarp, bool immediately);
  void OnCancel();
  void DoClose() override;
  void onWake() override;
  void onFrame() override;

 private:
  std::function<void()> closeAction_;  // the warp
};

class FieldBossRewardPopUp : public RewardPopUp {
 public:
  FIELDS(base<RewardPopUp>(this))
  static void plain(Node& node);
};

}  // namespace Kelvo
