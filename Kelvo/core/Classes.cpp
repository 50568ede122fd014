#include "Kelvo/Classes.h"

#include "Kelvo/core/ContentsButton.h"
#include "Kelvo/core/ContentsUnlockPresent.h"
#include "Kelvo/core/LoadingUI.h"
#include "Kelvo/core/LocalStringMgr.h"
#include "Kelvo/core/SceneState.h"
#include "Kelvo/core/UnifiedSceneBase.h"

namespace Kelvo {

void addCoreClasses() {
  addComponentClasses({
      &componentClass<ContentsButton>(),
      &componentClass<ContentsUnlockPresent>(),
      &componentClass<KelvoSystem>(),
      &componentClass<LoadingUI>(),
      &componentClass<LoadingUIDesc>(),
      &componentClass<LocalMgrStartFont>(),
      &componentClass<SceneSettings>(),
      &componentClass<SceneState>(),
      &componentClass<SceneStateManager>(),
      &componentClass<UnifiedSceneManager>(),
      &componentClass<UnlockPresentItem>(),
  });
}

}  // namespace Kelvo
