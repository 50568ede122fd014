/*
 * Takes the amount of a castle bid from a slider or a number pad and sends it to the server. Set()
 * must run before the window is shown, as it stores the castle, the stones and the lowest bid. The
 * two controls then update each other, and isTyping_ stops the echo while the pad leads.
 */
#include "Kelvo/screens/guild/battles/GuildCastleBidWindow.h"

#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildCastleBidWindow)

void GuildCastleBidWindow::plain(Node& node) {
  node.name = "BidWindow";  // the name gives it the plain look of a window
  tmp_ownSkylight = addPlain<Label>(node, "stone_count");
  auto& bid = addPlain<Label>(node, "bid_count");
  slider = OptionSlider::addPlainCount(node, "bid");
  numPad = addPlain<NumPad>(node, "numPad");
  auto& pad = *numPad;
  for (Component* needless : std::initializer_list<Component*>{slider->input.get(), pad.num.get(),
                                                               pad.Btn_Confirm.get(), pad.Btn_Cancel.get()})
    destroyNow(needless->node());
  // Must follow the loop, which would otherwise destroy this label in place of the pad's own.
  pad.num = bid;
  Btn_Confirm = addPlain<Button>(node, "Btn_Offer");
  Btn_Close = addPlain<Button>(node, "Btn_Back");
}

void GuildCastleBidWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &GuildCastleBidWindow::OnConfirm, "castle_bidding");
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](GuildCastleBidWindow& self) { self.Close(); });
  if (slider) slider->onValueChanged.add(*this, &GuildCastleBidWindow::OnValueChanged);
}

int GuildCastleBidWindow::newBid() const {
  // The pad goes first, because it can hold an unfinished number that the slider can't. With
  // neither control the bid is 0.
  return numPad ? toInt(numPad->value()) : slider ? toInt(slider->value()) : 0;
}

void GuildCastleBidWindow::Set(const GuildBattleRules::CastleView& view) {
  // Requires a known castle, which the page checks before calling.
  castleId_ = view.castle->castleId;
  ownSkylight_ = view.stonesToBid();
  minBid_ = view.castle->GetMinBidPrice();
  if (slider) {
    slider->step = 1;
    slider->setRange(minBid_, ownSkylight_);
    slider->setValue(minBid_);
  }
  if (numPad)
    numPad->Show(*this, &GuildCastleBidWindow::onTyped, [](GuildCastleBidWindow&, int64_t) {}, minBid_, ownSkylight_);
}

void GuildCastleBidWindow::OnValueChanged(int64_t value) {
  // Moving the slider updates the pad. When the change came from typing, the pad keeps what was
  // typed.
  if (numPad && !isTyping_) numPad->SetValue(value);
  Invalidate();
}

// An unfinished number may be below the lowest bid, which the slider can't show. isTyping_ keeps the slider from
// correcting the typed number.
void GuildCastleBidWindow::onTyped(int64_t value) {
  isTyping_ = true;
  if (slider) slider->setValue(value);
  isTyping_ = false;
  Invalidate();
}

void GuildCastleBidWindow::DoInvalidate() {
  GUIHelper::setInt(tmp_ownSkylight, ownSkylight_);
  // With a lowest bid of 10, a typed 1 disables the button until another digit makes it enough.
  GUIHelper::SetInteractable(Btn_Confirm, newBid() >= minBid_, Toast::Key("castlebattlebid", "invalidbid"));
}

void GuildCastleBidWindow::OnConfirm() {
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_Castle)) return;
  auto request = make<CastleBattleBid_Request>();
  request->castleId = castleId_;
  request->bid = newBid();
  NetMsgExtension::RequestWithLock(request, *this, [](GuildCastleBidWindow& self, CastleBattleBid_Request::Result&) {
    Toast::ShowMsg(Toast::Key("castlebattlebid", "bidcounts"));
    // The toast appears in either case, but the window may have gone before the reply came.
    if (!self.isDestroyed()) self.Close();
  });
}

}  // namespace Kelvo
