#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Root component of the highlight's template.
class UIHighlightEffect : public Component {
 public:
  void plain(Node& node);
};

// Shows a highlight over a node, as large as the node's Rect.
class UIHighlight : public Component {
 public:
  static void Set(Node& src, bool val);

 private:
  Live<Node> obj_;
};

}  // namespace Kelvo
