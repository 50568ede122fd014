/*
 * Lends entries for rising texts and takes them back, so that a battle seldom has to create one.
 * Alloc prefers the entry that was returned last and creates one when none is left. The list holds
 * live references, which become null when a node is destroyed elsewhere, so its users skip or
 * remove those.
 */
#include "Kelvo/battle/hud/HudTextEntryPool.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/mainscreen/MainUI.h"

namespace Kelvo {

Routine HudTextEntryPool::Init() { co_return; }

void HudTextEntryPool::OnBattleStageInit(Ptr<const FieldData> fieldData) {
  if (reserved || !fieldData || !AssetLoader::Instance) return;
  // Set before reserving, so there is one attempt, even if it ends with fewer than ten entries.
  reserved = true;
  reserve(10);
}

void HudTextEntryPool::OnBattleStageRelease(SceneType, Ptr<const FieldData>) {
  mUnused.removeIf([](auto& entry) { return !entry; });
}

void HudTextEntryPool::Release() {
  for (auto& entry : std::exchange(mUnused, empty))
    if (entry) destroyNow(entry->node());
}

void HudTextEntryPool::reserve(int size) {
  while (mUnused.size() < size) {
    auto entry = DoCreate();
    if (!entry) return;
    Free(*entry);
  }
}

Live<HUDTextEntry> HudTextEntryPool::DoCreate() {
  auto root = MainUI::instance ? MainUI::instance->hudTextRoot : nullptr;
  if (!root || !AssetLoader::Instance) return nullptr;
  auto entry = AssetLoader::Instance->LoadUI<HUDTextEntry>(ResourcePath(resrcPath), root, true);
  if (entry) entry->time = frameTime.game;
  return entry;
}

Live<HUDTextEntry> HudTextEntryPool::Alloc() {
  while (!mUnused.isEmpty()) {
    auto entry = mUnused.last();
    mUnused.removeAt(mUnused.size() - 1);
    if (!entry) continue;
    entry->time = frameTime.game;
    return entry;
  }
  return DoCreate();
}

// Call this once for each Alloc: an entry that is in the list twice would be lent to two users.
void HudTextEntryPool::Free(HUDTextEntry& entry) {
  mUnused.add(entry);
  entry.setShouldShow(false);
}

}  // namespace Kelvo
