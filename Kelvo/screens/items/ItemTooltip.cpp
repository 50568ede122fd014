/*
 * Shows the details of an item beside a node, with the action buttons hidden. The overloads for an
 * icon or a bare type first find or make an entry, and all end in the last Show, which loads the
 * one tooltip, fills its inner window and places it.
 */
#include "Kelvo/screens/items/ItemTooltip.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/items/ItemDetailWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/Modal.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemTooltip)

void ItemTooltip::plain(Node& node) {
  PlainParts::standOverAll(node);
  node.get<ItemTooltip>()->wndItem = addPlain<ItemDetailWindow>(node, "ItemWindow");
  leaveOutPlain(node, {"contentsBtns", "widgetFadeInEffects"});
}

// One of a kind that nobody owns.
static Ref<IBelongItem> sampleOf(ItemType type) {
  // An unknown type gives null, which the last Show takes as nothing to display.
  auto row = Data::GetItemData(type);
  if (!row) return nullptr;
  if (row->isStackable()) return make<MaterialSchema>(0, type, 1);
  auto item = make<ItemSchema>();
  item->type = int(type);
  return item;
}

void ItemTooltip::Show(ItemIconWidget& icon) {
  if (icon.item())
    Show(icon.item(), icon.node());
  else
    Show(sampleOf(icon.itemType()), icon.node(), icon.withGrade());
}

void ItemTooltip::Show(ItemType itemType, Live<Node> beside) { Show(sampleOf(itemType), beside, false); }

void ItemTooltip::Show(const Ref<IBelongItem>& entry, Live<Node> beside, bool withGrade) {
  static DelayedUILoader<ItemTooltip> loader([] { return MainUI::instance ? MainUI::instance->popupRoot : nullptr; },
                                             "Ui/ItemTooltip.template");
  auto ui = MainUI::instance;
  // The loader is asked only when there is an entry and a modal layer to put it on.
  auto tooltip = entry && ui && ui->modal ? loader.Get() : nullptr;
  if (!tooltip || !tooltip->wndItem) return;
  auto& details = *tooltip->wndItem;
  // The entry, grade and close handler are set before the window is shown.
  details.param = entry;
  details.showGrade = withGrade;
  // Closing the inner window hides the whole tooltip around it.
  details.onClosed = [tooltip] { SceneHelper::setActive(tooltip, false); };
  ui->modal->Show(tooltip->node(), beside, {}, false);
  details.Show(true);
  SceneHelper::setActive(details.BtnsAll, false);
}

}  // namespace Kelvo
