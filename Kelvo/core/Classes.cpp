/*
 * Passes the component classes of the core to addComponents in a single call. A class added to the
 * list also needs its header among the includes above.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/scenes/SceneState.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"

namespace Kelvo {

void addCoreClasses() {
  addComponents<ContentsButton, ContentsUnlockPresent, KelvoSystem, LoadingUI, LoadingUIDesc, LocalMgrStartFont,
                SceneSettings, SceneState, SceneStateManager, UnifiedSceneManager, UnlockPresentItem>();
}

}  // namespace Kelvo
