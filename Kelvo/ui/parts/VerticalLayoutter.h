#pragma once
#include <optional>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes a column as high as its parts want to be, and scrolls to its top.
class VerticalLayoutter : public Component {
 public:
  List<Live<Rect>> childs = empty;
  FIELDS(childs)
  void CalcLayout();

 private:
  std::optional<Vector2> initSize_;  // when it was first laid out
};

}  // namespace Kelvo
