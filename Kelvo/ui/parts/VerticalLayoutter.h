#pragma once
#include <optional>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Resizes a column to the preferred heights of its children, and scrolls to the top.
class VerticalLayoutter : public Component {
 public:
  List<Live<Rect>> childs = empty;
  FIELDS(childs)
  void CalcLayout();

 private:
  std::optional<Vector2> initSize_;  // size before the first layout
};

}  // namespace Kelvo
