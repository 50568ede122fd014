#pragma once
#include <algorithm>
#include <cstddef>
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

// What a list keeps in place of an element: something of the same form in memory.
template <class T>
struct CellOf {
  using Type = T;
};
// std::vector packs plain bools into bits, which nobody can refer to.
struct Flag {
  bool value = false;
  Flag(bool v = false) : value(v) {}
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
  bool there_ = false;
};

}  // namespace detail

// A vector that may be absent. Absent walks as empty, and the first change makes it present; `[]` throws outside.
template <class T>
class List : public detail::Cells<typename detail::CellOf<T>::Type> {
  using Cell = typename detail::CellOf<T>::Type;
  using detail::Cells<Cell>::cells_;
  using detail::Cells<Cell>::there_;

 public:
  using value_type = T;

  List() = default;
  List(std::nullptr_t) {}
  List(Empty) { there_ = true; }
  List(std::initializer_list<T> items) {
    auto* first = reinterpret_cast<const Cell*>(items.begin());
    cells_.assign(first, first + items.size());
    there_ = true;
  }
  template <std::input_iterator I>
  List(I first, I last) {
    cells_.assign(first, last);
    there_ = true;
  }
  static List filled(int count, const T& value) {
    List list = empty;
    list.cells_.assign(count, value);
    return list;
  }

  bool isNone() const { return !there_; }
  bool isEmpty() const { return cells_.empty(); }
  int size() const { return int(cells_.size()); }

  T* data() { return reinterpret_cast<T*>(cells_.data()); }
  const T* data() const { return reinterpret_cast<const T*>(cells_.data()); }
  T* begin() { return data(); }
  T* end() { return data() + cells_.size(); }
  const T* begin() const { return data(); }
  const T* end() const { return data() + cells_.size(); }

  T& operator[](int i) { return data()[checked(i)]; }
  const T& operator[](int i) const { return data()[checked(i)]; }
  T& first() { return (*this)[0]; }
  const T& first() const { return (*this)[0]; }
  T& last() { return data()[lastIndex()]; }
  const T& last() const { return data()[lastIndex()]; }

  // What stands at i, or the default outside of the list.
  T get(int i, T otherwise = {}) const { return has(i) ? data()[i] : std::move(otherwise); }
  // The same, but an index outside takes the nearest element.
  T getClamped(int i) const { return get(std::clamp(i, 0, std::max(size() - 1, 0))); }
  bool has(int i) const { return i >= 0 && i < size(); }
  // The last elements, as many as there are.
  List last(int count) const {
    if (count >= size()) return *this;
    if (count < 0) throwOutOfRange(count, size());
    return List(end() - count, end());
  }
  // Fills up with defaults as far as i needs it.
  void set(int i, T value) {
    if (i < 0) throwOutOfRange(i, size());
    if (i >= size()) resize(i + 1);
    data()[i] = std::move(value);
  }

