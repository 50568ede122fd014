/*
 * Chains slots by index, once per hash bucket and once for the freed ones. Dict and Set keep their
 * entries at the same slot numbers, so insert and erase decide the iteration order.
 */
#include "TovakCoreLib/base/Dict.h"

#include <bit>

namespace TovakCoreLib {

void throwMissingKey() { throw Error("key not found"); }
void throwRepeatedKey() { throw Error("duplicate key"); }

namespace detail {

int HashIndex::insert(size_t hash) {
  int slot = free_;
  if (slot >= 0) {
    free_ = -3 - links_[slot].next;
    --freeCount_;
  } else {
    slot = slotCount();
    links_.emplace_back();
    if (links_.size() > buckets_.size()) {
      // Must be filled before the rebuild, which chains the slots marked as used; -1 marks this
      // one.
      links_[slot] = {uint32_t(hash), -1};
      rebuild(std::max<size_t>(4, buckets_.size() * 2));
      return slot;
    }
  }
  auto& bucket = buckets_[hash & (buckets_.size() - 1)];
  links_[slot] = {uint32_t(hash), bucket};
  bucket = slot;
  return slot;
}

void HashIndex::erase(int slot) {
  int* at = &buckets_[links_[slot].hash & (buckets_.size() - 1)];
  while (*at != slot) at = &links_[*at].next;
  *at = links_[slot].next;
  // No free slot (-1) is stored as -2 and slot 0 as -3, so free links stay below the -1 that
  // isUsed() accepts.
  links_[slot].next = -3 - free_;
  free_ = slot;
  ++freeCount_;
}

void HashIndex::clear() { *this = HashIndex(); }

void HashIndex::reserve(int count) {
  links_.reserve(count);
  // A power of two, since buckets are picked with a bit mask.
  if (size_t(count) > buckets_.size()) rebuild(std::bit_ceil(size_t(count)));
}

void HashIndex::rebuild(size_t buckets) {
  buckets_.assign(buckets, -1);
  for (int i = 0; i < slotCount(); ++i) {
    if (!isUsed(i)) continue;
    auto& bucket = buckets_[links_[i].hash & (buckets - 1)];
    links_[i].next = bucket;
    bucket = i;
  }
}

}  // namespace detail
}  // namespace TovakCoreLib
