/*
 * Stands in for the module and the manager of the archives at once, so that code under test finds
 * a packed archive in the usual way. Opening gives the same archive for any bundle name; levels,
 * bundles and lists of paths do nothing or return null.
 */
#pragma once
#include "Kelvo/assets/AssetBundleModule.h"

namespace Kelvo {

// Replaces the device's archives in tests by one that the test has packed. Counts how often it is opened.
struct TestArchives : AssetBundleModule, IAssetBundleManager {
  Ref<Archive> archive;
  int asked = 0, reloaded = 0;

  static TestArchives& with(Ref<Archive> archive) {
    auto& made = create("archives").add<TestArchives>();
    // From here on, code that asks for the module's instance gets this one.
    made.SetInstance();
    made.archive = std::move(archive);
    return made;
  }
  // The interface makes this method const, but callers need a manager that they can change.
  Live<IAssetBundleManager> GetBundleMgr() const override { return const_cast<TestArchives*>(this); }
  Ref<Archive> Open(const Text&) override {
    ++asked;
    return archive;
  }
  Ref<AssetLoad> LoadAssetAsync(const Text& bundle, const Text& asset, bool) override {
    // Goes through Open, so that it is counted as well.
    return Open(bundle)->loadAsync(assetName(asset));
  }
  Ref<AsyncOp> LoadLevelAsync(const Text&, const Text&, bool) override { return nullptr; }
  Ref<AsyncOp> LoadBundleAsync(const Text&) override { return nullptr; }
  void LoadLevel(const Text&, const Text&, bool) override {}
  List<Text> GetAllAssetPaths(const Text&) override { return nullptr; }
  void UnloadAssetBundle(const Text&) override {}
  void ReloadAllBundle() override { ++reloaded; }
};

}  // namespace Kelvo
