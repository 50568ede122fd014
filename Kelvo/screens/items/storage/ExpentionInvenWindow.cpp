/*
 * Offers more places for the bag or the storage and buys them. A Room tells how to read the size,
 * the limit and the store offer of one kind, so the rest of the code has no special cases, and
 * each subclass supplies its Room. Offer() decides whether anything can be bought, loads the
 * window and calls show(), which fills in the numbers. OnYes() buys, destroys the window and calls
 * Offer() again, so each window stands for a single purchase. Both kinds share wnd_, which refers
 * to the latest window.
 */
#include "Kelvo/screens/items/storage/ExpentionInvenWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(ExpentionWindow, ExpentionInvenWindow, ExpentionWarehouseWindow)

struct ExpentionWindow::Room {
  // These are pointers to methods and not values, so each use reads the current size and the
  // current tables although the two rooms are constants.
  int (TeamTable::*size)() const;
  int (GameParameters::*maxSize)() const;
  Text (GameParameters::*storeItem)() const;
  const char *allBought, *path;

  // Null if the store has no row for the item, which callers have to check.
  Ptr<const StoreData> offer() const { return Data::row<StoreTable>((*Data::table<GameParameters>().*storeItem)()); }
};
const ExpentionWindow::Room ExpentionWindow::bag = {
    &TeamTable::CurrentInventorySize, &GameParameters::getExpandInventoryMaxCount,
    &GameParameters::getExpandInventoryStoreItem, "inventory.expandfull", "ui/windows/ExpentionInvenWindow.template"};
const ExpentionWindow::Room ExpentionWindow::storage = {
    &TeamTable::CurrentWarehouseSize, &GameParameters::getExpandWarehouseMaxCount,
    &GameParameters::getExpandWarehouseStoreItem, "warehouse.expandfull",
    "ui/windows/ExpentionWarehouseWindow.template"};

void ExpentionWindow::plain(Node& node) {
  node.name = "MoreRoomWindow";
  CloseWindowBtn::addPlain(node, "close");
  before = addPlain<Label>(node, "number_now");
  after = addPlain<Label>(node, "number_then");
  addCount = addPlain<Label>(node, "more");
  PlainParts::localize(*addCount, "inventory", "moreplaces");
  PlainParts::addBuyButton(node, "Btn_Buy", *this, &ExpentionWindow::Btn_Yes, &ExpentionWindow::price);
}

void ExpentionWindow::onWake() { GUIHelper::AddButtonHandler(Btn_Yes, *this, &ExpentionWindow::OnYes); }

// --- opening

void ExpentionWindow::Offer(const Room& room) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // Two limits apply: the size must be below the maximum, and the offer must not be used up for
  // its reset period. If either is reached, control falls through to the toast. A missing offer
  // ends the method without any message.
  if ((*team->team.*room.size)() < (*Data::table<GameParameters>().*room.maxSize)()) {
    auto offer = room.offer();
    if (!offer) return;
    if (team->GetPurchaseCount(offer->id, offer->restrictResetType) < offer->restrictLimit) {
      // An older window goes first, even one of the other kind, because wnd_ can refer to just
      // one.
      if (wnd_) wnd_->Destroy();
      auto windows = WindowManager::instance();
      auto parent = windows && windows->root ? Live<Node>(windows->root->node()) : nullptr;
      wnd_ = AssetLoader::Instance->LoadUI<ExpentionWindow>(ResourcePath(room.path), parent, false);
      if (wnd_) wnd_->show();
      return;
    }
  }
  Toast::ShowMsg(Toast::Key(room.allBought));
}

void ExpentionWindow::show() {
  // Relies on Offer(), which has checked the team and the offer right before this call.
  auto& offer = *room().offer();
  int size = (*Session::getTeamInfo()->team.*room().size)();
  if (price) price->SetStorePrice(offer, 0, 1);
  GUIHelper::setInt(before, size);
  // With 50 places and a count1 of 10, the labels get 50, 60 and 10.
  GUIHelper::setInt(after, size + offer.count1);
  GUIHelper::setFormat(addCount, {offer.count1});
  node().setIndex(INT_MAX);
  // Show() is the fallback for when the main screen doesn't take the window as a modal one.
  if (!MainUI::showModal(node(), node())) Show(true);
  SoundPlayer::play("message_box");
}

void ExpentionWindow::DoInvalidate() {
  auto offer = room().offer();
  if (!offer || !Session::getTeamInfo()) return;
  auto& cost = offer->GetPrice(0);
  // Runs when the points don't suffice. It holds the payment type by value and the window by a
  // Live reference, since it can be called long after this method has ended. The window closes
  // only if the player really goes to the shop.
  auto goToShop = [self = Live(*this), type = cost.paymentType] {
    bool goes = GoToShop::Point("notenough_point", type);
    if (goes && self) self->Close();
    return goes;
  };
  GUIHelper::SetInteractable(Btn_Yes, List<Ref<ButtonHandler::IChecker>>{make<ButtonChecker>(
                                          cost.paymentType, cost.price, Toast::Key("notenough_point"), goToShop)});
  WidgetWindow::DoInvalidate();
}

// --- buying

void ExpentionWindow::OnYes() {
  auto offer = room().offer();
  if (!offer) return;
  auto& cost = offer->GetPrice(0);
  // The points may have changed since the button was last refreshed, so they are checked again
  // before the request.
  if (!Session::getTeamInfo()->hasPoint(cost.paymentType, cost.price)) return Logger::error("notenough_point");
  auto request = make<BuyItem>();
  request->storeId = offer->id;
  StoreHelper::buy(request, [self = Live(*this)](const BuyItem::Result&) {
    if (!self) return;
    // Room and state must be read before Destroy(). The reference stays valid afterwards, because
    // it names one of the two static rooms.
    auto& room = self->room();
    bool goesOn = self->isActive();  // false if the player has closed it in the meantime
    self->Destroy();
    // Loads a new window with the new size, or shows the toast if that was the last purchase
    // possible.
    if (goesOn) Offer(room);
  });
}

}  // namespace Kelvo
