/*
 * Turns keys into changes of the battle's speed, clock and units, and into skills of a chosen
 * unit. Each frame first tries the reserved skills, then reads the keys, then settles which unit
 * the skill keys steer. A skill whose target is out of reach sends the unit walking and is
 * reserved under the run id it already has, until a later frame can start it.
 */
#include "Kelvo/devtools/battle/TestController.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/battle/TestGame.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

SkillRunIdAllocator TestController::skillRunId_(Authority::Server, hostTime);

void TestController::init(Combatant& hero) {
  // The controller is made once and kept, and a later hero merely replaces the one it steers.
  if (!instance) instance = create("TestController").add<TestController>();
  instance->setHero(hero);
}

void TestController::destroy() {
  if (instance) engine::destroy(instance->node());
  instance = nullptr;
}

void TestController::onWake() {
  // An inactive node gets no frames, which switches all shortcuts off.
  if (!TestGame::instance) node().setActive(false);
}

Ref<WorldProxy> TestController::worldProxy() {
  // Null while no battle is shown, so callers have to check the result.
  auto scene = BattleScene::instance();
  return scene && scene->battleController ? scene->battleController->worldProxy() : nullptr;
}

void TestController::foreachCombatants(const std::function<void(Combatant&)>& f) {
  auto proxy = worldProxy();
  if (!proxy) return;
  // Walks over a copy, since the function may change the proxy's own list, for example by killing
  // units.
  for (auto [uid, combatant] : Dict(proxy->combatants()))
    if (combatant) f(*combatant);
}

// --- keyboard

// The second team is blue, or white in a balance test.
static bool isOfSecondTeam(const Monster& unit) {
  return unit.teamFlag == MonsterTeamFlagType::Blue || unit.teamFlag == MonsterTeamFlagType::White;
}

static void kill(Combatant& combatant) {
  // Both halves have to die: the unit in the simulation and its figure on screen. The hero's side
  // is left alone.
  Ref<Monster> unit = combatant.monster();
  if (!isOfSecondTeam(*unit)) return;
  unit->dead(DamageInfo(), nullptr);
  combatant.dead(nullptr, false, false);
}

// Without this check, letters typed into a text field would also trigger shortcuts.
static bool isTyping() {
  auto fingers = EventSystem::current();
  return fingers && fingers->selected() && fingers->selected()->get<TextInput>();
}

void TestController::onFrame() {
  constexpr float timeStep = 0.1f;
  // Comes before the check for typing, so reserved skills still start while a text field has the
  // focus.
  useReserved();
  if (isTyping()) return;
  auto released = [](Key key) { return input().key(key).wentUp; };
  if (released(Key::Digit2)) foreachCombatants(kill);
  // Read once for the three keys below. The brackets keep the scale between 0 and 1, and Space
  // swaps 0 with 1, so a battle paused at 0.5 resumes at full speed.
  float scale = BattleTime::timeScale();
  if (released(Key::LeftBracket)) BattleTime::setTimeScale(std::max(scale - timeStep, 0.f));
  if (released(Key::RightBracket)) BattleTime::setTimeScale(std::min(scale + timeStep, 1.f));
  if (released(Key::Space)) BattleTime::setTimeScale(scale == 0 ? 1 : 0);
  if (input().key(Key::U).wentDown) GameTime::addTestLocalTick(GameTime::secToTicks(timeStep));
  if (input().key(Key::Y).wentDown) GameTime::addTestLocalTick(-GameTime::secToTicks(timeStep));
  if (auto proxy = released(Key::I) ? worldProxy() : nullptr)
    proxy->world()->TestNoDecreaseHp = !proxy->world()->TestNoDecreaseHp;
  if (released(Key::E)) EffectSpawner::disableEffect = !EffectSpawner::disableEffect;

  // A selection is consumed once, but the unit found stays in charge in later frames. If the node
  // has no combatant, or the unit has since gone, the hero takes over.
  if (selected_) combatant_ = selected_->get<Combatant>();
  selected_ = nullptr;
  if (!combatant_) combatant_ = hero_;
  if (!combatant_) return;
  for (auto [key, skillType] : {std::pair(Key::Z, 0), {Key::X, 1}, {Key::C, 2}, {Key::V, 3}})
    if (released(key)) useSkill(*combatant_->monster(), skillType);
}

// --- skills

void TestController::useSkill(Monster& monster, int skillType) {
  constexpr float farthest = 1000;
  // A manager's request also goes to the server. The local part below still runs.
  if (Session::instance && Session::IsManager()) {
    auto cheat = make<CheatKillMonster>();
    cheat->arg = format("useskill;{0}", skillType);
    cheat->targetUid = monster.getUid();
    NetMsgExtension::Request(cheat);
  }
  auto* skill = monster.findSkill(skillType);
  if (!skill) return Logger::warning(format("No Skill {0}", skillType));
  auto target = skill->findSkillTarget(monster, farthest, {});
  if (target.IsNone()) return;
  // One id is drawn per use, whether the skill starts now or is reserved, so both ways refer to
  // the same run.
  int runId = skillRunId_.Alloc();
  float reach = skill->getData().maxDist;
  // Measures the distance by the skill's own reach, not by the 1000 used to search for a target.
  if (monster.isTargetInDist(monster.getPos(), target, reach)) {
    monster.selectSkill(skillType, target, runId, {.force = true});
    return;
  }
  auto path = NavPath::buildPath(monster.world(), monster.getPos(), target.getPos(monster.world()));
  monster.selectMoveToTarget(target, reach, path.get());
  setSkillReserved(monster, skillType, target, runId);
}

void TestController::setSkillReserved(Monster& monster, int skillType, const SkillTarget& target, int skillRunId) {
  skillReserveds_.add({monster.getLink(), skillType, target, skillRunId});
}

void TestController::useReserved() {
  // Returning true removes the entry: the unit is gone or its skill has been handed over. While
  // the unit is busy or can't use skills, the entry stays for the next frame.
  skillReserveds_.removeIf([](auto& reserved) {
    Ref<Monster> unit = reserved.monster->get();
    if (!unit) return true;
    if (!unit->isIdle({.includeMoving = true}) || !unit->canUseSkill()) return false;
    unit->selectSkill(reserved.skillType, reserved.target, reserved.skillRunId, {});
    return true;
  });
}

}  // namespace Kelvo
