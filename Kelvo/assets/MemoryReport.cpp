/*
 * Measures the heap and the whole process, and writes the figures to the developers' log under the
 * caller's title. Both reports end with the same memory lines. These go through GetMemoryText, so
 * each report also resets the baseline for the next difference.
 */
#include "Kelvo/assets/MemoryReport.h"

#include <malloc.h>
#include <unistd.h>

#include "engine/assets/Archive.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "Kelvo/devtools/MYLOG.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo::MemoryReport {

Text GetMemoryText() {
  static int64_t last = 0;
  auto size = int64_t(mallinfo2().uordblks);
  // The exchange returns the old size and stores the new one. With 1000 and then 1500 bytes, the
  // differences are 1000 and 500, as the baseline starts at 0.
  return format("{0:N0} - DIFF:{1:N0}", size, size - std::exchange(last, size));
}

static Text memoryLines() {
  long long all = 0, resident = 0;
  // The first two numbers are the total and the resident size in pages, hence the multiplication
  // by the page size below.
  sscanf(files::readText("/proc/self/statm").c_str(), "%lld %lld", &all, &resident);
  auto page = int64_t(sysconf(_SC_PAGESIZE));
  return format("\nObjects: {0}\nProcess System Mem: {1:N0}\nProcess Virtual Mem: {2:N0}", GetMemoryText(),
                int64_t(resident) * page, int64_t(all) * page);
}

void ReportMemory(const Text& title) { MYLOG::Log("Report Mem", title + memoryLines()); }

void ReportObjects(const Text& title) {
  auto counts = format("\nArchives: {0}\nComponents: {1}", Archive::opened().size(), findAll<Component>().size());
  MYLOG::Log("Report Object", title + counts + memoryLines());
}

}  // namespace Kelvo::MemoryReport
