#pragma once
#include "Kelvo/assets/IAssetBundleManager.h"
#include "Kelvo/effects/EffectData.h"

namespace Kelvo {

struct EffectPathTable;

// The effects of one folder, by their paths.
struct EffectList : Object {
  Dict<Text, List<Ref<EffectData>>> dic = empty;
  void add(const Ref<EffectData>& data);
  Ref<EffectData> get(const EffectId& id) const;                      // whatever folder it names
  const List<Ref<EffectData>>* getAll(const EffectPath& path) const;  // null for none
};

// Finds effects by their ids. Each folder of them is loaded when somebody first asks for it, all in that frame, and
// stays.
class EffectTable : public Object, public Living {
 public:
  static inline Live<EffectTable> instance;
  static void StaticInit();  // an empty one

  virtual void init(Live<IAssetBundleManager> bundleMgr);  // reads the list of what there is
  void init(Live<IAssetBundleManager> bundleMgr, Ref<EffectPathTable> table);
  void clear() { effectDataTable_.clear(); }

  Ref<EffectList> findList(const Text& bundlename);
  virtual void reserve(const Text& bundlename) { findList(bundlename); }
  Routine reserveAsync(Text bundlename);  // over the next frames
  virtual Ref<EffectData> findEffectData(const EffectId& id);
  const List<Ref<EffectData>>* findAllEffectData(const EffectPath& path);

 private:
  const List<Text>& filesOf(const Text& bundlename) const;

  Live<IAssetBundleManager> bundleMgr_;
  Ref<EffectPathTable> pathTable_;
  Dict<Text, Ref<EffectList>> effectDataTable_ = empty;
};

}  // namespace Kelvo
