#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The top of the template of a highlight.
class UIHighlightEffect : public Component {
 public:
  static void plain(Node& node);
};

// Lays a frame over a node, as large as its rectangle.
class UIHighlight : public Component {
 public:
  static void Set(Node& src, bool val);

 private:
  Live<Node> obj_;
};

}  // namespace Kelvo
