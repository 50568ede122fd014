#pragma once
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct MaterialSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What the hero wears and carries.
class CharacterWindow : public WidgetWindow {
 public:
  void showSplit(const Ref<MaterialSchema>& /*material*/, int /*count*/, ItemSplitWidget::Confirm /*onConfirm*/) {}
};

}  // namespace Kelvo
