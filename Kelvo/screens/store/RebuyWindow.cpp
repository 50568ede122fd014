/*
 * Lets the player exchange a freshly won pet or vehicle for another, step by step. showResultEff()
 * opens the window with the first step, and RefreshUI() takes price and limits from RebuyTable.
 * OnRebuy() sends the current element and count, onRebought() applies the reply to the session,
 * and OpenCard() then plays the reveal. elem_ and rebuyCount_ must always describe the card on
 * show, as both go into the next request.
 */
#include "Kelvo/screens/store/RebuyWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/store/FullScreenBlockButton.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RebuyWindow)

void RebuyWindow::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.get<Image>()->bare = {0.03f, 0.04f, 0.07f, 0.96f};
  node.get<Image>()->hitTarget = true;
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = points.topaz = true;
  item = addPlain<StoreResultItem>(node, "card");
  constexpr float size = 1.5f, below = -190;
  item->node().setScale(Vector3::one * size);
  pin(item->node(), {0.5f, 0.6f}, {});
  auto addLine = [&](const char* key, float y) {
    auto& label = addText(node, key, {0, y}, {640, look.line}, look.normal);
    localize(label, "StoreResultWindow_Small", key);
    return &label;
  };
  rebuyDesc = addLine("rebuy.desc", below);
  warning = addLine("rebuy.left", below - 30);
  addBuyButton(node, "Btn_Rebuy", *this, &RebuyWindow::Btn_Rebuy, &RebuyWindow::RebuyPrice, "Swap");
  Rect::of(Btn_Rebuy->node()).setSize({220, 1.2f * look.line});
  Rect::of(Btn_Rebuy->node()).setAnchoredPos({0, below - 90});
  animationStoreResultItem = addPlain<StoreResultMoveAnimation>(node, "large");
  fullScreenBlockButton = addPlain<FullScreenBlockButton>(node, "taps");
}

void RebuyWindow::onWake() {
  // Keeps touches from reaching anything behind the window.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](RebuyWindow&) {});
  GUIHelper::AddButtonHandler(Btn_Rebuy, *this, &RebuyWindow::OnRebuy);
}

// The switch is static and thus not tied to this window, so onDisable() has to turn it back.
void RebuyWindow::onEnable() { StoreResultMoveAnimation::setOrthographic(true); }

void RebuyWindow::onDisable() {
  StoreResultMoveAnimation::setOrthographic(false);
  // If the window closes during the reveal, the card is still hidden by OpenCard() and the touches
  // are still blocked. Both are restored here, so that the window can be opened again.
  if (item && item->anim) {
    item->anim->node().setActive(true);
    item->anim->ResetAnimation();
  }
  if (animationStoreResultItem) animationStoreResultItem->Clear();
  if (fullScreenBlockButton) fullScreenBlockButton->ClearBlock();
}

void RebuyWindow::showResultEff(const Ref<IRebuyable>& rebuyable, const Ref<SystemMsgConfig>& systemMsgConfig) {
  auto window = WindowManager::open<RebuyWindow>();
  if (!window) return;
  window->systemMsgConfig_ = systemMsgConfig;
  // Removes a block that an earlier reveal may have left, before the new card is shown.
  if (window->fullScreenBlockButton) window->fullScreenBlockButton->ClearBlock();
  window->Set(rebuyable, 1);
  if (window->animationStoreResultItem) window->animationStoreResultItem->Init();
}

void RebuyWindow::Set(const Ref<IRebuyable>& rebuyable, int rebuyCount) {
  rebuyCount_ = rebuyCount;
  elem_ = StoreResultElem::of(rebuyable);
  if (item) {
    item->Set(elem_, GradeType::URS, {});
    // The card is shown face up at once. When it comes from an exchange, OpenCard() hides it again
    // and plays the reveal over it.
    item->IsOpen = true;
    item->OnMoveComplete();
  }
  RefreshUI();
}

