/*
 * Keeps one quest active and lets the hero work on it until it is done, refused or given up.
 * activateQuest() checks the quest, makes a behaviour that suits the current field and hands it to
 * the hero's controller. When the behaviour has ended well, Update() finds the hero idle and
 * activates the same quest again, which makes a fresh behaviour for wherever the hero is now.
 * Server messages update the records, take finished tasks out of the list and activate what
 * follows. Passing null to activateQuest() releases the quest.
 */
#include "Kelvo/quests/QuestManager.h"

#include <memory>

#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/AppReviewMgr.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/QuestBehaviour.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

static bool isSame(const QuestInfo& a, const QuestInfo& b) { return a.questId == b.questId && a.taskIdx == b.taskIdx; }

// --- heroes

void QuestManager::init() {
  static std::unique_ptr<QuestManager> manager;
  // The static pointer owns the manager, and instance only refers to it. A second call replaces
  // the manager with a new one.
  manager = std::make_unique<QuestManager>();
  instance = *manager;
  if (auto client = GameClient::Instance()) client->addReceiveFilter(instance);
}

void QuestManager::init(Ref<HeroController> controller) {
  controller_ = std::move(controller);
  cannotContinueHere_ = false;
  // Signing in may have created a new client.
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*this);
  // exchange() returns the previous id. If the character has changed, the quests aren't searched
  // at all, so the active quest ends up null.
  bool isOther = std::exchange(teamId_, Session::teamId()) != Session::teamId();
  if (activeQuest_) {
    auto quests = isOther ? nullptr : all();
    auto now = quests ? quests->findQuest(activeQuest_->questId, activeQuest_->taskIdx) : nullptr;
    if (now != activeQuest_) Stop();  // a reconnect has replaced the records, so start again with the new one
    activeQuest_ = now;
  }
  fireQuestChanged(false);
}

Ref<QuestTotalInfo> QuestManager::all() {
  auto team = Session::getTeamInfo();
  return team ? team->quest : nullptr;
}

void QuestManager::fireQuestChanged(bool cheat) {
  if (!instance) return;
  instance->cannotContinueHere_ = false;
  auto quests = all();
  if (!quests) return;
  if (WorldProxy::instance) WorldProxy::instance->updateQuestNpcs(quests->quests, cheat);
  instance->OnQuestChanged.raise(instance->activeQuest_, quests);
}

// --- active quest

bool QuestManager::checkAvailable(const QuestInfo& quest) {
  auto data = quest.data();
  auto refuse = [](const char* toast, FormatArgs args = {}) {
    Toast::ShowMsg(Toast::KeyWithParam(toast, std::move(args)));
    return false;
  };
  if (!data) return false;
  auto chapter = ContentTypeUtil::GetContentTypeByQuestChapter(data->chapter);
  UnlockParamType lockedBy{};
  if (auto store = ContentsUnlockStore::Instance;
      store && store->getState(chapter, false, lockedBy) == ContentLockState::Lock)
    return false;
  bool isMain = data->category == QuestCategory::Main;
  if (isMain || data->category == QuestCategory::Daily || data->category == QuestCategory::Special) {
    if (auto locks = ContentsLockManager::Instance) {
      // Special quests obey the locks of daily quests, while the minimum level below applies to
      // main quests only.
      if (isMain ? locks->isDisable_MainQuest(chapter) : locks->isDisable_DailyQuest(chapter))
        return refuse("contents.locked.develop");
      if (isMain ? locks->isLock_MainQuest(chapter) : locks->isLock_DailyQuest(chapter))
        return refuse("contents.locked.byserver");
    }
    auto team = Session::getTeamInfo();
    if (isMain && team && team->level() < data->levelMin) return refuse("quest.lowlevel", {data->levelMin});
  }
  // Outside a field, the current task must name this place as its dungeon, or the running battle
  // must be a quest dungeon opened for this very quest.
  if (data->category == QuestCategory::BattleStage || WorldProxy::isInField()) return true;
  auto task = quest.task();
  if (task && task->dungeonId == WorldProxy::getFieldId()) return true;
  auto simulation = WorldProxy::instance ? WorldProxy::instance->simul() : nullptr;
  auto dungeon = simulation ? simulation->param().as<QuestDungeonBattleParam>() : nullptr;
  return dungeon && dungeon->questId == quest.questId;
}

