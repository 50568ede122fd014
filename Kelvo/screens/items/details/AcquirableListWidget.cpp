/*
 * Lists the sources from which an item can be obtained. The widget asks AcquirableInfoManager for
 * them and hides itself if there are none; otherwise each source gets a row, and a click on a row
 * closes the surrounding window and then runs the source's own action.
 */
#include "Kelvo/screens/items/details/AcquirableListWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AcquirableListItem, AcquirableListWidget)

void AcquirableListWidget::plain(Node& node) {
  PlainParts::addLocalizedText(node, "acquirables", "heading", look.small);
  node.get<AcquirableListWidget>()->grid = addPlain<SmartGrid>(node, "grid");
}

void AcquirableListItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &AcquirableListItem::OnClick);
}

void AcquirableListItem::Set(const Source& source) {
  data_ = source;
  if (text) text->setText(source->BuildString());
}

void AcquirableListItem::OnClick() {
  // Closing the window may destroy this row along with data_, so the source is held in a local
  // reference for the call that follows.
  auto source = data_;
  if (auto details = node().getAbove<WidgetWindow>()) details->Close();
  if (source) source->OnClick();
}

// All grades of an item can be obtained in the same places.
void AcquirableListWidget::Set(ItemType itemType) {
  // An item without table data or without a representative is looked up under its own type.
  if (auto item = Data::GetItemData(itemType); item && item->representativeId != ItemType::None)
    itemType = item->representativeId;
  auto sources = AcquirableInfoManager::GetAcquirableDatas(itemType);
  // Hides the heading together with the grid when nothing is found, and shows both again for the
  // next item that has sources.
  node().setActive(!sources.isEmpty());
  if (sources.isEmpty() || !grid) return;
  grid->show<AcquirableListItem>(sources);
  // The grid is reused from item to item, so it goes back to the start instead of keeping the
  // position of the previous list.
  grid->setPos(0);
}

}  // namespace Kelvo
