#pragma once
#include <string_view>

// Diagnostic lines with a title, which a developer can switch on and off.
namespace Kelvo::MYLOG {

void Log(std::string_view title, std::string_view line);

}  // namespace Kelvo::MYLOG
