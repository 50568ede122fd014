#include "Kelvo/StartUp.h"

#include "Kelvo/Classes.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/ui/NotifierManager.h"

namespace Kelvo {

const engine::Engine::StartUp& startUp() {
  static const engine::Engine::StartUp functions = {
      addCoreClasses,
      addUiClasses,
      addLoginClasses,
      addBattleClasses,
      ModuleManager::StaticInit,
      NotifierManager::StaticInit,
  };
  return functions;
}

}  // namespace Kelvo
