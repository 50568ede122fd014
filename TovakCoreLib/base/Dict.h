#pragma once
#include <cstdint>
#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

[[noreturn]] void throwMissingKey();
[[noreturn]] void throwRepeatedKey();

namespace detail {

// Hash index that defines the iteration order of Dict and Set: entries are kept in insertion order, and a new entry
// reuses the slot that was freed last. Files, the wire format and screens depend on this order.
class HashIndex {
 public:
  int size() const { return int(links_.size()) - freeCount_; }
  int slotCount() const { return int(links_.size()); }
  bool isUsed(int slot) const { return links_[slot].next >= -1; }

  template <class Equal>
  int find(size_t hash, Equal equal) const {
    if (buckets_.empty()) return -1;
    for (int i = buckets_[hash & (buckets_.size() - 1)]; i >= 0; i = links_[i].next)
      if (links_[i].hash == uint32_t(hash) && equal(i)) return i;
    return -1;
  }
  int insert(size_t hash);  // returns the slot to fill; equal to the previous slotCount() if it is a new one
  void erase(int slot);
  void clear();
  void reserve(int count);

 private:
  struct Link {
    uint32_t hash;
    int32_t next;  // next slot in the bucket, or -1; a free slot holds -3 - the next free one
  };
  void rebuild(size_t buckets);
  std::vector<Link> links_;
  std::vector<int32_t> buckets_;
  int free_ = -1;
  int freeCount_ = 0;
};

template <class K>
size_t hashOf(const K& key) {
  if constexpr (std::is_integral_v<K> || std::is_enum_v<K>) {
    auto bits = uint64_t(key) * 0x9E3779B97F4A7C15u;
    return size_t(bits ^ bits >> 32);
  } else {
    return std::hash<K>()(key);
  }
}
inline size_t hashOf(std::string_view key) { return std::hash<std::string_view>()(key); }

// Lets Text keys be looked up with any kind of string, without creating a Text. An absent Text is never found.
struct TextKey {
  template <class T>
    requires std::is_convertible_v<const T&, std::string_view>
  TextKey(const T& text) : view(text) {
    if constexpr (requires { text.isAbsent(); }) present = !text.isAbsent();
  }
  std::string_view view;
  bool present = true;
  friend bool operator==(const Text& a, const TextKey& b) { return b.present && a.view() == b.view; }
};
inline size_t hashOf(const TextKey& key) { return hashOf(key.view); }

template <class K>
using LookUp = std::conditional_t<std::is_same_v<K, Text>, TextKey, const K&>;

template <class K>
void checkKey(const K& key) {
  if constexpr (std::is_same_v<K, Text>) {
    if (key.isAbsent()) throwNull("key");
  }
}

}  // namespace detail

// A hash map that iterates in insertion order, and that can be absent. In a loop like `for (auto [key, value] : dict)`,
// values may be changed, and entries added or removed, since the iterator is an index. Adding an entry invalidates
// references to keys and values.
template <class K, class V>
class Dict {
 public:
  using Key = detail::LookUp<K>;

  Dict() = default;
  Dict(std::nullptr_t) {}
  Dict(Empty) : present_(true) {}
  Dict(std::initializer_list<std::pair<K, V>> items) : present_(true) {
    for (auto& [key, value] : items) add(key, value);
  }

  bool isAbsent() const { return !present_; }
  bool isEmpty() const { return size() == 0; }
  int size() const { return index_.size(); }

  bool has(Key key) const { return slot(key) >= 0; }
  V* find(Key key) [[clang::lifetimebound]] {
    int i = slot(key);
    return i < 0 ? nullptr : &entries_[i].value;
  }
  const V* find(Key key) const [[clang::lifetimebound]] { return const_cast<Dict*>(this)->find(key); }
  V get(Key key, V otherwise = {}) const {  // returns a copy; use find() for lists and maps
    int i = slot(key);
    return i < 0 ? std::move(otherwise) : entries_[i].value;
  }
  // Throws if the key is missing. To store a value, use set() or add().
  V& operator[](Key key) [[clang::lifetimebound]] {
    int i = slot(key);
    if (i < 0) throwMissingKey();
    return entries_[i].value;
  }
  const V& operator[](Key key) const [[clang::lifetimebound]] { return const_cast<Dict&>(*this)[key]; }

