#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Holder of what a field shows beside its map; it goes with the field.
class GameObjectHolder : public Module<GameObjectHolder> {
 public:
  Live<Node> tr;

  Routine Init() override { co_return; }
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
};

}  // namespace Kelvo
