#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Downloads a text, or checks an uploaded file. Blocks until the server has responded.
class LoadFromUrlEditor {
 public:
  LoadFromUrlEditor(const Text& url, bool log, const List<Text>& headers);  // each as "Name: value"
  Text error, result;                                                       // one of them is null

  static void Request(const Text& url, bool log, const List<Text>& headers) { LoadFromUrlEditor(url, log, headers); }
  static bool CheckEquals(const Text& url, const Text& expected);
  // These two only check the length that the server reports. They throw if it doesn't respond.
  static bool CheckEquals(const Text& url, int64_t expectedLength);
  static bool CheckExists(const Text& url);  // false for an empty file
};

}  // namespace Kelvo
