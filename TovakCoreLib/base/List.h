#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <limits>
#include <type_traits>
#include <utility>
#include <vector>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

class ISynchronizer;

namespace detail {

// The type that a list stores for an element. It has the same memory layout.
template <class T>
struct CellOf {
  using Type = T;
};
// Stored instead of bool, since std::vector<bool> packs its elements into bits, which can't be referenced.
struct Flag {
  bool value = false;
  Flag(bool v = false) : value(v) {}
  bool operator==(const Flag&) const = default;
};
template <>
struct CellOf<bool> {
  using Type = Flag;
};

template <class Cell>
class Cells {
 protected:
  friend class TovakCoreLib::ISynchronizer;
  std::vector<Cell> cells_;
  bool present_ = false;
};

// Applies a function or a pointer to a member to an element. For a member, a Ref or pointer is dereferenced.
template <class F, class T>
decltype(auto) of(F& function, T& item) {
  if constexpr (!std::is_member_pointer_v<F>)
    return function(item);
  else if constexpr (requires { *item; })
    return of(function, *item);
  else if constexpr (std::is_member_function_pointer_v<F>)
    return (item.*function)();
  else
    return (item.*function);
}

struct InOrder {
  bool operator()(const auto& a, const auto& b) const { return a < b; }
};

}  // namespace detail

// A vector that can be absent. An absent list reads as empty, and the first change makes it present. `[]` throws if the
// index is out of range.
// Instead of a function of an element, all methods accept a pointer to a member: list.sum(&Drop::weight),
// list.find(&Drop::isRare)
template <class T>
class List : public detail::Cells<typename detail::CellOf<T>::Type> {
  using Cell = typename detail::CellOf<T>::Type;
  using detail::Cells<Cell>::cells_;
  using detail::Cells<Cell>::present_;

 public:
  using value_type = T;

  List() = default;
  List(std::nullptr_t) {}
  List(Empty) { present_ = true; }
  List(std::initializer_list<T> items) {
    auto* first = reinterpret_cast<const Cell*>(items.begin());
    cells_.assign(first, first + items.size());
    present_ = true;
  }
  template <std::input_iterator I>
  List(I first, I last) {
    cells_.assign(first, last);
    present_ = true;
  }
  static List filled(int count, const T& value) {
    List list = empty;
    list.cells_.assign(count, value);
    return list;
  }

  bool isAbsent() const { return !present_; }
  bool isEmpty() const { return cells_.empty(); }
  int size() const { return int(cells_.size()); }

  T* data() [[clang::lifetimebound]] { return reinterpret_cast<T*>(cells_.data()); }
  const T* data() const [[clang::lifetimebound]] { return reinterpret_cast<const T*>(cells_.data()); }
  T* begin() [[clang::lifetimebound]] { return data(); }
  T* end() [[clang::lifetimebound]] { return data() + cells_.size(); }
  const T* begin() const [[clang::lifetimebound]] { return data(); }
  const T* end() const [[clang::lifetimebound]] { return data() + cells_.size(); }

  T& operator[](int i) [[clang::lifetimebound]] { return data()[checked(i)]; }
  const T& operator[](int i) const [[clang::lifetimebound]] { return data()[checked(i)]; }
  T& first() [[clang::lifetimebound]] { return (*this)[0]; }
  const T& first() const [[clang::lifetimebound]] { return (*this)[0]; }
  T& last() [[clang::lifetimebound]] { return data()[lastIndex()]; }
  const T& last() const [[clang::lifetimebound]] { return data()[lastIndex()]; }

  // Returns a copy of the element at i, or the default if i is out of range. For lists and maps, use [].
  T get(int i, T otherwise = {}) const { return has(i) ? data()[i] : std::move(otherwise); }
  // The same, but clamps the index to the valid range.
  T getClamped(int i) const { return get(i < 0 ? 0 : i < size() ? i : size() - 1); }
  bool has(int i) const { return i >= 0 && i < size(); }
  // Returns the last `count` elements, or all if there are fewer.
  List tail(int count) const {
    if (count >= size()) return *this;
    if (count < 0) throwOutOfRange(count, size());
    return List(end() - count, end());
  }
  // Adds default elements if i is beyond the end.
  void set(int i, T value) {
    if (i < 0) throwOutOfRange(i, size());
    if (i >= size()) resize(i + 1);
    data()[i] = std::move(value);
  }

  T& add(T value) {
    present_ = true;
    cells_.push_back(std::move(value));
    return data()[cells_.size() - 1];
  }
  void push_back(T value) { add(std::move(value)); }  // for std::back_inserter and similar
  template <class Items>
  void addAll(const Items& items) {
    if (static_cast<const void*>(&items) == this) return addAll(List(*this));
    present_ = true;
    cells_.insert(cells_.end(), items.begin(), items.end());
  }
  void insert(int i, T value) {
    if (i != size()) checked(i);
    present_ = true;
    cells_.insert(cells_.begin() + i, std::move(value));
  }
  // Inserts the value into a list that is sorted by `less`: before equal elements, but at the end if the last one is
  // equal.
  template <class Less = detail::InOrder>
  void addSorted(T value, Less less = {}) {
    int from = 0, to = size();
    if (isEmpty() || !less(value, last())) from = to;
    while (from < to) {
      int middle = (from + to) / 2;
      if (less(data()[middle], value))
        from = middle + 1;
      else
        to = middle;
    }
    insert(from, std::move(value));
  }
  // Replaces the first element that passes the test, or adds the value at the end.
  template <class Test>
  void replaceOrAdd(T value, Test test) {
    if (T* old = find(test))
      *old = std::move(value);
    else
      add(std::move(value));
  }
  void removeAt(int i) { cells_.erase(cells_.begin() + checked(i)); }
  // Removes the first equal element. Returns false if there is none.
  bool remove(const T& value) {
    int i = indexOf(value);
    if (i >= 0) removeAt(i);
    return i >= 0;
  }
  int removeAll(T value) {
    return removeIf([&](const T& item) { return item == value; });
  }
  template <class Test>
  int removeIf(Test test) {
    return int(std::erase_if(cells_, [&](Cell& cell) { return detail::of(test, reinterpret_cast<T&>(cell)); }));
  }
  T takeLast() {
    T value = std::move(last());
    cells_.pop_back();
    return value;
  }
  T takeLast(T otherwise) { return isEmpty() ? std::move(otherwise) : takeLast(); }
  void clear() {
    present_ = true;
    cells_.clear();
  }
  void resize(int count) {
    present_ = true;
    cells_.resize(count);
  }
  void reserve(int count) { cells_.reserve(count); }

