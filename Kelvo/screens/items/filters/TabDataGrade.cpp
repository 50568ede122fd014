/*
 * Passes the grade of a tab on to its menu entry, and keeps one shared list of grade tabs that is
 * built at the first call.
 */
#include "Kelvo/screens/items/filters/TabDataGrade.h"

#include "Kelvo/ui/game/TabMenuGrade.h"

namespace Kelvo {

void TabDataGrade::initNotifier(TabMenu& tab, Live<NotifierWidget>) {
  // Menus of another type are left unchanged.
  if (auto* graded = dynamic_cast<TabMenuGrade*>(&tab)) graded->setGrade(grade);
}

const List<Ref<TabDataGrade>>& TabDataGrade::Grades() {
  using enum GradeType;
  static const List<Ref<TabDataGrade>> grades = {make<TabDataGrade>(C), make<TabDataGrade>(B),  make<TabDataGrade>(A),
                                                 make<TabDataGrade>(S), make<TabDataGrade>(RS), make<TabDataGrade>(U)};
  return grades;
}

}  // namespace Kelvo
