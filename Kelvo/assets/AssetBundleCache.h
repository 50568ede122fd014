#pragma once
#include <functional>

#include "Kelvo/Base.h"

namespace Kelvo {

// Cache of loaded assets, by the path that was requested. It keeps assets in memory, but never destroys them.
class AssetBundleCache {
 public:
  struct CacheData : Object {
    CacheData(Text key, Text fieldId, Ref<Object> object);
    void DoStamp();
    void DoStamp(const Text& fieldId);
    // Whether the entry is older than limitedTick. With `useMark`, the first call that finds it too old only marks it.
    bool IsDelete(int64_t limitedTick, int64_t currentTick, bool useMark);

    const Text Key;
    Text FieldID;  // field in which the asset was last used
    const Ref<Object> UObject;
    int64_t TimeStamp = 0;
    bool DeleteMark = false;  // stays set when the asset is used again
  };
  using Filter = std::function<bool(CacheData&)>;

  AssetBundleCache();
  void SetFieldId(const Text& id) { fieldId_ = id; }
  void addCache(const Text& key, Ref<Object> object);
  // Returns null if there is no such asset, or if it was destroyed. Throws if it was loaded with another type.
  template <class T>
  Ref<T> getCache(const Text& key) {
    auto object = use(key);
    auto found = object.template as<T>();
    if (object && !found) throw Error(key.str() + " was loaded as something else than " + std::string(typeName<T>()));
    return found;
  }
  void clearCaches();

  void collectCaches();  // removes destroyed assets, and those last used in other fields
  void collectCaches(int64_t limitedTick, bool useDeleteMark);
  void collectCaches(const Filter& filter);
  void collectCachesAll(int64_t limitedTick, bool useDeleteMark);  // combines the two above
  Filter gcFilterByState() const;
  static Filter gcFilterByStamp(int64_t limitedTick, int64_t currentTick, bool useDeleteMark);
  Ref<CacheData> createCache(const Text& key, Ref<Object> object) const;

 private:
  Ref<Object> use(const Text& key);

  Text fieldId_;
  List<Ref<CacheData>> list_ = empty;  // may contain older entries of the same key
  Dict<Text, Ref<CacheData>> byKey_ = empty;
};

}  // namespace Kelvo
