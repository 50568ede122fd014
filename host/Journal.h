#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "host/Base.h"

namespace host {

// Writes changes to several files of one folder as a unit, so that nothing is duplicated or lost when it moves from one
// file to another. If the program is killed while writing, its next start completes the changes. Changes that can't be
// written, for example to a full disk, are tried again by the next write().
class Journal {
 public:
  // Version of all records in the folder. Increase it if one of them changes, since they are stored without field
  // names.
  static constexpr int version = 1;

  // If another version has written the folder, keeps it as FOLDER.VERSION until that version runs again.
  explicit Journal(std::string folder);

  const std::string folder;
  // Adds a record that differs from `stored`, the present content of the file. The owner keeps `stored` alive, since it
  // is updated once the file is written.
  void add(const std::string& file, const Record& record, std::vector<uint8_t>& stored);
  bool write();  // logs an error and returns false if a change couldn't be written yet
  // Postpones calls of write(). If release() returns true, there were some, and the caller must now call write().
  void hold() { isHeld_ = true; }
  bool release() { return std::exchange(isHeld_, false) && std::exchange(isPending_, false); }
  int64_t changes() const { return count_; }  // number of changes added so far

 private:
  struct Change {
    std::vector<uint8_t> content;
    std::vector<uint8_t>* stored;
  };
  void writeAll();

  const std::string path_;
  std::map<std::string, Change> changes_;  // by file name
  int64_t count_ = 0;
  bool isHeld_ = false, isPending_ = false;
};

}  // namespace host
