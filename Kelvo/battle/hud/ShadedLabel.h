#pragma once
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Letters with a dark edge, for what stands over the world without a ground: white ones were lost on snow.
class ShadedLabel : public Label {
 public:
  FIELDS(base<Label>(this))
  void draw(Pen& pen) override;
};

// As PlainParts::addText.
Label& addShadedText(Node& parent, std::string name, const Vector2& pos, const Vector2& size, float letters);

}  // namespace Kelvo
