#pragma once
#include "Kelvo/Base.h"

// Logs what uses the memory, for developers.
namespace Kelvo::MemoryReport {

Text GetMemoryText();  // allocated bytes, and the change since the last call
void ReportMemory(const Text& title);
void ReportObjects(const Text& title);

}  // namespace Kelvo::MemoryReport
