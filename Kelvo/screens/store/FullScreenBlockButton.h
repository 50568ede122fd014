#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Blocks all touches until ClearBlock(), and runs a callback for each of them.
class FullScreenBlockButton : public Component {
 public:
  Live<Node> fullScreenBlockButton;  // covers the screen
  FIELDS(fullScreenBlockButton)
  void plain(Node& node);

  void SetBlock(Callback<> onBlockClick);
  void ClearBlock();

  void onWake() override;

 private:
  Callback<> onBlockClick_;
};

}  // namespace Kelvo
