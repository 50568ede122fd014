/*
 * Chooses the behaviour that carries out a quest's current task and runs the stages that such
 * behaviours share. start() finds the destination and sets off. action() then leads through the
 * walk, the task's conversation and finally onStart() and onAction(), which subclasses fill in.
 * The stage is held in place_, dlgEnded_ and questActionStarted_, so start() must run before
 * action(). A task that belongs to another field gets a behaviour that travels there or waits
 * until travel is possible.
 */
#include "Kelvo/quests/QuestBehaviour.h"

#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/quests/DialogQueue.h"
#include "Kelvo/quests/QuestBehaviours.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

// --- creating the behaviour of a task

Ref<HeroBehaviour> QuestBehaviour::create(const Ref<QuestInfo>& quest, const FieldData& here) {
  auto& task = *quest->task();
  bool isInDungeon = here.id == task.dungeonId;
  // The task's own dungeon is exempt, since its id differs from fieldId although the hero is in
  // the right place. From some other place that isn't a field, the hero can't set off yet, so the
  // behaviour waits.
  if (!task.fieldId.isEmpty() && task.fieldId != here.id && !isInDungeon) {
    if (!here.isField()) return make<WaitForFieldBehaviour>(task.fieldId);
    return make<MoveToFieldBehaviour>(task.fieldId, task.npcId, task.type == QuestTaskType::WarpToField);
  }
  switch (QuestData::GetAction(task.type)) {
    using enum QuestActionType;
    case StartQuest:
      return make<QuestBehaviour_StartQuest>(quest);
    case ReceiveReward:
      return make<QuestBehaviour_Reward>(quest);
    case VisitNpc:
      return make<QuestBehaviour_VisitNpc>(quest);
    case HuntMonster:
      return make<QuestBehaviour_HuntMonster>(quest);
    case GoToDungeon:
      // The task only asks the hero to go there, so nothing is left to do inside.
      if (isInDungeon) return nullptr;
      return make<QuestBehaviour_EnterDungeon>(quest);
    case ClearDungeon:
      // The same task needs two behaviours in turn: one to enter the dungeon and, once inside, one
      // to clear it.
      if (!isInDungeon) return make<QuestBehaviour_EnterDungeon>(quest);
      return make<QuestBehaviour_ClearDungeon>(quest);
    case ClearArea:
      return make<QuestBehaviour_ClearDungeon>(quest);
    case Dialog:
      return make<QuestBehaviour_Dialog>(quest);
    case Resource:
      return make<QuestBehaviour_Resource>(quest);
    case Follow:
      return make<QuestBehaviour_Follow>(quest);
    case CharacterLevelUp:
      return make<QuestBehaviour_CharacterLevelUp>(quest);
    case EquipLevelUp:
    case EquipStrengthen:
    case EquipPromote:
      return make<QuestBehaviour_Window>(quest, "CharacterWindow");
    case RegisterLicense:
      return make<QuestBehaviour_Window>(quest, "RegisterLicenseWindow");
    case BuyCostume:
      return make<QuestBehaviour_BuyCostume>(quest);
    case GeneralDungeon:
    case ExpDungeon:
    case InfTowerDungeon:
    case DailyDungeon:
    case DatingDungeon:
    case ArenaWin:
    case Arena:
    case ChaosDungeon:
    case ShowDownSingle:
    case BossDungeon:
      return make<QuestBehaviour_Dungeon>(quest);
    case CollectItem:
    case CraftItem:
    case GuildBattleWin:
    case GuildBattle:
    case SkillLevelUp:
    case JobLevelUp:
      return make<QuestBehaviour>(quest);
    default:
      // Callers must expect null for actions without an automatic behaviour.
      return nullptr;
  }
}

// --- lifecycle

Ptr<const QuestTask> QuestBehaviour::task() const { return quest_->task(); }

HeroBehaviour::Status QuestBehaviour::fail(const char* toast) {
  // Returns the status so that an onAction() can show the message and fail in one statement.
  Toast::ShowMsg(Toast::Key(toast));
  return Status::Failed;
}

QuestBehaviour::Place QuestBehaviour::getQuestPosition(Monster& hero) {
  auto& npcId = task()->npcId;
  // A task without an NPC has nowhere to walk to, so it goes straight on to its conversation or
  // action.
  if (npcId.isEmpty()) return {Place::Arrived, {}};
  auto& here = *hero.world().fieldData();
  auto refuse = [](const char* toast) {
    fail(toast);
    return Place{Place::Failed, {}};
  };
  if (here.id != task()->fieldId) return refuse("questfailed.differentfield");
  auto point = here.findNpc(npcId);
  if (!point) return refuse("questfailed.nonpc");
  npc_ = WorldProxy::instance ? WorldProxy::instance->findNpc(npcId) : nullptr;
  // The child shown in place of the NPC becomes the one to approach.
  if (npc_ && npc_->showingChild) npc_ = npc_->showingChild;
  float dist = point->operateDist > 0 ? point->operateDist : Data::table<BattleParameter>()->NpcMoveToDist2;
  // The NPC may have no object in the scene. The position from the field's table then serves
  // instead.
  return {Place::PositionSet, npc_ ? npc_->getPos() : point->pos, dist};
}

