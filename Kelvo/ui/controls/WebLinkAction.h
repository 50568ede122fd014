#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// Shows a button that opens a web page, in some editions, for a time, and from a level on.
class WebLinkAction : public Component {
 public:
  List<BuildStage> ApplyBuildStages = empty;
  Live<Node> linkBtn;
  Text linkUrl = "";
  bool useWebView = false;          // a page within the game
  USec startUSec = 0, endUSec = 0;  // both 0 for always
  bool useCheckLevel = false;
  int checkLevel = 0;
  FIELDS(ApplyBuildStages, linkBtn, linkUrl, useWebView, startUSec, endUSec, useCheckLevel, checkLevel)

  void onWake() override;
  void onFrame() override { judge(); }

 private:
  void onClick();
  void judge();  // once a second
  bool isOffered(USec now);
  std::optional<bool> judgeStage_;
  USec prevCheckTime_ = 0;
};

}  // namespace Kelvo
