#pragma once
#include <functional>

#include "Kelvo/Base.h"

namespace Kelvo {

// Cache of loaded assets, by the path that they were asked for. It keeps them in memory, and never destroys one.
class AssetBundleCache {
 public:
  struct CacheData : Object {
    CacheData(Text key, Text fieldId, Ref<Object> object);
    void DoStamp();
    void DoStamp(const Text& fieldId);
    // With the mark, what is old is marked first, and goes when it is found old again.
    bool IsDelete(int64_t limitedTick, int64_t currentTick, bool useMark);

    const Text Key;
    Text FieldID;  // where it was used last
    const Ref<Object> UObject;
    int64_t TimeStamp = 0;
    bool DeleteMark = false;  // stays, also when it is used again
  };
  using Filter = std::function<bool(CacheData&)>;

  AssetBundleCache();
  void SetFieldId(const Text& id) { fieldId_ = id; }
  void addCache(const Text& key, Ref<Object> object);
  // None when there is none, or it was destroyed. One key is always asked for with one type; another throws.
  template <class T>
  Ref<T> getCache(const Text& key) {
    auto object = use(key);
    auto found = object.template as<T>();
    if (object && !found) throw Error(key.str() + " was loaded as something else than " + std::string(typeName<T>()));
    return found;
  }
  void clearCaches();

  void collectCaches();  // those of other fields, and what was destroyed
  void collectCaches(int64_t limitedTick, bool useDeleteMark);
  void collectCaches(const Filter& filter);
  void collectCachesAll(int64_t limitedTick, bool useDeleteMark);  // both kinds
  Filter gcFilterByState() const;
  static Filter gcFilterByStamp(int64_t limitedTick, int64_t currentTick, bool useDeleteMark);
  Ref<CacheData> createCache(const Text& key, Ref<Object> object) const;

 private:
  Ref<Object> use(const Text& key);

  Text fieldId_;
  List<Ref<CacheData>> list_ = empty;  // may hold older ones of a key
  Dict<Text, Ref<CacheData>> byKey_ = empty;
};

}  // namespace Kelvo
