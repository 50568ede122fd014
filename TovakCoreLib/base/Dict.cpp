#include "TovakCoreLib/base/Dict.h"

#include <bit>

namespace TovakCoreLib {

void throwMissingKey() { throw Error("the key is missing"); }
void throwRepeatedKey() { throw Error("the key is there already"); }

namespace detail {

int HashOrder::insert(size_t hash) {
  int place = free_;
  if (place >= 0) {
    free_ = -3 - links_[place].next;
    --freeCount_;
  } else {
    place = places();
    links_.emplace_back();
    if (links_.size() > buckets_.size()) {
      links_[place] = {uint32_t(hash), -1};
      rebuild(std::max<size_t>(4, buckets_.size() * 2));
      return place;
    }
  }
  auto& bucket = buckets_[hash & (buckets_.size() - 1)];
  links_[place] = {uint32_t(hash), bucket};
  bucket = place;
  return place;
}

void HashOrder::erase(int place) {
  int* at = &buckets_[links_[place].hash & (buckets_.size() - 1)];
  while (*at != place) at = &links_[*at].next;
  *at = links_[place].next;
  links_[place].next = -3 - free_;
  free_ = place;
  ++freeCount_;
}

void HashOrder::clear() { *this = HashOrder(); }

void HashOrder::reserve(int count) {
  links_.reserve(count);
  if (size_t(count) > buckets_.size()) rebuild(std::bit_ceil(size_t(count)));
}

void HashOrder::rebuild(size_t buckets) {
  buckets_.assign(buckets, -1);
  for (int i = 0; i < places(); ++i) {
    if (!used(i)) continue;
    auto& bucket = buckets_[links_[i].hash & (buckets - 1)];
    links_[i].next = bucket;
    bucket = i;
  }
}

}  // namespace detail
}  // namespace TovakCoreLib
