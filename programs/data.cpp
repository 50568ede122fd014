// Compiles the data files written by authors into those that the game loads, and shows their content.

#include <unistd.h>

#include <cstdio>
#include <string>

#include "engine/Engine.h"
#include "engine/scene/Template.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/devtools/sounds/WorldSounds.h"
#include "Kelvo/devtools/world/Templates.h"
#include "Kelvo/StartUp.h"
#include "TovakCoreLib/log/Logger.h"

using namespace Kelvo;

namespace {

constexpr auto usage =
    "usage: data pack FOLDER OUTPUT     compiles a folder such as data/ into what the game loads\n"
    "       data check FOLDER           lists all errors without writing anything\n"
    "       data show SET [TABLE [KEY]] prints rows of a table set, tables_internal.bin\n"
    "       data template [SCREEN]      prints the plain template of a screen, or the names of all screens\n"
    "       data sounds FOLDER [NAME]   generates the sounds and the music of the small world, or one of them\n";

// Prints warnings and errors, but no call stacks, which don't help authors.
struct Faults : Logger::Output {
  // A call stack is recognized by its line for main. The length is passed along because a
  // string_view needn't end with a zero.
  void printLine(std::string_view line, Logger::Level level) override {
    if (level != Logger::Normal && line.find("\nmain +0x") == line.npos)
      fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  }
  // Leaves out the call stack, and joins the message and the cause into one line that takes the
  // same way as other errors.
  void printException(std::string_view, const std::exception_ptr& failure, std::string_view message) override {
    printLine(std::string(message) + ": " + std::string(messageOf(failure)), Logger::Failure);
  }
};

// Replaces the current line, if the output is a terminal.
void showProgress(std::string_view step) {
  // Returns to the start of the line and clears it before writing, so an empty step just removes
  // the last progress.
  if (isatty(STDERR_FILENO)) fprintf(stderr, "\r\x1b[K%.*s", int(step.size()), step.data());
}

void listScreens() {
  for (auto& path : screenPaths()) printf("%s  (%s)\n", path.c_str(), std::string(findScreenClass(path)->name).c_str());
}

// Returns the exit code. A command with the wrong number of arguments fits none of the first
// branches and ends at the usage text.
int run(const std::string& command, const std::vector<std::string>& args) {
  // Not used by name below, but it lives until the command is done.
  Engine engine(startUp());
  if (command == "template" && args.empty()) return listScreens(), 0;
  if (command == "template" && args.size() == 1) {
    auto plain = plainTemplate(args[0]);
    if (!plain) throw Error("there is no screen " + args[0] + "; ./run data template lists all");
    fputs(writeTemplate(*plain).c_str(), stdout);
    return 0;
  }
  if (command == "show" && !args.empty() && args.size() < 4) {
    // Arguments that were left out are passed as empty text. If no rows are found, the exit code
    // is 1.
    auto text = showTables(args[0], args.size() > 1 ? args[1] : "", args.size() > 2 ? args[2] : "");
    fwrite(text.data(), 1, text.size(), stdout);
    return text.empty() ? 1 : 0;
  }
  if (command == "sounds" && (args.size() == 1 || args.size() == 2))
    return writeSounds(args[0], args.size() > 1 ? args[1] : ""), 0;
  // The count alone isn't enough: an unknown command with one argument would pass as a check.
  if (args.size() != (command == "pack" ? 2 : 1) || (command != "pack" && command != "check")) {
    fputs(usage, stderr);
    return 2;
  }
  KelvoBuildSetting::load(args[0] + "/build.json");
  auto files = buildWorld(args[0], showProgress);
  showProgress("");
  // Both commands go through the same checks up to here, so pack writes nothing if check would
  // fail.
  if (files.empty() || !checkTemplates(args[0], files)) return 1;
  if (command == "pack") writeWorld(files, args[1]);
  return 0;
}

}  // namespace

int main(int count, char** args) try {
  Logger::add(std::make_shared<Faults>());
  // The first argument is the command and the rest are its own. Without any, both ends of the
  // range are equal, so the list is empty and the usage is shown.
  return run(count > 1 ? args[1] : "", {args + std::min(count, 2), args + count});
} catch (...) {
  fprintf(stderr, "%s\n", std::string(messageOf(std::current_exception())).c_str());
  return 1;
}
