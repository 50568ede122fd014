/*
 * Looks up line configurations by name in a manager that is found or created on demand.
 */
#include "Kelvo/effects/LineEffectManager.h"

#include "Kelvo/core/Singleton.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LineEffectManager::EffectEntry, LineEffectManager)

Live<LineEffectManager> LineEffectManager::Instance() {
  static Singleton<LineEffectManager> holder(SingletonFindOption::FindAlways, SingletonCreateOption::CreateSimple);
  return holder.GetInstance();
}

// The result points into cacheTable or effects, so do not keep it across a change to that
// container.
const LineEffectConfig* LineEffectManager::findConfig(const Text& name) const {
  if (auto* cached = cacheTable.find(name)) return cached;
  auto* entry = effects.find([&](auto& one) { return one.name == name; });
  return entry ? &entry->config : nullptr;
}

}  // namespace Kelvo
