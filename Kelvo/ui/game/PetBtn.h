#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct PetSchema;
}

namespace Kelvo {

// A pet with its marks.
class PetBtn : public Component {
 public:
  virtual void Set(const Ref<PetSchema>& pet) = 0;
};

}  // namespace Kelvo
