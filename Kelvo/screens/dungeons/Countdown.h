#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Counts down whole seconds to 0, with a tick sound for each. Uses the device's time, not game time.
class Countdown : public Component {
 public:
  Live<Image> num;
  List<Asset<Sprite>> sprite;  // numbers starting with 0; the last sprite also stands for all higher numbers
  Live<Label> tmp_num;         // shows the number as text
  FIELDS(num, sprite, tmp_num)
  void plain(Node& node);

  void SetStart(int sec);
  void SetStop();
  int remainSec() const;
  void updateUI();
  void onFrame() override { updateUI(); }

 private:
  double startTime_ = 0;  // seconds since the program started
  int totalSec_ = 0, lastRemainSec_ = -1;
};

}  // namespace Kelvo
