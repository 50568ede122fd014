#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Counts whole seconds down to 0 before the player's eyes, with a tick for each, by the time of the device, not that of
// the game.
class Countdown : public Component {
 public:
  Live<Image> num;
  List<Asset<Sprite>> sprite;  // of the numbers from 0 on; the last one stands for all higher ones, too
  Live<Label> tmp_num;         // shows the number where there are no pictures
  FIELDS(num, sprite, tmp_num)
  static void plain(Node& node);

  void SetStart(int sec);
  void SetStop();
  int remainSec() const;
  void updateUI();
  void onFrame() override { updateUI(); }

 private:
  double startTime_ = 0;  // seconds since the start of the program
  int totalSec_ = 0, lastRemainSec_ = -1;
};

}  // namespace Kelvo
