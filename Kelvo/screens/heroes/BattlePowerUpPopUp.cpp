/*
 * Shows a plate with the hero's new battle power, the gain or loss and, if they are few, the
 * abilities that changed. Show compares two ability contexts, fills the plate and starts its
 * delayed closing. Calls that come before the plate has become visible are merged: the old values
 * of the first call are kept, so the player sees one total change.
 */
#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"

#include <algorithm>
#include <cstdlib>

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattlePowerUpPopUp, BattlePowerWidget)

static constexpr int maxListed = 4;

// A plate at the left edge, with the list below it.
void BattlePowerUpPopUp::plain(Node& node) {
  constexpr float width = 340, height = 44, row = 30, gap = 2;
  PlainParts::coverScreen(node);
  node.add<AvoidOverlap>();
  auto& image = PlainParts::addPicture(node, "plate", {}, {width, height}, HudLook::glass);
  image.round = look.round;
  image.hitTarget = true;
  auto& plate = image.node();
  PlainParts::pin(plate, {0, 1}, {look.gap, -292});
  auto& caption = PlainParts::addText(plate, "caption", {-132, 0}, {60, height}, look.small);
  caption.setText("Power");
  caption.colour = look.faint;
  PlainParts::shrinkToFit(caption);
  tmp_battlePower = PlainParts::addText(plate, "tmp_battlePower", {-30, 0}, {140, height}, look.large);
  PlainParts::shrinkToFit(*tmp_battlePower);
  auto& up = addPlainArrow(plate, "up", {56, 0}, 18);
  // The arrow points down as drawn, so a negative vertical scale turns it up.
  up.node().setScale({1, -1, 1});
  up.colour = AbilityElementWidget::upColor;
  this->up = up.node();
  auto& down = addPlainArrow(plate, "down", {56, 0}, 18);
  down.colour = AbilityElementWidget::downColor;
  this->down = down.node();
  tmp_battlePowerInc = PlainParts::addText(plate, "tmp_battlePowerInc", {116, 0}, {96, height}, look.normal);
  abilityGrid = addPlain<SmartGrid>(plate, "abilityGrid");
  abilityGrid->keepInitialSize = false;  // shrinks to the height of its rows
  abilityGrid->controlScrollSize = true;
  // Room for four rows with their gaps: 4 * (30 + 2) = 128.
  abilityGrid->scrollMaxSize = {0, maxListed * (row + gap)};
  auto& cells = *abilityGrid->node().get<GridLayout>();
  cells.setCell({width, row});
  cells.setSpacing({0, gap});
  cells.setPadding({});
  auto& list = Rect::of(abilityGrid->scroll->node());
  list.setAnchors({0, 0}, {1, 0});
  list.setPivot({0.5f, 1});
  list.setSizeDelta({0, maxListed * (row + gap)});
  list.setAnchoredPos({0, -gap});
}

void BattlePowerUpPopUp::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](BattlePowerUpPopUp& self) { self.Close(); });
}

void BattlePowerUpPopUp::Show(const MonsterAbilityContext& before, const MonsterAbilityContext& after) {
  SoundPlayer::play("point_count");
  bool isWaiting = isActive() && !isClosingDelayPlay;  // the previous change hasn't been visible yet
  // While a change is waiting, its old power stays the base. If power goes from 100 to 120 and
  // then to 150 before the plate is visible, the gain shown is 50, not 30.
  if (!isWaiting) powerBefore_ = before.getBattlePower();
  struct Change {
    MonsterAbilityType type;
    float before, after;
  };
  List<Change> changes = empty;
  if (auto icons = Data::table<AbilityIconTable>())
    for (auto [type, row] : icons->GetAll()) {
      // The abilities follow the same rule as the power, so the list and the total describe the
      // same span.
      if (!isWaiting) abilitiesBefore_.set(type, before.getAbilityDisp(type));
      Change change{type, abilitiesBefore_.get(type), after.getAbilityDisp(type)};
      if (change.before != change.after) changes.add(change);
    }
  // A waiting change may have been undone, for example by putting an item on and off again. Its
  // plate is then closed, since there is nothing left to tell.
  if (changes.isEmpty()) {
    if (isWaiting) Close();
    return;
  }

  // A longer list is left out as a whole, not cut: with five changes just the power is shown.
  bool isListed = changes.size() <= maxListed;
  if (abilityGrid) abilityGrid->setVisible(isListed);
  if (isListed && abilityGrid)
    abilityGrid->show<AbilityElementWidget>(changes, [](const Change& change, AbilityElementWidget& row) {
      row.Set(change.type, change.before, change.after);
    });
  DoShow();
  Close(closeDelay);

  int power = after.getBattlePower(), gain = power - powerBefore_;
  GUIHelper::setInt(tmp_battlePower, power);
  // The number has no sign; the arrow and the colour tell the direction. A loss of 30 appears as
  // 30 with the down arrow.
  GUIHelper::setInt(tmp_battlePowerInc, std::abs(gain));
  if (tmp_battlePowerInc)
    tmp_battlePowerInc->colour = gain > 0 ? AbilityElementWidget::upColor : AbilityElementWidget::downColor;
  // If abilities changed but the power didn't, both arrows are hidden.
  SceneHelper::setActive(up, gain > 0);
  SceneHelper::setActive(down, gain < 0);
}

// Counts from start to end over the duration, one step a frame: from 100 to 200 in 0.5 seconds, it
// shows 150 after 0.25. The last line sets the exact end, also when the duration is 0 and the loop
// doesn't run.
Routine BattlePowerUpPopUp::rollNumber(int start, int end, float duration) {
  GUIHelper::setInt(tmp_battlePower, start);
  for (float elapsed = 0; elapsed < duration; elapsed += frameTime.delta) {
    GUIHelper::setInt(tmp_battlePower, toInt(start + (float(end) - start) * std::clamp(elapsed / duration, 0.f, 1.f)));
    co_await nextFrame();
  }
  GUIHelper::setInt(tmp_battlePower, end);
}

void BattlePowerWidget::Set(int val) { GUIHelper::setInt(tmp_power, val); }

}  // namespace Kelvo
