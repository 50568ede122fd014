#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Takes all touches for a while, and may do something at each.
class FullScreenBlockButton : public Component {
 public:
  Live<Node> fullScreenBlockButton;  // lies over the screen
  FIELDS(fullScreenBlockButton)
  static void plain(Node& node);

  void SetBlock(Callback<> onBlockClick);
  void ClearBlock();

  void onWake() override;

 private:
  Callback<> onBlockClick_;
};

}  // namespace Kelvo
