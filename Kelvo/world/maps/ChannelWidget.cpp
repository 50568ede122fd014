#include "Kelvo/world/maps/ChannelWidget.h"

namespace Kelvo {

int ChannelWidget::ChannelNumber() const { return 0; }
void ChannelWidget::setChannelNumber(int) {}
Text ChannelWidget::GetChannelText(int) { return {}; }

}  // namespace Kelvo
