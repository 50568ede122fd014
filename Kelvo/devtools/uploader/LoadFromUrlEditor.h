#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Fetches a text, and looks whether an uploaded file is in place. The caller waits for the answer.
class LoadFromUrlEditor {
 public:
  LoadFromUrlEditor(const Text& url, bool log, const List<Text>& headers);  // each as "Name: value"
  Text error, result;                                                       // one of them is absent

  static void Request(const Text& url, bool log, const List<Text>& headers) { LoadFromUrlEditor(url, log, headers); }
  static bool CheckEquals(const Text& url, const Text& expected);
  // By what the server says of the file. These two throw when it doesn't answer.
  static bool CheckEquals(const Text& url, int64_t expectedLength);
  static bool CheckExists(const Text& url);  // an empty file counts as none
};

}  // namespace Kelvo
