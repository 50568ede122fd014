/*
 * Sends the typed coupon code to the web platform and shows the outcome as a toast. OnConfirm()
 * builds the request from the logged-in user, the current team and the text input, and OnResult()
 * turns a result code into a message. A flag on the window keeps a second request from starting
 * while one is pending.
 */
#include "Kelvo/screens/store/CouponWindow.h"

#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CouponWindow)

void CouponWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node, "close");
  node.get<CouponWindow>()->input = addPlain<TextInput>(node, "Code");
}

void CouponWindow::onWake() { GUIHelper::AddButtonHandler(Btn_Confirm, *this, &CouponWindow::OnConfirm); }

void CouponWindow::OnConfirm() {
  auto login = LoginModule::Instance;
  auto user = login ? login->user() : nullptr;
  auto platform = WebPlatformClient::Instance;
  if (!user || !platform || awaitsReply_) return;
  auto check = VersionCheckModule::Instance;
  // Reports a failed request at once, without setting awaitsReply_, so the player can try again.
  if (!check || check->platformServerAddr().isEmpty())  // no service redeems coupons
    return OnResult(PacketCouponResult::ResultCode::Result_FAIL_REQUEST);
  // Set only after all early returns, because nothing but the two reply handlers below resets it.
  awaitsReply_ = true;
  auto request = WebPlatformRequest::Build(WebPlatformRequest::Url_CouponUse);
  request.insertParam("server_nid", std::to_string(user->selectedGameServerIdx()));
  request.insertParam("user_nid", std::to_string(user->userNid));
  request.insertParam("char_nid", std::to_string(Session::teamId()));
  request.insertParam("coupon_sid", input->text());
  request.insertParam("marketType", std::to_string(int(VersionCheckModule::marketType())));
  // Holds a Live handle instead of `this`, as the window may be gone when the platform answers.
  auto answered = [self = Live(*this)] {
    if (self) self->awaitsReply_ = false;
  };
  auto onReply = [answered](PacketCouponResult& reply) {
    answered();
    // OnResult() is static, so the toast and the mail refresh also work after the window was
    // destroyed.
    OnResult(reply.result_code);
  };
  platform->PostParam<PacketCouponResult>(request, onReply, [answered](const Text& error) {
    answered();
    Toast::ShowMsg(error.view());
  });
}

void CouponWindow::OnResult(PacketCouponResult::ResultCode code) {
  Toast::ShowMsg(Toast::Key("coupon", toText(code)));
  if (code == PacketCouponResult::ResultCode::Result_SUCC) MailStock::refreshMailStatus();
}

}  // namespace Kelvo
