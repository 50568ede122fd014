#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

class HeroController;

// Shows the remaining distance while the hero walks automatically, and offers a warp instead.
class AlertAutoMovePopUp : public PopUpBase {
 public:
  Live<Node> root;  // shown after showDelay, while the main screen or world map is in front
  Live<Button> Btn_warpToField;
  Live<Label> tmp_warpToFieldCost, tmp_remainDist;
  float showDelay = 1;  // seconds
  FIELDS(root, Btn_warpToField, tmp_warpToFieldCost, tmp_remainDist, showDelay)
  void plain(Node& node);

  void Show(Ref<HeroController> heroController);
  void showWarpToFieldBtn(const Text& warpToFieldId);
  void OnWarpToField();

  void onWake() override;
  void onFrame() override;
  void DoClose() override;

 private:
  Ref<HeroController> heroController_;
  Text warpToFieldId_;
  int cost_ = 0;  // warp points
  float elapsed_ = 0;
  int shownDist_ = -1;
};

}  // namespace Kelvo
