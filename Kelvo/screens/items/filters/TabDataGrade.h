#pragma once
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// A tab for items of one grade, for a TabMenuGroupWidget.
struct TabDataGrade : TabMenuGroupWidget::ITabData {
  explicit TabDataGrade(GradeType grade) : grade(grade) {}
  const GradeType grade;
  Text getText() const override { return toText(grade); }
  void initNotifier(TabMenu& tab, Live<NotifierWidget> badge) override;
  static const List<Ref<TabDataGrade>>& Grades();  // from C to U
};

// A tab for items with this level of strengthening.
struct TabDataStrengthen : TabMenuGroupWidget::ITabData {
  explicit TabDataStrengthen(int strengthen) : strengthen(strengthen) {}
  const int strengthen;
  Text getText() const override { return "+" + std::to_string(strengthen); }
};

}  // namespace Kelvo
