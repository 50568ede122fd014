#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct BattleParam;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Who fights whom, before it begins.
class ArenaVSWindow : public WidgetWindow {};
class ShowDownSingleVSWindow : public WidgetWindow {};
// And how it ended.
class ArenaResultWindow : public WidgetWindow {};
class ShowDownSingleResultWindow : public WidgetWindow {};

}  // namespace Kelvo
