#include "Kelvo/devtools/MYLOG.h"

#include "Kelvo/core/data/ClientSaveData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

void MYLOG::Log(std::string_view title, std::string_view line) {
  if (ClientSaveData::LogEnabled.get()) Logger::log(format("[{0}] {1}", title, line));
}

void MYLOG::ErrorOnce(std::string_view title, std::string_view line) {
  static Set<Text> known = empty;
  if (known.add(title)) Logger::error(format("[{0}] {1}", title, line));
}

}  // namespace Kelvo
