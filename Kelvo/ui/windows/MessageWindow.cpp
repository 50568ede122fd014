/*
 * Shows one message window at a time and hands the player's answer to a callback. The Show
 * functions prepare a text and go through show(), which closes the previous window, loads a new
 * one and switches on the buttons asked for. Some then add a price or a third button to the window
 * they get back. A null result means that no window could be loaded.
 */
#include "Kelvo/ui/windows/MessageWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MessageWindow)

static Text filled(const Text& category, const Text& key, const FormatArgs& args) {
  return formatValues(LocalStringMgr::getString(category, key), args);
}

void MessageWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Ok, *this, &MessageWindow::OnOk);
  GUIHelper::AddButtonHandler(Btn_Yes, *this, &MessageWindow::OnYes);
  GUIHelper::AddButtonHandler(Btn_No, *this, &MessageWindow::OnNo);
  GUIHelper::AddButtonHandler(Btn_Other, *this, &MessageWindow::OnOther);
  // Closing counts as No. The price button below stands in for Yes.
  GUIHelper::AddButtonHandler(Btn_Close, *this, &MessageWindow::OnNo);
  GUIHelper::AddButtonHandler(Btn_Price, *this, &MessageWindow::OnYes);
}

// The window has no parent screen, so it needs its own canvas, in front of everything but the loading screen.
void MessageWindow::plain(Node& node) { PlainParts::addCanvas(node, 900); }

Live<MessageWindow> MessageWindow::show(Buttons buttons, const Text& text, MessageWindowCallback callback) {
  // The previous window is closed first, even if the new one then fails to load.
  CloseWnd();
  if (!AssetLoader::Instance) return nullptr;
  wnd = AssetLoader::Instance->LoadUI<MessageWindow>(ResourcePath("ui/MessageWindow"), nullptr, true);
  if (!wnd) return nullptr;
  auto& window = *wnd;
  window.node().setActive(true);
  CloseBtn::writeTitle(window, true);
  // A part may be absent from the window, so each is tested. Btn_Other is switched off here in all
  // cases; ShowYesOtherNo turns it on afterwards.
  auto set = [](auto part, bool on) {
    if (part) part->node().setActive(on);
  };
  set(window.Btn_Ok, buttons.ok);
  set(window.Btn_Yes, buttons.yes);
  set(window.Btn_No, buttons.no);
  set(window.Btn_Other, false);
  set(window.Btn_Price, buttons.price);
  set(window.price, buttons.price);
  if (window.tmp_msg) window.tmp_msg->setText(text);
  window.callback_ = std::move(callback);
  window.node().setIndex(INT_MAX);  // in front of all other nodes
  SoundPlayer::play("message_box");
  return wnd;
}

Live<MessageWindow> MessageWindow::ShowNotice(const Text& key) { return ShowOk(key); }

Live<MessageWindow> MessageWindow::ShowOk(const Text& key, MessageWindowCallback callback, const FormatArgs& args) {
  return ShowOk("messagewindow", key, std::move(callback), args);
}

Live<MessageWindow> MessageWindow::ShowOk(const Text& category, const Text& key, MessageWindowCallback callback,
                                          const FormatArgs& args) {
  // An error key without a text of its own shows the text of UnknownError, with no args filled in.
  // Keys of other categories are looked up as they are.
  bool unknown = category == "errormsgs" && !LocalStringMgr::hasString(category, key);
  auto text = unknown ? LocalStringMgr::getString(category, "UnknownError") : filled(category, key, args);
  return show({.ok = true}, text, std::move(callback));
}

Live<MessageWindow> MessageWindow::ShowOkMsg(const Text& text, MessageWindowCallback callback) {
  return show({.ok = true}, text, std::move(callback));
}

Live<MessageWindow> MessageWindow::ShowYesNo(const Text& key, MessageWindowCallback callback, const FormatArgs& args) {
  auto text = GUIHelper::fillText(LocalStringMgr::getString("messagewindow", key), args);
  return show({.yes = true, .no = true}, text, std::move(callback));
}

