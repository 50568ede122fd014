#pragma once
#include <optional>
#include <type_traits>
#include <utility>

#include "KelvoBattleLib/Base.h"

// Helpers for the COLUMNS of a design row. Each works for reading and writing:
//
//   FIELDS(id, grade, buffs, sight, flag)
//   COLUMNS(id, grade, upTo<7>(buffs), orElse(sight, 0), bit(flag, ItemFlag::NoSell))
//
// They can be nested: orElse(lenient(id), ItemType::None). The .cpp file of the row must include Cells.h.

namespace KelvoBattleLib {

template <class M, class V>
struct OrElse {
  M member;
  V value;
};
// Sets the value for an empty cell. By default, an empty cell leaves the member's initial value.
template <class M, class V>
OrElse<M, V> orElse(M&& member, V value) {
  return {std::forward<M>(member), std::move(value)};
}

template <class M>
struct Required {
  M member;
};
// Skips the whole line if this cell is empty. The key doesn't need this.
template <class M>
Required<M> required(M&& member) {
  return {std::forward<M>(member)};
}

template <class M>
struct Lenient {
  M member;
};
// Reads an unknown name as 0 instead of failing. Only for enumerations with more than 100 names.
template <class M>
Lenient<M> lenient(M&& member) {
  return {std::forward<M>(member)};
}

template <class F>
struct Bit {
  F& flags;
  F mask;
};
// A TRUE or FALSE cell for bits of a flag word.
template <class F, class B>
Bit<F> bit(F& flags, B mask) {
  return {flags, F(mask)};
}

template <class N>
struct AsFlag {
  N& number;
};
// A TRUE or FALSE cell for a number that is computed later. TRUE reads as 1.
template <class N>
AsFlag<N> asFlag(N& number) {
  return {number};
}

template <int N, class T>
struct UpTo {
  List<T>& list;
};
// N groups of cells, one per element. Absent elements aren't added to the list.
template <int N, class T>
UpTo<N, T> upTo(List<T>& list) {
  return {list};
}

template <int N, class T>
struct Trailing {
  List<T>& list;
};
// Like upTo(), but for the end of a line: absent elements aren't written.
template <int N, class T>
Trailing<N, T> trailing(List<T>& list) {
  return {list};
}

template <int N, class T>
struct Exactly {
  List<T>& list;
};
// N groups of cells, each of which adds an element, even if it is empty.
template <int N, class T>
Exactly<N, T> exactly(List<T>& list) {
  return {list};
}

template <int N, class T>
struct UntilEmpty {
  List<T>& list;
};
// Up to N groups of cells, until the first absent element or the end of the line.
template <int N = 1 << 16, class T>
UntilEmpty<N, T> untilEmpty(List<T>& list) {
  return {list};
}

template <class T>
struct FilledCells {
  List<T>& list;
  bool (*isEnd)(T);
};
// One element per cell, until the first empty cell, a cell for which isEnd() returns true, or the end of the line.
// Unlike in untilEmpty(), 0 is an element.
template <class T>
FilledCells<T> filledCells(List<T>& list, std::type_identity_t<bool (*)(T)> isEnd = nullptr) {
  return {list, isEnd};
}

template <int N>
struct Unused {};
// Columns that are skipped, and written as empty cells.
template <int N = 1>
Unused<N> unused() {
  return {};
}

template <class T>
struct Lines {
  List<T>& list;
  bool withFirst = false;
};
// One element per line below the first line of the row. Must be the last column of a multi-line row.
template <class T>
Lines<T> lines(List<T>& list) {
  return {list};
}

// What to do if several lines have the same key. The data compiler always rejects them.
enum class Repeated { Refused, First, Last };

template <class K, class T, class M>
struct LinesByKey {
  Dict<K, Ref<const T>>& map;
  M T::* key;
  Repeated repeated;
  bool withFirst = false;
};
// Like lines(), but fills a map. Its key is the member that each line begins with. Lines without a key are skipped.
template <class K, class T, class M>
LinesByKey<K, T, M> lines(Dict<K, Ref<const T>>& map, M T::* key, Repeated repeated = Repeated::Refused) {
  return {map, key, repeated};
}

template <int First, class T>
struct NumberedLines {
  List<T>& list;
  bool withFirst = false;
};
// Like lines(), but each line begins with the number of its element, counted from First. Lines without a number or with
// an absent element are skipped.
template <int First, class T>
NumberedLines<First, T> numberedLines(List<T>& list) {
  return {list};
}

// The first line of the row also contains an element, after the other columns: withFirst(lines(waves)).
template <class L>
L withFirst(L lines) {
  lines.withFirst = true;
  return lines;
}

}  // namespace KelvoBattleLib
