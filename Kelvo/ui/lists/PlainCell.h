#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The template of cells that nobody has drawn: made when a list learns which class shows its entries.
class PlainCell {
 public:
  // Whether `cell` is another template now.
  bool change(Live<Node>& cell, const ComponentClass& type);

 private:
  Ref<Node> holder_;
};

}  // namespace Kelvo
