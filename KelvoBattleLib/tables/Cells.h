#pragma once
#include <algorithm>
#include <vector>

#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

namespace detail {
// The list cell whose elements are being read or written one by one.
struct ListCell {
  std::vector<std::string> parts;
  int at = -1;
  bool used = false;
};
}  // namespace detail

// Reads and writes records as lines of a design table. A member takes one cell, a record as many cells as it has
// members, and a list one cell with ';' between its elements.
//
// An empty cell leaves the member's default value. A record held by Ref stays null if its first cell is empty, or if
// its `bool isNull() const` returns true, where it has one; in both cases all its cells are consumed. An optional
// member takes one cell.
//
// Where cells and members don't match, write the record's `sync` by hand:
//
//   void EquipInfo::sync(ISynchronizer& s) {
//     if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
//     s("partType", partType);
//     partType == PartType::FacialAni ? s("facialAni", facialAni) : s("resrcPath", resrcPath);
//     ...
class Cells : public ISynchronizer {
 public:
  static Cells& of(ISynchronizer& s);  // throws unless `s` reads or writes table lines
  Lists lists() const final { return Lists::Columns; }

  void skip(int count);  // skips cells, or writes empty ones
  template <class T>
  void skipMember() {  // skips the cells of a T, or writes empty ones
    T blank{};
    ++blanks_;
    sync(blank);
    --blanks_;
  }
  // Returns the value of the next cell without consuming it. Only for reading.
  template <class T>
  T peek() {
    T next{};
    int at = column_;
    sync(next);
    column_ = at;
    return next;
  }
  // Moves to the second cell of the row's next line. Returns false if there is none. When writing, always starts a new
  // line.
  virtual bool nextLine() = 0;
  virtual bool atLineEnd() const = 0;  // only for reading
  virtual bool nextIsEmpty() const = 0;
  virtual bool lineIsEmpty() const { return true; }  // only for reading
  virtual void skipRow() {}                          // discards the current row; its remaining cells read as empty
  virtual std::string position() const = 0;
  virtual int lineNumber() const { return 0; }  // record number in the text, from 1; 0 when writing

  void value(bool& v) final;
  void value(int8_t& v) final;
  void value(uint8_t& v) final { number(v); }
  void value(uint16_t& v) final { number(v); }
  void value(int32_t& v) final { number(v); }
  void value(uint32_t& v) final { number(v); }
  void value(int64_t& v) final { number(v); }
  void value(uint64_t& v) final { number(v); }
  void value(float& v) final { number(v); }
  void value(double& v) final;
  void value(Text& v) final;
  void value(Bytes& v) final;
  void value(Segment& v) final;
  void value(DateTime& v) final;
  void value(Vector3& v) final;
  void value(Vec3& v) final;
  void value(GridPos& v) final;
  void value(Tuple2& v) final;
  void value(List<bool>& v) final;
  void value(List<uint8_t>& v) final { numbers(v); }
  void value(List<int32_t>& v) final { numbers(v); }
  void value(List<int64_t>& v) final { numbers(v); }
  void value(List<uint64_t>& v) final { numbers(v); }
  void value(List<float>& v) final { numbers(v); }
  void value(List<Text>& v) final;
  void value(List<Vector3>& v) final;
  void value(List<Vec3>& v) final;
  void enumeration(int32_t& v, NamesOf names) final;
  void enumerations(List<int32_t>& v, NamesOf names) final;
  void record(RefBase& record, const RecordType& type) final;
  Presence presence(bool isPresent) final;
  Presence vectorPresence(bool isPresent) final;
  Presence beginCollection(int& count, CollectionKind kind, int fixedCount) final;

  bool lenient = false;  // see lenient() in Columns.h
  bool strict() const { return strict_; }
  // Reports an invalid value that the game itself ignores: throws if `strict`, and does nothing otherwise.
  void throwIfStrict(const char* error) const;
  template <class N>
  N parseNumber(std::string_view text) const;

 protected:
  explicit Cells(bool strict = false) : ISynchronizer(true), strict_(strict) {}
  void reset();  // clears the state that a failed row has left
  virtual std::string_view take() = 0;
  virtual void put(std::string_view text) = 0;
  int column_ = 0;  // number of cells consumed in this line

