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

// Tells the player something, or asks. There is one; the next takes its place, and the callback of the old never runs.
// A press destroys the window before it calls back, so the callback may open the next.
// Texts are keys of "messagewindow" unless a category is named.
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
  // An error without a text reads as "UnknownError".
  static Live<MessageWindow> ShowOk(const Text& category, const Text& key, MessageWindowCallback callback = {},
                                    const FormatArgs& args = {});
  static Live<MessageWindow> ShowOkMsg(const Text& text, MessageWindowCallback callback = {});  // as it stands
  static Live<MessageWindow> ShowYesNo(const Text& key, MessageWindowCallback callback, const FormatArgs& args = {});
  // For who acts only on "yes", and only while the owner lives, where there is one:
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
  // Acts at once when nothing is to be confirmed.
  static void ShowConfirmWindowIf(bool showConfirm, const Text& key, Callback<> actionOnYes,
                                  const FormatArgs& args = {});
  static void CloseWnd();   // without an answer
  static void OnBackKey();  // presses Ok where nothing else can be answered
  static bool isMessageWindowActive();
  static Live<MessageWindow> GetMessageWindow() { return wnd; }
  static Live<MessageWindow> GetActiveMessageWindow() { return wnd; }  // it may be hidden

  void SetRewards(const List<Ref<PointElem>>& points, RewardWidget::RewardPointType pointType);

  void OnCloseWindowBtn() override { OnNo(); }
  void onWake() override;
  static void plain(Node& node);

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
