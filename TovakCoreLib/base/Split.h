#pragma once
#include <algorithm>
#include <string_view>
#include <vector>

namespace TovakCoreLib {

// Splits the text at each of the separators. There is always at least one part, and empty parts are kept.
inline std::vector<std::string_view> split(std::string_view text [[clang::lifetimebound]],
                                           std::string_view separators) {
  std::vector<std::string_view> parts;
  for (size_t at = 0; at <= text.size();) {
    auto end = std::min(text.find_first_of(separators, at), text.size());
    parts.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return parts;
}

}  // namespace TovakCoreLib
