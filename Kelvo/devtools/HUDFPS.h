#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows the frame rate and the round-trip time to the server in front of everything else.
class HUDFPS : public Component {
 public:
  Live<Label> tmp_fps, tmp_ping;
  float frequency = 0.5f;  // seconds between two updates
  FIELDS(tmp_fps, tmp_ping, frequency)
  void plain(Node& node);

  static Colour colourOf(int framesPerSecond);
  static Text pingText(float seconds);  // empty until a server has answered

  void onEnable() override;
  void onFrame() override { ++frames_; }

 private:
  Routine show();
  int frames_ = 0;
};

}  // namespace Kelvo
