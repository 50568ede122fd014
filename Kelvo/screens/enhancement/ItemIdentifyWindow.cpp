/*
 * Restricts the item picker to unidentified items and opens the details of the chosen one inside
 * this window. Show registers the window as the picker's handler, filter then decides which items
 * qualify, and onSelected passes the choice on. The detail window is loaded only when an item is
 * first selected; the other methods ask for it without loading.
 */
#include "Kelvo/screens/enhancement/ItemIdentifyWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemIdentifyWindow)

using SceneHelper::setActive;

void ItemIdentifyWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node);  // the shared close button would cover the details
  itemSelect = EnhancementParts::addPicker(node, "things");
  itemSelect->grid->setEmptyText("picking", "allknown");
  objScreenTouchBlock = EnhancementParts::addBlock(node, "identifying");
  skipPlainFields(node, {"detailWindowPivot", "canvas_array"});
}

Live<ItemDetailWindow> ItemIdentifyWindow::detailWindow(bool load) { return detailWindow_.Get(load); }

void ItemIdentifyWindow::Show(bool show) {
  setActive(objScreenTouchBlock, false);
  if (show) {
    // Passing false avoids loading the detail window just to hide it.
    setActive(detailWindow(false), false);
    itemSelect->SetHandler(itemSelect->Tab_Equip, *this, nullptr);
    MainUI::stackAbove(canvas_array);
  }
  WidgetWindow::Show(show);
}

void ItemIdentifyWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Hidden details need no refresh, because onSelected sets their item anew before showing them.
  if (auto details = detailWindow(false); details && details->isActive()) details->Invalidate();
  itemSelect->Invalidate();
}

int ItemIdentifyWindow::filter(const Ref<ItemSchema>& item) { return item->unidentified(); }

void ItemIdentifyWindow::onSelected(const Ref<ItemSchema>& item) {
  auto details = detailWindow();
  if (!details) return;
  // The item and the grade flag must be in place before Show opens the details.
  details->param = Ref<IBelongItem>(item);
  details->showGrade = true;
  details->Show(true);
  Invalidate();
}

}  // namespace Kelvo
