/*
 * Carries out quest tasks as behaviours of the hero: starting a quest, visiting or operating an
 * NPC, talking, walking along with NPCs and reaching a level. Each behaviour reads the current
 * step through quest(), task() and npc(), and reports it with a request that holds the quest id.
 * Starting and following mark the step locally before the reply comes, so they keep the old
 * progress to restore on an error. Visiting and levelling up wait for a time and then send once,
 * guarded by sent_.
 */
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestBehaviours.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

template <class Request>
static Ref<Request> requestFor(const Ref<QuestInfo>& quest) {
  auto request = make<Request>();
  request->questId = quest->questId;
  return request;
}

// --- starting a quest

void QuestBehaviour_StartQuest::onStart(Monster&, SkillUseHandler&) {
  // Read before setPreCompletedQuest(), so that the error handler can hand the earlier value to
  // revertProgress().
  int before = quest()->cur;
  quest()->setPreCompletedQuest();
  NetMsgExtension::RequestWithLock(
      requestFor<StartQuest>(quest()), *this,
      [](QuestBehaviour_StartQuest& self, StartQuest::Result&) {
        if (auto trigger = self.npc() ? self.npc()->getChatBalloon() : nullptr) trigger->fireQuestAccept();
      },
      [before](QuestBehaviour_StartQuest& self, const ReqError&) { self.revertProgress(before); });
}

// --- visiting or operating an NPC

static Ref<Character> heroCharacter() {
  auto hero = WorldProxy::instance ? WorldProxy::instance->hero() : nullptr;
  return hero ? hero->character() : nullptr;
}
static Text operateSeqOf(const Live<LobbyNpc>& npc) {
  return npc && npc->setting() ? npc->setting()->operateSeq : Text("");
}

void QuestBehaviour_VisitNpc::onStart(Monster& hero, SkillUseHandler&) {
  constexpr float timeOfWork = 3;
  int questId = quest()->questId, taskIdx = quest()->taskIdx;
  auto panel = MainUI::heroControlWidget();
  // Operating lasts at least 3 seconds. The NPC can only lengthen that: if startVisit() returns 5
  // the wait is 5, if it returns 1 the wait stays 3.
  if (task()->type == QuestTaskType::Operate) needTime_ = timeOfWork;
  if (panel && hero.isRiding()) panel->rideVehicle(false);
  if (npc()) {
    needTime_ = std::max(needTime_, npc()->startVisit(questId, taskIdx, true));
    // The other NPCs get the same call with false, so that just the visited one is told it is the
    // target.
    for (auto [id, other] : WorldProxy::instance->npcs())
      if (other && other != npc()) other->startVisit(questId, taskIdx, false);
    auto seq = operateSeqOf(npc());
    auto body = seq.isEmpty() ? nullptr : heroCharacter();
    if (body) body->StartSequence(seq, {.priority = 30, .showWeapon = false});
  }
  if (panel && needTime_ > 0) panel->showHarvest({.time = needTime_, .questId = questId, .taskId = taskIdx});
}

HeroBehaviour::Status QuestBehaviour_VisitNpc::onAction(Monster& hero, SkillUseHandler& useHandler, bool) {
  // The order of the two tests matters: sent_ is set only once the wait is over. With a wait of 3,
  // a call at 2.9 leaves it false, the first call from 3 on sends the request, and later calls
  // stop here.
  if (elapsed() < needTime_ || std::exchange(sent_, true)) return Status::Processing;
  auto request = requestFor<VisitNpc>(quest());
  request->npcId = task()->npcId;
  useHandler.send(request);
  if (!npc()) return Status::Processing;
  int questId = quest()->questId, taskIdx = quest()->taskIdx;
  npc()->completeVisit(questId, taskIdx);
  if (npc()->npcPoint()->npcType == NpcType::WarpPointIn) npc()->operate(hero, useHandler, questId, taskIdx);
  return Status::Processing;
}

void QuestBehaviour_VisitNpc::onStop(Monster*, SkillUseHandler&) {
  // Without a start there is no bar, visit or sequence to undo.
  if (!hasStarted()) return;
  auto panel = MainUI::heroControlWidget();
  if (panel && needTime_ > 0) panel->hideHarvest(false, false);
  if (npc()) npc()->stopVisit(quest()->questId, quest()->taskIdx);
  auto seq = operateSeqOf(npc());
  if (auto body = seq.isEmpty() ? nullptr : heroCharacter()) {
    body->StopSequence(seq, false, true);
    // onStart() played the sequence with showWeapon off, so the weapon is brought back here.
    body->showEquipment(PartType::Weapon, true);
  }
}

