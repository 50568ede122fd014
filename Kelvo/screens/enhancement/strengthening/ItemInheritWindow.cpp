/*
 * Lets the player choose a source, a target and a ticket, shows the chances and the price, and
 * requests the inheriting. Picking an item goes through choose(), which stores source_ and target_
 * and requests a redraw; DoInvalidate first drops what no longer fits and then draws everything
 * from the rest. Confirming starts CoOnConfirm, which plays the effect, checks the items again and
 * sends the request, and onReply applies the result to the team. isRequesting_ refuses another
 * confirmation until the reply, an error, or the end of the routine.
 */
#include "Kelvo/screens/enhancement/strengthening/ItemInheritWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/enhancement/ChanceRow.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/enhancement/strengthening/Inheriting.h"
#include "Kelvo/screens/enhancement/strengthening/ItemRestoreWindow.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/EnhancementRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemInheritTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemInheritWindow)

using SceneHelper::setActive;

void ItemInheritWindow::plain(Node& node) {
  using namespace EnhancementParts;
  constexpr auto texts = "ItemInheritWindow";
  srcSelect = addPicker(node, "sources", texts, "source");
  targetSelect = addPicker(node, "targets", texts, "target");
  // The target handler offers nothing while there is no source, so the empty list tells the player
  // to choose one first.
  targetSelect->grid->setEmptyText(texts, "sourcefirst");
  addIconWithText(node, "source", srcItem, srcItemName);
  addIconWithText(node, "goal", targetItem, targetItemName);
  explainEmpty(*srcItem, texts, "source");
  explainEmpty(*targetItem, texts, "target");
  selectBoostGrid = addStones(node, "tickets", "picking", "thread");
  // The list of chances is a child of its title, so that both are shown and hidden together.
  auto& title = PlainParts::addFlexibleArea(node, "chances", 150).add<Label>();
  title.setSize(look.small);
  title.height = TextHeight::Top;
  title.setWraps(false);
  PlainParts::shrinkToFit(title);
  PlainParts::localize(title, texts, "chances");
  probabilityTitle = title;
  probDescGrid = addPlainGrid(title.node(), "list", {150, 30});
  PlainParts::stretch(probDescGrid->scroll->node(), {0, 0}, {1, 1}, {}, {0, 26});
  probDescGrid->setEmptyText(texts, "threadfirst");
  PlainParts::addBuyButton(node, "Btn_PassOn", *this, &ItemInheritWindow::btnConfirm, &ItemInheritWindow::priceWidget);
  auto& card = addCard(node, "result", texts, "result");
  resultRoot = card.parent();
  addIconWithText(card, "thing", resultIcon, resultName);
  Btn_CloseResult = addPlain<Button>(card, "Btn_Ok");
  screenTouchBlock = addBlock(node, "inheriting", texts, "inheriting");
  node.add<OpenInfoBar>().coin = true;
  // These fields stay unset in the plain window, so code that reads them must allow for null, as
  // DoInvalidate does with boostItemName.
  skipPlainFields(node,
                  {"boostItemName", "ItemInheritEff", "ItemInheritEff_Child_Boost", "successEff", "canvas_array"});
}

// Called by the ticket grid when the player clicks a ticket that it counts as 0. The bag is asked
// again, so that nothing is offered if a ticket has arrived since the last redraw.
static void goToShop(ItemType ticket) {
  auto team = Session::getTeamInfo();
  if (team && team->inventory->hasMaterial(ticket, 1)) return;
  GoToShop::Offer("gotoshop_insufficientitem", GoToShop::FindMenuCategory(ticket, StoreMenuCategory::Consumption),
                  {ItemDescTool::BuildName(ticket)});
}

void ItemInheritWindow::onWake() {
  GUIHelper::AddButtonHandler(btnConfirm, *this, &ItemInheritWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_CloseResult, *this, [](ItemInheritWindow& self) { self.Close(); });
  GUIHelper::AddButtonHandler(successEff, *this, &ItemInheritWindow::onClickBlock);
}

