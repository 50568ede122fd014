#pragma once
#include <string>
#include <vector>

#include "host/Base.h"

namespace host {

// Files of one folder that change together: should the program be killed meanwhile, its next start finishes it.
class Journal {
 public:
  static void finish(const std::string& folder);

  explicit Journal(std::string folder) : folder_(std::move(folder)) {}
  // `stored` is what the file holds. It stays with its owner, and is the new content once that is written.
  void add(std::string file, const Record& record, std::vector<uint8_t>& stored);
  void write();

 private:
  struct Change {
    std::string file;
    std::vector<uint8_t> content;
    std::vector<uint8_t>& stored;
  };
  const std::string folder_;
  std::vector<Change> changes_;
};

}  // namespace host