 private:
  std::string_view read();
  void write(std::string_view text);
  int32_t parseName(const EnumNames& names, std::string_view name, std::string_view cell);
  template <class N>
  void number(N& v);
  template <class N>
  void numbers(List<N>& v);
  template <class V>
  void vector(V& v);
  template <class V>
  void vectors(List<V>& v);
  void element(int i) final;
  void endCollection() final;

  std::optional<detail::ListCell> list_;
  const bool strict_;  // see CSVOptions
  int blanks_ = 0;     // greater than 0 while the cells of an absent record are written
};

// One cell with a number or a rate. "10%" sets isRate, and value to 0.1.
void syncAmount(ISynchronizer& s, bool& isRate, float& value);
// One cell with a local date, which is stored as a game day.
void syncGameDay(ISynchronizer& s, int& day);

// --- the helpers of Columns.h

namespace detail {

template <class T>
T& memberOf(T& member) {
  return member;
}
template <class M>
auto& memberOf(Lenient<M>& column) {
  return memberOf(column.member);
}
template <class M>
auto& memberOf(Required<M>& column) {
  return memberOf(column.member);
}

template <class T>
bool isAbsent(const T& item) {
  if constexpr (requires { item.isNull(); })
    return item.isNull();
  else if constexpr (requires { item.isAbsent(); })
    return item.isAbsent();
  else if constexpr (requires { item == T(); })
    return item == T();
  else
    return false;
}
template <class T>
bool isAbsent(const Ref<T>& item) {
  if constexpr (requires { item->isNull(); })
    return !item || item->isNull();
  else
    return !item;
}

// Reads or writes a line as an element, even if its first cell is empty.
template <class T>
void syncLine(ISynchronizer& s, T& item) {
  s.sync(item);
}
template <class T>
void syncLine(ISynchronizer& s, Ref<T>& item) {
  if (!item) item = make<std::remove_const_t<T>>();
  asMutable(item).sync(s);
}

template <class T>
void writeGroups(ISynchronizer& s, List<T>& list, int count) {
  if (list.size() > count) throw Error("more than " + std::to_string(count) + " elements for the columns");
  for (T& item : list) s.sync(item);
  for (int i = list.size(); i < count; ++i) Cells::of(s).skipMember<T>();
}

}  // namespace detail

template <class M, class V>
void syncMember(ISynchronizer& s, OrElse<M, V>& column) {
  if (s.reading()) detail::memberOf(column.member) = column.value;
  s.sync(column.member);
}

template <class M>
void syncMember(ISynchronizer& s, Required<M>& column) {
  if (s.reading() && Cells::of(s).nextIsEmpty()) Cells::of(s).skipRow();
  s.sync(column.member);
}

template <class M>
void syncMember(ISynchronizer& s, Lenient<M>& column) {
  Cells::of(s).lenient = true;
  s.sync(column.member);
  Cells::of(s).lenient = false;
}

template <class F>
void syncMember(ISynchronizer& s, Bit<F>& column) {
  auto flags = int64_t(column.flags), mask = int64_t(column.mask);
  bool on = flags & mask;
  s.sync(on);
  if (s.reading()) column.flags = F(on ? flags | mask : flags & ~mask);
}

template <class N>
void syncMember(ISynchronizer& s, AsFlag<N>& column) {
  bool on = column.number != 0;
  s.sync(on);
  if (s.reading()) column.number = on;
}

template <int N, class T>
void syncMember(ISynchronizer& s, UpTo<N, T>& column) {
  if (!s.reading()) return detail::writeGroups(s, column.list, N);
  column.list = empty;
  for (int i = 0; i < N; ++i) {
    T item{};
    s.sync(item);
    if (!detail::isAbsent(item)) column.list.add(std::move(item));
  }
}

template <int N, class T>
void syncMember(ISynchronizer& s, Trailing<N, T>& column) {
  if (!s.reading()) return detail::writeGroups(s, column.list, column.list.size());
  auto groups = upTo<N>(column.list);
  s.sync(groups);
}

