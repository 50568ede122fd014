/*
 * Shows one experience potion as an icon with the owned count and a label with its experience, and
 * reports clicks on it. Set stores the potion and invalidates the widget, and DoInvalidate then
 * reads the count from the team's inventory.
 */
#include "Kelvo/screens/items/ExpConsumePotion.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(ExpConsumePotion)

void ExpConsumePotion::onWake() {
  if (!icon) return;
  // The callback member is read at the time of the click, so the owner can assign it after onWake.
  // Clicks before the first Set do nothing.
  icon->callback = [self = Live(*this)](ItemIconWidget&) {
    if (self && self->data_) self->callback(*self->data_);
  };
}

void ExpConsumePotion::Set(Ptr<const ItemData> potion) {
  data_ = potion;
  Invalidate();
}

void ExpConsumePotion::SetSelected(bool val) {
  if (icon) icon->SetSelected(val);
}

void ExpConsumePotion::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!data_ || !team) return;
  if (icon) icon->Set(data_->id, toInt(team->inventory->countMaterial(data_->id)));
  // A potion without an experience value shows just the plus sign.
  if (tmp_exp) tmp_exp->setText("+" + (data_->exp ? data_->exp->ToString2(0) : ""));
}

}  // namespace Kelvo
