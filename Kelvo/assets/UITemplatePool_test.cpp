/*
 * Tests the pool with small templates from a test archive, mostly through the icon. The fixture
 * sets up the archive first, then the loader, then the pool, since each is needed by the next.
 * Taken copies move to a window, so the children left under the pool's node show how many are
 * idle. Destroying children of that window stands for a screen that takes its copies with it.
 */
#include "Kelvo/assets/UITemplatePool.h"

#include <gmock/gmock.h>

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/assets/TestArchives.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

using testing::Contains;

struct UITemplatePoolTest : KelvoTest {
  UITemplatePoolTest() {
    TestArchives::with(pack({{"assets/data/ui/itemiconwidget.template", R"({"name": "Icon"})"},
                             {"assets/data/ui/vehiclebtn.template", "{}"},
                             {"assets/data/ui/templates/getitem.template", "{}"},
                             {"assets/data/ui/templates/petbtn.template", "{}"}}));
    module<AssetLoader>();
    module<UITemplatePool>();
  }
  // Counts the idle copies of all four templates together, not just the icons.
  int idle() { return UITemplatePool::Instance->node().childCount(); }
  Live<Node> take() { return UITemplatePool::Instance->getPoolObject(*icon(), window); }
  static Ref<Node> icon() { return AssetLoader::Instance->LoadGameObject(path, false, true); }
  static inline const ResourcePath path{"Ui/ItemIconWidget.template"};
  Live<Node> window = create("window");
};

TEST_F(UITemplatePoolTest, ProvidesAHundredAndFiftyIcons) {
  auto& pool = *UITemplatePool::Instance;
  // Init reserves 100 + 30 + 30 + 1 copies.
  EXPECT_EQ(idle(), 161);
  EXPECT_EQ(pool.node().child(0).name, "[Pooled]Icon 00");
  EXPECT_EQ(pool.node().child(99).name, "[Pooled]Icon 99");
  const ResourcePath missing("Ui/Missing.template");
  EXPECT_FALSE(pool.Reserve(missing, 1));
  EXPECT_THAT(log.take(), Contains("E Ui/Missing.template is not exist, and has no pool"));

  Set<int> taken = empty;
  for (int i = 0; i < 150; ++i) {
    // By now the 100 reserved icons are used up and the pool grows by 3 at a time. Releasing the
    // battle's assets and freeing unused ones must not change the template's id, or take would no
    // longer find the pool.
    if (i == 120) AssetLoader::Instance->OnBattleStageRelease(SceneType::Battle, nullptr);
    if (i % 10 == 0) frame();  // unused assets are freed
    auto made = take();
    EXPECT_TRUE(made->activeInScene());
    EXPECT_EQ(made->parent(), window);
    EXPECT_EQ(made->get<UITemplatePool::UIPooledObject>()->poolId, pool.GetID(path));
    taken.add(made->instanceId());
  }
  EXPECT_EQ(taken.size(), 150);
  EXPECT_FALSE(pool.isPoolObject(*window));
  EXPECT_FALSE(pool.getPoolObject(*window, nullptr));
  EXPECT_EQ(pool.GetID(missing), -1);
}

TEST_F(UITemplatePoolTest, ReplacesDestroyedCopies) {
  auto& pool = *UITemplatePool::Instance;
  for (int i = 0; i < 100; ++i) take();
  EXPECT_EQ(idle(), 61);
  pool.collectPool();
  // All 100 taken icons still exist, so there is nothing to replace.
  EXPECT_EQ(idle(), 61);
  // The next child moves up to index 0 each time.
  for (int i = 0; i < 5; ++i) destroyNow(window->child(0));
  pool.collectPool();
  EXPECT_EQ(idle(), 66);
  for (int i = 0; i < 5; ++i) take();
  for (int i = 0; i < 7; ++i) destroyNow(window->child(0));
  // The five takes before used up the idle icons, so this one makes 7 for the 7 destroyed, more
  // than the minimum of 3, and takes one of them.
  take();
  EXPECT_EQ(idle(), 61 + 7 - 1);
}

TEST_F(UITemplatePoolTest, TakesACopyBackOnce) {
  auto& pool = *UITemplatePool::Instance;
  auto copy = take();
  int collected = 0;
  copy->get<UITemplatePool::UIPooledObject>()->onCollected = [&](Node&) { ++collected; };
  pool.Collect(*copy);
  EXPECT_EQ(collected, 1);
  EXPECT_EQ(copy->parent(), Live(pool.node()));
  EXPECT_TRUE(copy->active());

  EXPECT_TRUE(pool.releasePoolObject(*copy));
  // A repeated release succeeds as well, but must not list the copy as idle twice.
  EXPECT_TRUE(pool.releasePoolObject(*copy));
  EXPECT_FALSE(copy->active());
  copy->setPos({1, 2, 3});
  copy->setRot(Quaternion::Euler({0, 0, 90}));
  copy->setScale({2, 2, 2});
  // The copy was changed while idle, and this release has to reset it.
  pool.releasePoolObject(*copy);
  // The copy released last is taken first.
  EXPECT_EQ(take(), copy);
  EXPECT_EQ(copy->pos(), Vector3());
  EXPECT_EQ(copy->rot(), Quaternion());
  EXPECT_EQ(copy->scale(), Vector3::one);
  // If the copy were in the idle list twice, it would be returned again here.
  EXPECT_NE(take(), copy);
  // The window has no UIPooledObject, so it is destroyed and the reference to it becomes empty.
  EXPECT_FALSE(pool.releasePoolObject(*window));
  EXPECT_FALSE(window);
}

}  // namespace
}  // namespace Kelvo