template <int N, class T>
void syncMember(ISynchronizer& s, Exactly<N, T>& column) {
  if (!s.reading()) return detail::writeGroups(s, column.list, N);
  column.list = empty;
  for (int i = 0; i < N; ++i) s.sync(column.list.add(T()));
}

template <int N, class T>
void syncMember(ISynchronizer& s, UntilEmpty<N, T>& column) {
  if (!s.reading()) return detail::writeGroups(s, column.list, column.list.size());
  column.list = empty;
  while (column.list.size() < N && !Cells::of(s).atLineEnd()) {
    T item{};
    s.sync(item);
    if (detail::isAbsent(item)) break;
    column.list.add(std::move(item));
  }
}

template <class T>
void syncMember(ISynchronizer& s, FilledCells<T>& column) {
  if (!s.reading()) return detail::writeGroups(s, column.list, column.list.size());
  column.list = empty;
  while (!Cells::of(s).nextIsEmpty()) {
    T item{};
    s.sync(item);
    if (column.isEnd && column.isEnd(item)) break;
    column.list.add(item);
  }
}

template <int N>
void syncMember(ISynchronizer& s, Unused<N>&) {
  Cells::of(s).skip(N);
}

namespace detail {
// Iterates over the lines of a row, for the helpers below.
class LineIterator {
 public:
  LineIterator(ISynchronizer& s, bool withFirst) : cells_(Cells::of(s)), atFirst_(withFirst) {}
  bool next() { return std::exchange(atFirst_, false) || cells_.nextLine(); }

 private:
  Cells& cells_;
  bool atFirst_;
};
}  // namespace detail

template <class T>
void syncMember(ISynchronizer& s, Lines<T>& column) {
  detail::LineIterator lines(s, column.withFirst);
  if (!s.reading()) {
    for (T& item : column.list) lines.next(), detail::syncLine(s, item);
    return;
  }
  column.list = empty;
  while (lines.next()) {
    T item{};
    detail::syncLine(s, item);
    if (!detail::isAbsent(item))
      column.list.add(std::move(item));
    else if (!Cells::of(s).lineIsEmpty())
      Cells::of(s).throwIfStrict("the line has no effect, since its first value is missing; count its commas");
  }
}

template <class K, class T, class M>
void syncMember(ISynchronizer& s, LinesByKey<K, T, M>& column) {
  detail::LineIterator lines(s, column.withFirst);
  if (!s.reading()) {
    List<Ref<const T>> items = empty;
    for (auto [key, item] : column.map) items.add(item);
    if constexpr (std::is_integral_v<K>)
      std::ranges::stable_sort(items, {}, [&](auto& item) { return (*item).*column.key; });
    for (auto& item : items) lines.next(), asMutable(item).sync(s);
    return;
  }
  column.map = empty;
  while (lines.next()) {
    auto key = Cells::of(s).peek<M>();
    if (isKeyNull(key)) continue;
    if (column.map.has(K(key))) {
      if (column.repeated == Repeated::Refused || Cells::of(s).strict()) {
        Cells::of(s).skip(1);
        throw Error("repeated key");
      }
      if (column.repeated == Repeated::First) continue;
    }
    auto item = make<T>();
    item->sync(s);
    column.map.set(K(key), std::move(item));
  }
}

template <int First, class T>
void syncMember(ISynchronizer& s, NumberedLines<First, T>& column) {
  detail::LineIterator lines(s, column.withFirst);
  if (!s.reading()) {
    for (int i = std::max(0, 1 - First); i < column.list.size(); ++i) {
      if (detail::isAbsent(column.list[i])) continue;
      int number = First + i;
      lines.next(), s.sync(number), detail::syncLine(s, column.list[i]);
    }
    return;
  }
  column.list = empty;
  while (lines.next()) {
    Text cell;
    s.sync(cell);
    int number = 0;
    if (!tryParse(cell, number) && !cell.isAbsent()) Cells::of(s).throwIfStrict("not a number");
    if (number < 1) continue;
    if (number > 100'000) throw Error("the line number is too high");
    T item{};
    detail::syncLine(s, item);
    if (!detail::isAbsent(item)) column.list.set(number - First, std::move(item));
  }
}

}  // namespace KelvoBattleLib
