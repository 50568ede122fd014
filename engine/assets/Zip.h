#pragma once
#include <mutex>

#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

struct zip;
struct zip_source;

namespace engine {

// Reads a zip archive, from any thread. Opening refuses names that lead out of a folder, and archives that would unpack
// to far more than a real one does.
class ZipReader {
 public:
  struct Entry {
    Text name;  // with "/" at the end: a folder
    int64_t size = 0;
  };

  explicit ZipReader(std::string_view path, const Text& password = {});
  explicit ZipReader(Bytes archive, const Text& password = {});
  ~ZipReader();
  ZipReader(const ZipReader&) = delete;
  ZipReader& operator=(const ZipReader&) = delete;

  const List<Entry>& entries() const { return entries_; }
  Bytes read(int entry) const;  // throws when the content doesn't match its checksum

 private:
  void list(int64_t archiveSize, const Text& password);

  Text name_;
  Bytes archive_;
  zip* zip_ = nullptr;
  List<Entry> entries_ = empty;
  mutable std::mutex lock_;
};

// Builds a zip archive in memory. The same entries give the same bytes at any time.
class ZipWriter {
 public:
  explicit ZipWriter(int level = 9, Text password = {});
  ~ZipWriter();
  ZipWriter(const ZipWriter&) = delete;
  ZipWriter& operator=(const ZipWriter&) = delete;

  void add(const Text& name, ByteView content);  // a name with "/" at its end adds an empty folder
  Bytes finish();                                // once

 private:
  zip_source* target_ = nullptr;
  zip* zip_ = nullptr;
  int level_;
  Text password_;
};

}  // namespace engine
