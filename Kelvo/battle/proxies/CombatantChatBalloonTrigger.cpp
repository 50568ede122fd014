/*
 * Makes a unit talk by choosing lines from a table for its race and handing them to the unit's
 * chat balloon. Once the component begins, a routine repeats idle lines at the table's interval,
 * and the death of the unit asks for a last line. The table is looked up again for each line, so
 * no line data is held across a wait.
 */
#include "Kelvo/battle/proxies/CombatantChatBalloonTrigger.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/OptionManager.h"
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace Kelvo {

CombatantChatBalloonTrigger::Lines CombatantChatBalloonTrigger::linesOf(const Text& kind) {
  auto table = LocalData::GetTable<CombatantChatBalloonTable>();
  return {table, table ? table->Get(kind) : nullptr};
}

void CombatantChatBalloonTrigger::AddTo(Combatant& combatant) {
  auto info = combatant.monsterInfo();
  if (!info) return;
  auto kind = info->raceType.rtype();
  // Keeps only the part before the first underscore, so "Wolf_Big" uses the lines of "Wolf".
  if (auto end = kind.find('_'); end != 0) kind = kind.substr(0, end);
  if (!linesOf(kind).second) return;
  // A second call for the same unit updates its component, since two of them would both talk.
  auto known = combatant.node().get<CombatantChatBalloonTrigger>();
  auto& trigger = known ? *known : combatant.node().add<CombatantChatBalloonTrigger>();
  trigger.combatant_ = combatant;
  trigger.kind_ = kind;
}

// A separate generator, since the one of the battle must stay in sync with the server.
static MersenneTwister& ofScreen() {
  static MersenneTwister generator;
  return generator;
}

void CombatantChatBalloonTrigger::onBegin() {
  auto [table, lines] = linesOf(kind_);
  if (lines && lines->hasIdleProperty()) start(talk(lines->idleInterval));
}

Routine CombatantChatBalloonTrigger::talk(float interval) {
  while (true) {
    co_await seconds(interval);
    auto [table, lines] = linesOf(kind_);
    if (lines) say(lines->pickIdleMsg(ofScreen(), table->nation));
  }
}

void CombatantChatBalloonTrigger::onDead() {
  auto [table, lines] = linesOf(kind_);
  if (lines && lines->hasDieProperty()) say(lines->pickDieMsg(ofScreen(), table->nation));
}

void CombatantChatBalloonTrigger::say(const Text& line) {
  bool silent = OptionManager::options().monsterChatBalloon.get() == 1;
  if (!line.isEmpty() && !silent && combatant_) combatant_->SetChat(line);
}

}  // namespace Kelvo
