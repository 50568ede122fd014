/*
 * Keeps an idle and a used list of copies for each template, under the instance id of that
 * template. Reserve loads a template, opens its pool and lets grow fill the idle list;
 * getPoolObject moves a copy from idle to used, and releasePoolObject moves it back. Copies that
 * are destroyed while in use leave empty references in the used list. collectPool, or a take that
 * finds no idle copy, drops these and makes new copies for them. Idle copies are inactive children
 * of the pool's own node.
 */
#include "Kelvo/assets/UITemplatePool.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {
namespace {

// Returns how many references were dropped, which the callers hand to grow as the number of copies
// to make.
int removeDestroyed(List<Live<Node>>& copies) {
  return copies.removeIf([](auto& copy) { return !copy; });
}

void activateCopy(Node& copy, Live<Node> parent) {
  if (parent) copy.setParent(parent.get(), true);
  copy.setActive(true);
}

}  // namespace

const ResourcePath& UITemplatePool::GetItemPath() {
  static const ResourcePath path("Ui/Templates/GetItem.template");
  return path;
}

Routine UITemplatePool::Init() {
  Reserve(ResourcePath("Ui/ItemIconWidget.template"), 100);
  Reserve(ResourcePath("Ui/VehicleBtn.template"), 30);
  Reserve(ResourcePath("Ui/Templates/PetBtn.template"), 30);
  Reserve(GetItemPath(), 1);
  co_return;
}

bool UITemplatePool::isPoolObject(const Node& original) const { return pools_.has(GetID(original)); }
int UITemplatePool::GetID(const Node& original) const { return original.instanceId(); }
int UITemplatePool::GetID(const ResourcePath& path) const {
  for (auto [id, pool] : pools_)
    if (pool->path == path) return id;
  return -1;
}

bool UITemplatePool::Reserve(const ResourcePath& path, int count) {
  if (count < 1 || path.isAbsent()) return false;
  auto original = AssetLoader::Instance ? AssetLoader::Instance->LoadGameObject(path, false, true) : nullptr;
  if (!original) {
    Logger::error(path.path() + " is not exist, and has no pool");
    return false;
  }
  // A second call for the same template finds its pool, so count is added to the copies that
  // exist: it is not a minimum.
  auto& pool = pools_.getOrAdd(original->instanceId(), [&] {
    auto made = make<Pool>();
    made->path = path;
    made->original = original;
    return made;
  });
  grow(*Ref(pool), count);
  return true;
}

bool UITemplatePool::Reserve(int poolId, int count) {
  auto pool = pools_.get(poolId);
  if (count < 1 || !pool) return false;
  grow(*pool, count);
  return true;
}

void UITemplatePool::grow(Pool& pool, int count) {
  for (int i = 0; i < count; ++i) {
    auto& made = copy(*pool.original, &node());
    // The index starts at 0 in every call, so names can repeat: a pool of 100 that grows by 3 gets
    // a second 00, 01 and 02.
    made.name = format("[Pooled]{0} {1:00}", pool.original->name, i);
    SceneHelper::GetOrAddComponent<UIPooledObject>(made).poolId = pool.original->instanceId();
    returnToPool(made);
    pool.idle.add(made);
  }
}

void UITemplatePool::returnToPool(Node& copy) {
  copy.setActive(false);
  copy.setParent(&node(), false);
  copy.setPos({});
  copy.setRot({});
  copy.setScale(Vector3::one);
}

Live<Node> UITemplatePool::getPoolObject(const Node& original, Live<Node> parent) {
  return getPoolObject(GetID(original), parent);
}

Live<Node> UITemplatePool::getPoolObject(int poolId, Live<Node> parent) {
  auto pool = pools_.get(poolId);
  if (!pool) return nullptr;
  // With 7 destroyed copies the pool grows by 7, with none by 3. The minimum also ensures that
  // takeLast finds a copy.
  if (pool->idle.isEmpty()) grow(*pool, std::max(POOL_GROW_SIZE_MIN, removeDestroyed(pool->used)));
  auto taken = pool->used.add(pool->idle.takeLast());
  activateCopy(*taken, parent);
  return taken;
}

void UITemplatePool::collectPool() {
  for (auto [id, pool] : pools_) grow(*pool, removeDestroyed(pool->used));
}

bool UITemplatePool::releasePoolObject(Node& copy) {
  auto pooled = copy.get<UIPooledObject>();
  auto pool = pooled ? pools_.get(pooled->poolId) : nullptr;
  if (!pool) {
    destroy(copy);
    return false;
  }
  if (pool->used.remove(copy)) pool->idle.add(copy);  // only once, even if the copy is released again
  // Runs on a repeated release too, so that changes made to an idle copy don't reach the next one
  // who takes it.
  returnToPool(copy);
  return true;
}

void UITemplatePool::Collect(Node& copy) {
  // The copy stays in the used list, so it isn't handed out again before releasePoolObject. The
  // callback sees it already reset and inactive; without a parent, activateCopy then leaves it
  // under the pool's node.
  returnToPool(copy);
  if (auto pooled = copy.get<UIPooledObject>(); pooled && pooled->onCollected) pooled->onCollected(copy);
  activateCopy(copy, nullptr);
}

}  // namespace Kelvo
