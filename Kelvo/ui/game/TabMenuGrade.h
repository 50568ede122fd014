#pragma once
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"

namespace Kelvo {

// A tab with the badge of a grade.
class TabMenuGrade : public TabMenu {
 public:
  Live<ItemGradeWidget> grade;
  FIELDS(base<TabMenu>(this), grade)
  void plain(Node& node);

  GradeType Grade() const { return grade ? grade->grade() : GradeType::None; }
  void setGrade(GradeType value) {
    if (grade) grade->Set(value);
  }
};

}  // namespace Kelvo
