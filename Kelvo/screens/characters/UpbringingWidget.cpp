/*
 * Shows how far a character has come in each craft. UpbringingWidget keeps the team and lets its
 * grid make one cell per row of the job table; each cell then works out level, experience and
 * gauge from the team and the level table. Set() has to come first, since there is nothing to list
 * without a team.
 */
#include "Kelvo/screens/characters/UpbringingWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/JobTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UpbringingElement, UpbringingWidget)

void UpbringingElement::plain(Node& node) {
  using namespace PlainParts;
  // The grid of UpbringingWidget uses the same 220 by 56 for its cells, so change both together.
  constexpr Vector2 size{220, 56};
  constexpr float text = 60;
  setFixedLayout(node, size);
  icon = addPicture(node, "icon", {}, {44, 44}, {0, 0, 0, 0});
  pin(icon->node(), {0, 0.5f}, {look.gap, 0});
  // Each line takes half the height, starting at low. Only labels that begin at the left edge are
  // indented, by 60, to clear the icon of 44.
  auto label = [&](const char* name, float low, float left, float right, TextSide side) -> Live<Label> {
    return addLine(node, name, {left, low}, {right, low + 0.5f}, left == 0 ? text : 0, look.gap, side);
  };
  tmp_txt = label("tmp_txt", 0.48f, 0, 0.7f, TextSide::Left);
  shrinkToFit(*tmp_txt);
  tmp_lv = label("tmp_lv", 0.48f, 0.7f, 1, TextSide::Right);
  tmp_Exp = label("tmp_Exp", 0.08f, 0, 1, TextSide::Right);
  addCaption(*tmp_Exp, "points", "exp");
  slider = addGauge(node, "slider", {}, {}, look.title);
  stretch(slider->node(), {0, 0}, {1, 0.06f}, {text, 0}, {look.gap, 0});
}

void UpbringingElement::Set(const JobData& job, const TeamInfo& team) {
  static const Text curve = "job";
  auto levels = Data::table<LevelTable>();
  int level = team.team->GetJobLevel(job.type);
  GUIHelper::setSprite(icon, job.icon);
  if (tmp_txt) tmp_txt->setText(MonsterDescTool::BuildJobName(job.type));
  GUIHelper::setLevel(tmp_lv, level);
  bool isLast = level >= levels->GetMaxLevel(curve);
  auto progress = levels->calcCurExp(curve, team.team->GetJobExp(job.type), GradeType::None);
  if (tmp_Exp) tmp_Exp->setText(isLast ? "MAX / MAX" : format("{0} / {1}", progress.cur, progress.max));
  // The last level shows a full gauge, and so does a level without a maximum, which also avoids a
  // division by zero. Otherwise 30 of 120 points give 0.25.
  GUIHelper::setValue(slider, isLast || progress.max <= 0 ? 1 : float(progress.cur) / float(progress.max));
}

void UpbringingWidget::plain(Node& node) {
  node.add<FitContent>();
  node.add<LayoutSize>().setFlexible({-1, 1});
  grid = addPlain<SmartGrid>(node, "grid");
  Rect::of(grid->scroll->node()).fill();
  grid->node().get<GridLayout>()->setCell({220, 56});
}

void UpbringingWidget::Set(const Ref<TeamInfo>& team) {
  teamInfo_ = team;
  DoInvalidate();
}

void UpbringingWidget::DoInvalidate() {
  // Makes a refresh before the first Set() do nothing.
  if (!grid || !teamInfo_) return;
  auto jobs = Data::table<JobTable>();
  // The callback holds its own references to the table and the team, so it does not depend on the
  // widget's members.
  grid->show<UpbringingElement>(jobs->Count(), [jobs, team = teamInfo_](int idx, UpbringingElement& cell) {
    cell.Set(*jobs->getAt(idx), *team);
  });
}

// Scrolls back to the first craft whenever the widget is enabled, provided the grid has been
// filled.
void UpbringingWidget::onEnable() {
  if (grid && grid->HasData()) grid->setPos(0);
}

}  // namespace Kelvo
