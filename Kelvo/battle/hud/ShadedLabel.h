#pragma once
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Text with a dark outline, for labels over the world without a background. It is also readable on snow.
class ShadedLabel : public Label {
 public:
  FIELDS(base<Label>(this))
  void draw(Pen& pen) override;
};

}  // namespace Kelvo
