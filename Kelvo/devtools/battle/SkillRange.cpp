/*
 * Listens to the battle for the targets that skills select and keeps the latest selections, and
 * switches the renderers of the grass. The record holds links to units, which `histories` resolves
 * on each call to drop whatever has left the battle.
 */
#include "Kelvo/devtools/battle/SkillRange.h"

#include "engine/scene/Scene.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/world/field/GrassMesh.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(TestGrassUI)

TestSkillRangeDisplayer& TestSkillRangeDisplayer::Create(BattleWorld& world, Live<Node> root) {
  auto& made = create("TestSkillRangeDisplayer", root.get()).add<TestSkillRangeDisplayer>();
  // The component holds the subscription, so the two end together.
  made.subscription_ = world.events.addEventCallback(made);
  return made;
}

void TestSkillRangeDisplayer::onGetSkillTargetMobs(Monster& self, Skill& skill, const SkillTarget& target,
                                                   int timingNum, const List<Ref<Monster>>& targets) {
  histories_.insert(0, {self.getLink(), &skill, target, timingNum,
                        targets.convertAll([](const Ref<Monster>& unit) { return unit->getLink(); })});
  while (histories_.size() > maxHistoryCount) histories_.removeAt(histories_.size() - 1);
}

const List<TestSkillRangeDisplayer::History>& TestSkillRangeDisplayer::histories() {
  // An entry goes when the unit that used the skill is gone, whatever its targets. In the
  // remaining entries only the missing targets are removed.
  histories_.removeIf([](auto& history) { return !history._body->get(); });
  for (auto& history : histories_) history.targetMobs.removeIf([](auto& unit) { return !unit->get(); });
  return histories_;
}

void TestGrassUI::onWake() { GUIHelper::AddButtonHandler(toggleButton, *this, &TestGrassUI::ToggleGrass); }

void TestGrassUI::ToggleGrass() {
  auto grass = findAll<GrassMeshComponent>();
  // Each block flips its own state, so blocks that differ before the click still differ after it.
  for (auto& block : grass)
    if (auto renderer = block->node().get<MeshRenderer>()) renderer->setEnabled(!renderer->enabled());
  if (!grass.empty()) Logger::log("ToggleGrass");
}

}  // namespace Kelvo
