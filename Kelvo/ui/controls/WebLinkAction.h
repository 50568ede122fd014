#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// Shows a button that opens a web page, depending on build stage, time and hero level.
class WebLinkAction : public Component {
 public:
  List<BuildStage> ApplyBuildStages = empty;
  Live<Node> linkBtn;
  Text linkUrl = "";
  bool useWebView = false;          // open the page inside the game
  USec startUSec = 0, endUSec = 0;  // 0 and 0 for no limit
  bool useCheckLevel = false;
  int checkLevel = 0;
  FIELDS(ApplyBuildStages, linkBtn, linkUrl, useWebView, startUSec, endUSec, useCheckLevel, checkLevel)

  void onWake() override;
  void onFrame() override { updateVisibility(); }

 private:
  void onClick();
  void updateVisibility();  // updates the visibility once a second
  bool isOffered(USec now);
  std::optional<bool> judgeStage_;
  USec prevCheckTime_ = 0;
};

}  // namespace Kelvo
