/*
 * Lets up to two teams, read from text files, fight each other in a test battle. The spawner needs
 * Init with the world and the battle before it can create units. CreateUnits reloads the files,
 * clears the field except for the player's hero and lets the teams enter; FightUnits then starts a
 * routine that gives the units controllers and keeps their auto attack on.
 */
#include "Kelvo/devtools/battle/BalanceTeamControl.h"

#include "engine/scene/Scene.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/devtools/battle/BalanceMonsterController.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(BalanceMonsterSpawn, BalanceMonsterSpawn::UnitTeam, BalanceTeamControl)

// --- BalanceMonsterSpawn

int BalanceMonsterSpawn::GetIndexToTeamFlag(int index) {
  // Indices other than 0 and 1 fall back to Red.
  return index == 0 || index == 1 ? TeamBattle::flagOf(index) : int(MonsterTeamFlagType::Red);
}

void BalanceMonsterSpawn::Init(Ref<WorldProxy> worldProxy, Ref<TeamBattle> battle) {
  worldProxy_ = std::move(worldProxy);
  battle_ = std::move(battle);
}

void BalanceMonsterSpawn::LoadData() {
  for (auto& team : unitTeamList) team.unitList.clear();
  for (int i = 0; i < std::min(unitTeamList.size(), 2); ++i) {
    auto& units = unitTeamList[i].unitList = BalanceTextParser::ReadFile(teamFiles[size_t(i)]);
    // Faults are only logged; the team is used as read.
    for (auto& fault : validateTeam(units, teamFiles[size_t(i)])) Logger::warning(fault);
  }
}

void BalanceMonsterSpawn::Reset() {
  LoadData();
  ClearUnits();
  if (coFightUnitsCheck_) stop(coFightUnitsCheck_);
  // Must be null again, since FightUnits starts no routine while this is set.
  coFightUnitsCheck_ = nullptr;
}

void BalanceMonsterSpawn::CreateUnits() {
  if (!battle_) return Logger::warning("There is no test battle yet");
  Reset();
  TeamBattle::Teams teams;
  for (int i = 0; i < std::min(unitTeamList.size(), 2); ++i) teams[size_t(i)] = unitTeamList[i].unitList;
  battle_->enter(teams, false);
  for (int i = 0; i < unitTeamList.size(); ++i) {
    // Asked only after enter, because Reset has removed the units of the former round.
    auto first = worldProxy_->firstMemberOfTeam(GetIndexToTeamFlag(i));
    if (auto mark = unitTeamList[i].objTeamSpawnPos; mark && first) mark->setWorldPos(first->getPos());
  }
}

void BalanceMonsterSpawn::ClearUnits() {
  if (!battle_) return;
  auto& world = battle_->simulation()->world();
  auto hero = worldProxy_->hero();
  // Goes over a separate Dict, as removing an entity may change the proxy's own while the loop
  // runs.
  for (auto [uid, combatant] : Dict(worldProxy_->combatants()))
    if (combatant != hero) world.removeEntity(uid);
  // Entities and their combatants are removed in two steps, both sparing the hero. Circles and
  // projectiles are separate nodes and would otherwise stay in the scene.
  worldProxy_->destroyAllCombatants([&](Combatant& combatant) { return &combatant != hero.get(); });
  for (auto& circle : findAll<TargetCircleEffect>()) destroyNow(circle->node());
  if (auto shots = findNode("ProjectileRoot")) destroyNow(*shots);
}

void BalanceMonsterSpawn::FightUnits() {
  if (battle_ && !coFightUnitsCheck_) coFightUnitsCheck_ = start(CoFightUnitsCheck());
}

// Runs every second, so that units created later join the fight, too.
Routine BalanceMonsterSpawn::CoFightUnitsCheck() {
  for (;; co_await seconds(1))
    for (auto [uid, combatant] : Dict(worldProxy_->combatants())) {
      if (!combatant || combatant == worldProxy_->hero()) continue;
      auto controller = combatant->node().get<BalanceMonsterController>();
      if (!controller) {
        // A controller is added once per unit and found again in later rounds. It starts without a
        // handler and gets one below, as does one whose handler was cleared.
        controller = combatant->node().add<BalanceMonsterController>();
        controller->SetBalanceMonsterController(combatant->monster(), worldProxy_, nullptr, nullptr);
      }
      // Repeated every second, so a unit whose auto attack was switched off soon resumes.
      controller->setAutoAttack(true);
      if (!controller->useHandler()) controller->setUseHandler(make<SkillUseHandler>(battle_->simulation()));
    }
}

// --- BalanceTeamControl

void BalanceTeamControl::onWake() {
  TestGame::onWake();
  GUIHelper::AddButtonHandler(btnCreateMonster, *this, &BalanceTeamControl::OnClickCreateMonsters);
  GUIHelper::AddButtonHandler(btnClearMonster, *this, &BalanceTeamControl::OnClickClearMonsters);
  GUIHelper::AddButtonHandler(btnFightMonster, *this, &BalanceTeamControl::OnClickFightMonsters);
}

void BalanceTeamControl::onBattleReady() {
  if (!balanceMonsterSpawn) return;
  // Has to come first: without a battle, CreateUnits only logs a warning.
  balanceMonsterSpawn->Init(worldProxy, battle());
  if (!fightsAtOnce) return;
  balanceMonsterSpawn->CreateUnits();
  balanceMonsterSpawn->FightUnits();
}

}  // namespace Kelvo
