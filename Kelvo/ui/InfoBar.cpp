#include "Kelvo/ui/InfoBar.h"

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InfoBarItem, InfoBar)

int64_t InfoBarItem::getValue(ValueType) { return {}; }
void InfoBarItem::Invalidate() {}
void InfoBar::SetInstance(Live<InfoBar>) {}
void InfoBar::SetActive(bool) {}
void InfoBar::Set(const List<InfoBarItem::ValueType>&) {}
void InfoBar::Refresh() {}

}  // namespace Kelvo
