#pragma once
#include "Kelvo/world/models/SkinnedMeshHolder.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

namespace Kelvo {

// Part that a model wears.
class Equipment : public Object {
 public:
  Equipment(EquipInfo part, Ref<Node> original) : data(std::move(part)), res(std::move(original)) {}

  const EquipInfo data;
  Ref<Node> res;  // its template
  Ref<SkinnedMeshHolder::MeshSet> meshSet;

  PartType partType() const { return data.partType; }
  bool skin() const { return data.attachto.isEmpty(); }  // moves with the model's bones; all others hang on some
  void show(bool on);
  void Hide() { show(false); }
  void destroy();
};

}  // namespace Kelvo
