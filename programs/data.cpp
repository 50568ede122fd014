// Compiles the data files written by authors into those that the game loads, and shows their content.

#include <unistd.h>

#include <cstdio>
#include <string>

#include "Kelvo/devtools/world/WorldPacker.h"
#include "TovakCoreLib/log/Logger.h"

using namespace Kelvo;

namespace {

constexpr auto usage =
    "usage: data pack FOLDER OUTPUT     compiles a folder such as data/ into what the game loads\n"
    "       data check FOLDER           lists all errors without writing anything\n"
    "       data show SET [TABLE [KEY]] prints rows of a table set, tables_internal.bin\n";

// Prints errors without call stacks, which don't help authors.
struct Faults : Logger::Output {
  void printLine(std::string_view line, Logger::Level level) override {
    if (level == Logger::Failure && line.find("\nmain +0x") == line.npos)
      fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  }
};

// Replaces the current line, if the output is a terminal.
void showProgress(std::string_view step) {
  if (isatty(STDERR_FILENO)) fprintf(stderr, "\r\x1b[K%.*s", int(step.size()), step.data());
}

int run(const std::string& command, const std::vector<std::string>& args) {
  if (command == "show" && !args.empty() && args.size() < 4) {
    auto text = showTables(args[0], args.size() > 1 ? args[1] : "", args.size() > 2 ? args[2] : "");
    fwrite(text.data(), 1, text.size(), stdout);
    return text.empty() ? 1 : 0;
  }
  if (args.size() != (command == "pack" ? 2 : 1) || (command != "pack" && command != "check")) {
    fputs(usage, stderr);
    return 2;
  }
  auto files = buildWorld(args[0], showProgress);
  showProgress("");
  if (files.empty()) return 1;
  if (command == "pack") writeWorld(files, args[1]);
  return 0;
}

}  // namespace

int main(int count, char** args) try {
  Logger::add(std::make_shared<Faults>());
  return run(count > 1 ? args[1] : "", {args + std::min(count, 2), args + count});
} catch (...) {
  fprintf(stderr, "%s\n", std::string(messageOf(std::current_exception())).c_str());
  return 1;
}
