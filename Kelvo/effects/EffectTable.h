#pragma once
#include "Kelvo/assets/IAssetBundleManager.h"
#include "Kelvo/effects/EffectData.h"

namespace Kelvo {

struct EffectPathTable;

// The effects of one folder, by their paths.
struct EffectList : Object {
  Dict<Text, List<Ref<EffectData>>> dic = empty;
  void add(const Ref<EffectData>& data);
  Ref<EffectData> get(const EffectId& id) const;                      // ignores the folder of the id
  const List<Ref<EffectData>>* getAll(const EffectPath& path) const;  // null if there are none
};

// Finds effects by their ids. The first request for an effect loads its whole folder at once, and keeps it in memory.
class EffectTable : public Object, public Living {
 public:
  static inline Live<EffectTable> instance;
  static void StaticInit();  // creates an empty table

  virtual void init(Live<IAssetBundleManager> bundleMgr);  // loads the list of all effects
  void init(Live<IAssetBundleManager> bundleMgr, Ref<EffectPathTable> table);
  void clear() { effectDataTable_.clear(); }

  Ref<EffectList> findList(const Text& bundlename);
  virtual void reserve(const Text& bundlename) { findList(bundlename); }
  Routine reserveAsync(Text bundlename);  // loads the folder over several frames
  virtual Ref<EffectData> findEffectData(const EffectId& id);
  const List<Ref<EffectData>>* findAllEffectData(const EffectPath& path);

 private:
  const List<Text>& filesOf(const Text& bundlename) const;

  Live<IAssetBundleManager> bundleMgr_;
  Ref<EffectPathTable> pathTable_;
  Dict<Text, Ref<EffectList>> effectDataTable_ = empty;
};

}  // namespace Kelvo
