/*
 * Keeps inactive copies of a template below its own node and hands them out on demand. Get takes
 * the copy that was returned last and makes a new one if none is left; Pool takes a copy back.
 */
#include "Kelvo/assets/TemplatePool.h"

#include "Kelvo/quests/UIGuide.h"

namespace Kelvo {

TemplatePool& TemplatePool::Create(Node& original, int size) {
  auto& pool = create("TemplatePool" + original.name).add<TemplatePool>();
  pool.Init(original, size);
  return pool;
}

void TemplatePool::Init(Node& original, int size) {
  template_ = &original;
  IncCapacity(size);
}

void TemplatePool::IncCapacity(int size) {
  for (int i = 0; i < size; ++i) returnToPool(copy(*template_, &node()));
}

Node& TemplatePool::Get() {
  if (pool_.isEmpty()) IncCapacity(1);
  auto taken = pool_.takeLast();
  taken->setActive(true);
  return *taken;
}

void TemplatePool::Pool(Node& copy) {
  // A guide attached during use must not appear with the next user of the copy.
  if (auto guide = copy.get<UIGuide>()) guide->Destroy();
  returnToPool(copy);
}

void TemplatePool::returnToPool(Node& copy) {
  // Undoes what the user may have changed: the active state, the name and the parent.
  copy.setActive(false);
  copy.name = "Pooled_Template";
  copy.setParent(&node(), true);
  pool_.add(copy);
}

}  // namespace Kelvo
