#include "Kelvo/Classes.h"

#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/scenes/SceneState.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"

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