template <class Price>
Live<MessageWindow> MessageWindow::showPrice(const Price& price, bool no, const Text& key,
                                             MessageWindowCallback callback, const FormatArgs& args) {
  auto window = show({.no = no, .price = true}, filled("messagewindow", key, args), std::move(callback));
  // show() only makes the price part visible, so the amount is filled in once the window exists.
  if (window && window->price) window->price->Set(price, 1);
  return window;
}
Live<MessageWindow> MessageWindow::ShowPriceYesNo(const PriceInfo& price, const Text& key,
                                                  MessageWindowCallback callback, const FormatArgs& args) {
  // There is no No button for this kind of price. The player declines with Btn_Close or the back
  // key, which both lead to OnNo.
  return showPrice(price, false, key, std::move(callback), args);
}
Live<MessageWindow> MessageWindow::ShowPriceYesNo(const StorePriceInfo& price, const Text& key,
                                                  MessageWindowCallback callback, const FormatArgs& args) {
  return showPrice(price, true, key, std::move(callback), args);
}

Live<MessageWindow> MessageWindow::ShowYesOtherNo(const Text& key, MessageWindowCallback callback,
                                                  MessageWindowCallback otherCallback, const Text& textOtherBtn,
                                                  const FormatArgs& args) {
  auto window = ShowYesNo(key, std::move(callback), args);
  if (!window) return nullptr;
  // Has to follow ShowYesNo, since that loads a new window and switches Btn_Other off.
  window->callback2_ = std::move(otherCallback);
  if (window->Btn_Other) window->Btn_Other->node().setActive(true);
  if (window->tmp_otherBtn) window->tmp_otherBtn->setText(textOtherBtn);
  if (window->layoutBtns) window->layoutBtns->setEnabled(true);
  return window;
}

void MessageWindow::ShowConfirmWindowIf(bool showConfirm, const Text& key, Callback<> actionOnYes,
                                        const FormatArgs& args) {
  // Without confirmation the action runs at once, before this function returns, and a message that
  // is already open stays.
  if (!showConfirm) {
    if (actionOnYes) actionOnYes();
    return;
  }
  ask(key, args, [actionOnYes] {
    if (actionOnYes) actionOnYes();
  });
}

void MessageWindow::CloseWnd() {
  if (!wnd) return;
  wnd->Close();
  // Tested again, because Close may already have destroyed the window and emptied the handle.
  if (wnd) wnd->Destroy();
  wnd = nullptr;
}

void MessageWindow::OnBackKey() {
  if (!isMessageWindowActive()) return;
  // The back key means OK where that is the visible choice, otherwise No. It doesn't accept a
  // question or a price.
  if (wnd->Btn_Ok && wnd->Btn_Ok->node().active())
    wnd->OnOk();
  else
    wnd->OnNo();
}

bool MessageWindow::isMessageWindowActive() { return wnd && wnd->isActive(); }

void MessageWindow::SetRewards(const List<Ref<PointElem>>& points, RewardWidget::RewardPointType pointType) {
  // An absent list leaves the grid as it is, while an empty one clears it.
  if (points.isAbsent() || !rewardGrid) return;
  auto& grid = rewardGrid->node();
  // Removed at once, so that the old entries don't share the grid with the new ones.
  for (auto* child : grid.children()) destroyNow(*child);
  for (auto& point : points) RewardWidget::CreatePoint(grid, point->type, point->point, pointType);
}

void MessageWindow::answer(const MessageWindowCallback& callback, MessageWindowResultType result) {
  // The callback may be a member of this window, so it is copied before Destroy. It runs last, so
  // it can open the next message with this one already dismissed.
  auto call = callback;
  Destroy();
  if (call) call(result);
}

}  // namespace Kelvo
