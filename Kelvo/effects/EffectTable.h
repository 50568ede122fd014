#pragma once
#include "Kelvo/assets/IAssetBundleManager.h"
#include "Kelvo/effects/EffectData.h"

namespace Kelvo {

// Finds effects by their ids. Each folder of them is loaded when somebody first asks for it.
class EffectTable : public Living {
 public:
  static inline Live<EffectTable> instance;
  virtual void init(Live<IAssetBundleManager> bundleMgr) = 0;  // reads what there is
  virtual void reserve(const Text& bundlename) = 0;
  virtual Ref<EffectData> findEffectData(const EffectId& id) = 0;
};

}  // namespace Kelvo
