/*
 * Shows world bosses as buttons in one of three states, and reports the chosen one together with
 * the player's own record. The records belong to the session's team and are matched by the id of
 * the boss.
 */
#include "Kelvo/screens/tower/WorldBossStageListWidget.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WorldBossStageBtn, WorldBossStageListWidget, WorldBossBattleWidget)

static Ref<WorldBossPersonalSchema> personalOf(const WorldBossStateSchema& boss) {
  // Returns null if there is no team or the player has no record for this boss yet.
  auto team = Session::getTeamInfo();
  return team ? team->worldBoss.getIf([&](auto& own) { return own->Id == boss.Id; }) : nullptr;
}

void WorldBossStageBtn::Set(const Ref<WorldBossStateSchema>& boss) {
  // Null has to be tested first, as isCleared() needs a boss.
  state_ = !boss ? State::Locked : boss->isCleared() ? State::Cleared : State::Open;
  SceneHelper::setActive(locked, state_ == State::Locked);
  SceneHelper::setActive(open, state_ == State::Open);
  SceneHelper::setActive(cleared, state_ == State::Cleared);
}

void WorldBossStageBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](WorldBossStageBtn& self) {
    if (self.callback) self.callback(self.state_);
  });
}

void WorldBossStageListWidget::DoInvalidate() {
  if (!grid) return;
  grid->show<WorldBossStageBtn>(*this, stages, [](WorldBossStageListWidget& self, auto& stage, auto& button) {
    button.Set(stage);
    // The callback holds its own reference to the stage, and is bound to the life of the list. It
    // can ignore the button's state because `select` checks the stage again.
    button.callback = whileAlive(self, [stage](WorldBossStageListWidget& self) { self.select(stage); });
  });
}

void WorldBossStageListWidget::select(const Ref<WorldBossStateSchema>& stage) {
  // Locked and cleared bosses are ignored. The record may be null, since none is created here.
  if (stage && !stage->isCleared() && stageSelected) stageSelected(stage, personalOf(*stage));
}

Ref<WorldBossPersonalSchema> WorldBossBattleWidget::personal() {
  auto team = Session::getTeamInfo();
  if (!state || !team) return nullptr;
  if (auto known = personalOf(*state)) return known;
  // The list may be absent, so it is made empty before the first record is added. Later calls find
  // that record by its id and add no second one.
  if (team->worldBoss.isAbsent()) team->worldBoss = empty;
  return team->worldBoss.add(make<WorldBossPersonalSchema>(state->Id, team->Id()));
}

}  // namespace Kelvo
