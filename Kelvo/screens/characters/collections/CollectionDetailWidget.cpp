/*
 * Shows one collection and takes the player through completing it. Set fills the title, the
 * abilities and the slots, then has DoInvalidate update what depends on the team, such as the
 * button. A click on a slot leads to OnImprint, which opens the imprint widget if the slot still
 * lacks items. The button sends a CollectionComplete request; its reply runs onCompleted, which
 * may start the effect that goes from slot to slot.
 */
#include "Kelvo/screens/characters/collections/CollectionDetailWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/screens/characters/collections/CollectionImprintWidget.h"
#include "Kelvo/screens/characters/collections/CollectionMaterialWidget.h"
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/screens/characters/collections/CollectionWindow.h"
#include "Kelvo/screens/characters/collections/PlainFooter.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionDetailWidget)

void CollectionDetailWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float title = 32, abilities = 108, minHeight = 360;
  // Height taken up above the slots. With a gap of 8, for example, this is 2 * 8 + 32 + 108 = 156.
  constexpr float slotsTop = 2 * look.gap + title + abilities;
  setFixedLayout(node, {look.column, minHeight}, look.row);
  auto& size = node.add<LayoutSize>();
  size.setMin({-1, minHeight});
  size.setFlexible({-1, 1});
  tmp_title = addText(node, "name", {}, {}, look.normal);
  tmp_title->colour = look.title;
  tmp_title->hitTarget = true;
  stretch(tmp_title->node(), {0, 1}, {1, 1}, {look.gap, -look.gap - title}, {look.gap, look.gap});
  abilityGrid = addPlainGrid(node, "abilities", {300, 30});
  stretch(abilityGrid->scroll->node(), {0, 1}, {1, 1}, {look.gap, -slotsTop + look.gap}, {look.gap, look.gap + title});
  matGrid = addPlainGrid(node, "slots", Vector2::one * 88);
  matGrid->node().get<GridLayout>()->setStretches(false);
  stretch(matGrid->scroll->node(), {0, 0}, {1, 1}, {look.gap, plainFooter}, {look.gap, slotsTop + look.gap});
  std::tie(Btn_Complete, tmp_price) = addPlainFooter(node, "Btn_Complete", "Complete");
  imprintWidget = addPlain<CollectionImprintWidget>(node, "imprint");
  imprintWidget->node().rect()->fill();
  imprintWidget->node().setActive(false);
}

void CollectionDetailWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Complete, *this, &CollectionDetailWidget::OnComplete);
  if (tmp_title && Session::IsManager())
    GUIHelper::AddButtonHandler(Live<Node>(tmp_title->node()), *this, [](CollectionDetailWidget& self) {
      if (self.collection_ && self.cheatClick_.click()) CollectionWindow::CheatToggle({self.collection_->id});
    });
}

void CollectionDetailWidget::Set(Ptr<const CollectionData> collection) {
  if (!collection) return;
  // Stored before the grids are filled, because the callback for the slots reads self.collection_.
  collection_ = collection;
  if (tmp_title) tmp_title->setText(CollectionDescTool::BuildName(collection->id));
  if (abilityGrid)
    abilityGrid->show<AbilityElementWidget>(collection->buffs,
                                            [](auto& buff, auto& row) { row.Set(buff->abilityType, *buff->amount); });
  if (matGrid) {
    int slots = collection->materials.size();
    matGrid->show<CollectionMaterialWidget>(*this, slots, [](CollectionDetailWidget& self, int i, auto& slot) {
      slot.Set(self.collection_, i);
      // The slot passes its own index, which arrives in OnImprint as matIdx.
      slot.onClick = whileAlive(self, &CollectionDetailWidget::OnImprint);
    });
  }
  InvalidateNow();
}

void CollectionDetailWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!collection_ || !team) return;
  // A collection without materials is not full, whatever its count of open slots.
  bool isFull = !collection_->materials.isEmpty() && CollectionRules::countOpenSlots(*team, *collection_) == 0;
  // A completed collection disables the button with its own message, so neither slots nor gold
  // matter any more.
  if (team->isCollectionCompleted(collection_->id))
    GUIHelper::SetInteractable(Btn_Complete, false, Toast::Key("completecollection.already"));
  else
    GUIHelper::SetInteractable(Btn_Complete,
                               {make<ButtonChecker>(isFull, Toast::Key("completecollection.notallimprinted")),
                                make<ButtonChecker>(RewardType::Gold, collection_->collectCost, &GoToShop::Gold)});
  GUIHelper::setInt(tmp_price, collection_->collectCost);
  for (auto& grid : {abilityGrid, matGrid})
    if (grid) grid->Refresh(true);
}

void CollectionDetailWidget::OnImprint(int matIdx) {
  auto team = Session::getTeamInfo();
  if (!collection_ || !team || !imprintWidget) return;
  // A full slot gets a message instead of the imprint widget, so the player can't select items
  // that it has no room for.
  if (CollectionRules::countMissing(*team, *collection_, matIdx) == 0)
    return Toast::ShowMsg(Toast::Key("collection.alreadyimprinted"));
  imprintWidget->Set(collection_, matIdx);
  imprintWidget->Show(true);
}

// --- completing the collection

void CollectionDetailWidget::OnComplete() {
  if (!collection_ || ContentsLockManager::isLocked(ContentLockType::Collection)) return;
  auto request = make<CollectionComplete>();
  request->collectionId = collection_->id;
  // The callback keeps the collection that the request was for, since collection_ may be another
  // one when the reply arrives.
  NetMsgExtension::RequestWithLock(
      request, *this, [collection = collection_](CollectionDetailWidget& self, CollectionComplete::Result&) {
        return self.onCompleted(collection);
      });
}

Ref<AsyncOp> CollectionDetailWidget::onCompleted(Ptr<const CollectionData> collection) {
  // Comes before the test for a destroyed widget, so that the completion is recorded by the rules
  // even if this widget is gone.
  CollectionRules::onCompleted(*collection);
  if (isDestroyed()) return nullptr;
  if (auto window = getParent<CollectionWindow>()) window->Invalidate();
  // If another collection has been selected meanwhile, the cells show its slots, so the effect is
  // left out.
  return collection == collection_ ? start(obtaining()) : nullptr;
}

Routine CollectionDetailWidget::obtaining() {
  // Works on its own list of live references, because cells can disappear during the waits below.
  // Such cells, and inactive ones, are skipped without a delay.
  auto cells = matGrid ? matGrid->Objs() : std::vector<Live<Node>>();
  for (auto& cell : cells) {
    if (!cell || !cell->active()) continue;
    cell->get<CollectionMaterialWidget>()->setObtained();
    // The effects overlap, as each lasts longer than this wait. With five active cells they start
    // at 0, 0.3, 0.6, 0.9 and 1.2 seconds, and the message appears at 1.5 seconds.
    co_await seconds(0.3f);
  }
  Toast::ShowMsg(Toast::Key("collection.obtainsuccess"));
}

}  // namespace Kelvo
