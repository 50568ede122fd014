#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Creates a plain template for the cells of a list that has none, once the component class of the cells is known.
class PlainCell {
 public:
  // Returns whether `cell` was replaced by a new template.
  bool change(Live<Node>& cell, const ComponentClass& type);

 private:
  Ref<Node> holder_;
};

}  // namespace Kelvo
