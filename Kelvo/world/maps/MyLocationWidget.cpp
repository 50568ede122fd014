/*
 * Turns the node on while the given text equals the name built from the current field's id;
 * without a world proxy or a field, it is off.
 */
#include "Kelvo/world/maps/MyLocationWidget.h"

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MyLocationWidget)

void MyLocationWidget::OnApply(const Text& text) {
  auto world = MainUI::worldProxy();
  auto field = world ? world->fieldData() : nullptr;
  node().setActive(field && text == FieldDescTool::buildFieldName(field->id));
}

}  // namespace Kelvo
