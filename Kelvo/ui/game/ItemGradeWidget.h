#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace engine {
class Image;
}  // namespace engine

namespace Kelvo {

// The badge of a grade.
class ItemGradeWidget : public WidgetBase {
 public:
  GradeType grade() const { return grade_; }
  void Set(GradeType grade) { grade_ = grade; }

 private:
  GradeType grade_{};
};

}  // namespace Kelvo