  T& add(T value) {
    there_ = true;
    cells_.push_back(std::move(value));
    return data()[cells_.size() - 1];
  }
  void push_back(T value) { add(std::move(value)); }  // for std::back_inserter and its like
  template <class Items>
  void addAll(const Items& items) {
    if (static_cast<const void*>(&items) == this) return addAll(List(*this));
    there_ = true;
    cells_.insert(cells_.end(), items.begin(), items.end());
  }
  void insert(int i, T value) {
    if (i != size()) checked(i);
    there_ = true;
    cells_.insert(cells_.begin() + i, std::move(value));
  }
  // Keeps a list that is sorted by `less` sorted. An element goes in front of its equals, but behind the last ones.
  template <class Less = std::less<>>
  void addSorted(T value, Less less = {}) {
    T* place = isEmpty() || !less(value, last()) ? end() : std::lower_bound(begin(), end(), value, less);
    insert(int(place - begin()), std::move(value));
  }
  // Puts the value in the place of the first element that passes, or at the end.
  template <class Test>
  void replaceOrAdd(T value, Test test) {
    if (T* old = find(test))
      *old = std::move(value);
    else
      add(std::move(value));
  }
  void removeAt(int i) { cells_.erase(cells_.begin() + checked(i)); }
  // Removes the first equal one.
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
    T* kept = std::remove_if(begin(), end(), test);
    int removed = int(end() - kept);
    cells_.erase(cells_.end() - removed, cells_.end());
    return removed;
  }
  T takeLast() {
    T value = std::move(last());
    cells_.pop_back();
    return value;
  }
  T takeLast(T otherwise) { return isEmpty() ? std::move(otherwise) : takeLast(); }
  void clear() {
    there_ = true;
    cells_.clear();
  }
  void resize(int count) {
    there_ = true;
    cells_.resize(count);
  }
  void reserve(int count) { cells_.reserve(count); }

  // Calls the function for each element that is here now, whatever that does to the list.
  template <class Visit>
  void forEach(Visit visit) const {
    for (auto& item : List(*this)) visit(item);
  }

  int indexOf(const T& value) const {
    auto found = std::find(begin(), end(), value);
    return found == end() ? -1 : int(found - begin());
  }
  bool contains(const T& value) const { return indexOf(value) >= 0; }
  template <class Test>
  int indexIf(Test test) const {
    auto found = std::find_if(begin(), end(), test);
    return found == end() ? -1 : int(found - begin());
  }
  // The first element that passes, or null.
  template <class Test>
  T* find(Test test) {
    auto found = std::find_if(begin(), end(), test);
    return found == end() ? nullptr : found;
  }
  template <class Test>
  const T* find(Test test) const {
    return const_cast<List*>(this)->find(test);
  }
  // The same by value, or the default.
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
    return int(std::count_if(begin(), end(), test));
  }

  // The element with the largest key, the first of equal ones. Null when no key exceeds the smallest value of its type:
  // an unsigned key of 0 never wins, nor does NaN.
  template <class KeyOf>
  const T* maxBy(KeyOf keyOf) const {
    return best(keyOf, std::numeric_limits<Key<KeyOf>>::lowest(), std::greater<>());
  }
  template <class KeyOf>
  const T* minBy(KeyOf keyOf) const {
    return best(keyOf, std::numeric_limits<Key<KeyOf>>::max(), std::less<>());
  }
  // The same for keys of any kind, in the order of `less`. Here every key can win; an empty list throws.
  template <class KeyOf, class Less>
  const T& maxBy(KeyOf keyOf, Less less) const {
    return *std::ranges::max_element(begin(), filledEnd(), less, keyOf);
  }
  template <class KeyOf, class Less>
  const T& minBy(KeyOf keyOf, Less less) const {
    return *std::ranges::min_element(begin(), filledEnd(), less, keyOf);
  }

  // Added up in order and in the width of the numbers themselves, at least 32 bits; whole numbers wrap.
  template <class NumberOf = std::identity>
  auto sum(NumberOf numberOf = {}) const {
    decltype(numberOf(*begin()) + numberOf(*begin())) total = 0;
    for (auto& item : *this) total += numberOf(item);
    return total;
  }

  // What the function makes of each element; absent stays absent.
  template <class Convert>
  auto convertAll(Convert convert) const {
    List<std::decay_t<decltype(convert(*begin()))>> result;
    if (isNone()) return result;
    result = empty;
    result.reserve(size());
    for (auto& item : *this) result.add(convert(item));
    return result;
  }

  friend bool operator==(const List& a, const List& b) {
    return a.there_ == b.there_ && std::equal(a.begin(), a.end(), b.begin(), b.end());
  }

 private:
  template <class KeyOf>
  using Key = std::decay_t<std::invoke_result_t<KeyOf&, const T&>>;
  template <class KeyOf, class Better>
  const T* best(KeyOf& keyOf, Key<KeyOf> bestKey, Better better) const {
    const T* result = nullptr;
    for (auto& item : *this) {
      auto key = keyOf(item);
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
  const T* filledEnd() const {
    if (isEmpty()) throw Error("Sequence contains no elements");
    return end();
  }
  int lastIndex() const {
    if (cells_.empty()) throw Error("List is empty");
    return size() - 1;
  }
};

// A byte array. The wire tells it from a list of bytes: an absent one leaves the reader's value as it is.
class Bytes : public List<uint8_t> {
 public:
  using List::List;
};

}  // namespace TovakCoreLib
