#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace Kelvo {

struct ReportDocument;

// The form by which a player reports another one. It goes with a picture of the screen as it was before.
class BadUserReportUI : public Component {
 public:
  Live<TextInput> reporterName, badUserName, description;
  Live<Button> btnSubmit, btnCancel, btnClose;
  FIELDS(reporterName, badUserName, description, btnSubmit, btnCancel, btnClose)
  static void plain(Node& node);

  static Text ReporterName();
  static uint64_t ReporterId();                                           // 0 for who isn't signed in
  static bool IsMyUserInfo(const Text& badUserName, uint64_t badUserId);  // nobody reports himself

  // To be started by who opens it. One of the callbacks comes at the end, also after the form and its opener are gone.
  static Routine Show(Text badUserName, uint64_t badUserId, Callback<> onSubmitReported, Callback<> onSubmitCanceled);
  static Live<BadUserReportUI> Show(const Text& reporterName, uint64_t reporterId, const Text& badUserName,
                                    uint64_t badUserId, const Bytes& screenshot, Callback<> onSubmitReported,
                                    Callback<> onSubmitCanceled);
  // To the issue tracker and to the game server.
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
