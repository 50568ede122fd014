#pragma once
#include <cstring>
#include <optional>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/base/ForEach.h"

// Compiles the field lists of up to 80 records, in the .cpp file that owns them: RECORDS(ItemSchema, RewardInfo)
#define RECORDS(...) FOR_EACH(RECORD_SYNC, __VA_ARGS__)
#define RECORD_SYNC(Name) \
  void Name::sync(TovakCoreLib::ISynchronizer& s) { TovakCoreLib::ISynchronizer::visitLists(s, *this); }

namespace TovakCoreLib {

class DateTime;
struct Vector3;
struct Vec3;
struct GridPos;
struct Tuple2;

// What a reader needs to create a record of a type.
struct RecordType {
  std::string_view name;
  Ref<Record> (*make)();                    // returns null for types without a default constructor
  bool (*isNull)(const Record&) = nullptr;  // the type's own check for a table line without such a record
};

// Reads or writes records member by member. There is one implementation for each data format. A record's layout is
// defined only by the order of its fields: a reader makes the same calls as the writer.
//
// Only include this header in files that own records. The type of a member selects the overload of sync(). For a type
// of a higher layer, declare syncMember(ISynchronizer&, T&) next to it.
class ISynchronizer {
 public:
  virtual ~ISynchronizer() = default;

  template <class... M>
  [[gnu::always_inline]] void all(const char* names, M&&... members) {
    visit([&](auto& fields) { fields.all(names, members...); });
  }
  template <class T>
  void operator()(const char* name, T& member) {
    all(name, member);
  }
  template <class T>
  void sync(T& member);
  template <class T>
  void sync(Ref<T>& member);
  template <class T>
  void sync(std::optional<T>& member);
  template <class T>
  void sync(List<T>& list);
  template <class T>
  void sync(List<Ref<T>>& list);
  template <class T, int N>
  void sync(Fixed<T, N>& list);
  template <class K, class V>
  void sync(Dict<K, V>& map);
  template <class T>
  void sync(OmitIfZero<T>& number);
  template <class E, class N>
  void sync(AsNumber<E, N>& member) {
    auto number = N(member.value);
    value(number);
    member.value = E(number);
  }
  void sync(TeamId& id) { teamId(id.value); }
  template <class T>
  void sync(Secret<T>& member) {
    if (reading() || showsSecrets()) sync(member.reveal());
  }
  template <class B>
  void sync(BaseFields<B>& base) {
    base.record->B::sync(*this);
  }

  // Which field list of a record the format uses. Records without that list use the stored one.
  enum class Lists { Stored, Columns, Members };
  virtual Lists lists() const { return Lists::Stored; }
  template <class T>
  [[gnu::always_inline]] static void visitLists(ISynchronizer& s, T& record);

  virtual bool reading() const = 0;
  // A version number of the layout. Throws if a different one is read.
  virtual void checkVersion(int32_t) {}

  virtual void value(bool&) = 0;
  virtual void value(int8_t&) = 0;
  virtual void value(uint8_t&) = 0;
  virtual void value(uint16_t&) = 0;
  virtual void value(int32_t&) = 0;
  virtual void value(uint32_t&) = 0;
  virtual void value(int64_t&) = 0;
  virtual void value(uint64_t&) = 0;
  virtual void value(float&) = 0;
  virtual void value(double&) = 0;
  virtual void value(Text&) = 0;
  virtual void value(Bytes&) = 0;
  virtual void value(Segment&) = 0;
  virtual void value(DateTime&) = 0;
  virtual void value(Vector3&) = 0;
  virtual void value(Vec3&) = 0;
  virtual void value(GridPos&) = 0;
  virtual void value(Tuple2&) = 0;
  virtual void value(List<bool>&) = 0;
  virtual void value(List<uint8_t>&) = 0;
  virtual void value(List<int32_t>&) = 0;
  virtual void value(List<int64_t>&) = 0;
  virtual void value(List<uint64_t>&) = 0;
  virtual void value(List<float>&) = 0;
  virtual void value(List<Text>&) = 0;
  virtual void value(List<Vector3>&) = 0;
  virtual void value(List<Vec3>&) = 0;
  virtual void value(Set<int32_t>&);  // as a list

