#pragma once
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Letters with a dark edge, for what stands over the world without a ground: it can be read on snow, too.
class ShadedLabel : public Label {
 public:
  FIELDS(base<Label>(this))
  void draw(Pen& pen) override;
};

}  // namespace Kelvo
