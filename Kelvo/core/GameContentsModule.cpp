/*
 * Starts the content managers once, then passes login, logout and stage events on to those that
 * need them. Managers are reached through their instance pointers, which are checked because a
 * failed start is only logged. Each frame also advances the mail timer while a character is signed
 * in.
 */
#include "Kelvo/core/GameContentsModule.h"

#include "engine/platform/Threads.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/achievements/AchievementManager.h"
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/screens/shops/EventShopWindow.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/screens/tower/DiceManager.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// In starting order.
static constexpr std::initializer_list<void (*)()> contents = {
    NotifierManager::init, QuestManager::init,
    PartyManager::init,    AchievementManager::init,
    DiceManager::init,     FieldGuideWindow::GlobalNetReceiver::init,
    DataStore::init,       EventShopWindow::GlobalNetReceiver::init,
    HarvestManager::init,
};

GameContentsModule::GameContentsModule() : refreshMailRemainTime_(MailStock::RefreshMailStocksPeriod) {}

Routine GameContentsModule::Init() {
  // Static, so that removing and adding refer to the same handler, and a repeated Init doesn't
  // register a second one.
  static const PathFinder::ErrorHandler report = [](const Text& error, const Text& args) {
    // Moves the report to the main thread. The texts are captured by value, since the references
    // may be gone when it runs.
    postToMain([error, args] { OnPathFindingError(error, args); });
  };
  PathFinder::removeErrorHandler(report);
  PathFinder::addErrorHandler(report);
  for (auto* start : contents) {
    // Each start has its own try, so that one failing manager doesn't keep the later ones from
    // starting.
    try {
      start();
    } catch (...) {
      Logger::exception("Failed to start the managers of the game's contents");
    }
  }
  co_await nextFrame();
}

void GameContentsModule::OnPathFindingError(const Text& error, const Text& args) {
  if (ErrorReportModule::Instance) ErrorReportModule::Instance->ReportAuto(error, args);
}

void GameContentsModule::OnLogIn(const Ref<TeamInfo>& teamInfo) {
  AvatarManager::OnLogIn();
  MailStock::OnLogIn();
  if (PartyManager::instance) PartyManager::instance->OnLogIn();
  if (DiceManager::instance) DiceManager::instance->OnLogIn();
  // Switches the store to this character's data. Logging out does the same with id 0.
  if (DataStore::instance) DataStore::instance->Clear(teamInfo->team->Id);
  EventShopWindow::GlobalNetReceiver::init();
  AchievementManager::init();
  FieldGuideWindow::GlobalNetReceiver::init();
  if (HarvestManager::instance) HarvestManager::instance->listen();
}

void GameContentsModule::OnLogOut() {
  AvatarManager::OnLogOut();
  if (DataStore::instance) DataStore::instance->Clear(0);
}

void GameContentsModule::OnBattleStageInit(Ptr<const FieldData>) {
  if (HarvestManager::instance) HarvestManager::instance->listen();
}

void GameContentsModule::OnBattleStageRelease(SceneType, Ptr<const FieldData>) {
  if (DiceManager::instance) DiceManager::instance->Clear();
}

void GameContentsModule::resetMailRefreshTime() { refreshMailRemainTime_ = MailStock::RefreshMailStocksPeriod; }

void GameContentsModule::onFrame() {
  // The timer stands still while nobody is signed in.
  if (!Session::getTeamInfo()) return;
  refreshMailRemainTime_ -= frameTime.delta;
  // With 0.5 left, a delta of 2 gives -1.5 and triggers a request. The overshoot is dropped, so a
  // long frame asks only once.
  if (refreshMailRemainTime_ >= 0) return;
  resetMailRefreshTime();
  // Clears the mark of an earlier request first, so that an unanswered one doesn't block this one.
  MailStock::clearRequestFlag();
  MailStock::refreshMails(true);
}

}  // namespace Kelvo
