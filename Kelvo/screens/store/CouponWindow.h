#pragma once
#include "Kelvo/net/WebPlatformClient.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Redeems a coupon code. The reward is sent by mail.
class CouponWindow : public WidgetWindow {
 public:
  Live<TextInput> input;
  Live<Button> Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), input, Btn_Confirm)
  void plain(Node& node);

  void OnConfirm();
  static void OnResult(PacketCouponResult::ResultCode code);

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void onWake() override;

 private:
  bool awaitsReply_ = false;  // until the platform has answered
};

}  // namespace Kelvo
