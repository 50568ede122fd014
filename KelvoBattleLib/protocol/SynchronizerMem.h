#pragma once
#include <span>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

struct EndOfDataError : Error {
  using Error::Error;
};
struct CheckVersionErrorException : Error {
  using Error::Error;
};

// Binary format. Numbers are little-endian with a fixed width, texts follow their length, and everything that can be
// absent follows a presence bit. Eight such bits or booleans share one byte, which is at the position of the first of
// them.
//
// Records that share a synchronizer share that byte and the last team ID, so a stream has to be read from its start by
// a single reader.
class SynchronizerMem final : public ISynchronizer {
 public:
  // Appends to the buffer, which is complete after finish().
  explicit SynchronizerMem(std::vector<uint8_t>* out);
  // For reading. Segments refer to the buffer and keep it alive; if read from plain bytes, they have a copy.
  explicit SynchronizerMem(std::span<const uint8_t> bytes);
  explicit SynchronizerMem(std::vector<uint8_t>&&) = delete;  // the bytes would be destroyed before they are read
  explicit SynchronizerMem(const Ref<const Buffer>& buffer);
  explicit SynchronizerMem(const Segment& segment);
  ~SynchronizerMem() override { finish(); }

  // Ends the writing and cuts the buffer to the length of its data.
  void finish();
  int position() const { return int(next_ - start_); }
  bool atEnd() const { return next_ == end_; }
  std::string_view lastField() const { return name(); }  // for error messages

  std::string readString();  // without a presence bit

  bool reading() const override { return !out_; }
  void checkVersion(int32_t version) override;

  void value(bool& v) override;
  void value(int8_t& v) override { plain(v); }
  void value(uint8_t& v) override { plain(v); }
  void value(uint16_t& v) override { plain(v); }
  void value(int32_t& v) override { plain(v); }
  void value(uint32_t& v) override { plain(v); }
  void value(int64_t& v) override { plain(v); }
  void value(uint64_t& v) override { plain(v); }
  void value(float& v) override { plain(v); }
  void value(double& v) override { plain(v); }
  void value(Text& v) override;
  void value(Bytes& v) override;
  void value(Segment& v) override;
  void value(DateTime& v) override;
  void value(Vector3& v) override;
  void value(Vec3& v) override;
  void value(GridPos& v) override;
  void value(Tuple2& v) override;
  void value(List<bool>& v) override;
  void value(List<uint8_t>& v) override { plainList(v); }
  void value(List<int32_t>& v) override { plainList(v); }
  void value(List<int64_t>& v) override { plainList(v); }
  void value(List<uint64_t>& v) override { plainList(v); }
  void value(List<float>& v) override { plainList(v); }
  void value(List<Text>& v) override;
  void value(List<Vector3>& v) override;
  void value(List<Vec3>& v) override;
  void value(Set<int32_t>& v) override;
  void enumeration(int32_t& v, NamesOf) override { plain(v); }
  void enumerations(List<int32_t>& v, NamesOf) override { plainList(v); }
  void teamId(uint64_t& id) override;
  void path(Text& path) override;
  bool numberFollows(bool set) override { return bit(set); }
  void record(RefBase& record, const RecordType& type) override;
  Presence presence(bool isPresent) override { return bit(isPresent) ? Presence::Present : Presence::Absent; }
  Presence beginCollection(int& count, CollectionKind kind, int fixedCount) override;

 private:
  bool bit(bool set);
  uint8_t* room(size_t size);        // returns space to write to
  const uint8_t* take(size_t size);  // returns bytes to read; throws at the end of the data
  [[gnu::noinline]] void grow(size_t size) override;
  [[noreturn, gnu::cold]] void endOfData() const;
  int readCount(size_t bitsEach);
  void writeString(std::string_view text);
  int64_t bitsLeft() const;
  template <class T>
  void plain(T& v);
  template <class T>
  void plainList(List<T>& v);

  std::vector<uint8_t>* out_ = nullptr;
  Ref<const Buffer> buffer_;
  int depth_ = 0;  // of nested records
};

// Converts a record to bytes without a presence bit, and back.
std::vector<uint8_t> toBytes(const Record& record);
void fromBytes(std::span<const uint8_t> bytes, Record& record);

// Deep copy by way of the binary format, so members that it doesn't have are lost. make<T>(*record) keeps them, but the
// copy shares its records with the original.
void copyFields(const Record& from, Record& to);
template <class To, class From>
Ref<To> cloneAs(const Ref<From>& record) {  // into another type with the same fields
  if (!record) return nullptr;
  auto copy = make<To>();
  copyFields(*record, *copy);
  return copy;
}
template <class T>
Ref<T> clone(const Ref<T>& record) {
  return cloneAs<T>(record);
}
template <class T>
List<Ref<T>> clone(const List<Ref<T>>& records) {
  return records.convertAll([](const Ref<T>& record) { return clone(record); });
}
template <class K, class T>
Dict<K, Ref<T>> clone(const Dict<K, Ref<T>>& records) {
  if (records.isAbsent()) return nullptr;
  Dict<K, Ref<T>> copies = empty;
  for (auto [key, record] : records) copies.add(key, clone(record));
  return copies;
}

}  // namespace KelvoBattleLib
