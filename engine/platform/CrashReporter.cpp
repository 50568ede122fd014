/*
 * Keeps a description of the running program in fixed memory, so that a signal handler can write
 * it to a file when the program crashes. setUser(), setKey() and log() fill the static report;
 * start() prepares the path and an extra stack before it installs onDeath(). The handler writes
 * the signal, the facts, the latest lines and the call stack, then lets the signal end the
 * program.
 */
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstring>

#include "engine/platform/Files.h"
#include "engine/platform/Services.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

namespace {

// After a crash, the handler must neither allocate memory nor wait, so everything for the report is prepared here.
constexpr int lineCount = 64;
struct Report {
  char path[4096];
  char facts[2][8192];  // the current version, and the one being written
  std::atomic<int> current = 0;
  char lines[lineCount][512];
  // Counts logged lines. It may wrap around without disturbing their order, because lineCount is a
  // power of two.
  std::atomic<unsigned> nextLine = 0;
} report;

void copyText(char* to, size_t size, std::string_view text) {
  size_t length = std::min(size - 1, text.size());
  memcpy(to, text.data(), length);
  to[length] = 0;
}

void put(int file, const char* text) { [[maybe_unused]] auto written = write(file, text, strlen(text)); }

void onDeath(int signal) {
  int file = open(report.path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file >= 0) {
    char number[] = "signal 00\n";
    number[7] = char('0' + signal / 10);
    number[8] = char('0' + signal % 10);
    put(file, number);
    put(file, report.facts[report.current]);
    // Begins with the oldest line: after 70 lines, 70 % 64 = 6. Slots not yet used are empty and
    // skipped.
    for (unsigned i = 0; i < lineCount; ++i)
      if (auto* line = report.lines[(report.nextLine + i) % lineCount]; *line) {
        put(file, line);
        put(file, "\n");
      }
    void* calls[64];
    backtrace_symbols_fd(calls, backtrace(calls, 64), file);
    close(file);
  }
  // The signal is blocked until this function returns, and SA_RESETHAND has already restored the
  // default action.
  raise(signal);  // now runs the default handler
}

}  // namespace

Ref<ServiceTask> CrashReporter::start() {
  try {
    files::makeFolder(files::dataFolder());
  } catch (...) {
    Logger::exception("Crashes won't be reported");
    return ServiceTask::ended(false);
  }
  copyText(report.path, sizeof report.path, files::inside(files::dataFolder(), file));
  void* call;
  backtrace(&call, 1);  // the first call allocates memory

  static char stack[1 << 16];  // the normal stack may have overflowed
  stack_t other{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
  // The system keeps this setting per thread: it covers the thread that calls start().
  sigaltstack(&other, nullptr);
  struct sigaction action{};
  action.sa_handler = onDeath;
  action.sa_flags = int(SA_RESETHAND | SA_ONSTACK);
  for (int signal : {SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV}) sigaction(signal, &action, nullptr);
  return ServiceTask::ended(true);
}

void CrashReporter::setUser(uint64_t number) {
  user_ = number;
  write();
}

void CrashReporter::setKey(const Text& name, const Text& value) {
  keys_.set(name, value);
  write();
}

void CrashReporter::write() {
  auto facts = format("user {0}\n", user_);
  for (auto [name, value] : keys_) facts += format("{0}: {1}\n", name, value);
  int next = 1 - report.current;
  copyText(report.facts[next], sizeof report.facts[next], facts);
  // Switching the index after the copy means that a crash during the copy still finds the
  // previous, complete facts.
  report.current = next;
}

void CrashReporter::log(const Text& line) {
  copyText(report.lines[report.nextLine % lineCount], sizeof report.lines[0], line.view());
  ++report.nextLine;
}

}  // namespace engine
