#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

namespace Kelvo {

// One part that a model wears.
class Equipment : public Object {
 public:
  explicit Equipment(EquipInfo part) : data(std::move(part)) {}
  const EquipInfo data;
  void Hide();
  void destroy();
};

}  // namespace Kelvo
