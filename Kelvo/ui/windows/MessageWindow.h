#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace engine {
class LineLayout;
}

namespace Kelvo {

ENUM(MessageWindowResultType, Yes, No, Cancel, Ok, Other);
using MessageWindowCallback = Callback<MessageWindowResultType>;

// Shows a message or asks a question. Only one can be open: a new one replaces it, without running the old callback. A
// button destroys the window before it runs the callback, so the callback may open the next one.
// Texts are keys of the category "messagewindow" unless another category is passed.
class MessageWindow : public WidgetWindow {
 public:
  Live<GridLayout> rewardGrid;
  Live<LineLayout> layoutBtns;
  Live<Button> Btn_Ok, Btn_Yes, Btn_No, Btn_Other, Btn_Close, Btn_Price;
  Live<Label> tmp_title, tmp_msg, tmp_otherBtn;
  Live<PriceWidget> price;
  FIELDS(base<WidgetWindow>(this), rewardGrid, layoutBtns, Btn_Ok, Btn_Yes, Btn_No, Btn_Other, Btn_Close, Btn_Price,
         tmp_title, tmp_msg, tmp_otherBtn, price)

  static Live<MessageWindow> ShowNotice(const Text& key);
  static Live<MessageWindow> ShowOk(const Text& key, MessageWindowCallback callback = {}, const FormatArgs& args = {});
  // Unknown keys of the category "errormsgs" show "UnknownError".
  static Live<MessageWindow> ShowOk(const Text& category, const Text& key, MessageWindowCallback callback = {},
                                    const FormatArgs& args = {});
  // Shows the text itself, not a key.
  static Live<MessageWindow> ShowOkMsg(const Text& text, MessageWindowCallback callback = {});
  static Live<MessageWindow> ShowYesNo(const Text& key, MessageWindowCallback callback, const FormatArgs& args = {});
  // Calls onYes only if the player answers "yes" and the owner, if there is one, still exists:
  //   MessageWindow::ask("exchange.confirmtosell", {name, price}, *this, &ExchangeRegisterWidget::sell);
  template <class F>
  static Live<MessageWindow> ask(const Text& key, const FormatArgs& args, F onYes) {
    auto answered = [onYes](MessageWindowResultType answer) {
      if (answer == MessageWindowResultType::Yes) onYes();
    };
    return ShowYesNo(key, answered, args);
  }
  template <std::derived_from<Living> X, class F>
  static Live<MessageWindow> ask(const Text& key, const FormatArgs& args, X& owner, F onYes) {
    return ask(key, args, whileAlive(owner, std::move(onYes)));
  }
  template <class F>
  static Live<MessageWindow> ask(const Text& key, F onYes) {
    return ask(key, {}, std::move(onYes));
  }
  template <std::derived_from<Living> X, class F>
  static Live<MessageWindow> ask(const Text& key, X& owner, F onYes) {
    return ask(key, {}, owner, std::move(onYes));
  }
  static Live<MessageWindow> ShowPriceYesNo(const PriceInfo& price, const Text& key, MessageWindowCallback callback,
                                            const FormatArgs& args = {});
  static Live<MessageWindow> ShowPriceYesNo(const StorePriceInfo& price, const Text& key,
                                            MessageWindowCallback callback, const FormatArgs& args = {});
  static Live<MessageWindow> ShowYesOtherNo(const Text& key, MessageWindowCallback callback,
                                            MessageWindowCallback otherCallback, const Text& textOtherBtn,
                                            const FormatArgs& args = {});
  // Calls actionOnYes at once if showConfirm is false.
  static void ShowConfirmWindowIf(bool showConfirm, const Text& key, Callback<> actionOnYes,
                                  const FormatArgs& args = {});
  static void CloseWnd();   // without running the callback
  static void OnBackKey();  // answers Ok if there is an Ok button, else No
  static bool isMessageWindowActive();
  static Live<MessageWindow> GetMessageWindow() { return wnd; }
  static Live<MessageWindow> GetActiveMessageWindow() { return wnd; }  // may be hidden

  void SetRewards(const List<Ref<PointElem>>& points, RewardWidget::RewardPointType pointType);

  void OnCloseWindowBtn() override { OnNo(); }
  void onWake() override;
  void plain(Node& node);

 private:
  struct Buttons {
    bool ok = false, yes = false, no = false, price = false;
  };
  static Live<MessageWindow> show(Buttons buttons, const Text& text, MessageWindowCallback callback);
  template <class Price>
  static Live<MessageWindow> showPrice(const Price& price, bool no, const Text& key, MessageWindowCallback callback,
                                       const FormatArgs& args);
  void answer(const MessageWindowCallback& callback, MessageWindowResultType result);
  void OnOk() { answer(callback_, MessageWindowResultType::Ok); }
  void OnYes() { answer(callback_, MessageWindowResultType::Yes); }
  void OnNo() { answer(callback_, MessageWindowResultType::No); }
  void OnOther() { answer(callback2_, MessageWindowResultType::Other); }

  static inline Live<MessageWindow> wnd;
  MessageWindowCallback callback_, callback2_;
};

}  // namespace Kelvo
