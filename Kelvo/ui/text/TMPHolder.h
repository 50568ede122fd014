#pragma once
#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Says which label is meant.
class TMPHolder : public Component {
 public:
  Live<Label> tmp;
  FIELDS(tmp)
};

}  // namespace Kelvo
