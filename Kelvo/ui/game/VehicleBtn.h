#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct VehicleSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A vehicle with its marks.
class VehicleBtn : public Component {
 public:
  void Set(const Ref<VehicleSchema>& /*vehicle*/) {}
};

}  // namespace Kelvo
