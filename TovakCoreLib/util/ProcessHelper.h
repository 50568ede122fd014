#pragma once
#include <functional>
#include <string>
#include <thread>

#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Runs other programs, without a shell, and reads their output. Throws if a program can't be started.
class ProcessHelper {
 public:
  // A running program. The destructor waits until the program has ended.
  using Process = std::jthread;

  // Calls onMsg with each line of output, and with an absent one at the end of the output. Calls onExited when the
  // program has ended. Both are called on a separate thread.
  [[nodiscard]] static Process runAsync(const Text& exec, const List<Text>& args,
                                        std::function<void(const Text& line)> onMsg, std::function<void()> onExited,
                                        const Text& workingDirectory = {});
  // Returns the whole output, without line breaks.
  static std::string run(const Text& exec, const List<Text>& args);
};

}  // namespace TovakCoreLib
