/*
 * Runs the loader against a small set of in-memory archives, whose counters show how often an
 * asset was requested from them and how often they were reloaded. A cached result leaves the
 * request counter unchanged, so the tests tell a cache hit from a fresh load by comparing counts.
 * Callbacks of asynchronous loads arrive only while the test runs frames.
 */
#include "Kelvo/assets/AssetLoader.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/play/AnimationClip.h"
#include "Kelvo/assets/TestArchives.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

using testing::Contains;

// The width tells the tests which of the pictures was loaded.
std::string picture(int width) { return std::string(textOf(make<Texture>(width, 1)->toPng())); }

// Differs from the finished screen in name, active state and position, so the test can see that
// LoadUI() sets all three.
const std::string cloned = R"-({"name": "Card(Clone)", "active": false, "pos": {"x": 5}})-";

struct AssetLoaderTest : KelvoTest {
  AssetLoader& loader = module<AssetLoader>();
  TestArchives& archives = TestArchives::with(pack({{"assets/data/ui/flag.png", picture(1)},
                                                    {"assets/data/ui/flag_ko.png", picture(2)},
                                                    {"assets/data/ui/card.template", cloned},
                                                    {"assets/data/npc/wolf/wolf.template", R"({"name": "wolf"})"},
                                                    {"assets/data/npc/wolf/howl.anim", R"({"length": 3})"}}));
};

// The counts rise from 1 to 3 by two loads without caching, to 5 by one that fills the cache and
// one that bypasses it, and to 6 after the cache was emptied.
TEST_F(AssetLoaderTest, ReturnsTheSameObjectUntilTheStageEnds) {
  TexturePath flag("ui/flag.png");
  EXPECT_FALSE(loader.LoadSprite(TexturePath(), true));
  auto first = loader.LoadSprite(flag, true);
  EXPECT_EQ(loader.LoadSprite(flag, true), first);
  EXPECT_EQ(archives.asked, 1);

  loader.OnBattleStageRelease(SceneType::Battle, nullptr);
  EXPECT_EQ(archives.reloaded, 1);
  for (int i = 0; i < 2; ++i) loader.LoadSprite(flag, false);
  EXPECT_EQ(archives.asked, 3);
  loader.LoadSprite(flag, true);
  loader.setUseCache(false);
  loader.LoadSprite(flag, true);
  EXPECT_EQ(archives.asked, 5);

  // Empties the cache while it is switched off. Otherwise the sprite stored before the switch
  // would be found again, and the count would stay at 5.
  loader.OnLowMemory();
  loader.setUseCache(true);
  loader.LoadSprite(flag, true);
  EXPECT_EQ(archives.asked, 6);
}

// The variant needs a cache entry apart from the original's: two files are requested for three
// loads. An unknown variant gives the very object that is cached for the original.
TEST_F(AssetLoaderTest, VariantDoesNotReplaceTheOriginalSprite) {
  TexturePath flag("ui/flag.png");
  EXPECT_EQ(loader.LoadSpriteWithVarient(flag, "_ko", true)->shape().width, 2);
  EXPECT_EQ(loader.LoadSprite(flag, true)->shape().width, 1);
  EXPECT_EQ(loader.LoadSpriteWithVarient(flag, "_ko", true)->shape().width, 2);
  EXPECT_EQ(archives.asked, 2);
  EXPECT_EQ(loader.LoadSpriteWithVarient(flag, "_th", true), loader.LoadSprite(flag, true));
}

TEST_F(AssetLoaderTest, LoadsScreensActiveAndWithTheirOwnName) {
  auto& parent = create("parent");
  parent.setPos({7, 0, 0});
  auto card = loader.LoadUI(ResourcePath("ui/card"), parent, true);
  EXPECT_EQ(card->name, "Card");
  EXPECT_EQ(card->worldPos(), Vector3(7, 0, 0));
  EXPECT_TRUE(card->activeInScene());
  EXPECT_FALSE(loader.LoadUI(ResourcePath("ui/none.template"), parent, true));
  EXPECT_THAT(log.take(), Contains("E ui/none.template is not exist"));
}

TEST_F(AssetLoaderTest, FindsAnimationsByBundleFolderAndName) {
  EXPECT_EQ(loader.LoadAnimation("npc", "wolf", "howl", true)->length, 3);
  EXPECT_FALSE(loader.LoadAnimation("npc", "wolf", "sing", true));
}

TEST_F(AssetLoaderTest, PrefersATemplateToTheModel) {
  ResourcePath wolf("npc/wolf/wolf.FBX"), none("npc/wolf/none.fbx");
  // The archives hold no model, so the load fails unless a template is allowed to take its place.
  EXPECT_FALSE(loader.LoadGameObject(wolf, false, false));
  auto found = loader.LoadGameObject(wolf, true, false);
  EXPECT_EQ(found->name, "wolf");

  List<Ref<Node>> got = empty;
  // Three loads start, but only two call back: the wolf with its template, and the unknown file
  // with null. The absent path ends silently.
  for (auto& path : {wolf, none, ResourcePath()})
    loader.start(loader.LoadGameObjectAsync(path, true, true, [&](Ref<Node> node) { got.add(node); }));
  while (got.size() < 2) {
    frame(0);
    std::this_thread::yield();
  }
  // Gives a wrong third callback the chance to arrive before the results are counted.
  frame();
  EXPECT_TRUE(got.contains(found));
  EXPECT_TRUE(got.contains(nullptr));
  EXPECT_EQ(got.size(), 2);
  int asked = archives.asked;
  EXPECT_EQ(loader.LoadGameObject(wolf, false, false), found);  // cached under the requested path
  EXPECT_EQ(archives.asked, asked);
}

}  // namespace
}  // namespace Kelvo
