#include "Kelvo/battle/widgets/BattleWavePopup.h"

#include "engine/assets/Texture.h"
#include "engine/ui/Image.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleWavePopup)

void BattleWavePopup::ShowWave(int area, int totalWaveNum) {
  if (area <= 0 || totalWaveNum <= 1 || area > numTex.size()) return;
  if (num) num->texture = numTex[area - 1];
  DoShow();
  Close(closeDelay);
}

void BattleWavePopup::onFrame() {
  if (MainUI::instance && !MainUI::instance->isMainWndOpened()) return Close();
  PopUpBase::onFrame();
}

}  // namespace Kelvo