  using NamesOf = const EnumNames& (*)();
  virtual void enumeration(int32_t&, NamesOf) = 0;
  virtual void enumerations(List<int32_t>&, NamesOf) = 0;
  virtual void teamId(uint64_t& id) { value(id); }
  // The path of an asset. An absent one is read as "".
  virtual void path(Text& path) { value(path); }
  // Called before a number that can be omitted while it is zero. Returns whether the number follows.
  virtual bool numberFollows(bool) { return true; }
  // A member of a type that only a higher layer and its formats support.
  virtual void customValue(std::string_view type, void* member);

  virtual void record(RefBase& record, const RecordType& type) = 0;

  // Whether a member has a value. Readers return Unchanged if the data doesn't mention the member, which then keeps its
  // value.
  enum class Presence { Absent, Present, Unchanged };
  virtual Presence presence(bool isPresent) = 0;
  // The same for a vector, since its table cell may contain something else.
  virtual Presence vectorPresence(bool isPresent) { return presence(isPresent); }
  // Begins a list or map of `count` elements; -1 if it is absent. `fixedCount` is the fixed number of elements in a
  // table line, or 0.
  enum class CollectionKind { Records, Structs, Map, ByteMap };
  virtual Presence beginCollection(int& count, CollectionKind kind, int fixedCount) = 0;

 protected:
  // Formats that nest, such as JSON, are notified where records, elements and lists begin and end.
  explicit ISynchronizer(bool nests = false) : nests_(nests) {}
  virtual void beginStruct(std::string_view /*type*/) {}
  virtual void endStruct() {}
  virtual void element(int) {}
  virtual void endCollection() {}
  virtual void key(int32_t& k) { value(k); }
  virtual void key(uint8_t& k) { value(k); }
  virtual void key(uint64_t& k) { value(k); }
  virtual void key(Text& k) { value(k); }
  // If this returns false, Secret members are omitted.
  virtual bool showsSecrets() const { return true; }

  // Returns the name of the current member. It is only extracted from the field list when needed.
  std::string_view name() const;

  // Packed formats store numbers as they are in memory, and collect eight bits in a byte at the position of the first
  // one.
  enum class Packed : uint8_t { No, Reads, Writes };

 private:
  struct FieldNames {
    FieldNames(ISynchronizer& s, const char* list) : owner(s), at(list), outer(s.names_) { s.names_ = this; }
    ~FieldNames() { owner.names_ = outer; }
    ISynchronizer& owner;
    const char* at;  // start of the name with the index `passed`
    int passed = 0;
    int index = 0;
    FieldNames* outer;
  };

  // Adjacent numbers of packed formats are copied here, without a virtual call for each. Returns the maximum size of
  // such a number in bytes, or 0 for all other members.
  template <class T>
  static consteval size_t maxBytes(const T*) {
    if (requires(ISynchronizer& s, T& member) { syncMember(s, member); }) return 0;
    bool plain = std::is_enum_v<T> ? sizeof(T) == sizeof(int32_t) : std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;
    return plain ? sizeof(T) : 0;
  }
  template <class T>
  static consteval size_t maxBytes(const OmitIfZero<T>*) {
    size_t size = maxBytes(static_cast<T*>(nullptr));
    return size ? size + 1 : 0;  // its bit may start a new byte
  }
  static consteval size_t maxBytes(const TeamId*) { return sizeof(TeamId) + 1; }
  template <size_t N>
  struct Runs {
    size_t sizes[N + 1] = {};  // at the first of adjacent numbers: the maximum size of all of them
  };
  template <class... T>
  static consteval auto runsOf() {
    Runs<sizeof...(T)> runs;
    size_t each[] = {maxBytes(static_cast<T*>(nullptr))..., 0};
    for (size_t i = 0, first = 0; i < sizeof...(T); ++i) {
      if (each[i] == 0) first = i + 1;
      runs.sizes[first] += each[i];
    }
    return runs;
  }

  // A local copy of the position in the packed data while numbers are copied. Without it, the compiler would reload the
  // members after each write, since a pointer to bytes may alias them.
  template <bool writes>
  struct Cursor {
    uint8_t* next = nullptr;  // null while the ISynchronizer itself holds the position
    uint8_t* open;
    unsigned value, bit;  // `value` is the byte that collects bits, `bit` the next one in it

