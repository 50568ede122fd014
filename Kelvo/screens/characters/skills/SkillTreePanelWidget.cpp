/*
 * Prepares a loaded skill tree for one race: it wires up the icons, draws a line from each
 * required skill to the skill that needs it, and passes selections and drags on to its owner. Init
 * has to come first, because it prunes the icon list that later lookups and refreshes use.
 */
#include "Kelvo/screens/characters/skills/SkillTreePanelWidget.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/skills/SkillTreeIcon.h"
#include "Kelvo/screens/characters/skills/SkillTreeLine2.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillTreePanelWidget)

void SkillTreePanelWidget::Init(const RaceType& race, const Live<Node>& levelUpEffect, const Live<Node>& resetEffect) {
  // Drops missing and inactive icons, so the loops here and in DoInvalidate can use an icon
  // without a null check.
  icons.removeIf([](auto& icon) { return !icon || !icon->node().active(); });
  auto team = Session::getTeamInfo();
  for (auto& icon : icons) {
    icon->onSelectedCallback.add(*this, &SkillTreePanelWidget::onSelected);
    icon->onDragStartedCallback.add(
        *this, [](SkillTreePanelWidget& self, SkillTreeIcon& dragged) { self.onDragStartedCallback.raise(dragged); });
    icon->initEffects(levelUpEffect, resetEffect);
    icon->Set(race, team ? team->getSkillLevel(icon->skillType) : 0);
  }
  CreateLines(race);
}

void SkillTreePanelWidget::CreateLines(const RaceType& race) {
  for (auto& row : Data::table<SkillTreeTable>()->GetSkills(race)) {
    auto to = findIcon(row->skillType);
    if (!to) continue;
    for (int required : row->reqSkills) {
      auto from = findIcon(required);
      // A required skill without an icon gives no line, and Create may return null as well, so
      // only real lines are kept.
      auto line = from ? SkillTreeLine2::Create(*from, *to, row->lineType, row->midRate) : nullptr;
      if (line) lines2_.add(line);
    }
  }
}

Live<SkillTreeIcon> SkillTreePanelWidget::findIcon(int skillType) const {
  return icons.getIf([&](auto& icon) { return icon && icon->skillType == skillType; });
}

void SkillTreePanelWidget::onSelected(SkillTreeIcon& icon) {
  // Stored before the event is raised, so handlers already see the new selection.
  selected = icon;
  onSelectedCallback.raise(icon);
}

void SkillTreePanelWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  for (auto& icon : icons) {
    icon->Set(team->raceType, team->getSkillLevel(icon->skillType));
    icon->SetSelected(icon == selected);
  }
  for (auto& line : lines2_) line->DoInvalidate();
}

}  // namespace Kelvo
