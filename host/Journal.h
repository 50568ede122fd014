#pragma once
#include <map>
#include <string>
#include <vector>

#include "host/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace host {

// Reads a stored record. Throws an Error with the name of the file if the content is damaged.
void readStored(const std::string& file, ByteView content, Record& record);

// Keeps a second server out of a folder until it is destroyed, or until this process ends.
class FolderLock {
 public:
  explicit FolderLock(const std::string& folder);  // throws if another process has locked the folder
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  const int file_;
};

// Writes changes to several files of one folder as a unit, so that nothing is duplicated or lost when it moves from one
// file to another, even if the program is killed. write() only adds the changes to a log, which takes a single access
// to the disk. They are moved to their files at the end, at the next start, or when the log is long. Changes that can't
// be written, for example to a full disk, are tried again by the next write().
class Journal {
 public:
  // Version of all records in the folder. Increase it if one of them changes, since they are stored without field
  // names.
  static constexpr int version = 1;

  // If another version has written the folder, keeps it as FOLDER.VERSION until that version runs again.
  explicit Journal(std::string folder);
  ~Journal();  // tries to write the remaining changes, and logs an error if that fails

  const std::string folder;
  void add(const std::string& file, const Record& record);  // does nothing if the file already has this content
  bool write();                                  // logs an error and returns false if a change couldn't be written yet
  bool isFailing() const { return isFailing_; }  // whether the last attempt to write changes has failed
  // Postpones calls of write(). If release() returns true, there were some, and the caller must now call write().
  void hold() { isHeld_ = true; }
  bool release();
  void discard();  // ends hold(), and drops the changes added since then
  // Returns the content of a file including changes that aren't written yet, or null if there is no such file.
  const std::vector<uint8_t>* latest(const std::string& file);
  int64_t changes() const { return count_; }  // number of changes added so far

 private:
  using Contents = std::map<std::string, std::vector<uint8_t>>;  // by file name
  static constexpr int64_t sizeStep = 16 << 20;                  // bytes
  void readLog();
  void writePage();
  void moveToFiles();
  void shorten();

  const std::string path_;
  FolderLock lock_;
  Contents files_, logged_, changes_, held_;  // from the oldest content to the latest
  int64_t size_ = 0, maxSize_ = sizeStep;     // of the log
  int64_t count_ = 0;
  bool isHeld_ = false, isPending_ = false, isFailing_ = false;
};

}  // namespace host
