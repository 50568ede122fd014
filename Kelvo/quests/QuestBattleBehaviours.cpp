/*
 * Supplies the parts of quest behaviours that involve monsters, resources and dungeons.
 * getQuestPosition() names the place to walk to, and onAction() is then called repeatedly to find
 * something to attack or operate. The hunting and gathering actions don't report completion
 * themselves: they keep returning Processing, and the base class ends them when the quest is
 * completed. Clearing a dungeon is left to the rules of the current battle scene.
 */
#include <limits>

#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/modes/QuestDungeonModes.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/QuestBehaviours.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

// The world must have field data, because the pointer is dereferenced without a check.
static const FieldData& fieldOf(const Monster& hero) { return *hero.world().fieldData(); }

// --- monsters

QuestBehaviour::Place QuestBehaviour_HuntMonster::getQuestPosition(Monster& hero) {
  auto& races = task()->raceTypes;
  auto& here = fieldOf(hero);
  // The hero doesn't walk to a field boss. The player gets the hint about field bosses instead,
  // and the behaviour fails.
  if (here.fieldBosses.any([&](auto& boss) { return races.contains(boss->race()); })) {
    if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_EtcAction(GameGuideType::FieldBoss, true);
    return {Place::Failed, {}};
  }
  auto spawn = here.getNearestMonster(hero.getPos(), races);
  if (!spawn) return {Place::Failed, {}};
  return {Place::PositionSet, Vec3::ToVector3(spawn->pos), Data::table<BattleParameter>()->HuntQuestDist};
}

HeroBehaviour::Status QuestBehaviour_HuntMonster::onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  constexpr float middle = 2, near = 1;
  // A target that is already set is kept, even if another monster of the wanted race is nearer.
  if (hero.mainTarget()) return Status::Processing;
  auto& races = task()->raceTypes;
  if (auto* prey = hero.findNearestEnemy(races)) {
    hero.SetMainTarget(prey);
    return Status::Processing;
  }
  auto area = fieldOf(hero).npcs.getIf(
      [&](auto& point) { return point->npcType == NpcType::MonsterSpawnArea && races.contains(point->race); });
  // The hero is sent back from beyond 2 but walks to within 1. The gap keeps a hero who stands at
  // 1.5 from being sent off again and again.
  if (isIdle && area && MathHelper::IsFarFrom(hero.getPos(), area->pos, middle))
    useHandler.moveTo(hero, area->pos, near, false);
  return Status::Processing;
}

// --- resources

QuestBehaviour::Place QuestBehaviour_Resource::getQuestPosition(Monster& hero) {
  auto point = fieldOf(hero).getNearestQuest(hero.getPos(), NpcType::Resource, quest()->questId, quest()->taskIdx);
  if (!point) return {Place::Failed, {}};
  setNpc(WorldProxy::instance ? WorldProxy::instance->findNpc(point->id) : nullptr);
  // Kept for onAction(), which uses the same reach for whichever resource it chooses.
  reach_ = point->operateDist > 0 ? point->operateDist : Data::table<BattleParameter>()->ResourceQuestDist;
  return {Place::PositionSet, point->pos, reach_};
}

HeroBehaviour::Status QuestBehaviour_Resource::onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  auto resources = WorldProxy::instance->findResources(task()->resourceId);
  // Fails only when the list is empty. If resources exist but none can be operated at the moment,
  // the hero waits for one.
  if (resources.isEmpty()) return fail("questfailed.noresources");
  if (!isIdle) return Status::Processing;
  Live<LobbyNpc> nearest;
  // Squared distances are enough to find the nearest and save the square root.
  auto distTo = [&](const Live<LobbyNpc>& npc) { return MathHelper::CalcDist2DSq(hero.getPos(), npc->getPos()); };
  for (auto& each : resources)
    if (each->isOperatable() && (!nearest || distTo(each) < distTo(nearest))) nearest = each;
  if (!nearest) return Status::Processing;
  if (MathHelper::IsFarFrom(hero.getPos(), nearest->getPos(), reach_))
    useHandler.moveTo(hero, nearest->getPos(), reach_, false);
  else
    nearest->operate(hero, useHandler, quest()->questId, quest()->taskIdx);
  return Status::Processing;
}

// --- dungeons

// The behaviour ends when the hero leaves this field.
void QuestBehaviour_EnterDungeon::onStart(Monster&, SkillUseHandler&) {
  QuestDungeonBattleSceneParam::GoToBattle(task()->dungeonId, quest()->questId);
}

QuestBehaviour::Place QuestBehaviour_ClearDungeon::getQuestPosition(Monster& hero) {
  auto& here = fieldOf(hero);
  // Outside the dungeon the base class looks for the task's NPC. In a dungeon other than the
  // task's, the behaviour fails.
  if (here.isField()) return QuestBehaviour::getQuestPosition(hero);
  if (here.id != task()->dungeonId) return {Place::Failed, {}};
  constexpr float anywhere = std::numeric_limits<float>::max();
  float sight = hero.getSight();
  auto* enemy = hero.world().monsterList->getNearestEnemy(hero, anywhere, empty);
  if (!enemy || !MathHelper::IsFarFrom(hero.getPos(), enemy->getPos(), sight)) return {Place::Arrived, {}};
  // Stops 1 inside the sight, so the enemy is clearly visible on arrival: with a sight of 10 and
  // an enemy 25 away, the hero walks until 9 remain.
  return {Place::PositionSet, enemy->getPos(), sight - 1};
}

static Live<BattleSceneParam> rules() { return WorldProxy::instance ? WorldProxy::instance->sceneParam() : nullptr; }

void QuestBehaviour_ClearDungeon::onStart(Monster& hero, SkillUseHandler& useHandler) {
  if (auto mode = rules()) mode->onQuestActionStart(hero, useHandler);
}
HeroBehaviour::Status QuestBehaviour_ClearDungeon::onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  auto mode = rules();
  // Without a battle scene there are no rules to follow, so the behaviour fails instead of waiting
  // forever.
  return mode ? mode->onQuestActionUpdate(hero, useHandler, isIdle) : Status::Failed;
}
// The hero continues to fight automatically.
void QuestBehaviour_ClearDungeon::onStop(Monster* hero, SkillUseHandler& useHandler) {
  // The hero may be null when the behaviour stops, and then the scene isn't told.
  if (auto mode = hero ? rules() : nullptr) mode->onQuestActionStart(*hero, useHandler);
}

}  // namespace Kelvo