// The player may have bought crystals in the meantime.
void RebuyWindow::DoInvalidate() { RefreshUI(); }

void RebuyWindow::RefreshUI() {
  auto table = Data::table<RebuyTable>();
  // No step is found once the exchanges for this type are used up, and the button then disappears.
  auto step = table ? table->Find(elem_.Type(), rebuyCount_) : nullptr;
  int steps = table ? table->GetMaxRebuyCount(elem_.Type()) : 0;
  SceneHelper::setActive(Btn_Rebuy, bool(step));
  if (step) {
    if (RebuyPrice) RebuyPrice->Set(step->rebuyPriceType, step->rebuyPrice);
    // Captures the type by value, since the checker keeps the function longer than `step` is in
    // scope. It offers the matching shop when the player can't pay.
    auto goToShop = [type = step->rebuyPriceType] { return GoToShop::Offer(type); };
    GUIHelper::SetInteractable(Btn_Rebuy, {make<ButtonChecker>(step->rebuyPriceType, step->rebuyPrice, goToShop)});
  }
  GUIHelper::setParamToLocalString(rebuyDesc, {steps});
  // rebuyCount_ is the number of the next exchange, so that one still counts as left. With 5
  // steps, count 1 gives 5 - 1 + 1 = 5, and count 5 gives 1.
  GUIHelper::setParamToLocalString(warning, {steps - rebuyCount_ + 1});
}

void RebuyWindow::OnRebuy() {
  auto request = make<RebuyItem>();
  request->type = elem_.Type();
  request->rebuySourceId = elem_.Id();
  request->rebuyCount = rebuyCount_;
  NetMsgExtension::RequestWithLock(request, *this, &RebuyWindow::onRebought);
}

void RebuyWindow::onRebought(RebuyItem::Result& reply) {
  // The exchanged one leaves the team before the reward is added. This happens even if the window
  // has been closed, because the exchange is already done.
  if (auto team = Session::getTeamInfo()) {
    if (reply.type == RewardItemType::Vehicle) team->removeVehicle(reply.rebuySourceId);
    if (reply.type == RewardItemType::Pet) team->removePet(reply.rebuySourceId);
  }
  Session::applyReward(reply.reward, {.showGetItem = false});
  // From here on only the display is concerned. The id differs if the window has been opened for
  // another card while the request was under way.
  if (isDestroyed() || !isActive() || elem_.Id() != reply.rebuySourceId) return;
  Ref<IRebuyable> won;
  if (reply.reward && !reply.reward->pets.isEmpty())
    won = reply.reward->pets[0];
  else if (reply.reward && !reply.reward->vehicles.isEmpty())
    won = reply.reward->vehicles[0];
  // Without a pet or vehicle in the reply there is nothing to show or to exchange further.
  if (!won) return void(Close());
  // Takes the count from the reply instead of adding one here, so that the next request matches
  // it. Set() must run before OpenCard(), which reads elem_.
  Set(won, reply.rebuyCount);
  OpenCard();
}

void RebuyWindow::OpenCard() {
  if (!item || !item->anim || !animationStoreResultItem) return;
  // Hides the card in its place while the large one moves from there and opens.
  item->anim->node().setActive(false);
  if (fullScreenBlockButton) fullScreenBlockButton->SetBlock([] {});  // blocks touches until the card has moved back
  // Copies, so that the announcement names this card even if the window is closed or shows another
  // by then.
  auto elem = elem_;
  auto config = systemMsgConfig_;
  animationStoreResultItem->MoveAndOpen(
      elem, item->anim->node().worldPos(), true, GradeType::S, [elem, config] { elem.announce(config); },
      [self = Live(*this)] {
        if (!self) return;
        self->item->OnMoveComplete();
        if (self->fullScreenBlockButton) self->fullScreenBlockButton->ClearBlock();
      });
}

}  // namespace Kelvo
