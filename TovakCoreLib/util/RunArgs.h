#pragma once
#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Reads values from command-line arguments: -port 80
class RunArgs {
 public:
  explicit RunArgs(List<Text> args) : args_(std::move(args)) {}

  // Calls `callback` with the argument after each occurrence of the key.
  template <class Callback>
  void read(std::string_view key, Callback callback) const {
    for (int i = 0; i + 1 < args_.size(); ++i)
      if (args_[i] == key) callback(args_[i + 1]);
  }
  // Returns the argument after the first occurrence of the key.
  Text getArg(std::string_view key, Text otherwise = "") const {
    int i = args_.indexIf([&](const Text& word) { return word == key; });
    return i < 0 ? otherwise : args_.get(i + 1, otherwise);
  }
  Text getArg(int n, Text otherwise = "") const { return args_.get(n, std::move(otherwise)); }

 private:
  List<Text> args_;
};

}  // namespace TovakCoreLib
