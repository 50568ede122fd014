#pragma once
#include "Kelvo/Base.h"
#include "Kelvo/platform/ReportDocument.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace Kelvo {

struct ErrorReportSetting;

// Files reports in an issue tracker without a server of the game in between.
namespace RedmineReporter {

// A file that was uploaded, for the issue that refers to it.
struct Attachment : Record {
  Text token, filename, content_type;
  FIELDS(token, filename, content_type)
};

// The callback hears whether the issue is there.
Routine DoReportRoutine(Ref<ErrorReportSetting> setting, ReportDocument doc, Callback<bool> callback);

}  // namespace RedmineReporter
}  // namespace Kelvo
