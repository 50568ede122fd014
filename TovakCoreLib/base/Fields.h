#pragma once
#include <concepts>
#include <cstdint>
#include <string_view>
#include <type_traits>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/base/Ref.h"

// Lists the members of a record in their stored order. All formats use this list: binary, table lines, JSON and text.
// The record's .cpp file needs RECORDS(Name).
#define FIELDS(...)                        \
  void sync(TovakCoreLib::ISynchronizer&); \
  FIELD_LIST(fieldList, __VA_ARGS__)

// Used instead of FIELDS if later fields depend on the values of earlier ones. The .cpp file defines fieldList().
#define FIELDS_BY_HAND                     \
  void sync(TovakCoreLib::ISynchronizer&); \
  void fieldList(TovakCoreLib::ISynchronizer&);

// Used in addition to FIELDS if table lines or JSON contain other members than the stored form.
#define COLUMNS(...) FIELD_LIST(columnList, __VA_ARGS__)
#define MEMBERS(...) FIELD_LIST(memberList, __VA_ARGS__)

// A field list inside a function, for fields that depend on the values of earlier ones: SYNC(s, limit, rate);
#define SYNC(synchronizer, ...) (synchronizer).all(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__)

// The code that identifies a record which is sent as a frame of its own. Derived records need another one.
#define TYPE_CODE(code)               \
  static constexpr int Code = (code); \
  int typeCode() const override { return Code; }

// The unusual name of the parameter keeps it from hiding a member of the record.
#define FIELD_LIST(name, ...)            \
  template <class S>                     \
  void name(S& theSynchronizer_) {       \
    SYNC(theSynchronizer_, __VA_ARGS__); \
  }

namespace TovakCoreLib {

class ISynchronizer;

// Base of records that are shared by Ref, and can therefore be null.
struct Record : Object {
  virtual void sync(ISynchronizer& s) = 0;
  // Like sync(), but includes the header that all records of a kind have, such as messages. Derived records call sync()
  // of their base, which leaves the header out.
  virtual void syncWithHeader(ISynchronizer& s) { sync(s); }
  virtual int typeCode() const { return -1; }  // -1: only sent as part of other records
};

// Functions and types for field lists.

// Gives a member the name that files and peers use for it.
template <class T>
T& named(const char*, T& member) {
  return member;
}

// Includes the fields of the base at this position.
template <class B>
struct BaseFields {
  B* record;
};
template <class B>
BaseFields<B> base(B* record) {
  return {record};
}

// Types of members that have a special format.

// An enumeration that is always stored as a number, even by formats that use names.
template <class E, class N = int32_t>
struct AsNumber {
  E value{};
  constexpr AsNumber(E v = {}) : value(v) {}
  constexpr operator E() const { return value; }
};

// A number that takes only one bit in the binary format while it is zero. Enumerations are stored as numbers.
template <class T>
struct OmitIfZero {
  T value{};
  constexpr OmitIfZero(T v = {}) : value(v) {}
  constexpr operator T&() { return value; }
  constexpr operator const T&() const { return value; }
};

// A character's id. The binary format doesn't repeat it if it equals the previous one.
struct TeamId {
  uint64_t value = 0;
  constexpr TeamId(uint64_t v = 0) : value(v) {}
  constexpr operator uint64_t() const { return value; }
};

// A list that always has N places in a table line.
template <class T, int N>
class Fixed : public List<T> {
 public:
  using List<T>::List;
  static constexpr int places = N;
};

// A value that must not appear in logs or readable texts, such as a key, password, token or device id.
template <class T>
class Secret {
 public:
  Secret() = default;
  Secret(T value) : value_(std::move(value)) {}
  const T& reveal() const { return value_; }
  T& reveal() { return value_; }
  friend bool operator==(const Secret&, const Secret&) = default;

 private:
  T value_{};
};

// A Segment is a part of a loaded file or a received frame. It keeps the whole Buffer in memory.
struct Buffer : Object {
  explicit Buffer(std::vector<uint8_t> b) : bytes(std::move(b)) {}
  const std::vector<uint8_t> bytes;
};
struct Segment {
  Ref<const Buffer> buffer;
  int offset = 0;
  int count = 0;
  const uint8_t* data() const { return buffer->bytes.data() + offset; }
  static Segment of(std::vector<uint8_t> bytes) {
    int size = int(bytes.size());
    return {make<Buffer>(std::move(bytes)), 0, size};
  }
};

}  // namespace TovakCoreLib
