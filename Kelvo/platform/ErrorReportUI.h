#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/platform/ReportDocument.h"

namespace Kelvo {

// The form for error reports by managers. Only one can be open at a time.
class ErrorReportUI : public Component {
 public:
  Live<TextInput> reporterName, subject, desc;
  Live<Button> Btn_Report, Btn_Cancel;
  FIELDS(reporterName, subject, desc, Btn_Report, Btn_Cancel)
  void plain(Node& node);

  static inline Live<ErrorReportUI> instance;
  // Returns null while another form is open.
  static Live<ErrorReportUI> Show(const Text& reporterName, bool canEditName, const Bytes& screenshot,
                                  const Text& deepLog, Callback<ReportDocument> callback);
  void Close();

  void onWake() override;

 private:
  void OnReport();
  Bytes screenshot_;
  Text deepLog_;
  Callback<ReportDocument> callback_;
};

}  // namespace Kelvo
