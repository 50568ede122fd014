#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class RawImage;
}

namespace Kelvo {

// The screen of the power-saving mode: the time, the battery, and a star that returns to the game when it is dragged.
class BatterySaveModeOnUI : public Component {
 public:
  Live<Camera> boardPanelCamera;  // renders the image of backBoard
  Live<RawImage> backBoard;
  Live<Label> timelog;
  Live<Node> netLTE, netWIFI;
  Live<Node> batteryRed, batteryNormal, batteryCharging;
  List<Live<Node>> batteryBars = empty;  // lowest first
  Live<Rect> starParent;                 // the star's track
  Live<Node> starObj;
  Live<Image> brightControl;  // darkens the whole screen
  FIELDS(boardPanelCamera, backBoard, timelog, netLTE, netWIFI, batteryRed, batteryNormal, batteryCharging, batteryBars,
         starParent, starObj, brightControl)
  void plain(Node& node);

  void setShow(bool show);
  void setBrightRate(float rate);
  void setStarRate(float rate);       // 0 at the left end of the track, 1 at the right
  float getStarMoveDistance() const;  // length of the track in pixels of the screen
  void UpdateMobileStatus();
  void UpdateBatteryCharging();

  void onFrame() override;

 private:
  void initScreenCamera();
  float frameCheck_ = 0;
};

}  // namespace Kelvo
