/*
 * Gives each battle stage a node named Holder and destroys it at once when the stage is released.
 */
#include "Kelvo/core/GameObjectHolder.h"

namespace Kelvo {

void GameObjectHolder::OnBattleStageInit(Ptr<const FieldData>) { tr = create("Holder"); }

void GameObjectHolder::OnBattleStageRelease(SceneType, Ptr<const FieldData>) { Release(); }

void GameObjectHolder::Release() {
  if (tr) destroyNow(*tr);
}

}  // namespace Kelvo
