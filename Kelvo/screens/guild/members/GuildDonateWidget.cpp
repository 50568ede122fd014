/*
 * Lets the player move stones from the bag to a gift list and donate them. The bag isn't touched
 * while choosing: donating records the chosen amounts, and DoInvalidate shows the bag minus these.
 * Only a successful reply takes the stones from the inventory, after which the choice is cleared.
 */
#include "Kelvo/screens/guild/members/GuildDonateWidget.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildDonateWidget)

// --- GuildDonation

static void addTo(GuildDonation::Stones& stones, ItemType kind, int amount) {
  // Keeps one entry per kind, and a negative amount subtracts. The entries are created here and
  // are not the bag's own stacks, so changing them leaves the bag as it is.
  if (auto known = stones.getIf([&](auto& stone) { return stone->type() == kind; }))
    known->addNum(amount);
  else
    stones.add(make<MaterialSchema>(0, kind, amount));
}

GuildDonation::Stones GuildDonation::stonesIn(const Inventory& bag) {
  Stones stones = empty;
  // Two stacks of 99 and 20 of the same kind become one entry of 119. Stacks without a table row
  // are skipped.
  for (auto& stack : bag.stackables)
    if (auto row = stack->data(); row && row->canDonateToGuild()) addTo(stones, stack->type(), stack->num);
  return stones;
}

GuildDonation::Stones GuildDonation::left(const Inventory& bag) const {
  auto stones = stonesIn(bag);
  for (auto& taken : chosen_) addTo(stones, taken->type(), -taken->num);
  // With 119 in the bag and 100 chosen, 19 remain. A kind chosen completely reaches 0 and
  // disappears from the list.
  stones.removeIf([](auto& stone) { return stone->num <= 0; });
  return stones;
}

void GuildDonation::add(ItemType kind, int amount) { addTo(chosen_, kind, amount); }
void GuildDonation::remove(ItemType kind) {
  chosen_.removeIf([&](auto& stone) { return stone->type() == kind; });
}

// --- GuildDonateWidget

void GuildDonateWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "DonateWindow";
  for (auto [grid, name, key] : {std::tuple(&inventory, "bag", "stones.bag"), {&selected, "gift", "stones.gift"}}) {
    *grid = addPlainGrid(node, name, Vector2::one * 80);
    (*grid)->setEmptyText("GuildWindow", key);
  }
  Btn_Reset = addPlain<Button>(node, "Btn_PutBack");
  Btn_Confirm = addPlain<Button>(node, "Btn_Give");
  split = addScreen<ItemSplitWidget>(node, "HowManyWindow");
  split->node().setActive(false);
}

void GuildDonateWidget::onWake() {
  if (split) split->node().setParent(&node(), false);  // covers the whole panel
  GUIHelper::AddButtonHandler(Btn_Reset, *this, &GuildDonateWidget::OnReset);
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &GuildDonateWidget::OnConfirm, "donation");
}

void GuildDonateWidget::Show(bool show) {
  // Each opening starts with an empty gift list.
  if (show) donating.clear();
  if (split) split->node().setActive(false);
  WidgetBase::Show(show);
}

// False means that only the amount window was closed and the panel is still open.
bool GuildDonateWidget::Close() {
  if (!split || !split->isOpened(true)) return WidgetBase::Close();
  split->Close();
  return false;
}

void GuildDonateWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  auto fill = [](Live<SmartGrid> grid, const GuildDonation::Stones& stones, auto onTap) {
    if (!grid) return;
    grid->show<ItemIconWidget>(stones, [onTap](auto& stone, ItemIconWidget& icon) {
      icon.Set(stone);
      icon.callback = [onTap, stone](ItemIconWidget&) { onTap(stone); };
    });
  };
  fill(inventory, donating.left(*team->inventory), whileAlive(*this, &GuildDonateWidget::pick));
  // Tapping a chosen stone puts its whole amount back, not just one piece.
  fill(selected, donating.chosen(), [self = Live(*this)](auto& stone) {
    if (!self) return;
    self->donating.remove(stone->type());
    self->Invalidate();
  });
  GUIHelper::SetInteractable(Btn_Confirm, !donating.chosen().isEmpty());
}

void GuildDonateWidget::pick(const Ref<MaterialSchema>& stone) {
  if (!split) return;
  // The upper limit is what is left after earlier picks, which keeps the chosen total within the
  // bag: after 100 of 119, at most 19 more.
  split->Set(stone, 1, stone->num, [self = Live(*this)](const Ref<MaterialSchema>& picked, int amount) {
    if (!self || amount < 1) return;
    self->donating.add(picked->type(), amount);
    self->Invalidate();
  });
  split->Show(true);
}

void GuildDonateWidget::OnReset() {
  donating.clear();
  Invalidate();
}

void GuildDonateWidget::OnConfirm() {
  if (openRequest_) return;
  auto request = make<GuildDonate>();
  // The stones are copied, so taps made while waiting for the reply don't alter the amounts that
  // were sent and are paid below.
  request->mat = donating.chosen().convertAll([](auto& stone) { return make<MaterialSchema>(*stone); });
  openRequest_ = request;
  NetMsgExtension::RequestWithLock(request, *this, [request](GuildDonateWidget& self, GuildDonate::Result&) {
    // The inventory is updated even if the panel is gone by now. If it still exists, the choice
    // must be cleared too, or left would subtract the same stones a second time.
    for (auto& stone : request->mat) Session::getTeamInfo()->inventory->payMaterial(stone->type(), stone->num);
    Session::fireInventoryModified();
    if (!self.isDestroyed()) self.OnReset();
  });
}

}  // namespace Kelvo
