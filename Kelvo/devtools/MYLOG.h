#pragma once
#include <string_view>

// Diagnostic lines with a title, which a developer can switch on and off.
namespace Kelvo::MYLOG {

void Log(std::string_view title, std::string_view line);
void ErrorOnce(std::string_view title, std::string_view line);  // the first of each title, whatever is switched off

}  // namespace Kelvo::MYLOG
