#pragma once
#include <optional>
#include <type_traits>
#include <utility>

#include "KelvoBattleLib/Base.h"

// Words for the COLUMNS of a design row, each good for reading and for writing:
//
//   FIELDS(id, grade, buffs, sight, flag)
//   COLUMNS(id, grade, upTo<7>(buffs), orElse(sight, 0), bit(flag, ItemFlag::NoSell))
//
// They can stand within each other: orElse(lenient(id), ItemType::None). Files that own rows include Cells.h.

namespace KelvoBattleLib {

template <class M, class V>
struct OrElse {
  M member;
  V value;
};
// Default for an empty cell. Without this word it leaves the member as it is in a new row.
template <class M, class V>
OrElse<M, V> orElse(M&& member, V value) {
  return {std::forward<M>(member), std::move(value)};
}

template <class M>
struct Required {
  M member;
};
// An empty cell makes the line add no row; the rest of it isn't read. The key needs no such word.
template <class M>
Required<M> required(M&& member) {
  return {std::forward<M>(member)};
}

template <class M>
struct Lenient {
  M member;
};
// An unknown name of an enumeration above 100 names reads as 0. Elsewhere it is an error.
template <class M>
Lenient<M> lenient(M&& member) {
  return {std::forward<M>(member)};
}

template <class F>
struct Bit {
  F& flags;
  F mask;
};
// TRUE or FALSE, for bits of a flag word.
template <class F, class B>
Bit<F> bit(F& flags, B mask) {
  return {flags, F(mask)};
}

template <class N>
struct NotZero {
  N& number;
};
// TRUE or FALSE, for a number that a later step gives: TRUE reads as 1.
template <class N>
NotZero<N> notZero(N& number) {
  return {number};
}

template <int N, class T>
struct UpTo {
  List<T>& list;
};
// N groups of cells. The absent ones are left out of the list.
template <int N, class T>
UpTo<N, T> upTo(List<T>& list) {
  return {list};
}

template <int N, class T>
struct Trailing {
  List<T>& list;
};
// The same at the end of a line, where absent groups aren't written.
template <int N, class T>
Trailing<N, T> trailing(List<T>& list) {
  return {list};
}

template <int N, class T>
struct Exactly {
  List<T>& list;
};
// N groups of cells, each of them an element, present or not.
template <int N, class T>
Exactly<N, T> exactly(List<T>& list) {
  return {list};
}

template <int N, class T>
struct UntilEmpty {
  List<T>& list;
};
// Groups of cells to the end of the line or to the first absent one, at most N.
template <int N = 1 << 16, class T>
UntilEmpty<N, T> untilEmpty(List<T>& list) {
  return {list};
}

template <class T>
struct FilledCells {
  List<T>& list;
  bool (*isEnd)(T);
};
// An element a cell, to the end of the line, to the first empty cell or to one with a mark. Unlike above, a 0 is an
// element.
template <class T>
FilledCells<T> filledCells(List<T>& list, std::type_identity_t<bool (*)(T)> isEnd = nullptr) {
  return {list, isEnd};
}

template <int N>
struct Unused {};
// Columns that nobody reads and that are written empty.
template <int N = 1>
Unused<N> unused() {
  return {};
}

template <class T>
struct Lines {
  List<T>& list;
  bool withFirst = false;
};
// The lines below the first one of a row, an element each; the last word of a multi-line row.
template <class T>
Lines<T> lines(List<T>& list) {
  return {list};
}

// Rule for several lines with the same key. The data compiler refuses them in any case.
enum class Repeated { Refused, First, Last };

template <class K, class T, class M>
struct LinesByKey {
  Dict<K, Ref<const T>>& map;
  M T::* key;
  Repeated repeated;
  bool withFirst = false;
};
// The same into a map, by the member that the lines begin with. Lines without a key don't count.
template <class K, class T, class M>
LinesByKey<K, T, M> lines(Dict<K, Ref<const T>>& map, M T::* key, Repeated repeated = Repeated::Refused) {
  return {map, key, repeated};
}

template <int First, class T>
struct NumberedLines {
  List<T>& list;
  bool withFirst = false;
};
// The same, but a line begins with the number of its element; the first element has the number First. Lines without a
// number or with an absent element don't count.
template <int First, class T>
NumberedLines<First, T> numberedLines(List<T>& list) {
  return {list};
}

// The first line of the row holds an element, too, behind the other columns: withFirst(lines(waves)).
template <class L>
L withFirst(L lines) {
  lines.withFirst = true;
  return lines;
}

}  // namespace KelvoBattleLib
