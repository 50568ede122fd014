/*
 * Shows a current and a maximum number as text and as a gauge; the gauge gets a share from 0 to 1,
 * which is 0 if the maximum is 0.
 */
#include "Kelvo/ui/controls/Progress.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Progress)

static float shareOf(int cur, int max) { return max == 0 ? 0 : std::clamp(float(cur) / float(max), 0.0f, 1.0f); }

void Progress::Set(int cur, int max) {
  GUIHelper::setRate(tmp_label, cur, max);
  // For 15 of 10 the gauge is just full, while the label is given the unlimited numbers.
  GUIHelper::setValue(gauge, shareOf(cur, max));
}

void Progress::SetPercent(int cur, int max) {
  GUIHelper::setPercent(tmp_label, shareOf(cur, max), 0, true);
  GUIHelper::setValue(gauge, shareOf(cur, max));
}

}  // namespace Kelvo
