/*
 * Carries a decided battle to the callback that opens a result window. endBattle() dismounts the
 * hero and passes on to setResult(), which returns at once because the waiting is done in the
 * routine doSetResult(). That routine pauses the simulation, ends the current dungeon area,
 * reports the winner through end(), shows the hero on the victory node and runs the callback last.
 * setCombatantPosition() also moves the hero's pet.
 */
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/tables/units/PetTable.h"

// Everything that happens between the last hit and the result window.
namespace Kelvo {

// Exactly one branch runs, so a mailed reward isn't also applied to the session here.
void BattleSceneParam::takeReward(const Ref<RewardInfo>& reward, bool rewardMailSent) {
  if (rewardMailSent)
    MailStock::refreshMailStatus();
  else
    Session::applyReward(reward, {.showGetItem = false});
}

Live<Combatant> BattleSceneParam::dismountHero() {
  if (MainUI::instance) SceneHelper::setActive(MainUI::instance->hudTextRoot, false);
  auto proxy = worldProxy();
  auto hero = proxy ? proxy->hero() : nullptr;
  if (hero) hero->rideOn({});
  return hero;
}

void BattleSceneParam::endBattle(bool win, Callback<> callback) {
  auto hero = dismountHero();
  if (!hero) return callback();  // there is no victory scene without a hero
  setResult(*hero, win, std::move(callback));
}

void BattleSceneParam::setResult(Combatant& hero, bool win, Callback<> callback) {
  hero.SetPathData(nullptr);
  auto type = battleType();
  bool risesForVictory =
      type == BattleType::GuildRaid || type == BattleType::BossDungeon || type == BattleType::WorldBoss;
  // A dead winner in another mode sends no request. setCombatantPosition() merely calls revive()
  // on it for the scene.
  if (hero.isDead() && win && risesForVictory) send(make<Revive>());
  C(doSetResult(hero, win, std::move(callback)));
}

Routine BattleSceneParam::doSetResult(Live<Combatant> hero, bool win, Callback<> callback) {
  constexpr float lastBlow = 3, breath = 1, victoryScene = 2;
  auto param = battleParam();
  // Read before the first wait, while the hero is known to exist. For a hero of team 0, a defeat
  // makes team 1 the winner.
  int mine = hero->monster()->teamFlag;
  int winner = win ? mine : MonsterTeamFlagType::getEnemy(mine);

  simul_->pause(-1);
  // The three waits add up to 3 + 1 + 2 = 6 seconds. They are skipped when IsDungeon() is true.
  if (!param->IsDungeon()) co_await seconds(lastBlow);
  bool isFieldDungeon = false;
  if (param.as<DungeonBattleParam>()) {
    auto notify = make<AreaEndedNotify>();
    notify->area = param->CurArea();
    notify->winTeamFlag = winner;
    // Awaited, so the area has finished ending before end() stores the winner.
    co_await endArea(notify->area, notify, false);
    isFieldDungeon = param->IsDungeon();
  }
  if (!param->IsDungeon()) co_await seconds(breath);
  end(winner);

  if (auto ui = MainUI::instance; ui && !isFieldDungeon) {
    ui->setHUD(false);
    if (auto menu = ui->mainMenuWindow()) menu->Show(false);
    if (ChatWindow::instance) ChatWindow::instance->Hide();
    SceneHelper::setActive(ui->hudTextRoot, false);
  }
  // Seconds may have passed since the start, so the hero is tested again.
  if (param->showVictorySeq() && hero) showVictory(*hero, win);
  if (!param->IsDungeon()) co_await seconds(victoryScene);
  if (win && !postDungeonDlg.isEmpty()) co_await playDialog(postDungeonDlg);
  if (callback) callback();
}

void BattleSceneParam::showVictory(Combatant& hero, bool win) {
  setCombatantPosition(hero, victory, true);
  if (auto proxy = worldProxy()) proxy->destroyAllCombatants([&](Combatant& other) { return &other != &hero; });
  // Without a victory node, setCombatantPosition() returns before its own revive().
  if (!hero.character()) hero.revive(true);
  hero.setAlpha(1);
  auto body = hero.character();
  if (!body) return;
  body->showShadow(true);
  body->setIdleSeq(win ? "victory_loop" : "defeat_loop");
  body->StopSequence({}, true, true);
  body->StartSequence(win ? "victory" : "defeat", {.priority = 30});
  // Modes may call setResult() directly, without the dismounting in endBattle().
  hero.rideOn({});
}

void BattleSceneParam::setCombatantPosition(Combatant& combatant, Live<Node> place, bool setMainCameraTarget) {
  if (!place) return;
  auto pos = place->worldPos();
  // A node with a yaw of 30 degrees gives an angle of 120.
  float angle = place->worldRot().eulerAngles().y + 90;
  combatant.revive(true);
  combatant.monster()->stopMove(pos);
  combatant.stop(pos);
  combatant.setPos(pos);
  combatant.setRot(angle);
  combatant.ClearTargetCircle();

  auto proxy = worldProxy();
  for (auto [uid, pet] : proxy ? proxy->pets() : Dict<uint64_t, Live<PetProxy>>()) {
    if (!pet || pet->owner() != Live<Combatant>(combatant)) continue;
    static const Vector3 beside{-1.2f, 0, -1.8f};
    pet->monster()->stopMove(pos);
    // The offset turns with the combatant. At an angle of 360, a full turn, the pet stands at pos
    // + (-1.2, 0, -1.8).
    pet->setPos(pos + Quaternion::Euler(0, angle, 0) * beside);
    pet->setRot(angle);
    if (auto body = pet->character(); body && body->model) body->model->setPos(pet->petdata().windowPos);
    break;
  }
  if (setMainCameraTarget && BattleCamera::instance) BattleCamera::instance->setVictoryTarget(place);
}

// Returns whether no window other than the main screen is open.
bool BattleSceneParam::mayShowResult() {
  if (WindowManager::isOpened<MainMenuWindow>(true)) return true;
  // Null entries and the main menu don't block the result, and an empty list allows it.
  return !CloseBtn::getWindowList().any(
      [](auto& window) { return window && !dynamic_cast<MainMenuWindow*>(window.get()); });
}

}  // namespace Kelvo
