/*
 * Shows an ability class as a sprite and a name. A race is first resolved to its class through
 * ChrTable, so both setters end in the one that takes a class; an unknown race leaves the widget
 * as it was.
 */
#include "Kelvo/ui/game/MonsterClassWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(MonsterClassWidget)

// Shows only the name, since there are no icons for classes.
void MonsterClassWidget::plain(Node& node) {
  auto& label = node.add<Label>();
  label.setSize(look.normal);
  label.hitTarget = false;
  node.get<MonsterClassWidget>()->tmp_label = label;
  skipPlainFields(node, {"img"});
}

void MonsterClassWidget::Set(BaseAbilityClassType classType) {
  auto row = Data::row<BaseAbilityTable>(classType);
  // An unknown class returns here, before either part is touched, so the previous icon and name
  // stay.
  if (!row) return Logger::log(format("class type is invalid {0}", classType));
  // The layout from plain() has no img, so each part is checked by itself.
  if (img && GUIHelper::setSprite(img, largeIcon ? row->icon_L : row->icon_S)) img->setNativeSize();
  if (tmp_label) tmp_label->setText(MonsterDescTool::BuildClassName(classType));
}

void MonsterClassWidget::Set(const RaceType& race) {
  if (auto row = Data::row<ChrTable>(race)) Set(row->classType);
}

}  // namespace Kelvo