    template <class T>
    [[gnu::always_inline]] void copy(T& number) {
      writes ? std::memcpy(next, &number, sizeof number) : std::memcpy(&number, next, sizeof number);
      next += sizeof number;
    }
    // A number that is only stored if its bit is set. There is always enough room for it.
    template <class T>
    [[gnu::always_inline]] void copyIf(T& number, T otherwise) {
      if (bit == fullByte) {
        open = next++;
        value = writes ? 0 : *open;
        bit = 1;
      }
      T stored = number;
      writes ? std::memcpy(next, &stored, sizeof stored) : std::memcpy(&stored, next, sizeof stored);
      bool set = writes ? stored != otherwise : value & bit;
      if (writes)
        *open = uint8_t(value |= set ? bit : 0);
      else
        number = set ? stored : otherwise;
      next += set ? sizeof stored : 0;
      bit <<= 1;
    }
  };
  template <bool writes>
  [[gnu::always_inline]] bool enter(Cursor<writes>& cursor, size_t size) {
    if (size_t(end_ - next_) < size) {
      if (!writes) return false;
      grow(size);
    }
    auto* open = start_ + openByte_;
    cursor = {next_, open, *open, openBit_};
    return true;
  }
  template <bool writes>
  [[gnu::always_inline]] void leave(Cursor<writes>& cursor) {
    if (!cursor.next) return;
    next_ = std::exchange(cursor.next, nullptr);
    openByte_ = cursor.open - start_;
    openBit_ = cursor.bit;
  }
  template <class T>
  [[gnu::always_inline]] void copy(T& number, auto& cursor) {
    cursor.copy(number);
  }
  template <class T>
  [[gnu::always_inline]] void copy(OmitIfZero<T>& number, auto& cursor) {
    cursor.copyIf(number.value, T{});
  }
  [[gnu::always_inline]] void copy(TeamId& id, auto& cursor) {
    cursor.copyIf(id.value, lastTeamId_);
    lastTeamId_ = id.value;
  }
  // Visits the member with the index i, and increases i. Returns false if there may be too little data to read.
  template <bool writes, class T>
  [[gnu::always_inline]] bool next(T& member, const size_t* runs, Cursor<writes>& cursor, int& index, int& i) {
    if constexpr (maxBytes(static_cast<T*>(nullptr)) != 0) {
      if (runs[i] && !enter(cursor, runs[i])) return false;
      copy(member, cursor);
    } else {
      leave(cursor);
      index = i;
      sync(member);
    }
    ++i;
    return true;
  }

  // Visits the members of a field list. Each kind of format has its own type, so that the compiler creates a separate
  // function for it. A common function would be slower, since it would put the addresses of all members on the stack.
  template <Packed packed>
  struct Fields {
    ISynchronizer& s;
    int first = 0;  // index of the first member to visit
    int rest = -1;  // index of the first member that wasn't read because the data may end before it, or -1

    operator ISynchronizer&() { return s; }
    template <class... M>
    [[gnu::always_inline]] void all(const char* names, M&&... members) {
      auto& to = s;
      FieldNames scope(to, names);
      int i = 0;
      if constexpr (packed == Packed::No) {
        ((i >= first ? (scope.index = i, to.sync(members)) : void(), ++i), ...);
      } else {
        static constexpr auto runs = runsOf<std::remove_reference_t<M>...>();
        Cursor<packed == Packed::Writes> cursor;
        if ((... && to.next(members, runs.sizes, cursor, scope.index, i)))
          to.leave(cursor);
        else
          rest = i;
      }
    }
  };
  // Calls `list` with the Fields for this format. Near the end of packed data, calls it again to read the rest one by
  // one, which reports what is missing.
  template <class FieldList>
  [[gnu::always_inline]] void visit(FieldList list) {
    int first = 0;
    if (packed_ == Packed::Writes) {
      Fields<Packed::Writes> fields{*this};
      return list(fields);
    }
    if (packed_ == Packed::Reads) {
      Fields<Packed::Reads> fields{*this};
      list(fields);
      if (fields.rest < 0) return;
      first = fields.rest;
    }
    Fields<Packed::No> fields{*this, first};
    list(fields);
  }

