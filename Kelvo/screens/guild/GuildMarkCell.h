#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class GuildMarkWidget;

// One of the built-in marks, to be chosen.
class GuildMarkCell : public Component {
 public:
  static constexpr int MaxMarkNum = 36;  // they count from 1

  Live<GuildMarkWidget> mark;
  Live<Node> selected;
  FIELDS(mark, selected)
  static void plain(Node& node);
};

}  // namespace Kelvo
