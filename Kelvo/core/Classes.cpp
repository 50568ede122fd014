#include "Kelvo/Classes.h"

#include "Kelvo/core/ContentsButton.h"
#include "Kelvo/core/UnifiedSceneBase.h"

namespace Kelvo {

void addCoreClasses() {
  addComponentClasses({
      &componentClass<ContentsButton>(),
      &componentClass<KelvoSystem>(),
      &componentClass<SceneSettings>(),
      &componentClass<UnifiedSceneManager>(),
  });
}

}  // namespace Kelvo
