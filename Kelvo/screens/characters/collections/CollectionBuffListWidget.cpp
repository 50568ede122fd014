/*
 * Shows the buffs that the character's collections give, and on a long press where a buff comes
 * from. DoInvalidate() computes the buffs from the team's collections and fills one row for each.
 * A row keeps its buff, and a long press passes it to the single tooltip of the surrounding list,
 * which shows one line for each collection that contributes.
 */
#include "Kelvo/screens/characters/collections/CollectionBuffListWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionBuffDetailElem, CollectionBuffDetailToolTip, CollectionBuffListItem, CollectionBuffListWidget)

using namespace CollectionRules;

// The share knows the collection and its value, the buff knows the ability and the kind of amount,
// so a line needs both.
void CollectionBuffDetailElem::Set(const Buff& buff, const Share& share) {
  if (tmp_name) tmp_name->setText(CollectionDescTool::BuildName(share.collectionId));
  if (tmp_abiltype) tmp_abiltype->setText(MonsterDescTool::BuildAbilityTypeName(buff.ability));
  if (tmp_amount) tmp_amount->setText(MonsterDescTool::BuildAmount(make<Amount>(buff.kind, share.value)));
}

void CollectionBuffDetailToolTip::plain(Node& node) {
  node.get<CollectionBuffDetailToolTip>()->grid = addPlain<SmartGrid>(node, "sources");
}

// The callback takes a copy of the buff, so the lines do not depend on the pressed row, whose buff
// is replaced by its next Set().
void CollectionBuffDetailToolTip::Show(const Buff& buff) {
  if (grid)
    grid->show<CollectionBuffDetailElem>(buff.shares,
                                         [buff](auto& share, CollectionBuffDetailElem& row) { row.Set(buff, share); });
  TooltipWidget::Show();
}

// --- CollectionBuffListItem

void CollectionBuffListItem::plain(Node& node) {
  icon = addPlain<Image>(node, "icon");
  tmp_abilname = addPlain<Label>(node, "name");
  tmp_val = addPlain<Label>(node, "value");
}

// Only the long press has an effect; the other two handlers are empty.
void CollectionBuffListItem::onWake() {
  GUIHelper::AddLongButtonHandler(
      node(), *this, [](CollectionBuffListItem&) {},
      [](CollectionBuffListItem& self) {
        // Looked up at the moment of the press, so a row needs no link to its list. Outside such a
        // list nothing happens.
        auto list = self.node().getAbove<CollectionBuffListWidget>();
        if (list && list->tooltip) list->tooltip->Show(self.buff_);
      },
      [](CollectionBuffListItem&) {});
}

void CollectionBuffListItem::Set(const Buff& buff) {
  // Kept for the long press, which comes long after this call.
  buff_ = buff;
  MonsterDescTool::setAbilityIcon(icon, buff.ability);
  if (tmp_abilname) tmp_abilname->setText(MonsterDescTool::BuildAbilityTypeName(buff.ability));
  // The row shows the sum, the tooltip the single shares.
  if (tmp_val) tmp_val->setText(MonsterDescTool::BuildAmount(buff.total()));
}

// --- CollectionBuffListWidget

void CollectionBuffListWidget::plain(Node& node) {
  grid = addPlain<SmartGrid>(node, "grid");
  grid->setEmptyText("collections", "gives");
  auto& tooltip = addPlain<CollectionBuffDetailToolTip>(node, "tooltip");
  PlainParts::stretch(tooltip.node(), {0, 0}, {1, 0.6f});
  // Stays hidden until a row is pressed long enough.
  tooltip.node().setActive(false);
  this->tooltip = tooltip;
}

void CollectionBuffListWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  // Without a team the rows of the last call remain.
  if (!team || !grid) return;
  grid->show<CollectionBuffListItem>(buffsOf(*team->collection));
}

}  // namespace Kelvo
