/*
 * Plays the main quests automatically, by repeating a short task that skips tutorials, revives the
 * hero, activates the quest and clicks through the pop-ups. The task returns no result: the loops
 * around it read the number of the main quest from the session to see the progress. The context is
 * shared by all steps, counts deaths and failures in a row, and carries requests such as `equip`
 * to the next task. Each path through a task contains a pause, so the loops leave the game time to
 * react.
 */
#include "Kelvo/devtools/scenarios/QuestScenarios.h"

#include "engine/ui/Control.h"
#include "Kelvo/battle/modes/TutorialDungeonBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"
#include "Kelvo/devtools/scenarios/ItemScenarios.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/social/profile/RegisterLicenseWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

static Ref<QuestInfo> mainQuest() {
  auto team = Session::getTeamInfo();
  return team && team->quest ? team->quest->mainQuest() : nullptr;
}
// 0 stands for no main quest. It ends the loop in DoPlayQuest(), while Play() goes on waiting for
// a quest.
static int mainQuestId() {
  auto quest = mainQuest();
  return quest ? quest->questId : 0;
}

void QuestingScenario::OnStop() {
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
}

// --- playing a quest

Routine QuestingScenario::SetMainQuest(int questId) {
  // The quest found here may be a later one. If 10 is asked for and 12 is the next available, 12
  // is sent and waited for.
  int next = Data::table<QuestTable>()->GetNextAviliableMainQuest(questId);
  if (!Data::row<QuestTable>(next)) {
    fail(format("there is no main quest {0} or later", questId));
    co_return;
  }
  auto request = make<CheatQuest>();
  request->args = {"setmain", std::to_string(next)};
  co_await Ask(request, [](CheatQuest::Result& reply) {
    auto team = teamInfo();
    if (!team || reply.quests.isAbsent()) return;
    // The list is replaced before the event is fired, so that its listeners find the new quest.
    team->quest->setQuestList(reply.quests);
    if (QuestManager::instance) QuestManager::instance->fireQuestChanged(false);
  });
  co_await WaitFor(format("quest {0}", next), [next] { return mainQuestId() == next; });
}

Routine QuestingScenario::DoPlayQuest(int questIdToTest, Ref<Context> context, Ref<Config> config) {
  if (mainQuestId() != questIdToTest) co_await SetMainQuest(questIdToTest);
  // The quest counts as over as soon as the number of the main quest differs. Leaving the field
  // ends the routine with an error instead.
  while (mainQuestId() == questIdToTest) {
    if (!isInField()) {
      Log(format("mainQuest is null {0}", questIdToTest), LogType::Error);
      co_await seconds(1);
      co_return;
    }
    co_await DoPlayTask(context, config);
  }
}

// Does one step and returns early in several states, so it has to be called again and again. What
// couldn't be done in one call is left to a later one.
Routine QuestingScenario::DoPlayTask(Ref<Context> context, Ref<Config> config) {
  auto quest = mainQuest();
  // Counts failures in a row for one quest: two failures in quest 40 give 2, and reaching quest 41
  // sets it back to 0. A failedQuestId of 0 means that nothing has failed yet.
  if (quest && context->failedQuestId != 0 && context->failedQuestId != quest->questId) context->failedCountInRow = 0;
  if (!quest || !isInField()) {
    co_await seconds(1);
    co_return;
  }
  if (auto lesson = dynamic_cast<TutorialDungeonBattleSceneParam*>(WorldProxy::instance->sceneParam().get())) {
    lesson->OnSkip();
    co_await seconds(1);
    co_return;
  }
  co_await Revive();
  // Tested after Revive(), so a death that the pop-up could undo isn't counted. The long pause
  // keeps one death from being counted in quick succession, but a hero who is still dead after it
  // counts again.
  if (auto* hero = WorldProxy::getHero(); hero && hero->IsDead()) {
    Log("Player Died", LogType::Assert);
    ++context->died;
    context->failedLevel = teamInfo()->level();
    context->failedQuestId = quest->questId;
    ++context->failedCountInRow;
    co_await seconds(10);
    co_return;
  }
  context->levelUp = false;
  if (context->equip) {
    co_await SubTest<TestScenario_AutoEquip>(context, config);
    // Cleared after the run, so the gear is checked once for each request and not in every task.
    context->equip = false;
  }
  TutorialMgr::skipAll();
  // Leaves an active quest alone, and starts the main quest just when none is active.
  if (auto quests = QuestManager::instance; quests && !quests->activeQuest()) {
    quests->activateQuest(mainQuest(), false);
    Log(format("ActivateQuest {0}", mainQuestId()), LogType::Assert);
  }
  co_await AnswerQuestPopUp();
  if (auto talk = MainUI::instance ? MainUI::instance->dialog : nullptr; talk && talk->isPlaying())
    co_await Click(talk->Btn_skip, 1);
  co_await FillInLicense();
  co_await seconds(1);
}

// --- answering pop-ups

Routine QuestingScenario::Revive() {
  // The pauses leave time for the confirmation to appear and for the revival to take effect,
  // because DoPlayTask() tests right afterwards whether the hero is dead.
  auto popUp = MainUI::popups.dieHelp;
  if (!popUp || !popUp->isActive()) co_return;
  auto button = popUp->btnImmediateRevive;
  co_await Click(button ? button->get<Button>() : nullptr, 1);
  co_await seconds(1);
  co_await ClickYes();
  co_await seconds(5);
}