  // Calls the function for each element that the list contains now. The function may change the list.
  template <class Visit>
  void forEach(Visit visit) const {
    for (auto& item : List(*this)) detail::of(visit, item);
  }

  int indexOf(const T& value) const {
    return indexIf([&](const T& item) { return item == value; });
  }
  bool contains(const T& value) const { return indexOf(value) >= 0; }
  template <class Test>
  int indexIf(Test test) const {
    for (int i = 0; i < size(); ++i)
      if (detail::of(test, data()[i])) return i;
    return -1;
  }
  // Returns the first element that passes the test, or null.
  template <class Test>
  T* find(Test test) [[clang::lifetimebound]] {
    int i = indexIf(test);
    return i < 0 ? nullptr : data() + i;
  }
  template <class Test>
  const T* find(Test test) const [[clang::lifetimebound]] {
    return const_cast<List*>(this)->find(test);
  }
  // The same, but returns a copy, or the default.
  template <class Test>
  T getIf(Test test, T otherwise = {}) const {
    return get(indexIf(test), std::move(otherwise));
  }
  template <class Test>
  bool any(Test test) const {
    return indexIf(test) >= 0;
  }
  template <class Test>
  int count(Test test) const {
    int passed = 0;
    for (auto& item : *this) passed += bool(detail::of(test, item));
    return passed;
  }

  // Returns the element with the largest key in the order of `less`, or the first of several. Throws if the list is
  // empty.
  template <class KeyOf, class Less = detail::InOrder>
  const T& maxBy(KeyOf keyOf, Less less = {}) const [[clang::lifetimebound]] {
    return best(keyOf, [&](auto& key, auto& bestKey) { return less(bestKey, key); });
  }
  template <class KeyOf, class Less = detail::InOrder>
  const T& minBy(KeyOf keyOf, Less less = {}) const [[clang::lifetimebound]] {
    return best(keyOf, less);
  }
  // The same for numeric scores, but returns null if no score exceeds the smallest value of its type. So an unsigned 0
  // or a NaN never wins.
  template <class ScoreOf>
  const T* findMax(ScoreOf scoreOf) const [[clang::lifetimebound]] {
    return beyond(std::numeric_limits<Key<ScoreOf>>::lowest(), scoreOf, [](auto a, auto b) { return a > b; });
  }
  template <class ScoreOf>
  const T* findMin(ScoreOf scoreOf) const [[clang::lifetimebound]] {
    return beyond(std::numeric_limits<Key<ScoreOf>>::max(), scoreOf, [](auto a, auto b) { return a < b; });
  }

  // Adds the numbers in order. The result has their type, but at least 32 bits. Integers wrap on overflow.
  template <class NumberOf>
  auto sum(NumberOf numberOf) const {
    decltype(+Key<NumberOf>()) total = 0;
    for (auto& item : *this) total += detail::of(numberOf, item);
    return total;
  }
  auto sum() const {
    return sum([](const T& item) { return item; });
  }

  // Returns a list of the function's results. An absent list stays absent.
  template <class Convert>
  auto convertAll(Convert convert) const {
    List<Key<Convert>> result;
    if (isAbsent()) return result;
    result = empty;
    result.reserve(size());
    for (auto& item : *this) result.add(detail::of(convert, item));
    return result;
  }

  friend bool operator==(const List& a, const List& b) { return a.present_ == b.present_ && a.cells_ == b.cells_; }

 private:
  template <class KeyOf>
  using Key = std::decay_t<decltype(detail::of(std::declval<KeyOf&>(), std::declval<const T&>()))>;

  template <class KeyOf, class Better>
  const T& best(KeyOf& keyOf, Better better) const {
    if (isEmpty()) throw Error("Sequence contains no elements");
    const T* result = begin();
    auto bestKey = detail::of(keyOf, *result);
    for (auto* item = begin() + 1; item != end(); ++item) {
      auto key = detail::of(keyOf, *item);
      if (!better(key, bestKey)) continue;
      bestKey = std::move(key);
      result = item;
    }
    return *result;
  }
  template <class KeyOf, class Better>
  const T* beyond(Key<KeyOf> bestKey, KeyOf& keyOf, Better better) const {
    const T* result = nullptr;
    for (auto& item : *this) {
      auto key = detail::of(keyOf, item);
      if (!better(key, bestKey)) continue;
      bestKey = key;
      result = &item;
    }
    return result;
  }
  int checked(int i) const {
    if (!has(i)) throwOutOfRange(i, size());
    return i;
  }
  int lastIndex() const {
    if (cells_.empty()) throw Error("List is empty");
    return size() - 1;
  }
};

// A byte array. On the wire it differs from List<uint8_t>: if it is absent, the reader keeps its previous value.
class Bytes : public List<uint8_t> {
 public:
  using List::List;
};

}  // namespace TovakCoreLib
