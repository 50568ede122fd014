#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

// What the player has gathered, and what that gives him. It may be opened at a type.
class CollectionWindow : public WidgetWindow {
 public:
  using Param = CollectionType;
};

}  // namespace Kelvo
