#pragma once
#include <functional>
#include <string>
#include <thread>

#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Starts other programs, without a shell in between, and collects what they print. Throws for one that can't start.
class ProcessHelper {
 public:
  // A running program. The last one to hold it waits for its end.
  using Process = std::jthread;

  // Calls back on a thread of its own: with each line, with an absent one at the end of the output, and when the
  // program has ended.
  [[nodiscard]] static Process runAsync(const Text& exec, const List<Text>& args,
                                        std::function<void(const Text& line)> onMsg, std::function<void()> onExited,
                                        const Text& workingDirectory = {});
  // All that it printed, without the line ends.
  static std::string run(const Text& exec, const List<Text>& args);
};

}  // namespace TovakCoreLib
