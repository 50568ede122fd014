#include "Kelvo/core/OptionManager.h"

#include "engine/Settings.h"

namespace Kelvo {

int SystemOption::get() const { return settings().get(key, defval); }
void SystemOption::set(int value) const {
  settings().set(key, value);
  settings().flush();
  Apply();
}
void SystemOption::Apply() const {
  if (apply_) apply_(get());
}
const OptionManager::Options& OptionManager::options() {
  static const Options options;
  return options;
}
void OptionManager::applyAll() {}
bool OptionManager::IsHidePlayer() const { return {}; }
Routine OptionManager::Init() { co_return; }

}  // namespace Kelvo
