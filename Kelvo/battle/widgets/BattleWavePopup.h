#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace engine {
class RawImage;
}

namespace Kelvo {

// Shows the number of a wave when it begins.
class BattleWavePopup : public PopUpBase {
 public:
  float closeDelay = 5;  // seconds
  Live<RawImage> num;
  List<Asset<Texture>> numTex = empty;  // for wave 1, wave 2 and so on
  FIELDS(closeDelay, num, numTex)
  void plain(Node& node);

  void ShowWave(int area, int totalWaveNum);
  void onFrame() override;
};

}  // namespace Kelvo
