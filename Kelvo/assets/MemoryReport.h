#pragma once
#include "Kelvo/Base.h"

// Lines for a developer who looks for what fills the memory.
namespace Kelvo::MemoryReport {

Text GetMemoryText();  // the objects of the game, and the change since the last question
void ReportMemory(const Text& title);
void ReportObjects(const Text& title);

}  // namespace Kelvo::MemoryReport
