/*
 * Tests the ways to get nodes from templates: by component class, by path, from a pool, and by
 * restoring a used tree. Archives are packed within the tests, and the log is read to check how
 * failures are reported.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/ui/Canvas.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/assets/ReusableResource.h"
#include "Kelvo/assets/RuntimeTemplateManager.h"
#include "Kelvo/assets/TemplatePool.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/quests/UIGuide.h"

namespace Kelvo {
namespace {

using testing::Contains;

struct Templates : KelvoTest {};

// Has no template file, so it takes the fallback.
struct Cart : Component {};

TEST_F(Templates, ClassWithoutATemplateGetsAnEmptyNode) {
  auto& parent = create("parent");
  auto cart = RuntimeTemplateManager::getObject<Cart>(parent, "mine");
  EXPECT_EQ(cart->node().name, "Cart Template");
  EXPECT_EQ(cart->node().parent(), Live(parent));
  EXPECT_THAT(log.take(), Contains("Template Not Exist :::: Cart"));
  Live<Cart> later;
  RuntimeTemplateManager::getObjectAsync<Cart>(parent, "later", [&](Live<Cart> made) { later = made; });
  // The asset loads in the background, so frames must run until the callback has set the result.
  while (!later) {
    frame(0);
    std::this_thread::yield();
  }
  EXPECT_TRUE(later);
}

TEST_F(Templates, AreLoadedFromTheArchivesWithTheirPosition) {
  pack({{"assets/data/ui/card.template", R"({"pos": {"x": 5}})"}});
  EXPECT_EQ(ResourceLoadHelper::LoadByPath("ui/card", true, nullptr)->pos(), Vector3(5, 0, 0));
  EXPECT_FALSE(ResourceLoadHelper::LoadByPath("ui/none", true, nullptr));
  EXPECT_THAT(log.take(), Contains("LoadUI failed: ui/none"));
}

TEST_F(Templates, ScreensWithoutACanvasGetOne) {
  pack({{"assets/data/ui/kelvowebwindow.template", R"({"name": "window"})"}});
  // The capitals in the path must not matter, as the packed name is in lower case.
  auto window = ResourceLoadHelper::LoadByPath("ui/KelvoWebWindow", true, nullptr);
  EXPECT_EQ(window->name, "window(Clone)");
  EXPECT_TRUE(window->get<Canvas>()) << "would be invisible";
}

TEST_F(Templates, PoolGrowsWhenItIsEmpty) {
  auto& pool = TemplatePool::Create(create("card"), 2);
  EXPECT_EQ(pool.node().name, "TemplatePoolcard");
  // The pool starts with two copies, so the third call has to create one.
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(pool.Get().active());
  EXPECT_EQ(pool.node().childCount(), 3);
  // All three copies are still in use, so this is a fourth. It is then moved, renamed and given a
  // guide, to check that Pool undoes all of that.
  auto& copy = pool.Get();
  copy.setParent(nullptr, true);
  copy.name = "mine";
  UIGuide::Attach(copy, false, UIGuide::GuideType::Touch);
  pool.Pool(copy);
  EXPECT_FALSE(copy.get<UIGuide>());
  EXPECT_EQ(copy.name, "Pooled_Template");
  EXPECT_EQ(copy.parent(), Live(pool.node()));
  // The copy returned last is the next one handed out.
  EXPECT_EQ(&pool.Get(), &copy);
}

TEST_F(Templates, ReusableResourceRestoresItsTree) {
  auto& root = create("root");
  auto &child = create("child", &root), &other = create("other", &root);
  // Inactive nodes must be saved, too.
  child.setActive(false);
  child.setPos({1, 2, 3});
  child.setScale({2, 2, 2});
  auto& resource = root.add<ReusableResource>();
  resource.SaveInitialState();
  for (auto* node : {&root, &child, &other}) {
    node->setPos({9, 9, 9});
    node->setRot(Quaternion::Euler({0, 90, 0}));
    node->setScale(Vector3::one);
  }
  // Restoring has to skip this node, whose state is still in the list.
  destroyNow(other);
  resource.RestoreInitialState();
  EXPECT_EQ(root.pos(), Vector3());
  EXPECT_EQ(child.pos(), Vector3(1, 2, 3));
  EXPECT_EQ(child.scale(), Vector3(2, 2, 2));
  EXPECT_EQ(child.rot(), Quaternion());
}

}  // namespace
}  // namespace Kelvo
