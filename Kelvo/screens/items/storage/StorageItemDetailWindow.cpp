/*
 * Adds two marks and two buttons to the item details for use in the storage window. The buttons do
 * no work themselves: each hands the selected entry to a callback that the opener has to set,
 * along with the side that holds the entry, before it shows the window.
 */
#include "Kelvo/screens/items/storage/StorageItemDetailWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/items/details/PlainItemHead.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StorageItemDetailWindow)

void StorageItemDetailWindow::plain(Node& node) {
  ItemDetailWindow::plain(node);
  auto& marks = *node.findBelow("marks");
  noStorage = addItemMark(marks, "nostorage");
  noSendItem = addItemMark(marks, "nowrapping");
  Btn_SendItemToOther = addPlain<Button>(*BtnsAll, "Btn_Send");
  Btn_TransferItem = addPlain<Button>(*BtnsAll, "Btn_Move");
}

void StorageItemDetailWindow::onWake() {
  ItemDetailWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_TransferItem, *this, [](StorageItemDetailWindow& self) {
    if (self.onTransferCallback) self.onTransferCallback(self.GetSelected());
  });
  GUIHelper::AddButtonHandler(Btn_SendItemToOther, *this, [](StorageItemDetailWindow& self) {
    if (self.onOpenSendItemWidgetCallback) self.onOpenSendItemWidgetCallback(self.GetSelected());
  });
}

void StorageItemDetailWindow::DoInvalidate() {
  ItemDetailWindow::DoInvalidate();
  auto shown = item();
  // Sending is offered only from the storage side, so the same item opened from the bag hides this
  // button. Without an item all three nodes are hidden, as the flags can only be read through it.
  SceneHelper::setActive(Btn_SendItemToOther, shown && widgetType == StorageWidgetType::Storage);
  SceneHelper::setActive(noStorage, shown && shown->noStorage());
  SceneHelper::setActive(noSendItem, shown && shown->noWrapping());
}

}  // namespace Kelvo
