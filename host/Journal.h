#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "host/Base.h"

namespace host {

// Storage of files of one folder that change together, so that nothing is ever in two of them, or in none. Should the
// program be killed meanwhile, its next start finishes it. What a full disk doesn't take comes with the next write.
class Journal {
 public:
  explicit Journal(std::string folder);

  const std::string folder;
  // `stored` is what the file holds. It stays with its owner, and is the new content once that is written.
  void add(const std::string& file, const Record& record, std::vector<uint8_t>& stored);
  bool write();  // false, and a line in the log, when something has to wait
  // From here on, what is written waits for release(), which tells whether there was any: then it is to be written.
  void hold() { isHeld_ = true; }
  bool release() { return std::exchange(isHeld_, false) && std::exchange(isAsked_, false); }
  int64_t changes() const { return count_; }  // that were added so far

 private:
  struct Change {
    std::vector<uint8_t> content;
    std::vector<uint8_t>* stored;
  };
  void writeAll();

  const std::string page_;
  std::map<std::string, Change> changes_;  // by their files
  int64_t count_ = 0;
  bool isHeld_ = false, isAsked_ = false;
};

}  // namespace host
