#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

class HeroController;

// Tells how far the hero still walks by himself, and offers a warp that saves him the way.
class AlertAutoMovePopUp : public PopUpBase {
 public:
  Live<Node> root;  // seen a moment later, also after a fight on the way, over the main screen and the world map
  Live<Button> Btn_warpToField;
  Live<Label> tmp_warpToFieldCost, tmp_remainDist;
  float showDelay = 1;  // seconds
  FIELDS(root, Btn_warpToField, tmp_warpToFieldCost, tmp_remainDist, showDelay)
  static void plain(Node& node);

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
