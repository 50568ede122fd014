#include "Kelvo/ui/game/NationWidget.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NationWidget)

void NationWidget::Set(Nationality nation) {
  auto row = Data::row<NationTable>(nation);
  node().setActive(bool(row));
  if (!img) return;
  img->node().setActive(bool(row));
  if (row) GUIHelper::setSprite(img, row->icon);
}

}  // namespace Kelvo
