/*
 * Shows the mark whose index equals the wave and hides the others, so 2 shows the third mark and
 * an index outside the list hides them all.
 */
#include "Kelvo/battle/widgets/WaveWidget.h"

#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WaveWidget)

void WaveWidget::SetWave(int wave) {
  for (int i = 0; i < points.size(); ++i) SceneHelper::setActive(points[i], i == wave);
}

}  // namespace Kelvo
