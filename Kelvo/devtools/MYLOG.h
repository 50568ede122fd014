#pragma once
#include <string_view>

#include "Kelvo/Base.h"

// Diagnostic lines with a title, which a developer can switch off: all of them, or those of one title. Each tells the
// milliseconds since the line before it. For the main thread.
namespace Kelvo::MYLOG {

void StaticInit();
void SetLogEnabled(bool val);
bool Check(std::string_view title);  // whether it is switched on; a new one is
void Log(std::string_view line);     // without a title
void Log(std::string_view title, std::string_view line);
void Warning(std::string_view title, std::string_view line);
void Error(std::string_view title, std::string_view line);
void ErrorOnce(std::string_view title, std::string_view line);  // switches the title off

}  // namespace Kelvo::MYLOG
