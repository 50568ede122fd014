#include "Kelvo/battle/hud/HPBarWidget.h"

namespace Kelvo {

void HPBarWidget::Set(const Monster*) {}
int HPBarWidget::getCurGauge() const { return 0; }

}  // namespace Kelvo
