#pragma once
#include "Kelvo/core/LocalStringMgr.h"
#include "Kelvo/ui/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace Kelvo {

ENUM(MessageWindowResultType, Yes, No, Cancel, Ok, Other);
using MessageWindowCallback = Callback<MessageWindowResultType>;

// Tells the player something, or asks. There is one; the next takes its place, and the callback of the old never runs.
// Texts are keys of "messagewindow" unless a category is named.
class MessageWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Ok, Btn_Yes, Btn_No, Btn_Other, Btn_Close, Btn_Price;
  Live<Label> tmp_title, tmp_msg, tmp_otherBtn;
  FIELDS(base<WidgetWindow>(this), Btn_Ok, Btn_Yes, Btn_No, Btn_Other, Btn_Close, Btn_Price, tmp_title, tmp_msg,
         tmp_otherBtn)

  static Live<MessageWindow> ShowNotice(const Text& key);
  static Live<MessageWindow> ShowOk(const Text& key, MessageWindowCallback callback = {}, const FormatArgs& args = {});
  static Live<MessageWindow> ShowOk(const Text& category, const Text& key, MessageWindowCallback callback = {},
                                    const FormatArgs& args = {});
  static Live<MessageWindow> ShowOkMsg(const Text& text, MessageWindowCallback callback = {});  // as it stands
  static Live<MessageWindow> ShowYesNo(const Text& key, MessageWindowCallback callback, const FormatArgs& args = {});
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
  static void CloseWnd();
  static bool isMessageWindowActive();
  static Live<MessageWindow> GetMessageWindow();
};

}  // namespace Kelvo
