#pragma once
#include "Kelvo/world/models/SkinnedMeshHolder.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

namespace Kelvo {

// A part that a model wears.
class Equipment : public Object {
 public:
  Equipment(EquipInfo part, Ref<Node> original) : data(std::move(part)), res(std::move(original)) {}

  const EquipInfo data;
  Ref<Node> res;  // template of the part
  Ref<SkinnedMeshHolder::MeshSet> meshSet;

  PartType partType() const { return data.partType; }
  // True if it moves with the model's skeleton; other parts are attached to single bones.
  bool skin() const { return data.attachto.isEmpty(); }
  void show(bool on);
  void Hide() { show(false); }
  void destroy();
};

}  // namespace Kelvo