Routine QuestingScenario::AnswerQuestPopUp() {
  auto popUp = MainUI::popups.quest;
  if (!popUp || !popUp->isActive()) co_return;
  using enum QuestPopUp::PopUpType;
  auto type = popUp->popupType();
  // Types other than accept and drop are answered with the receive button.
  co_await Click(type == DailyQuestAccept ? popUp->Btn_Accept
                 : type == DailyQuestDrop ? popUp->Btn_Drop
                                          : popUp->Btn_Receive,
                 1);
  auto done = type == DailyQuestAccept ? "Accept" : type == DailyQuestDrop ? "Drop" : "Receive";
  Log(format("{0} {1}", done, mainQuestId()), LogType::Log);
}

Routine QuestingScenario::FillInLicense() {
  auto window = WindowManager::get<RegisterLicenseWindow>(false);
  auto page = window && window->isOpened(true) ? window->GetCurrentStep() : nullptr;
  if (!page) co_return;
  page->AutoSelect();
  if (page->Btn_Next) co_await Click(page->Btn_Next, 1);
  // Tests the page again, since the click on Btn_Next and its wait may have replaced or closed it.
  if (page && page->Btn_Confirm) co_await Click(page->Btn_Confirm, 1);
}

// --- playing the story

Ref<TestScenarioBase::Config> TestScenario_Quest::CreateTestConfig() {
  auto config = QuestingScenario::CreateTestConfig();
  config->AddToggle("SetQuestStart", false);
  config->AddSlider("QuestStart", 1, 1000, 1);
  config->AddSlider("QuestEnd", 1, 1000, 500);
  return config;
}

TestScenarioBase::Contexts TestScenario_Quest::CreateTestContexts(const Ref<Config>& config) {
  auto context = make<Context>();
  context->equip = true;
  context->testQuestStart = config->GetSlider("QuestStart");
  context->testQuestEnd = config->GetSlider("QuestEnd");
  context->testSkipTutorial = true;
  return {context};
}

Routine TestScenario_Quest::DoTest(Ref<Context> context, Ref<Config> config) {
  // Local to the routine, so the subscriptions are held for as long as Play() runs.
  std::vector<Subscription> subscriptions;
  if (QuestManager::instance)
    subscriptions.push_back(
        QuestManager::instance->OnQuestDungeonFailed.listen(*context, &Context::OnQuestDungeonFailed));
  subscriptions.push_back(Session::onApplyReward.listen(*context, &Context::OnReward));
  co_await Play(context, config);
}

Routine TestScenario_Quest::Play(Ref<Context> context, Ref<Config> config) {
  int start = context->testQuestStart, end = context->testQuestEnd;
  // The end is exclusive: with QuestEnd 500, quest 499 is the last one played. One failure is
  // tolerated, the second in a row ends the run.
  while (mainQuestId() < end && context->failedCountInRow <= 1) {
    if (CurSceneType() == SceneType::Battle && mainQuest()) {
      if (config->GetToggle("SetQuestStart") && start >= 0) {
        // Replaces `start` with -1, which fails the test above, so the quest is set once per run.
        // The loop then checks the new number against the end before it plays.
        co_await SetMainQuest(std::exchange(start, -1));
        continue;
      }
      co_await seconds(1);
      co_await DoPlayTask(context, config);
    } else {
      co_await seconds(1);
    }
  }
}

Routine TestScenario_SimulateMainQuestAllRace::DoTest(Ref<Context> context, Ref<Config> config) {
  // The character has to exist first, because the quest scenario plays with whoever is in the
  // world.
  co_await SubTest<TestScenario_CreateChr>(context, config);
  co_await SubTest<TestScenario_Quest>(context, config);
}

Ref<TestScenarioBase::Config> TestScenario_SimulateMainQuestAllRace::CreateTestConfig() {
  auto config = QuestingScenario::CreateTestConfig();
  config->AddMultiSelect("Chrs", Data::table<ChrTable>()->heroDatas);
  config->AddSlider("QuestStart", 1, 1000, 1);
  config->AddSlider("QuestEnd", 1, 1000, 500);
  return config;
}

TestScenarioBase::Contexts TestScenario_SimulateMainQuestAllRace::CreateTestContexts(const Ref<Config>& config) {
  // Makes a separate context for each selected race, so that deaths and failures of one race don't
  // count for another. With no race selected, the list is empty.
  return config->GetMultiSelecteds<RaceType>("Chrs").convertAll([&](RaceType race) {
    auto context = make<Context>();
    context->raceType = race;
    // `equip` is set from the start, so the first complete task already runs the auto equip
    // scenario.
    context->equip = context->testCheatEquips = context->testSkipTutorial = true;
    context->autoUseItems = {ItemType::HPPotion_ALL, ItemType::MPPotion_ALL, ItemType::CooltimeReduce_3};
    context->testQuestStart = config->GetSlider("QuestStart");
    context->testQuestEnd = config->GetSlider("QuestEnd");
    return context;
  });
}

}  // namespace Kelvo
