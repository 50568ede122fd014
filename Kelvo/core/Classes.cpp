#include "Kelvo/Classes.h"

#include "Kelvo/core/ContentsButton.h"
#include "Kelvo/core/LoadingUI.h"
#include "Kelvo/core/LocalStringMgr.h"
#include "Kelvo/core/SceneState.h"
#include "Kelvo/core/UnifiedSceneBase.h"

namespace Kelvo {

void addCoreClasses() {
  addComponentClasses({
      &componentClass<ContentsButton>(),
      &componentClass<KelvoSystem>(),
      &componentClass<LoadingUI>(),
      &componentClass<LoadingUIDesc>(),
      &componentClass<LocalMgrStartFont>(),
      &componentClass<SceneSettings>(),
      &componentClass<SceneState>(),
      &componentClass<SceneStateManager>(),
      &componentClass<UnifiedSceneManager>(),
  });
}

}  // namespace Kelvo
