#pragma once
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A possible result and its chance.
class ChanceRow : public Component {
 public:
  Live<Label> tmp_name, tmp_chance;
  FIELDS(tmp_name, tmp_chance)
  void plain(Node& node);
};

}  // namespace Kelvo