void QuestManager::activateQuest(const Ref<QuestInfo>& quest, bool fromServer) {
  using enum HeroController::AutoActionType;
  if (!quest || !checkAvailable(*quest)) {
    // activeQuest_ is cleared before Stop(), so a release that is triggered from within finds
    // nothing left to stop. questBehaviour_ is cleared last, because Stop() compares it with the
    // running behaviour.
    if (std::exchange(activeQuest_, nullptr)) {
      Stop();
      fireQuestChanged(false);
    }
    questBehaviour_ = nullptr;
    return;
  }
  auto controller = controller_;
  auto hero = controller ? controller->hero() : nullptr;
  if (!hero || !controller->useHandler()) {  // the hero will be created soon
    // The quest is only remembered here; Update() activates it again once there is an idle hero.
    activeQuest_ = quest;
    return fireQuestChanged(false);
  }
  controller->useHandler()->SetMainTarget(*hero, nullptr);
  auto action = controller->AutoAction();
  if (action == Collect || (action == Battle && !fromServer)) controller->resetAutoAction();
  if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_Quest(quest);
  Logger::log(format("activateQuest {0}-{1}", quest->questId, quest->taskIdx));
  activeQuest_ = quest;
  auto behaviour = createBehaviour(quest);
  if (behaviour) {
    questBehaviour_ = behaviour;  // set first, since Behave() releases the quest if the behaviour isn't questBehaviour_
    // Looks up the manager when the behaviour ends instead of capturing it, as it may be gone by
    // then.
    behaviour->onFinished = [](bool completed) {
      if (instance) instance->OnQuestBehaviourCompleted(completed);
    };
    controller->Behave(behaviour);
  }
  fireQuestChanged(false);
  // Must come after fireQuestChanged(), which resets the flag. While it is true, Update() doesn't
  // try a task without a behaviour again in each idle frame; the next change of the quests or a
  // new hero gives it another chance.
  cannotContinueHere_ = !behaviour;
}

// Needs a controller with a hero, which activateQuest() has checked. A missing task or field is
// logged and then treated like a task without a behaviour.
Ref<HeroBehaviour> QuestManager::createBehaviour(const Ref<QuestInfo>& quest) const {
  auto field = controller_->hero()->world().fieldData();
  if (!quest->task()) Logger::error("quest.task is null");
  if (!field) Logger::error("curField is null");
  return quest->task() && field ? QuestBehaviour::create(quest, *field) : nullptr;
}

// The next idle frame continues the quest, possibly in another field.
void QuestManager::OnQuestBehaviourCompleted(bool completed) {
  questBehaviour_ = nullptr;
  // After a success activeQuest_ stays set, and fireQuestChanged() clears cannotContinueHere_, so
  // that Update() can go on.
  if (!completed) return releaseQuest();
  fireQuestChanged(false);
}

void QuestManager::Stop() {
  Logger::log("QuestManager.IActionHandler.Stop");
  // Stops only the behaviour that was started for the quest. If another one has taken its place,
  // the hero carries on with that.
  if (!questBehaviour_ || HeroController::getBehaviour() != questBehaviour_ || !controller_) return;
  if (auto hero = controller_->hero()) controller_->stopMove(*hero);
  controller_->Behave(nullptr);
}

void QuestManager::OnHeroBehave(const Ref<HeroBehaviour>& newBehaviour) {
  // Null is ignored, so that the mere end of a behaviour doesn't release the quest.
  if (newBehaviour && newBehaviour != questBehaviour_) releaseQuest();
}

// Needs an active quest, so callers test activeQuest_ first.
bool QuestManager::isInList() const {
  auto quests = all();
  return quests && quests->findQuest(activeQuest_->questId, activeQuest_->taskIdx);
}

void QuestManager::Update() {
  if (!activeQuest_) return;
  auto hero = controller_ ? controller_->hero() : nullptr;
  bool isFree =
      hero && !HeroController::getBehaviour() && hero->isIdle({.includeMoving = true}) && !hero->isMovingDesired();
  // Passes a copy, because activateQuest() writes to activeQuest_ while it still holds its
  // argument by reference.
  if (isFree && !cannotContinueHere_) activateQuest(Ref(activeQuest_), false);
  if (activeQuest_ && !isInList()) releaseQuest();
}

// --- messages from the server

void QuestManager::OnMsg(const Ref<NetMsgResult>& message) {
  auto news = message.as<UpdateQuestNotify>();
  if (!news || !all()) return;
  NetMsgExtension::applyPoints(*news);
  OnReceiveUpdateQuest(*news);
}

