#pragma once
#include <mutex>

#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

struct zip;
struct zip_source;

namespace engine {

// Reads a zip archive. Thread-safe. Opening throws for names that lead out of a folder, and for archives that would
// unpack to far more than real ones do.
class ZipReader {
 public:
  struct Entry {
    Text name;  // ends with "/" if it is a folder
    int64_t size = 0;
  };

  explicit ZipReader(std::string_view path, const Text& password = {});
  explicit ZipReader(Bytes archive, const Text& password = {});
  ~ZipReader();
  ZipReader(const ZipReader&) = delete;
  ZipReader& operator=(const ZipReader&) = delete;

  const List<Entry>& entries() const { return entries_; }
  Bytes read(int entry) const;  // throws if the content doesn't match its checksum

 private:
  void list(int64_t archiveSize, const Text& password);

  Text name_;
  Bytes archive_;
  zip* zip_ = nullptr;
  List<Entry> entries_ = empty;
  mutable std::mutex lock_;
};

// Creates a zip archive in memory. The same entries always give the same bytes.
class ZipWriter {
 public:
  explicit ZipWriter(int level = 9, Text password = {});
  ~ZipWriter();
  ZipWriter(const ZipWriter&) = delete;
  ZipWriter& operator=(const ZipWriter&) = delete;

  void add(const Text& name, ByteView content);  // a name that ends with "/" adds an empty folder
  Bytes finish();                                // can only be called once

 private:
  zip_source* target_ = nullptr;
  zip* zip_ = nullptr;
  int level_;
  Text password_;
};

}  // namespace engine
