#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace Kelvo {

// Finished operations for code that expects to load from an archive.
struct AssetBundleLoadAssetOperationSimulation : AsyncOp {
  explicit AssetBundleLoadAssetOperationSimulation(Ref<Object> simulated) : object(std::move(simulated)) {}
  bool done() const override { return true; }
  template <class T>
  Ref<T> asset() const {
    return object ? object.template as<T>() : nullptr;
  }
  const Ref<Object> object;
};
struct AssetBundleLoadLevelSimulationOperation : AsyncOp {
  bool done() const override { return true; }
};

}  // namespace Kelvo