float QuestBehaviour::GetAutoMoveRemainDist(Monster& hero) {
  return alertAutoMove() ? MathHelper::CalcDist2D(hero.getPos(), place_.pos) : 0;
}

void QuestBehaviour::start(Monster& hero, SkillUseHandler& useHandler, HeroController& controller) {
  HeroBehaviour::start(hero, useHandler, controller);
  // Ties the behaviour to the field in which it started.
  onlyInField = hero.world().fieldData()->id;
  if (controller.AutoAction() != HeroController::AutoActionType::None) {
    controller.resetAutoAction();
    controller.TargetedAttack = false;
  }
  // A failure found here isn't returned, but the first action() reports it.
  place_ = getQuestPosition(hero);
  if (place_.state == Place::PositionSet) useHandler.moveTo(hero, place_.pos, place_.dist, false);
  lastTime_ = frameTime.sinceStart;
  // A task without a conversation skips that stage.
  dlgEnded_ = task()->dlg.isEmpty();
}

void QuestBehaviour::stop(Monster* hero, SkillUseHandler& useHandler) {
  HeroBehaviour::stop(hero, useHandler);
  // A conversation that still waits for a window to close would otherwise begin after the hero has left.
  if (auto queue = dlgQueue_.as<DialogQueue>()) queue->cancel();
  onStop(hero, useHandler);
}

HeroBehaviour::Status QuestBehaviour::action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  // Checked before anything else, so that progress made during the walk or the conversation also
  // ends the behaviour.
  if (quest_->completed()) return Status::Completed;
  if (place_.state == Place::Failed) return Status::Failed;
  double now = frameTime.sinceStart;
  // The clock advances even in calls that return early, so walking and talking don't count towards
  // elapsed_. With calls at 10.0 and 10.1 while walking and 10.2 in the action, 0.1 is added.
  float passed = float(now - std::exchange(lastTime_, now));
  // Until the action has started, a busy hero holds everything up. Afterwards onAction() receives
  // isIdle and decides for itself.
  if (!questActionStarted_ && !isIdle) return Status::Processing;
  if (place_.state == Place::PositionSet) {
    if (!MathHelper::IsFarFrom(hero.getPos(), place_.pos, place_.dist))
      place_.state = Place::Arrived;
    else if (!hero.isMovingToTarget() && !hero.mainTarget())
      useHandler.moveTo(hero, place_.pos, place_.dist, false);
    return Status::Processing;
  }
  if (!dlgEnded_) {
    // Called again in each pass until the conversation ends. dlgQueue_ keeps it from being queued
    // twice.
    playDialog();
    return Status::Processing;
  }
  // The exchange lets onStart() run once, directly before the first onAction().
  if (!std::exchange(questActionStarted_, true)) onStart(hero, useHandler);
  elapsed_ += passed;
  return onAction(hero, useHandler, isIdle);
}

// Consecutive Dialog tasks are played as one conversation.
void QuestBehaviour::playDialog() {
  // Without a main screen nothing is stored in dlgQueue_, so the next action() tries again.
  if (dlgQueue_ || !MainUI::instance) return;
  List<Text> names = {task()->dlg};
  auto& tasks = quest_->data()->tasks;
  // If tasks 2 to 4 are of type Dialog and task 5 isn't, starting at 2 gathers the names of 2, 3
  // and 4.
  if (task()->type == QuestTaskType::Dialog)
    for (int i = quest_->taskIdx + 1; i < tasks.size() && tasks[i]->type == QuestTaskType::Dialog; ++i)
      names.add(tasks[i]->dlg);
  dlgQueue_ = MainUI::instance->playDialog(names, Callback<>(*this, &QuestBehaviour::onDlgEnded), true);
}

void QuestBehaviour::revertProgress(int count) {
  quest_->cur = count;
  auto manager = QuestManager::instance;
  // The quest is released only if it is the active one, so resetting another quest doesn't disturb
  // the hero.
  if (manager && manager->activeQuest() == quest_) manager->releaseQuest();
}

// --- WaitForFieldBehaviour

HeroBehaviour::Status WaitForFieldBehaviour::action(Monster& hero, SkillUseHandler&, bool) {
  auto& here = *hero.world().fieldData();
  auto wanted = Data::row<FieldTable>(fieldId_);
  // Any field will do if the wanted place is itself a field or has no row, because the hero can
  // travel on from there. Otherwise only the exact place counts.
  bool isThere = here.id == fieldId_ || (here.isField() && (!wanted || wanted->isField()));
  return isThere ? Status::Completed : Status::Processing;
}

}  // namespace Kelvo
