#pragma once
#include <string_view>

#include "Kelvo/Base.h"

// Diagnostic log lines with a title. A developer can disable all of them, or those with a certain title. Each line ends
// with the milliseconds since the previous one. Main thread only.
namespace Kelvo::MYLOG {

void SetLogEnabled(bool val);
bool Check(std::string_view title);  // whether the title is enabled, as new titles are
void Log(std::string_view line);     // without a title
void Log(std::string_view title, std::string_view line);
void Warning(std::string_view title, std::string_view line);
void Error(std::string_view title, std::string_view line);
void ErrorOnce(std::string_view title, std::string_view line);  // logs the error, then disables the title

}  // namespace Kelvo::MYLOG
