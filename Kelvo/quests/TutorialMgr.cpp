/*
 * Decides which tutorial page is shown, keeps further pages waiting and tells the server which
 * ones were completed. A screen requests a page, which opens at once or joins the queue; closing
 * it moves on to the next page that is still useful, or destroys the window. Clicks on the
 * explained screen run registered actions step by step. No page opens until
 * ableCheckTutorialType() has read the existing ones from the window. Separately, a routine starts
 * the first quest once hero and quest are there.
 */
#include "Kelvo/quests/TutorialMgr.h"

#include <algorithm>

#include "engine/Settings.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/tutorial/TutorialMainWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

static constexpr auto firstQuestSetting = "firstQuestAutoStarted";

Routine TutorialMgr::Init() {
  firstQuestAutoStarted_ = settings().get(firstQuestSetting, 0) != 0;
  co_return;
}

// The next character has its own progress.
void TutorialMgr::OnLogOut() {
  if (tutorialWindow_) tutorialWindow_->Destroy();
  tutorialWindow_ = nullptr;
  reserved_.clear();
  linkActions_.clear();
  triggers_.clear();
  linkAction_Tuto01End = linkAction_QuestStart = {};
  // A routine still waiting must not start a quest for the next character. The flag for the first
  // quest and the set of existing pages stay, since they don't depend on the character.
  stop(std::exchange(firstQuest_, nullptr));
}

// --- completed pages

// Returns no value for types that always count as completed.
static std::optional<int64_t> bitOf(TutorialInfoType type) {
  // Info_01 is 10 and gets bit 1, Info_29 is 38 and gets bit 29, and Info_08_1 is 100 and gets bit
  // 50. Values from 59 to 99 have no bit. A result of 0 differs from no value: it matches no
  // stored bit, so such a type never counts as completed.
  int value = int(type);
  if (value < 10) return 0;
  if (value < 59) return int64_t(1) << (value - 9);
  if (value >= 100 && value < 112) return int64_t(1) << (value - 50);
  return {};
}

// One matching bit is enough. Without a team, nothing counts as completed.
static bool checkTutorialPassed(int64_t bits) {
  auto team = Session::getTeamInfo();
  return team && (team->team->tutorialState & bits);
}

bool TutorialMgr::judgeTutorialPassed(TutorialInfoType type) const {
  auto bit = bitOf(type);
  return !DevMode && (!bit || checkTutorialPassed(*bit));
}

void TutorialMgr::tutorialInfoPassed(TutorialInfoType type) {
  auto bit = bitOf(type);
  // Asks for the stored bit instead of calling judgeTutorialPassed(), so pages that DevMode shows
  // again aren't sent again.
  if (!bit || checkTutorialPassed(*bit)) return;
  triggers_.remove(type);
  if (type == TutorialInfoType::Info_01_2)
    if (auto next = std::exchange(linkAction_Tuto01End, {})) next();
  updateTutorialState(*bit);
}

void TutorialMgr::tutorialPassed(int bits) {
  if (!checkTutorialPassed(bits)) updateTutorialState(bits);
}

void TutorialMgr::updateTutorialState(int64_t bits) {
  auto request = make<ChangeTutorialState>();
  request->tutorialStateType = bits;
  using Reply = ChangeTutorialState::Result;
  // The local state changes only with the reply, so until then the page counts as not completed. A
  // reply that arrives after a change of character is dropped, or it would overwrite the other
  // team's state.
  NetMsgExtension::Request(request, Callback<Reply&>([id = Session::teamId()](Reply& reply) {
                             auto team = Session::getTeamInfo();
                             if (team && team->Id() == id) team->team->tutorialState = reply.tutorialState;
                           }));
}

// --- pages

static Live<TutorialMainWindow> loadWindow() {
  static const ResourcePath path("ui/Windows/TutorialMainWindow.template");
  auto loader = AssetLoader::Instance;
  auto window = loader ? loader->LoadUI<TutorialMainWindow>(path, nullptr, false) : nullptr;
  // Falls back to the overlay if there is no loader or the template yields no window.
  return window ? window : WindowManager::getOverlay<TutorialMainWindow>(true);
}

bool TutorialMgr::isShowTutorial() const { return bool(tutorialWindow_); }
bool TutorialMgr::isCurTutorial(TutorialInfoType type) const {
  return tutorialWindow_ && tutorialWindow_->isCurTutorial(type);
}

bool TutorialMgr::isInSight(const Live<Node>& screen, TutorialInfoType type) {
  using enum TutorialInfoType;
  bool isOfFirstField = type == Info_01 || type == Info_01_1 || type == Info_01_2;
  return isOfFirstField || (screen && screen->activeInScene());
}

