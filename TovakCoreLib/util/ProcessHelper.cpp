#include "TovakCoreLib/util/ProcessHelper.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <memory>

#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib {

namespace {

class Child {
 public:
  Child(const Text& exec, const List<Text>& args, const Text& workingDirectory) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC)) throw Error("no pipe for " + exec.str() + ": " + strerror(errno));
    output_ = fdopen(ends[0], "r");

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    if (!workingDirectory.isEmpty()) posix_spawn_file_actions_addchdir_np(&actions, workingDirectory.c_str());

    std::vector<char*> words{const_cast<char*>(exec.c_str())};
    for (auto& arg : args) words.push_back(const_cast<char*>(arg.c_str()));
    words.push_back(nullptr);
    int failure = posix_spawnp(&pid_, exec.c_str(), &actions, nullptr, words.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (failure) {
      fclose(output_);
      throw Error("can't start " + exec.str() + ": " + strerror(failure));
    }
  }
  Child(const Child&) = delete;
  Child& operator=(const Child&) = delete;
  ~Child() {
    fclose(output_);
    while (waitpid(pid_, nullptr, 0) < 0 && errno == EINTR) {
    }
  }

  template <class OnLine>
  void readLines(OnLine onLine) {
    char* line = nullptr;
    size_t room = 0;
    std::unique_ptr<char*, void (*)(char**)> owner(&line, [](char** text) { free(*text); });
    for (ssize_t length; (length = getline(&line, &room, output_)) >= 0;) {
      std::string_view text(line, length);
      if (text.ends_with('\n')) text.remove_suffix(1);
      onLine(text);
    }
  }

 private:
  FILE* output_;
  pid_t pid_ = 0;
};

}  // namespace

ProcessHelper::Process ProcessHelper::runAsync(const Text& exec, const List<Text>& args,
                                               std::function<void(const Text& line)> onMsg,
                                               std::function<void()> onExited, const Text& workingDirectory) {
  auto child = std::make_unique<Child>(exec, args, workingDirectory);
  return Process([child = std::move(child), onMsg = std::move(onMsg), onExited = std::move(onExited)]() mutable {
    try {
      child->readLines(onMsg);
      onMsg(nullptr);
      child.reset();
      onExited();
    } catch (...) {
      Logger::exception("Failed to read the output of a program");
    }
  });
}

std::string ProcessHelper::run(const Text& exec, const List<Text>& args) {
  std::string output;
  Child(exec, args, {}).readLines([&](std::string_view line) { output += line; });
  return output;
}

}  // namespace TovakCoreLib
