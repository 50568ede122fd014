#pragma once
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Tabs for the grades C to U.
struct TabDataGrade : Object {
  explicit TabDataGrade(GradeType grade) : grade(grade) {}
  GradeType grade;
  static const List<Ref<TabDataGrade>>& Grades() {
    static const List<Ref<TabDataGrade>> grades = empty;
    return grades;
  }
};

// Tabs for the levels of strengthening.
struct TabDataStrengthen : Object {
  explicit TabDataStrengthen(int strengthen) : strengthen(strengthen) {}
  int strengthen;
};

}  // namespace Kelvo
