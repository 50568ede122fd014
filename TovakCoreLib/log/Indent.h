#pragma once
#include <algorithm>
#include <string>

namespace TovakCoreLib {

// Indents the thread's log text by one tab while it exists. The outermost one doesn't indent.
//   Indent indent;
//   Logger::log(Indent::prefix() + name);
class Indent {
 public:
  Indent() { ++depth_; }
  ~Indent() { --depth_; }
  Indent(const Indent&) = delete;
  Indent& operator=(const Indent&) = delete;

  static std::string prefix() { return std::string(std::max(depth_, 0), '\t'); }

 private:
  static inline thread_local int depth_ = -1;
};

}  // namespace TovakCoreLib