  V& set(K key, V value) {
    if (V* old = find(key)) return *old = std::move(value);
    return insert(std::move(key), std::move(value));
  }
  // Throws if the key exists.
  V& add(K key, V value) {
    if (has(key)) throwRepeatedKey();
    return insert(std::move(key), std::move(value));
  }
  // Returns the value of the key. Adds a default value if the key is missing.
  V& getOrAdd(K key) {
    if (V* old = find(key)) return *old;
    return insert(std::move(key), V());
  }
  // The same, but calls `make` to create a missing value.
  template <class Make>
  V& getOrAdd(K key, Make make) {
    if (V* old = find(key)) return *old;
    return add(std::move(key), make());
  }
  bool remove(Key key) {
    int i = slot(key);
    if (i < 0) return false;
    index_.erase(i);
    entries_[i] = {};
    return true;
  }
  void clear() {
    present_ = true;
    index_.clear();
    entries_.clear();
  }
  void reserve(int count) {
    index_.reserve(count);
    entries_.reserve(count);
  }

  template <class Map, class Value>
  class Iterator {
   public:
    struct Item {
      const K& key;
      Value& value;
    };
    Iterator(Map* map, int slot) : map_(map), slot_(slot) { skip(); }
    Item operator*() const { return {map_->entries_[slot_].key, map_->entries_[slot_].value}; }
    Iterator& operator++() {
      ++slot_;
      skip();
      return *this;
    }
    // Compares with the current size, since the map may grow during the iteration.
    bool operator!=(std::nullptr_t) const { return slot_ < map_->index_.slotCount(); }

   private:
    void skip() {
      while (slot_ < map_->index_.slotCount() && !map_->index_.isUsed(slot_)) ++slot_;
    }
    Map* map_;
    int slot_;
  };
  auto begin() [[clang::lifetimebound]] { return Iterator<Dict, V>(this, 0); }
  auto begin() const [[clang::lifetimebound]] { return Iterator<const Dict, const V>(this, 0); }
  std::nullptr_t end() const { return nullptr; }

  // Compares keys and values, regardless of their order.
  friend bool operator==(const Dict& a, const Dict& b) {
    if (a.present_ != b.present_ || a.size() != b.size()) return false;
    for (auto [key, value] : a) {
      const V* other = b.find(key);
      if (!other || !(*other == value)) return false;
    }
    return true;
  }

 private:
  struct Entry {
    K key{};
    V value{};
  };
  int slot(Key key) const {
    return index_.find(detail::hashOf(key), [&](int i) { return entries_[i].key == key; });
  }
  V& insert(K key, V value) {
    detail::checkKey(key);
    present_ = true;
    int i = index_.insert(detail::hashOf(Key(key)));
    if (i == int(entries_.size())) entries_.emplace_back();
    entries_[i] = {std::move(key), std::move(value)};
    return entries_[i].value;
  }

  detail::HashIndex index_;
  std::vector<Entry> entries_;
  bool present_ = false;
};

// A hash set that iterates in insertion order and can be absent, like Dict.
template <class K>
class Set {
 public:
  using Key = detail::LookUp<K>;

  Set() = default;
  Set(std::nullptr_t) {}
  Set(Empty) : present_(true) {}
  Set(std::initializer_list<K> items) : present_(true) {
    for (auto& item : items) add(item);
  }

  bool isAbsent() const { return !present_; }
  bool isEmpty() const { return size() == 0; }
  int size() const { return index_.size(); }
  bool has(Key key) const { return slot(key) >= 0; }

  // Returns false if the key existed before.
  bool add(K key) {
    present_ = true;
    if (has(key)) return false;
    detail::checkKey(key);
    int i = index_.insert(detail::hashOf(Key(key)));
    if (i == int(keys_.size())) keys_.emplace_back();
    keys_[i] = std::move(key);
    return true;
  }
  bool remove(Key key) {
    int i = slot(key);
    if (i < 0) return false;
    index_.erase(i);
    keys_[i] = {};
    return true;
  }
  void clear() {
    present_ = true;
    index_.clear();
    keys_.clear();
  }

  class Iterator {
   public:
    Iterator(const Set* set, int slot) : set_(set), slot_(slot) { skip(); }
    const K& operator*() const { return set_->keys_[slot_]; }
    Iterator& operator++() {
      ++slot_;
      skip();
      return *this;
    }
    bool operator!=(std::nullptr_t) const { return slot_ < set_->index_.slotCount(); }

   private:
    void skip() {
      while (slot_ < set_->index_.slotCount() && !set_->index_.isUsed(slot_)) ++slot_;
    }
    const Set* set_;
    int slot_;
  };
  Iterator begin() const [[clang::lifetimebound]] { return Iterator(this, 0); }
  std::nullptr_t end() const { return nullptr; }

  friend bool operator==(const Set& a, const Set& b) {
    if (a.present_ != b.present_ || a.size() != b.size()) return false;
    for (auto& key : a)
      if (!b.has(key)) return false;
    return true;
  }

 private:
  int slot(Key key) const {
    return index_.find(detail::hashOf(key), [&](int i) { return keys_[i] == key; });
  }
  detail::HashIndex index_;
  std::vector<K> keys_;
  bool present_ = false;
};

}  // namespace TovakCoreLib
