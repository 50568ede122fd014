#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Frames in a second and the way to the server and back, over everything.
class HUDFPS : public Component {
 public:
  Live<Label> tmp_fps, tmp_ping;
  float frequency = 0.5f;  // seconds between two updates
  FIELDS(tmp_fps, tmp_ping, frequency)
  static void plain(Node& node);

  static Colour colourOf(int framesPerSecond);
  static Text pingText(float seconds);  // nothing as long as no server has answered

  void onEnable() override;
  void onFrame() override { ++frames_; }

 private:
  Routine show();
  int frames_ = 0;
};

}  // namespace Kelvo
