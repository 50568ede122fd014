#pragma once
#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Refers to a label of its template.
class TMPHolder : public Component {
 public:
  Live<Label> tmp;
  FIELDS(tmp)
};

}  // namespace Kelvo