  template <class T>
  void structure(T& member);
  template <class Cell, class SyncItem>
  void syncCollection(detail::Cells<Cell>& list, CollectionKind kind, int fixedCount, SyncItem syncItem);
  void records(detail::Cells<detail::AnyRef>& list, const RecordType& type);

  struct Depth {
    explicit Depth(int& depth) : depth(depth) {
      if (depth >= 100) throw Error("lists nest too deep");
      ++depth;
    }
    ~Depth() { --depth; }
    int& depth;
  };
  int depth_ = 0;  // nesting depth of lists while reading
  FieldNames* names_ = nullptr;
  const bool nests_;

 protected:
  Packed packed_ = Packed::No;  // packed formats set this, and keep their position here
  uint8_t* start_ = nullptr;    // not written to while reading
  uint8_t* next_ = nullptr;
  uint8_t* end_ = nullptr;
  virtual void grow(size_t /*size*/) {}  // makes room after next_
  static constexpr unsigned fullByte = 1 << 8;
  size_t openByte_ = 0;  // offset of the byte that receives the next bit
  unsigned openBit_ = fullByte;
  uint64_t lastTeamId_ = 0;
};

template <class T>
const RecordType& recordType() {
  static constexpr RecordType type = [] {
    RecordType t{typeName<T>(), []() -> Ref<Record> {
                   if constexpr (std::is_default_constructible_v<T>)
                     return TovakCoreLib::make<T>();
                   else
                     return nullptr;
                 }};
    if constexpr (requires(const T& record) { record.isNull(); })
      t.isNull = [](const Record& record) { return static_cast<const T&>(record).isNull(); };
    return t;
  }();
  return type;
}

template <class T>
void ISynchronizer::visitLists(ISynchronizer& s, T& record) {
  [[maybe_unused]] auto lists = s.packed_ == Packed::No ? s.lists() : Lists::Stored;
  [[maybe_unused]] Fields<Packed::No> unpacked{s};
  // Ignores lists that are only inherited from the base.
  using Own = void (T::*)(ISynchronizer&);
  if constexpr (requires { requires std::is_same_v<decltype(&T::template columnList<ISynchronizer>), Own>; }) {
    if (lists == Lists::Columns) return record.columnList(unpacked);
  }
  if constexpr (requires { requires std::is_same_v<decltype(&T::template memberList<ISynchronizer>), Own>; }) {
    if (lists == Lists::Members) return record.memberList(unpacked);
  }
  s.visit([&](auto& fields) { record.fieldList(fields); });
}

template <class T>
void ISynchronizer::sync(T& member) {
  if constexpr (requires { syncMember(*this, member); }) {
    syncMember(*this, member);
  } else if constexpr (std::is_enum_v<T>) {
    auto number = int32_t(member);
    enumeration(number, &enumNames<T>);
    member = T(number);
  } else if constexpr (requires { member.sync(*this); }) {
    // Most records held by value have no presence bit in the binary format. Types with `markedPresent` have one, which
    // is always set. Table lines don't contain it.
    if constexpr (requires { T::markedPresent; }) {
      if (lists() != Lists::Columns && presence(true) != Presence::Present) return;
    }
    structure(member);
  } else if constexpr (requires { value(member); }) {
    value(member);
  } else {
    static_assert(!sizeof(T), "a member of this type can't be stored; make its type a Record, or give it sync()");
  }
}

template <class T>
void ISynchronizer::structure(T& member) {
  if (nests_) beginStruct(typeName<T>());
  member.sync(*this);
  if (nests_) endStruct();
}

template <class T>
void ISynchronizer::sync(Ref<T>& member) {
  record(member, recordType<std::remove_const_t<T>>());
}

template <class T>
void ISynchronizer::sync(std::optional<T>& member) {
  constexpr bool isVector = std::is_same_v<T, Vec3> || std::is_same_v<T, Vector3>;
  switch (isVector ? vectorPresence(member.has_value()) : presence(member.has_value())) {
    case Presence::Absent:
      if (!std::is_same_v<T, Segment>) member.reset();  // an absent segment keeps its previous value
      break;
    case Presence::Unchanged:
      break;
    case Presence::Present:
      if (!member) member.emplace();
      sync(*member);
  }
}

template <class T>
void ISynchronizer::sync(OmitIfZero<T>& number) {
  if (!numberFollows(number.value != T{})) {
    number.value = {};
  } else if constexpr (std::is_enum_v<T>) {
    AsNumber<T> whole = number.value;
    sync(whole);
    number.value = whole;
  } else {
    value(number.value);
  }
}

template <class T>
void ISynchronizer::sync(List<T>& list) {
  if constexpr (std::is_enum_v<T>) {
    List<int32_t> numbers;
    if (!list.isAbsent()) numbers = empty;
    for (auto item : list) numbers.add(int32_t(item));
    enumerations(numbers, &enumNames<T>);
    if (!reading()) return;
    list = nullptr;
    if (!numbers.isAbsent()) list = empty;
    for (auto number : numbers) list.add(T(number));
  } else if constexpr (requires { value(list); }) {
    value(list);
  } else {
    syncCollection(
        list, requires { T::markedPresent; } ? CollectionKind::Records : CollectionKind::Structs, 0,
        [this](T& item) { sync(item); });
  }
}

template <class T>
void ISynchronizer::sync(List<Ref<T>>& list) {
  records(list, recordType<std::remove_const_t<T>>());
}

template <class T, int N>
void ISynchronizer::sync(Fixed<T, N>& list) {
  syncCollection(list, CollectionKind::Structs, N, [this](T& item) { sync(item); });
  // A table line always has N elements. If the first one is empty, there is no list.
  if (reading() && lists() == Lists::Columns && !list.isEmpty() && list[0].isNull()) list = nullptr;
}

template <class Cell, class SyncItem>
void ISynchronizer::syncCollection(detail::Cells<Cell>& list, CollectionKind kind, int fixedCount, SyncItem syncItem) {
  int count = list.present_ ? int(list.cells_.size()) : -1;
  auto state = beginCollection(count, kind, fixedCount);
  if (state == Presence::Unchanged) return;
  if (state == Presence::Absent) {
    list = {};
    return;
  }
  if (reading()) {
    // The count isn't trustworthy, so memory is only reserved for a limited number of elements.
    Depth depth(depth_);
    std::vector<Cell> fresh;
    fresh.reserve(std::min(count, 1024));
    for (int i = 0; i < count; ++i) {
      if (nests_) element(i);
      syncItem(fresh.emplace_back());
    }
    list.cells_ = std::move(fresh);
    list.present_ = true;
  } else {
    for (int i = 0; i < count; ++i) {
      if (nests_) element(i);
      if (i < int(list.cells_.size())) {
        syncItem(list.cells_[i]);
      } else {
        Cell blank{};
        syncItem(blank);
      }
    }
  }
  if (nests_) endCollection();
}

template <class K, class V>
void ISynchronizer::sync(Dict<K, V>& map) {
  auto syncValue = [this](V& v) {
    // In a map, every record has a presence bit, even types that have none elsewhere.
    if constexpr (requires { v.sync(*this); } && !requires { V::markedPresent; }) {
      if (presence(true) != Presence::Present) return;
    }
    sync(v);
  };
  constexpr bool bytes = std::is_same_v<K, uint8_t> && std::is_same_v<V, uint8_t>;
  int count = map.isAbsent() ? -1 : map.size();
  auto state = beginCollection(count, bytes ? CollectionKind::ByteMap : CollectionKind::Map, 0);
  if (state == Presence::Unchanged) return;
  if (state == Presence::Absent) {
    map = nullptr;
    return;
  }
  if (reading()) {
    map = empty;
    for (int i = 0; i < count; ++i) {
      if (nests_) element(i);
      K k{};
      V v{};
      key(k);
      syncValue(v);
      map.add(std::move(k), std::move(v));
    }
  } else {
    int i = 0;
    for (auto [k, v] : map) {
      if (nests_) element(i++);
      K copy = k;
      key(copy);
      syncValue(v);
    }
  }
  if (nests_) endCollection();
}

}  // namespace TovakCoreLib
