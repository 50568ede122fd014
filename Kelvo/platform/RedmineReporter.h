#pragma once
#include "Kelvo/Base.h"
#include "Kelvo/platform/ReportDocument.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace Kelvo {

struct ErrorReportSetting;

// Creates issues in an issue tracker directly, without a game server.
namespace RedmineReporter {

// An uploaded file that an issue refers to.
struct Attachment : Record {
  Text token, filename, content_type;
  FIELDS(token, filename, content_type)
};

// The callback receives whether the issue was created.
Routine DoReportRoutine(Ref<ErrorReportSetting> setting, ReportDocument doc, Callback<bool> callback);

}  // namespace RedmineReporter
}  // namespace Kelvo
