#pragma once
#include <concepts>
#include <cstdint>
#include <string_view>
#include <type_traits>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/base/Ref.h"

// Names the members of a record once, in their stored order. The list serves every form: binary, table lines, JSON,
// text. The record's .cpp file compiles it with RECORDS(Name).
#define FIELDS(...)                        \
  void sync(TovakCoreLib::ISynchronizer&); \
  FIELD_LIST(fieldList, __VA_ARGS__)

// In place of FIELDS, where what follows depends on what was read: the .cpp file defines fieldList.
#define FIELDS_BY_HAND                     \
  void sync(TovakCoreLib::ISynchronizer&); \
  void fieldList(TovakCoreLib::ISynchronizer&);

// Beside FIELDS, where a table line or a JSON text holds other members than the stored form.
#define COLUMNS(...) FIELD_LIST(columnList, __VA_ARGS__)
#define MEMBERS(...) FIELD_LIST(memberList, __VA_ARGS__)

// Field list inside a function, where what is there decides what follows: SYNC(s, limit, rate);
#define SYNC(form, ...) (form).all(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__)

// The number under which a record travels as a frame of its own. One that extends it needs another.
#define TYPE_CODE(code)               \
  static constexpr int Code = (code); \
  int typeCode() const override { return Code; }

// The parameter would hide a member of its name, so it has one that no member has.
#define FIELD_LIST(name, ...)    \
  template <class S>             \
  void name(S& theForm_) {       \
    SYNC(theForm_, __VA_ARGS__); \
  }

namespace TovakCoreLib {

class ISynchronizer;

// Base of the records that are shared by Ref, and so can be absent.
struct Record : Object {
  virtual void sync(ISynchronizer& s) = 0;
  // The same behind what all of its kind have in front, as messages do; a record that extends it leaves that out.
  virtual void syncWhole(ISynchronizer& s) { sync(s); }
  virtual int typeCode() const { return -1; }  // none: it only travels inside of others
};

// Words for field lists.

// A label that files or peers know, for a member with a better name.
template <class T>
T& named(const char*, T& member) {
  return member;
}

// The fields of the base, at their place in the list.
template <class B>
struct BaseFields {
  B* record;
};
template <class B>
BaseFields<B> base(B* record) {
  return {record};
}

// Member types that choose a form of their own.

// An enumeration that travels as a plain number, also where others travel by name.
template <class E, class N = int32_t>
struct AsNumber {
  E value{};
  constexpr AsNumber(E v = {}) : value(v) {}
  constexpr operator E() const { return value; }
};

// A number that costs one bit while it is zero; an enumeration travels as one here.
template <class T>
struct IfSet {
  T value{};
  constexpr IfSet(T v = {}) : value(v) {}
  constexpr operator T&() { return value; }
  constexpr operator const T&() const { return value; }
};

// A character's id, which a stream doesn't repeat.
struct TeamId {
  uint64_t value = 0;
  constexpr TeamId(uint64_t v = 0) : value(v) {}
  constexpr operator uint64_t() const { return value; }
};

// A list whose table line always has N places.
template <class T, int N>
class Fixed : public List<T> {
 public:
  using List<T>::List;
  static constexpr int places = N;
};

// Value that no log and no text for people may show: keys, passwords, tokens, device ids.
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

// A part of a loaded file or received frame, kept in memory as long as anybody refers to it.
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