void ItemInheritWindow::Show(bool show) {
  // Runs for showing and hiding alike, so that no effect or touch block is left over from an
  // earlier use.
  endEffect();
  if (show) {
    isRequesting_ = false;
    for (auto& each : {resultRoot, successEff}) setActive(each, false);
    // The parameter holds either an item, which becomes the source, or the table row of a ticket
    // to preselect. get_if returns a pointer into this variable, so it has to outlive the uses
    // below.
    auto param = getParam<Param>();
    auto given = std::get_if<Ref<ItemSchema>>(&param);
    // Must come before SetHandler, because the filter of the targets reads the source and the
    // target of the window. It also clears the choice of the previous use.
    choose(given ? *given : nullptr, nullptr);
    srcSelect->SetHandler(srcSelect->Tab_Equip, sourceHandler_, nullptr);
    targetSelect->SetHandler(targetSelect->Tab_Equip, targetHandler_, nullptr);
    if (selectBoostGrid) selectBoostGrid->Init(Data::table<ItemUpgradeTable>()->inheritTickets, *this, goToShop);
    // Init has just cleared the selection, so this call selects the ticket; on a ticket that is
    // already selected it would deselect it.
    if (auto ticket = std::get_if<Ptr<const ItemData>>(&param); ticket && *ticket && selectBoostGrid)
      selectBoostGrid->setSelectItem((*ticket)->id);
    MainUI::stackAbove(canvas_array);
  }
  WidgetWindow::Show(show);
}

// --- source and target

int ItemInheritSourceHandler::filter(const Ref<ItemSchema>& item) {
  return EnhancementRules::canTransferStrengthFrom(*item);
}
// Keeps the target for now. The redraw drops it if it doesn't suit the new source.
void ItemInheritSourceHandler::onSelected(const Ref<ItemSchema>& item) { window.choose(item, window.target()); }

int ItemInheritTargetHandler::filter(const Ref<ItemSchema>& item) {
  // Leaves out the item that is already the target, as well as any that can't take over the level
  // of the source.
  return window.source() && item != window.target() && EnhancementRules::canTransferStrength(*window.source(), *item);
}
void ItemInheritTargetHandler::onSelected(const Ref<ItemSchema>& item) { window.choose(window.source(), item); }

void ItemInheritWindow::choose(const Ref<ItemSchema>& source, const Ref<ItemSchema>& target) {
  // Stored unchecked, and null clears a choice. deselectUnsuitable() checks both on the next
  // redraw.
  source_ = source;
  target_ = target;
  Invalidate();
}

// A new source may be for another slot or weaker than the target. Both items may also have changed or left the bag.
void ItemInheritWindow::deselectUnsuitable() {
  auto& team = *Session::getTeamInfo();
  // Looking the item up by its id replaces a record that may be outdated with the one now in the
  // bag.
  if (source_) source_ = team.inventory->findItem(source_->Id);
  // Without a source the target goes too, so a target always implies a source after this method.
  // The code below relies on that when it dereferences source_ after testing only target_.
  if (target_) target_ = source_ ? team.inventory->findItem(target_->Id) : nullptr;
  if (target_ && !EnhancementRules::canTransferStrength(*source_, *target_)) target_ = nullptr;
}

// --- content

static void showChoice(Live<ItemIconWidget> icon, Live<Label> name, const Ref<ItemSchema>& item) {
  if (icon && item)
    icon->Set(item);
  else if (icon)
    icon->Clear();
  if (!name) return;
  // Switches the parent, so that whatever surrounds the name disappears with it.
  setActive(name->node().parent(), bool(item));
  if (item) name->setText(ItemDescTool::BuildName(item->itemType()));
}

void ItemInheritWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Has to come first, since the filters of both pickers and all that is drawn below use source_
  // and target_.
  deselectUnsuitable();
  // Redraws at once instead of later, which deselects a ticket that has run out before the chances
  // and the price are worked out.
  if (selectBoostGrid) selectBoostGrid->InvalidateNow();
  for (auto& picker : {srcSelect, targetSelect}) picker->InvalidateNow();
  showChoice(srcItem, srcItemName, source_);
  showChoice(targetItem, targetItemName, target_);
  if (srcItem)
    srcItem->callback = [self = Live(*this)](ItemIconWidget&) {
      // Removing the source removes the target as well, because a target is only valid for a
      // certain source.
      if (self) self->choose(nullptr, nullptr);
    };
  if (targetItem)
    targetItem->callback = [self = Live(*this)](ItemIconWidget&) {
      if (self) self->choose(self->source_, nullptr);
    };
  auto ticket = GetBoostType();
  if (boostItemName) {
    setActive(boostItemName->node().parent(), ticket != ItemType());
    boostItemName->setText(ItemDescTool::BuildName(ticket));
  }
  showChances();
  showPrice();
}

void ItemInheritWindow::showChances() {
  auto ticket = GetBoostType();
  setActive(probabilityTitle, bool(target_));
  // The name brings its own trailing space, so that the title has no gap when there is no ticket.
  GUIHelper::setParamToLocalString(
      probabilityTitle, {ticket == ItemType() ? Text("") : Text(ItemDescTool::BuildName(ticket).str() + " ")});
  if (!probDescGrid) return;
  struct Entry {
    int place, level;
    float chance;
  };
  List<Entry> entries = empty;
  // Stays empty without a target or a ticket, and the list then shows its text for the empty
  // state.
  auto chances = target_ ? Inheriting::getChances(*source_, *target_, ticket) : List<float>(empty);
  // Lists the highest level first. Chances {0.5, 0.3, 0.2} for the levels 0 to 2 become place 0
  // with level 2 and 0.2, place 1 with level 1 and 0.3, and place 2 with level 0 and 0.5.
  for (int level = chances.size(); level-- > 0;) entries.add({entries.size(), level, chances[level]});
  probDescGrid->show<ChanceRow>(entries, [](const Entry& entry, ChanceRow& row) {
    constexpr Colour top3{1, 1, 153 / 255.f, 1}, below{153 / 255.f, 153 / 255.f, 102 / 255.f, 1};
    GUIHelper::setStrengthen(row.tmp_name, entry.level);
    if (!row.tmp_chance) return;
    row.tmp_chance->setText(GUIHelper::buildFloat(entry.chance * 100, 1, false) + "%");
    // Place follows the level, not the chance: of five levels, 4, 3 and 2 get the first colour, 1
    // and 0 the second.
    row.tmp_chance->colour = entry.place < 3 ? top3 : below;
  });
}

void ItemInheritWindow::showPrice() {
  // The cost depends on the grade of the target alone. Without a target, a price of 0 is shown.
  auto [type, price] =
      target_ ? Data::table<ItemInheritTable>()->GetCost(target_->data()->grade) : std::pair(RewardType::Topaz, 0);
  if (priceWidget) priceWidget->Set(type, price);
  using Checkers = List<Ref<ButtonHandler::IChecker>>;
  // Makes a list with a single check that fails, so that the button answers with this message.
  auto refuse = [](const char* key) -> Checkers { return {make<ButtonChecker>(false, Toast::Key(key))}; };
  auto check = [](bool good, const char* key) { return make<ButtonChecker>(good, Toast::Key(key)); };
  // These two returns also protect the checks below, which dereference both items.
  if (!source_) return GUIHelper::SetInteractable(btnConfirm, refuse("inherit.nosource"));
  if (!target_) return GUIHelper::SetInteractable(btnConfirm, refuse("inherit.notarget"));
  GUIHelper::SetInteractable(
      btnConfirm, Checkers{check(EnhancementRules::canTransferStrengthFrom(*source_), "inherit.src_nostrengthen"),
                           check(!source_->damaged(), "inherit.src_item_damaged"),
                           check(!target_->damaged(), "inherit.target_item_damaged"),
                           check(GetBoostType() != ItemType(), "inherit.need_boostitem"),
                           make<ButtonChecker>(type, price, [type = type] { return GoToShop::Offer(type); })});
}

