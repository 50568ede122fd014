#pragma once
#include <functional>
#include <string>
#include <vector>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

// Binary heap with the smallest element first. Equal elements are never swapped, so client and server take them out in
// the same order.
template <class T, class Less = std::less<>>
class PriorityQueueB {
 public:
  explicit PriorityQueueB(Less less = {}, int capacity = 0) : less_(std::move(less)) { items_.reserve(capacity); }

  int Count() const { return int(items_.size()); }
  void Clear() { items_.clear(); }
  const T& operator[](int i) const { return items_.at(i); }
  void set(int i, T item) {
    items_.at(i) = std::move(item);
    Update(i);
  }
  auto begin() const { return items_.begin(); }  // in heap order, not sorted
  auto end() const { return items_.end(); }

  int Push(T item) {  // returns the index of the new element
    items_.push_back(std::move(item));
    return rise(Count() - 1);
  }
  T Pop() {
    if (items_.empty()) throw Error("the queue is empty");
    std::swap(items_.front(), items_.back());
    T first = std::move(items_.back());
    items_.pop_back();
    sink(0);
    return first;
  }
  T Peek() const { return items_.empty() ? T() : items_.front(); }
  // Restores the heap order after element i has changed.
  void Update(int i) {
    if (rise(i) == i) sink(i);
  }
  // Removes the last element that is equal to "item".
  void RemoveLocation(const T& item) {
    for (int i = Count() - 1; i >= 0; --i)
      if (!less_(items_[i], item) && !less_(item, items_[i])) {
        items_.erase(items_.begin() + i);
        for (int parent = Count() / 2; parent-- > 0;) sink(parent);  // the elements behind it have new parents
        return;
      }
  }

 private:
  int rise(int i) {
    for (int above = (i - 1) / 2; i > 0 && less_(items_[i], items_[above]); above = (i - 1) / 2) {
      std::swap(items_[i], items_[above]);
      i = above;
    }
    return i;
  }
  void sink(int i) {
    for (int least = i;; i = least) {
      for (int below : {2 * i + 1, 2 * i + 2})
        if (below < Count() && less_(items_[below], items_[least])) least = below;
      if (least == i) return;
      std::swap(items_[i], items_[least]);
    }
  }

  std::vector<T> items_;
  [[no_unique_address]] Less less_;
};

// Priority queue of elements with an operator<.
template <class T>
class PriorityQueue {
 public:
  int Count() const { return heap_.Count(); }
  void Clear() { heap_.Clear(); }
  void Enqueue(T item) { heap_.Push(std::move(item)); }
  T Dequeue() { return heap_.Pop(); }
  const T& Peek() const { return heap_[0]; }  // throws if the queue is empty

  bool IsConsistent() const {
    for (int i = 1; i < Count(); ++i)
      if (heap_[i] < heap_[(i - 1) / 2]) return false;
    return true;
  }
  friend std::string toText(const PriorityQueue& queue) {
    std::string text;
    for (auto& item : queue.heap_) text += format("{0} ", item);
    return text + format("count = {0}", queue.Count());
  }

 private:
  PriorityQueueB<T> heap_;
};

}  // namespace KelvoBattleLib
