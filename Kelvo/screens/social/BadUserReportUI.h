#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace Kelvo {

struct ReportDocument;

// Form for reporting another player. It is sent with a screenshot that was taken before the form opened.
class BadUserReportUI : public Component {
 public:
  Live<TextInput> reporterName, badUserName, description;
  Live<Button> btnSubmit, btnCancel, btnClose;
  FIELDS(reporterName, badUserName, description, btnSubmit, btnCancel, btnClose)
  void plain(Node& node);

  static Text ReporterName();
  static uint64_t ReporterId();                                           // 0 if nobody is signed in
  static bool IsMyUserInfo(const Text& badUserName, uint64_t badUserId);  // players can't report themselves

  // Takes a screenshot, then opens the form. The caller must start the routine. One of the callbacks is always called
  // at the end, even if the form and the caller no longer exist.
  static Routine Show(Text badUserName, uint64_t badUserId, Callback<> onSubmitReported, Callback<> onSubmitCanceled);
  static Live<BadUserReportUI> Show(const Text& reporterName, uint64_t reporterId, const Text& badUserName,
                                    uint64_t badUserId, const Bytes& screenshot, Callback<> onSubmitReported,
                                    Callback<> onSubmitCanceled);
  // Sends the report to the issue tracker and to the game server.
  static void SubmitReport(uint64_t reporterId, uint64_t badUserId, ReportDocument document, Callback<> onReported,
                           Callback<> onFailure);

  void onWake() override;

 private:
  void OnSubmit();
  void OnCancel();
  bool isComplete();

  uint64_t reporterId_ = 0, badUserId_ = 0;
  Bytes screenshot_;
  Callback<> onSubmitReported_, onSubmitCanceled_;
};

}  // namespace Kelvo
