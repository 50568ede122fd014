/*
 * Sets up what effect tests share: a pool with three templates, the modules that move and release
 * effects, and a body that records what its spawner tells it. Tests play effects through the
 * spawner and then call frame(), which lets the body update it. Effects that are to be found by id
 * are installed with withEffects(), which fills the archive and the path table together.
 */
#pragma once
#include "engine/play/Particles.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleResource.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/effects/EffectAttached.h"
#include "Kelvo/effects/EffectAutoDestroy.h"
#include "Kelvo/effects/EffectPathTable.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/effects/LockRotate.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/KelvoTest.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// Fixture with a pool, some effect templates, and a body that holds effects.
struct EffectsTest : KelvoTest {
  struct Body : Component, IEffectHolder {
    EffectPlace place;
    float rate = 1;
    std::string story;
    Live<Node> spawned;  // the last effect
    Ref<EffectSpawner> spawner = make<EffectSpawner>(false, false);

    EffectPlace getSpawnArgs(const Text&) const override { return place; }
    Vector3 soundPos() const override { return node().worldPos(); }
    // Differs from 1 so that tests can see whether the size was applied.
    float effectSize() const override { return 1.5f; }
    float GetTimeRate() const override { return rate; }
    void onSpawned(Node& effect) override {
      spawned = effect;
      story += "spawned ";
    }
    void playRendererEffect(const Text& name) override { story += name.str() + "+ "; }
    void stopRendererEffect(const Text& name) override { story += name.str() + "- "; }
    // Drives this spawner alone; others that a test creates don't advance by themselves.
    void onFrame() override { spawner->update(); }
  };
  // Asset bundles that contain only effects.
  struct Bundles : Object, Living, IAssetBundleManager {
    Ref<Archive> archive;
    int loaded = 0;
    // Counts how often a bundle is opened, which shows whether a request was answered from memory.
    Ref<Archive> Open(const Text&) override { return ++loaded, archive; }
    Ref<AssetLoad> LoadAssetAsync(const Text&, const Text& asset, bool) override { return archive->loadAsync(asset); }
    Ref<AsyncOp> LoadLevelAsync(const Text&, const Text&, bool) override { return nullptr; }
    Ref<AsyncOp> LoadBundleAsync(const Text&) override { return nullptr; }
    void LoadLevel(const Text&, const Text&, bool) override {}
    List<Text> GetAllAssetPaths(const Text&) override { return {}; }
    void UnloadAssetBundle(const Text&) override {}
    void ReloadAllBundle() override {}
  };

  EffectsTest() {
    // The glow loops until it is stopped. The spark emits for 0.3 s, and its last particles are
    // gone about 0.2 s later.
    pack({{"assets/data/effect/glow.template",
           R"({"components": [{"class": "Particles", "rate": 20, "minLife": 0.2, "maxLife": 0.2, "startSpeed": 2},
               {"class": "ParticleRenderer"}]})"},
          {"assets/data/effect/spark.template",
           R"({"components": [{"class": "Particles", "length": 0.3, "loop": false, "rate": 20, "minLife": 0.2,
               "maxLife": 0.2}, {"class": "ParticleRenderer"}]})"},
          {"assets/data/effect/beam.template", R"({"components": [{"class": "LineRenderer"}]})"}});
    module<AssetLoader>();
    module<BattleResourcePool>();
    module<LockRotate>();
    module<StayOnGround>();
    module<EffectAutoDestroyModule>();
  }

  // Installs effects by folder, each with the names and contents of its files.
  using Files = std::initializer_list<std::pair<std::string_view, std::string_view>>;
  void withEffects(std::initializer_list<std::pair<const char*, Files>> folders) {
    ZipWriter zip(0);
    auto table = make<EffectPathTable>();
    for (auto& [folder, files] : folders)
      for (auto& [name, text] : files) {
        zip.add(name, bytesOf(text));
        table->Add(folder, name);
      }
    // A further call replaces the archive and the path table, so the folders of earlier calls are
    // no longer listed.
    bundles.archive = Archive::open(zip.finish());
    EffectTable::instance->init(bundles, table);
  }
  // Makes new data on each call, so a test can change it without affecting other effects.
  static Ref<EffectData> glow() {
    auto data = make<EffectData>();
    data->eff = ResourcePath("effect/glow.template");
    return data;
  }

  const ResourcePath spark{"effect/spark.template"};
  Bundles bundles;
  Body& body = create("body").add<Body>();
  // Must be declared after body, from which it is initialized. It shares ownership, so the spawner
  // outlives a body that a test destroys.
  const Ref<EffectSpawner> spawner = body.spawner;
};

}  // namespace Kelvo
