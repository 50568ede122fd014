/*
 * Keeps loaded assets in a dictionary for lookups by key and in a list for sweeps. A lookup renews
 * an entry's time and moves it to the current field, and sweeps then drop entries by field, loss
 * or age through a filter.
 */
#include "Kelvo/assets/AssetBundleCache.h"

#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// A reference can outlive its asset, so a check for null alone would not do.
static bool isLost(const Ref<Object>& object) { return !object || object->isDestroyed(); }

AssetBundleCache::CacheData::CacheData(Text key, Text fieldId, Ref<Object> object)
    : Key(std::move(key)), FieldID(std::move(fieldId)), UObject(std::move(object)) {
  // Without this, the time of 0 would make a new entry look very old.
  DoStamp();
}
void AssetBundleCache::CacheData::DoStamp() { TimeStamp = TimeUtil::GetCurrentTick(); }
void AssetBundleCache::CacheData::DoStamp(const Text& fieldId) {
  FieldID = fieldId;
  DoStamp();
}
bool AssetBundleCache::CacheData::IsDelete(int64_t limitedTick, int64_t currentTick, bool useMark) {
  // An age equal to the limit is still kept: with a limit of 100, an entry stamped at 0 stays at
  // 100 and is too old at 101.
  if (TimeStamp + limitedTick >= currentTick) return false;
  // Returns the previous mark while setting it, so the first call yields false and the next one
  // true.
  return !useMark || std::exchange(DeleteMark, true);
}

AssetBundleCache::AssetBundleCache() {
  constexpr int capacity = 128;
  list_.reserve(capacity);
  byKey_.reserve(capacity);
}

Ref<AssetBundleCache::CacheData> AssetBundleCache::createCache(const Text& key, Ref<Object> object) const {
  return make<CacheData>(key, fieldId_, std::move(object));
}
void AssetBundleCache::addCache(const Text& key, Ref<Object> object) {
  byKey_.set(key, list_.add(createCache(key, std::move(object))));
}
Ref<Object> AssetBundleCache::use(const Text& key) {
  auto data = byKey_.get(key);
  if (!data || isLost(data->UObject)) return nullptr;
  data->DoStamp(fieldId_);
  return data->UObject;
}
void AssetBundleCache::clearCaches() {
  list_.clear();
  byKey_.clear();
}

void AssetBundleCache::collectCaches(const Filter& filter) {
  list_.removeIf([&](auto& data) {
    if (!filter(*data)) return false;
    byKey_.remove(data->Key);
    return true;
  });
}
void AssetBundleCache::collectCaches() { collectCaches(gcFilterByState()); }
void AssetBundleCache::collectCaches(int64_t limitedTick, bool useDeleteMark) {
  collectCaches(gcFilterByStamp(limitedTick, TimeUtil::GetCurrentTick(), useDeleteMark));
}
void AssetBundleCache::collectCachesAll(int64_t limitedTick, bool useDeleteMark) {
  auto byStamp = gcFilterByStamp(limitedTick, TimeUtil::GetCurrentTick(), useDeleteMark);
  // An entry that the state filter already removes is never tested by age, so it isn't marked
  // either.
  collectCaches([&, byState = gcFilterByState()](CacheData& data) { return byState(data) || byStamp(data); });
}

AssetBundleCache::Filter AssetBundleCache::gcFilterByState() const {
  // Copies the field id, so a later SetFieldId() doesn't change a filter that exists already.
  return [fieldId = fieldId_](CacheData& data) { return data.FieldID != fieldId || isLost(data.UObject); };
}
AssetBundleCache::Filter AssetBundleCache::gcFilterByStamp(int64_t limitedTick, int64_t currentTick,
                                                           bool useDeleteMark) {
  return [=](CacheData& data) { return data.IsDelete(limitedTick, currentTick, useDeleteMark); };
}

}  // namespace Kelvo
