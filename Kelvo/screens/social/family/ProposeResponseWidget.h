#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {
struct FamilySchema;
}

namespace Kelvo {

class AvatarWidget;
class ItemIconWidget;

// A notice that closes automatically.
class ProposeNoticeWidget : public WidgetWindow {
 public:
  float stampCoolTime = 3;  // seconds
  Live<Label> txt_message;
  Live<Slider> stampTimeline;
  FIELDS(stampCoolTime, txt_message, stampTimeline)
  void Set(const Text& name, bool isPropose);
  void onFrame() override;

 private:
  double start_ = 0;
};

// Asks the player to answer a proposal or an adoption, or shows the result of one. There is a single instance, which
// the next one replaces.
class ProposeResponseWidget : public WidgetWindow {
 public:
  ENUM(WindowType, Arrived, Completed, Success, ArrivedAdopt);
  static constexpr int daysToAnswer = 7;

  struct CompleteWidget {
    Live<Node> root;
    Live<Label> txt_name, txt_msg;
    Live<Button> btn_accept, btn_show_list;
    FIELDS(root, txt_name, txt_msg, btn_accept, btn_show_list)
  };
  struct SuccessWidget {
    Live<Node> root;
    Live<Label> txt_weddingring_buff_val, txt_spouse_buff_val;
    Live<Button> btn_accept;
    Live<ItemIconWidget> iconWidget;
    FIELDS(root, txt_weddingring_buff_val, txt_spouse_buff_val, btn_accept, iconWidget)
  };
  struct ArrivedFamilyAdoptWidget {
    Live<Node> root;
    Live<Button> btn_accept, btn_reject, btn_show_list, btn_close;
    Live<AvatarWidget> fatherIcon, motherIcon;
    Live<Label> txt_message01, txt_message02, txt_remaintime;
    FIELDS(root, btn_accept, btn_reject, btn_show_list, btn_close, fatherIcon, motherIcon, txt_message01, txt_message02,
           txt_remaintime)
  };

  Live<Node> bgObj;
  Live<Node> arrivedWidget;  // contains the members from txt_title on
  CompleteWidget completeProposeWidget;
  SuccessWidget successProposeWidget;
  ArrivedFamilyAdoptWidget arrivedFamilyAdoptWidget;
  Live<ProposeNoticeWidget> noticeWidget;
  Live<Label> txt_title, txt_message, txt_remaintime;
  Live<Button> btn_accept, btn_reject, btn_show_list;
  Live<ItemIconWidget> ringIcon;
  FIELDS(base<WidgetWindow>(this), bgObj, arrivedWidget, completeProposeWidget, successProposeWidget,
         arrivedFamilyAdoptWidget, noticeWidget, txt_title, txt_message, txt_remaintime, btn_accept, btn_reject,
         btn_show_list, ringIcon)
  void plain(Node& node);

  using WidgetWindow::Show;
  // `teamId` is the player who has proposed, the player himself for Completed, or the head of the family that adopts
  // him.
  static Live<ProposeResponseWidget> Show(WindowType type, const Text& name, uint64_t teamId,
                                          Callback<bool> responseCallback = {});
  static void CloseWnd();
  static void closeEnded(const FamilySchema& request);  // closes the window if it is about this request
  static Live<ProposeResponseWidget> GetMessageWindow() { return wnd_; }
  static USec endOf(const FamilySchema& request);  // the time when the request expires
  // Disables the answers for a second. For a window that opens by itself: a tap that was meant for what it covers must
  // not accept a proposal.
  void ignoreStrayTaps() { start(enableAnswersLater()); }

  void onWake() override;

 private:
  void Set(WindowType type, const Text& name, uint64_t teamId, Callback<bool> responseCallback);
  void showArrived(const Text& name);
  void showSuccess();
  void showAdoption(const Text& name);
  Routine enableAnswersLater();
  void answer(bool accepted);
  void answerAdoption(bool accepted);
  void end(bool accepted);
  void ShowList();
  Ref<FamilySchema> request() const;  // null if the request has ended in the meantime

  static inline Live<ProposeResponseWidget> wnd_;
  WindowType windowType_{};
  uint64_t proposerId_ = 0;
  Callback<bool> responseCallback_;
};

}  // namespace Kelvo
