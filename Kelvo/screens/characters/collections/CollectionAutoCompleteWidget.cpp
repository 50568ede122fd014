/*
 * Lists the collections that the character can add to, with the total price, and works through
 * them on one click. RefreshList() builds the list and the price; OnConfirm() starts run(), which
 * hands one collection after another to complete(). That sends a request for each slot with
 * matching items and then one to complete the collection, waiting for each reply before the next.
 * An accepted reply goes through onAccepted(); a request that brings none ends the whole run.
 */
#include "Kelvo/screens/characters/collections/CollectionAutoCompleteWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/collections/CollectionListWidget.h"
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionAutoCompleteWidget)

using SceneHelper::setActive;

void CollectionAutoCompleteWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.column, 470}, look.row);  // has a background, since it covers other widgets
  grid = addPlainGrid(node, "grid", {look.column, 104});
  grid->setEmptyText("collections", "nothing");
  // The bottom margin leaves room for the button, which is one line high with a gap above and
  // below.
  stretch(grid->scroll->node(), {0, 0}, {1, 1}, {look.gap, look.line + 2 * look.gap}, Vector2::one * look.gap);
  auto& press = addTextButton(node, "Btn_GiveAll", {}, {}, "Register all you have");
  stretch(press.node(), {0, 0}, {1, 0}, {look.gap, look.gap}, {look.gap, -look.gap - look.line});
  Btn_Confirm = press;
  auto& caption = press.node().findBelow("text")->get<Label>()->rect();
  caption.fill({look.margin, 0});
  caption.node().get<Label>()->side = TextSide::Left;
  price = addPrice(press.node(), "price");
  stretch(price->node(), {1, 0}, {1, 1}, {-140, 0}, {look.margin, 0});
  auto& shade = addPlate(node, "block", look.dim);
  // Catches the clicks itself, so that the list and the button cannot be used during a run.
  shade.hitTarget = true;
  block = shade.node();
  block->setActive(false);
  skipPlainFields(node, {"Tab_IncludeEquip"});
}

void CollectionAutoCompleteWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &CollectionAutoCompleteWidget::OnConfirm);
  if (Tab_IncludeEquip) Tab_IncludeEquip->callback.add(*this, &CollectionAutoCompleteWidget::OnIncludeEquipChanged);
}

void CollectionAutoCompleteWidget::OnIncludeEquipChanged(TabMenu& toggle) {
  // The selection has to change first, because RefreshList() reads it.
  toggle.setSelected(!toggle.selected());
  RefreshList();
}

// Hides the toggle for equipment, so that nobody gives equipment away by mistake.
void CollectionAutoCompleteWidget::Set() {
  // A run that was stopped by closing the widget never reached its last line, so the cover may
  // still be up.
  setActive(block, false);
  setActive(Tab_IncludeEquip, false);
  if (Tab_IncludeEquip) Tab_IncludeEquip->setSelected(false);
  RefreshList();
}

void CollectionAutoCompleteWidget::RefreshList() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  bool withGear = Tab_IncludeEquip && Tab_IncludeEquip->selected();
  // Collections of type Item are left out unless the toggle is selected, and so is each one to
  // which the character has nothing to add.
  list_ = empty;
  for (auto [id, collection] : Data::table<CollectionTable>()->GetAll())
    if ((withGear || collection->type != CollectionType::Item) && CollectionRules::hasCompletable(*team, *collection))
      list_.add(collection.get());
  if (grid) {
    grid->show<CollectionListItem>(list_, [](auto& collection, auto& cell) { cell.Set(collection, false); });
    grid->setPos(0);
  }
  totalPrice_ = CollectionRules::CalcTotalPrice(*team, list_);
  setActive(price, totalPrice_ > 0);
  if (price) price->Set(RewardType::Gold, totalPrice_);
  GUIHelper::SetInteractable(Btn_Confirm, {make<ButtonChecker>(RewardType::Gold, totalPrice_, &GoToShop::Gold)});
}

// Redraws the cells but leaves list_ as it is. run() walks that list by index while accepted
// requests invalidate the widget, so rebuilding it here would make the run skip entries.
void CollectionAutoCompleteWidget::DoInvalidate() {
  if (grid) grid->Refresh(true);
}

// --- filling all collections

void CollectionAutoCompleteWidget::OnConfirm() {
  // A request can outlast the run that sent it. Starting again before its reply could offer the
  // same items twice.
  if (openRequest_) return;
  if (!run_ || run_->done()) run_ = start(run());
}

Routine CollectionAutoCompleteWidget::run() {
  setActive(block, true);
  // A run that ended on a refused request leaves this false, which would stop the new loop before
  // its first step.
  isAccepted_ = true;
  for (int i = 0; i < list_.size() && isAccepted_; ++i) {
    if (grid) grid->setPos(i);
    co_await complete(list_[i]);
  }
  setActive(block, false);
}

// Also called if the widget was closed in the meantime, which stops the run but not the open request.
void CollectionAutoCompleteWidget::onAccepted() {
  isAccepted_ = true;
  Invalidate();
  WindowManager::Invalidate();
  Session::fireInventoryModified();
}

// Searches matching items again for each slot, since the previous slot may have used them up.
Routine CollectionAutoCompleteWidget::complete(Ptr<const CollectionData> collection) {
  // Asks the session again each time, since the team may have changed or gone while a request was
  // under way.
  auto canGoOn = [=] {
    auto team = Session::getTeamInfo();
    return team && !team->isCollectionCompleted(collection->id);
  };
  for (int i = 0; i < collection->materials.size() && canGoOn(); ++i) {
    auto request = make<CollectionImprint>();
    request->collectionId = collection->id;
    request->matIdx = i;
    request->itemIds = CollectionRules::FindItems(*Session::getTeamInfo(), *collection, i);
    // A slot without matching items stays open and the next one is tried. Such a slot later keeps
    // the collection from being completed.
    if (request->itemIds.isEmpty()) continue;
    // Must be false before the request goes out: only the handler of an accepted reply sets it
    // again, and the check after the wait depends on that.
    isAccepted_ = false;
    openRequest_ = request;
    co_await NetMsgExtension::RequestCoroutine(
        request, *this, [=, ids = request->itemIds](CollectionAutoCompleteWidget& self, auto& reply) {
          CollectionRules::onImprinted(*collection, ids, reply);
          self.onAccepted();
        });
    if (!isAccepted_) co_return;
  }
  // With three slots of which one found no items, two requests are sent and the collection ends
  // here with one slot open. The same exit is taken if it already counts as completed.
  if (!canGoOn() || CollectionRules::countOpenSlots(*Session::getTeamInfo(), *collection) > 0) co_return;
  auto request = make<CollectionComplete>();
  request->collectionId = collection->id;
  isAccepted_ = false;
  openRequest_ = request;
  co_await NetMsgExtension::RequestCoroutine(request, *this, [=](CollectionAutoCompleteWidget& self, auto&) {
    CollectionRules::onCompleted(*collection);
    self.onAccepted();
  });
}

}  // namespace Kelvo
