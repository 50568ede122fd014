#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Gauge of the strength that the character has left today, for fighting or for gathering.
class FatigueSlider : public Component {
 public:
  ENUM(FatigueType, Battle, Resrc);

  List<Colour> colors = empty;  // text colours by fatigue state
  FatigueType fatigueType{};
  Live<Image> gaugeImg, headImg;
  Live<Node> objPopup;  // details that are shown for a few seconds
  Live<Label> popupDetailText;
  Live<Button> Btn_showPopUp;
  FIELDS(colors, fatigueType, gaugeImg, headImg, objPopup, popupDetailText, Btn_showPopUp)
  void plain(Node& node);

  void OnFaigueSliderClicked();

  void onWake() override;
  void onFrame() override { refresh(); }
  void onDisable() override;

 private:
  void refresh();
  Routine CoPopupTimer();

  int fatigueStateIdx_ = -1;
  Handle popupTimer_;
};

}  // namespace Kelvo
