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

// The binary form: little-endian numbers of fixed width, texts behind their length, a bit in front of all that can be
// absent, and eight such bits or booleans in one byte, which stands where the first of them stood.
//
// Records that share a synchronizer share the open byte and the last team id, so one reader must read a stream from
// its start.
class SynchronizerMem final : public ISynchronizer {
 public:
  // Writes behind what the caller's buffer holds; it is whole after finish().
  explicit SynchronizerMem(std::vector<uint8_t>* out);
  // Reads. Segments refer to the buffer and keep it in memory; those read from plain bytes get a copy.
  explicit SynchronizerMem(std::span<const uint8_t> bytes);
  explicit SynchronizerMem(std::vector<uint8_t>&&) = delete;  // the bytes would be gone before they are read
  explicit SynchronizerMem(const Ref<const Buffer>& buffer);
  explicit SynchronizerMem(const Segment& segment);
  ~SynchronizerMem() override { finish(); }

  // Ends the writing: the caller's buffer is exactly as long as what it holds.
  void finish();
  int position() const { return int(next_ - start_); }
  bool atEnd() const { return next_ == end_; }
  std::string_view lastField() const { return name(); }  // for diagnosis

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
  bool ifSet(bool set) override { return bit(set); }
  void record(RefBase& record, const RecordType& type) override;
  Held presence(bool here) override { return bit(here) ? Held::Here : Held::None; }
  Held beginMany(int& count, Many kind, int places) override;

 private:
  bool bit(bool set);
  uint8_t* room(size_t size);        // to write into
  const uint8_t* take(size_t size);  // to read from; throws behind the end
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
  int depth_ = 0;  // of records within records
};

// A record's own bytes, without a presence bit.
std::vector<uint8_t> toBytes(const Record& record);
void fromBytes(std::span<const uint8_t> bytes, Record& record);

// Deep copies, by way of the binary form: what that doesn't hold is lost. make<T>(*record) keeps it, but shares parts.
void copyFields(const Record& from, Record& to);
template <class To, class From>
Ref<To> cloneAs(const Ref<From>& record) {  // into another type whose fields match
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
  if (records.isNone()) return nullptr;
  Dict<K, Ref<T>> copies = empty;
  for (auto [key, record] : records) copies.add(key, clone(record));
  return copies;
}

}  // namespace KelvoBattleLib