static void showProgress(const QuestInfo& quest) {
  auto text = QuestDescTool::BuildTaskSuccessMsg(quest);
  auto ui = MainUI::instance;
  if (text.isEmpty()) {
    auto panel = quest.completed() ? MainUI::heroControlWidget() : nullptr;
    if (panel) panel->FinishedQuest();
  } else if (auto task = quest.task(); ui && task && !task->icon.isAbsent()) {
    ui->popUpGetItem(make<GetMessageInfo>(task->icon, text));
  } else {
    Toast::ShowMsg(text.view());
  }
}

void QuestManager::OnReceiveUpdateQuest(const UpdateQuestNotify& news) {
  auto quests = all();
  for (auto& quest : news.quests) {
    // Asked before setQuest() stores the record, so a task that this message brings for the first
    // time shows no progress.
    if (quests->findQuest(quest->questId, quest->taskIdx)) showProgress(*quest);
    quests->setQuest(quest);
  }
  // All records are stored by now, since one message may finish a task and bring the next: with
  // 1-0 at 5 of 5 and 1-1 at 0, the first is removed and the second activated.
  auto finished = takeCompleted(*quests);
  // If nothing followed, the active quest is still the one that has just been removed.
  if (activeQuest_ && !isInList()) releaseQuest();
  if (!finished.isEmpty()) showCompletion(finished, *quests);
  for (auto& reward : news.rewards) Session::applyReward(reward);
  fireQuestChanged(false);
}

List<Ref<QuestInfo>> QuestManager::takeCompleted(QuestTotalInfo& quests) {
  List<Ref<QuestInfo>> finished = empty;
  // The index moves on only past tasks that stay, because removeAt() shifts the next one into the
  // same place.
  for (int i = 0; i < quests.quests.size();) {
    auto quest = quests.quests[i];
    if (!quest->completed()) {
      ++i;
      continue;
    }
    if (WorldProxy::instance) WorldProxy::instance->fireTaskComplete(quest->questId, quest->taskIdx);
    finished.add(quest);
    quests.quests.removeAt(i);
    // The finished task has already left the list, so the search for the next one can't find it
    // again.
    if (activeQuest_ && isSame(*activeQuest_, *quest)) continueAfter(*quest, quests);
  }
  return finished;
}

// Continues with the next task of the quest, or with the following quest.
void QuestManager::continueAfter(const QuestInfo& done, const QuestTotalInfo& quests) {
  if (auto next = quests.findQuest(done.questId)) {
    activateQuest(next, true);
    if (MainUI::instance) MainUI::instance->showQuestStartPopUp(next);
    return;
  }
  MainUI::hideQuestStartPopUp();  // it may still be waiting for a dialog to end
  auto table = Data::table<QuestTable>();
  auto following = table ? table->getNextQuest(done.questId) : nullptr;
  // The following quest starts only if its first task is already in the list.
  if (auto next = following ? quests.findQuest(following->id, 0) : nullptr) activateQuest(next, true);
}

void QuestManager::showCompletion(const List<Ref<QuestInfo>>& finished, QuestTotalInfo& quests) const {
  // A daily quest is completed by its last task only: of two tasks, index 1 counts because 1 + 1
  // == 2, and index 0 doesn't.
  for (auto& quest : finished)
    if (quest->category() == QuestCategory::Daily && quest->taskIdx + 1 == quest->data()->tasks.size())
      quests.AddCompleted(quest->questId);
  auto main = finished.getIf([](auto& quest) { return quest->category() == QuestCategory::Main; });
  // activeQuest_ is already the following quest here: after a main quest of chapter 1, an active
  // one of chapter 2 gives 2 > 1.
  bool isNewChapter = main && activeQuest_ && activeQuest_->data()->chapter > main->data()->chapter;
  if (isNewChapter && MainUI::instance && MainUI::instance->unlockPresent && ContentsUnlockStore::Instance)
    MainUI::instance->unlockPresent->Set(ContentsUnlockStore::Instance->getFirstUnlocks());
  bool mayAsk = AppReviewMgr::Instance && !ContentsLockManager::isLocked(ContentLockType::DisableAppReview, false);
  if (mayAsk && main && main->questId == AppReviewMgr::TargetQuestId) AppReviewMgr::Instance->callAppReview();
  SoundPlayer::play(isNewChapter ? "quest_chapter_clear" : "completequest");
}

}  // namespace Kelvo
