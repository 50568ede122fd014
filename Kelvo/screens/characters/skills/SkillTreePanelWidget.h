#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SkillTreeIcon;
class SkillTreeLine2;

// Skill tree of one race. Each race has its own template with an icon for each skill.
class SkillTreePanelWidget : public WidgetBase {
 public:
  List<Live<SkillTreeIcon>> icons = empty;
  FIELDS(icons)

  Event<SkillTreeIcon&> onSelectedCallback, onDragStartedCallback;
  Live<SkillTreeIcon> selected;

  void Init(const RaceType& race, const Live<Node>& levelUpEffect, const Live<Node>& resetEffect);
  Live<SkillTreeIcon> findIcon(int skillType) const;
  void DoInvalidate() override;

 private:
  void CreateLines(const RaceType& race);
  void onSelected(SkillTreeIcon& icon);
  List<Live<SkillTreeLine2>> lines2_ = empty;
};

}  // namespace Kelvo
