#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class RawImage;
}

namespace Kelvo {

// Screen while the game saves power: the time, the battery, and a star that leads back.
class BatterySaveModeOnUI : public Component {
 public:
  Live<Camera> boardPanelCamera;  // draws what backBoard shows
  Live<RawImage> backBoard;
  Live<Label> timelog;
  Live<Node> netLTE, netWIFI;
  Live<Node> batteryRed, batteryNormal, batteryCharging;
  List<Live<Node>> batteryBars = empty;  // the lowest first
  Live<Rect> starParent;                 // the star's track
  Live<Node> starObj;
  Live<Image> brightControl;  // darkens all of it
  FIELDS(boardPanelCamera, backBoard, timelog, netLTE, netWIFI, batteryRed, batteryNormal, batteryCharging, batteryBars,
         starParent, starObj, brightControl)
  static void plain(Node& node);

  void setShow(bool show);
  void setBrightRate(float rate);
  void setStarRate(float rate);       // 0 at the left end of the track, 1 at the right
  float getStarMoveDistance() const;  // of a finger, from one end to the other
  void UpdateMobileStatus();
  void UpdateBatteryCharging();

  void onFrame() override;

 private:
  void initScreenCamera();
  float frameCheck_ = 0;
};

}  // namespace Kelvo
