#pragma once
#include "Kelvo/net/WebPlatformClient.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Takes the code of a coupon. What it gives comes by mail.
class CouponWindow : public WidgetWindow {
 public:
  Live<TextInput> input;
  Live<Button> Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), input, Btn_Confirm)
  static void plain(Node& node);

  void OnConfirm();
  static void OnResult(PacketCouponResult::ResultCode code);

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void onWake() override;

 private:
  bool waits_ = false;  // for the service's answer
};

}  // namespace Kelvo