void TutorialMgr::ableCheckTutorialType() {
  if (!able_.isAbsent()) return;
  if (!tutorialWindow_) tutorialWindow_ = loadWindow();
  // Leaves able_ absent, so that a later call tries again.
  if (!tutorialWindow_) return;
  able_ = empty;
  for (auto& element : tutorialWindow_->elementList)
    if (element) able_.add(element->curType);
  closeTutorialWindow(0);
}

void TutorialMgr::ShowTutorial(Live<Node> screen, TutorialInfoType type) {
  if (judgeTutorialPassed(type) || !able_.has(type)) return;
  if (!isShowTutorial()) {
    tutorialWindow_ = loadWindow();
    if (tutorialWindow_) show({screen, type});
    return;
  }
  // After a reconnect, the same field requests the page that is still shown.
  bool isKnown = isCurTutorial(type) || std::ranges::find(reserved_, type, &Reserved::type) != reserved_.end();
  if (!isKnown) reserved_.push_back({screen, type});
}

void TutorialMgr::show(const Reserved& page) {
  // Actions are registered for steps from 1, so each page has to start there, even if the window
  // is reused.
  linkActionCurSeq_ = 1;
  tutorialWindow_->node().setActive(true);
  tutorialWindow_->OnShow(page.screen, page.type);
}

std::optional<TutorialMgr::Reserved> TutorialMgr::getAbleReserveTutorial() {
  while (!reserved_.empty()) {
    auto next = reserved_.front();
    reserved_.pop_front();
    // While a page waited, it may have been completed or its screen may have been hidden. Such
    // pages are dropped for good, not put back.
    if (!judgeTutorialPassed(next.type) && isInSight(next.screen, next.type)) return next;
  }
  return {};
}

void TutorialMgr::closeTutorialWindow(int screenId) {
  int shown = tutorialWindow_ ? tutorialWindow_->getParentId() : 0;
  // If the page's parent has id 7, a call with 5 is ignored, while 7 or 0 closes it. This comes
  // before the queue is read, since reading removes pages that an ignored call would lose.
  if (screenId && shown && screenId != shown) return;
  auto next = getAbleReserveTutorial();
  if (!tutorialWindow_) {
    if (next) ShowTutorial(next->screen, next->type);
  } else if (next) {
    show(*next);
  } else {
    tutorialWindow_->Destroy();
    tutorialWindow_ = nullptr;
    linkActionCurSeq_ = 0;
    linkActions_.clear();
  }
}

// Ends because each round either takes a page from the queue or destroys the window. The pages
// aren't reported as completed.
void TutorialMgr::skipAll() {
  while (Instance && Instance->isShowTutorial()) Instance->closeTutorialWindow(0);
}

void TutorialMgr::changeParentObj(Live<Node> screen) {
  if (tutorialWindow_) tutorialWindow_->changeParentObj(screen);
}

// --- clicks on the explained screen

void TutorialMgr::registerLinkAction(TutorialInfoType type, int step, Callback<> action) {
  // Has no effect without an open window, which is why a screen registers its actions after
  // showing the page. A page that still waits can have actions too, as they are stored by type.
  if (able_.has(type) && isShowTutorial()) linkActions_[{type, step}] = std::move(action);
}

void TutorialMgr::processAction(TutorialInfoType type) {
  auto found = linkActions_.find({type, linkActionCurSeq_});
  if (found == linkActions_.end()) return;
  // Advances before the action runs. If the action closes the last page, the step is reset to 0
  // and must stay so.
  ++linkActionCurSeq_;
  if (auto action = found->second) action();  // the action may register others
}

void TutorialMgr::setTriggerTutorial(TutorialInfoType type, Callback<> action) {
  // The first action set for a page stays until it is run or removed; later ones are ignored.
  if (!judgeTutorialPassed(type) && !triggers_.has(type) && able_.has(type)) triggers_.set(type, std::move(action));
}

void TutorialMgr::activateTriggerTutorial(TutorialInfoType type) {
  auto action = triggers_.get(type);
  // Removed before the call, so that it runs once and may set a new trigger for the same page.
  triggers_.remove(type);
  if (action) action();
}

// --- first quest

void TutorialMgr::QuestAutoStart() {
  // Prevents a second routine while the first still waits.
  bool isComing = firstQuest_ && !firstQuest_->done();
  if (!firstQuestAutoStarted_ && !isComing) firstQuest_ = start(startFirstQuest());
}

// Waits for the hero and the quests, which appear shortly after the field.
Routine TutorialMgr::startFirstQuest() {
  co_await until([this] { return linkAction_QuestStart && MainUI::heroController(); });
  // Stored even if the hero is already on the way, so that later sessions on this device don't
  // start the quest again.
  firstQuestAutoStarted_ = true;
  settings().set(firstQuestSetting, 1);
  settings().flush();
  // Another click would stop the hero.
  bool isOnHisWay = QuestManager::instance && QuestManager::instance->activeQuest();
  if (!isOnHisWay) linkAction_QuestStart();
}

}  // namespace Kelvo
