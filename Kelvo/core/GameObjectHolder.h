#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Provides a parent node for objects that belong to the current field. It is destroyed together with the field.
class GameObjectHolder : public Module<GameObjectHolder> {
 public:
  Live<Node> tr;

  Routine Init() override { co_return; }
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
};

}  // namespace Kelvo
