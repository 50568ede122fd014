/*
 * Shows one of the player's own listings in detail and offers the actions for it. Set stores the
 * listing in info and redraws at once, and the inherited handlers work on the same info, so a
 * button acts on the listing that is displayed.
 */
#include "Kelvo/screens/exchange/ExchangeSchemaMyDetailWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeSchemaMyDetailWidget)

void ExchangeSchemaMyDetailWidget::onWake() {
  using Self = ExchangeSchemaMyDetailWidget;
  // The three actions are inherited from ExchangeOwnListing, which sends the requests and handles
  // the replies.
  GUIHelper::AddButtonHandler(Btn_Cancel, *this, [](Self& self) { self.OnCancel(); });
  GUIHelper::AddButtonHandler(Btn_ReclaimCanceled, *this, [](Self& self) { self.OnReclaimCanceled(); });
  GUIHelper::AddButtonHandler(Btn_Withdraw, *this, [](Self& self) { self.OnWithdraw(); });
}

void ExchangeSchemaMyDetailWidget::Set(const Ref<ExchangeSchema>& listing) {
  info = listing;
  InvalidateNow();
}

void ExchangeSchemaMyDetailWidget::DoInvalidate() {
  if (!info) return;
  auto type = ItemType(info->itemType);
  // A listing with an itemUid is a single item; 0 means a stack, which is named with its count and
  // passes no item data for the classes.
  bool isItem = info->itemUid != 0;
  GUIHelper::setInt(tmp_price, info->price);
  UITimeUpdater::SetRemainTimeToEnd(tmp_remainTime, info->saleEndTime);
  if (grade) grade->Set(GradeType(info->grade));
  SceneHelper::setActive(strengthen, info->strengthen != 0);
  // A strengthen of 7 reads "+7". For 0 the text would be "+0", but the label has just been
  // hidden.
  if (strengthen) strengthen->setText(format("+{0}", info->strengthen));
  if (icon) icon->Set(info->GetBelong(0));
  if (tmp_name)
    tmp_name->setText(isItem ? ItemDescTool::BuildName(type) : ItemDescTool::BuildItemNameWithCount(type, info->count));
  if (availableClasses) availableClasses->Show(isItem ? Data::GetItemData(type) : nullptr, false);
}

}  // namespace Kelvo
