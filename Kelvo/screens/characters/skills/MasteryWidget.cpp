/*
 * Lists the masteries of a race with their levels, marks the selected one and tells whether one
 * can be raised. `Set` loads the list, keeps the selection if it is still in there, and
 * invalidates. The redraw fills the cells and binds their presses to `OnSelected`, which stores
 * the choice, redraws and raises `onSelected`. The notifier applies the same upgrade test to the
 * session's team without needing a widget.
 */
#include "Kelvo/screens/characters/skills/MasteryWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MasteryElement, MasteryWidget)

// --- MasteryElement

void MasteryElement::plain(Node& node) {
  using namespace PlainParts;
  // Width kept free at the right edge: the name ends 80 units before it, and the level begins
  // there, since an inset of -80 from the right anchor points to the left.
  constexpr float number = 80;
  setFixedLayout(node, {look.column, look.icon + look.gap}, look.row);
  auto& frame = addPlate(node, "selected", chosen);
  frame.round = look.round;
  selected = frame.node();
  icon = addPicture(node, "picture", {}, {look.icon, look.icon}, look.field);
  pin(icon->node(), {0, 0.5f}, {look.gap / 2, 0});
  tmp_txt = addText(node, "name", {}, {}, look.normal);
  tmp_txt->side = TextSide::Left;
  stretch(tmp_txt->node(), {0, 0}, {1, 1}, {look.icon + 2 * look.gap, 0}, {number, 0});
  tmp_lv = addText(node, "level", {}, {}, look.normal);
  tmp_lv->side = TextSide::Right;
  stretch(tmp_lv->node(), {1, 0}, {1, 1}, {-number, 0}, {look.gap, 0});
  obj_fx_ui_skill_lvup = LevelEffects::addPlainSample(node, "levelUp", {1, 0.85f, 0.4f, 1});
  obj_fx_ui_skill_reset = LevelEffects::addPlainSample(node, "reset", {0.5f, 0.7f, 1, 1});
}

// Needs non-null data. If a cell passes from a mastery at level 3 to another at level 5,
// `resetLevel` gets the 5 before `setLevel` does, so the effects aren't handed the step from 3 to
// 5 as a change of one mastery.
void MasteryElement::Set(Ptr<const MasteryData> data, int level) {
  if (data_ && data_ != data) effects_.resetLevel(level);  // the cell now shows another mastery
  data_ = data;
  effects_.init(obj_fx_ui_skill_lvup, obj_fx_ui_skill_reset, icon);
  effects_.setLevel(level);
  GUIHelper::setSprite(icon, data->icon);
  if (tmp_txt) tmp_txt->setText(MonsterDescTool::BuildMasteryName(data->masteryType));
  GUIHelper::setRate(tmp_lv, level, data->getMaxLevel(), false);
  effects_.play();
}

// --- MasteryWidget

void MasteryWidget::plain(Node& node) { grid = addPlainGrid(node, "grid", {look.column, look.icon + look.gap}); }

bool MasteryWidget::isUpgradable(const TeamInfo& team, const MasteryData& mastery) {
  int level = team.skillInfo->GetMasteryLevel(mastery.masteryType);
  // The maximum is tested first, so no cost is looked up for a mastery that is already there.
  return level < mastery.getMaxLevel() && team.getMasteryPoint() >= Data::table<SettingsTable>()->getReqMastery(level);
}

bool MasteryWidget::hasUpgradable(const TeamInfo& team, const List<Ptr<const MasteryData>>& masteries) {
  return masteries.any([&](auto& mastery) { return isUpgradable(team, *mastery); });
}

static List<Ptr<const MasteryData>> masteriesOf(const TeamInfo& team) {
  return Data::table<MasteryTable>()->GetMasteries(team.raceType);
}

void MasteryWidget::Set(const TeamInfo& team) {
  datas_ = masteriesOf(team);
  // A selection that is still listed stays, and no event is raised. Otherwise the first mastery is
  // taken, or null if the list is empty, so listeners have to cope with a null `selected()`.
  if (!selected_ || !datas_.contains(selected_)) {
    selected_ = datas_.isEmpty() ? nullptr : datas_[0];
    onSelected.raise();
  }
  Invalidate();
}

void MasteryWidget::OnSelected(Ptr<const MasteryData> data) {
  // Stored before the event is raised, so that listeners reading `selected()` get the new mastery.
  selected_ = data;
  Invalidate();
  onSelected.raise();
}

void MasteryWidget::onEnable() {
  if (grid && grid->HasData()) grid->setPos(0);
}

void MasteryWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team || !grid || datas_.isAbsent()) return;
  grid->show<MasteryElement>(*this, datas_, [team](MasteryWidget& self, auto& data, MasteryElement& cell) {
    // Levels are read from the session's team at each redraw, not from the team once given to
    // `Set`.
    cell.Set(data, team->skillInfo->GetMasteryLevel(data->masteryType));
    SceneHelper::setActive(cell.selected, data == self.selected_);
    // The handler holds its own copy of `data`, so a press selects the mastery this redraw put
    // into the cell.
    GUIHelper::SetButtonHandler(Live<Node>(cell.node()), self, [data](MasteryWidget& self) { self.OnSelected(data); });
  });
}

int MasteryNotifier::check() {
  auto team = Session::getTeamInfo();
  // Yields 1 if at least one mastery can be raised, not how many, and 0 without a team.
  return team && MasteryWidget::hasUpgradable(*team, masteriesOf(*team));
}

}  // namespace Kelvo