void QuestBehaviour_Dialog::onStart(Monster&, SkillUseHandler& useHandler) {
  useHandler.send(requestFor<UpdateDialogQuest>(quest()));
}

// --- escorting NPCs

void QuestBehaviour_Follow::onStart(Monster& hero, SkillUseHandler&) {
  // Starting from the hero's own position means onAction() orders a first walk only if the target
  // is farther away than the allowed distance.
  heroMoveTarget_ = hero.getPos();
  auto walk = [this](const Live<LobbyNpc>& who) {
    if (!who || !who->setting()) return;
    // An NPC that gets no path adds nothing. If that leaves the list empty, the first onAction()
    // fails the task.
    if (auto move = who->followPath(who->setting()->getPathPoints())) moves_.add(move);
  };
  walk(npc());
  for (auto& id : task()->extraNpcs) walk(WorldProxy::instance->findNpc(id));
}

HeroBehaviour::Status QuestBehaviour_Follow::onAction(Monster& hero, SkillUseHandler& useHandler, bool) {
  constexpr float together = 5, lost = 20;
  if (moves_.isEmpty()) return fail("questfailed.nopathinnpc");
  // A move can vanish along with its node, so this test has to precede the lines that dereference
  // the moves.
  if (moves_.any([](auto& move) { return !move; })) return Status::Failed;
  // Completion needs every move to have arrived; with two of three there, the walk goes on.
  if (!moves_.any([](auto& move) { return !move->isArrived(); })) {
    arrive();
    return Status::Completed;
  }
  float near = Data::table<BattleParameter>()->NpcMoveToDist2;
  auto target = moves_[0]->getTargetPos();
  bool lags = !hero.isMovingToTarget() && MathHelper::IsFarFrom(hero.getPos(), target, near);
  // A new order is given only when the hero stands idle too far off, or when the target has
  // shifted by more than the allowed distance since the last order. Otherwise the current walk
  // continues undisturbed.
  if (lags || MathHelper::IsFarFrom(heroMoveTarget_, target, near)) {
    heroMoveTarget_ = target;
    useHandler.moveTo(hero, target, near, false);
  }
  // The first move stands for the group: beyond 5 units from it the hero counts as left behind,
  // and all moves that haven't arrived pause until the hero is back in range.
  bool isWithThem = !MathHelper::IsFarFrom(hero.getPos(), moves_[0]->node().worldPos(), together);
  for (auto& move : moves_)
    if (!move->isArrived() && move->isMoving() != isWithThem) move->setMoving(isWithThem);
  if (npc() && MathHelper::IsFarFrom(hero.getPos(), npc()->getPos(), lost))
    return fail("questfailed.toofarfromfollowtarget");
  return Status::Processing;
}

void QuestBehaviour_Follow::arrive() {
  int before = quest()->cur;
  quest()->setPreCompletedQuest();
  // Emptying the list first means that a later stop() finds nothing to halt. No null test is
  // needed, as onAction() has already ruled out missing moves.
  for (auto& move : std::exchange(moves_, empty)) {
    move->stopMove();
    destroy(*move);
  }
  NetMsgExtension::Request(requestFor<UpdateFollowQuest>(quest()), *this, nullptr,
                           [before](QuestBehaviour_Follow& self, const ReqError&) { self.revertProgress(before); });
}

void QuestBehaviour_Follow::stop(Monster*, SkillUseHandler&) {
  for (auto& move : std::exchange(moves_, empty))
    if (move) move->stopMove();
}

// --- reaching a level

HeroBehaviour::Status QuestBehaviour_CharacterLevelUp::onAction(Monster& hero, SkillUseHandler& useHandler, bool) {
  constexpr float needTime = 1;
  // Checked on each call, before the wait. With a required value of 10, level 9 fails with a
  // message and level 10 goes on.
  if (hero.Level() < task()->reqValue) {
    Toast::ShowMsg(Toast::KeyWithParam("quest.needlevelup", {task()->reqValue}));
    return Status::Failed;
  }
  if (elapsed() < needTime || std::exchange(sent_, true)) return Status::Processing;
  useHandler.send(requestFor<UpdateLevelUpQuest>(quest()));
  if (npc()) npc()->completeVisit(quest()->questId, quest()->taskIdx);
  return Status::Processing;
}

}  // namespace Kelvo