// --- inheriting

void ItemInheritWindow::OnConfirm() {
  // The flag stops a second tap during the effect or while the reply is pending, which would
  // otherwise start another routine.
  if (isRequesting_ || ContentsLockManager::isLocked(ContentLockType::ItemStrengthen)) return;
  // The ticket is read once, here, so that the effect, the request and the payment all concern the
  // same one.
  start(CoOnConfirm(GetBoostType()));
}

void ItemInheritWindow::endEffect() {
  for (auto& effect : {ItemInheritEff, ItemInheritEff_Child_Boost, screenTouchBlock}) setActive(effect, false);
}

// Called when the window closes, and when a cut-scene hides all windows. Both stop the running routine.
void ItemInheritWindow::onDisable() {
  // A stopped routine never gets to its own resets. Without these, the window would refuse every
  // confirmation and might keep the touch block.
  isRequesting_ = false;
  endEffect();
}

// Closing the window stops this routine, and then nothing has been sent.
Routine ItemInheritWindow::CoOnConfirm(ItemType ticket) {
  isRequesting_ = true;
  setActive(ItemInheritEff_Child_Boost, ticket != ItemType());
  EnhancementParts::play(ItemInheritEff);
  // Keeps the player from changing the choice while the effect plays.
  setActive(screenTouchBlock, true);
  co_await seconds(InheritEffDuration);
  endEffect();
  // The bag may have changed during the wait, so the items are looked up and checked again before
  // their ids are sent.
  deselectUnsuitable();
  if (!target_) {  // the items have changed in the meantime
    isRequesting_ = false;
    Invalidate();
    co_return;
  }
  auto request = make<InheritItem>();
  request->srcItemUid = source_->Id;
  request->targetItemUid = target_->Id;
  request->useBoost = ticket != ItemType();
  request->boostItemType = ticket;
  // isRequesting_ stays true after the routine has ended, until one of these two callbacks resets
  // it.
  NetMsgExtension::RequestWithLock(
      request, *this, [request](ItemInheritWindow& self, InheritItem::Result& reply) { self.onReply(*request, reply); },
      [](ItemInheritWindow& self, const ReqError&) { self.isRequesting_ = false; });
}

// Works with the ids and the ticket of the request, not with source_, target_ or the current
// selection, which may have changed since it was sent.
void ItemInheritWindow::onReply(const InheritItem& request, InheritItem::Result& reply) {
  isRequesting_ = false;
  auto& team = *Session::getTeamInfo();
  {
    // The block ends the helper's lifetime right after the two changes to the items, before the
    // ticket is paid and the listeners are called.
    BattlePowerUpHelper power(false);
    team.inventory->removeItem(request.srcItemUid);
    team.setItem(reply.targetItem);
  }
  if (request.useBoost) team.inventory->payMaterial(request.boostItemType, 1);
  // Fired after all changes, so that listeners see the source gone, the new target and the ticket
  // paid.
  Session::fireInventoryModified();
  // The window may have been closed before the reply came. The team has to be updated even then;
  // only the result needs the window.
  if (!isDestroyed() && isActive()) shortResult(reply.targetItem);
}

void ItemInheritWindow::shortResult(const Ref<ItemSchema>& item) {
  // Hands over Close bound to the lifetime of the window, as the callback may come when the window
  // is gone.
  MainUI::showModal(resultRoot, node(), whileAlive(*this, &ItemInheritWindow::Close));
  if (resultIcon) resultIcon->Set(item);
  if (resultName) resultName->setText(ItemDescTool::BuildName(item->itemType()));
}

void ItemInheritWindow::onClickBlock() {
  setActive(successEff, false);
  if (!closeWithWindow) return;
  // This is the item that the window was opened with, which may differ from source_.
  auto param = getParam<Param>();
  auto item = std::get_if<Ref<ItemSchema>>(&param);
  if (item && *item && (*item)->damaged()) WindowManager::open<ItemRestoreWindow>(false, *item);
  Close();
}

}  // namespace Kelvo
