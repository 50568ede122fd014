/*
 * Shows a card on which the player takes a quest's reward or accepts or abandons a quest, and two
 * banners that close by themselves. `plain` builds the widgets, `onWake` connects the buttons, and
 * `Show` stores the quest and the kind of pop-up, which the handlers and `onFrame` read later.
 * While the toggle is on, `onFrame` calls `OnReceive` once the delay has passed. The handlers send
 * requests to the server, and the callbacks apply the reply and announce the change. The queue
 * classes at the end open the card or the chapter banner once the main window is open.
 */
#include "Kelvo/quests/QuestPopUp.h"

#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestRules.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(QuestPopUp, QuestTaskStartPopUp, QuestChapterCompletePopUp)

using SceneHelper::setActive;

// --- plain template

void QuestPopUp::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>().waits = false;  // stays visible, since it waits for an answer
  constexpr Vector2 size{340, 236};
  auto& panel = addPicture(node, "panel", {}, size, look.panel, 2 * look.round);
  panel.hitTarget = true;
  pin(panel.node(), {0.5f, 1}, {0, -116});
  auto& chapter = addText(panel.node(), "chapter", {0, 100}, {300, 22}, look.small);
  chapter.colour = look.faint;
  tmp_chapter = chapter;
  shrinkToFit(chapter);
  auto& title = addText(panel.node(), "title", {0, 76}, {300, 28}, look.normal);
  title.colour = look.title;
  tmp_title = title;
  shrinkToFit(title);
  // Builds one row of reward cells. The outer part goes to `around`, so that `showRewards` can
  // hide the whole row, and the grid inside it is returned to be filled.
  auto addGrid = [&](const char* name, float y, Live<Node>& around) {
    around = addPart(panel.node(), name, {0, y}, {324, look.icon});
    auto& grid = addPart(*around, "grid", {}, {324, look.icon}).add<GridLayout>();
    grid.setCell({look.icon, look.icon});
    grid.setSpacing({look.gap, look.gap});
    return Live<GridLayout>(grid);
  };
  pointGrid = addGrid("points", 33, rewardPoints);
  itemGrid = addGrid("items", -27, rewardItems);
  constexpr float foot = -86;
  Btn_Receive = addTextButton(panel.node(), "receive", {79, foot}, {166, look.line}, "Take the reward");
  // Accept and abandon take the same place, which works because `Show` activates at most one of
  // the three action buttons.
  Btn_Accept = addTextButton(panel.node(), "accept", {0, foot}, {200, look.line}, "Accept");
  Btn_Drop = addTextButton(panel.node(), "drop", {0, foot}, {200, look.line}, "Abandon");
  Btn_Close = addTextButton(panel.node(), "close", {148, 96}, {32, 32}, "×");
  constexpr Vector2 half{150, look.line};
  // The toggle shares the bottom line with the receive button: it spans -162 to -12 and the button
  // -4 to 162, which leaves a gap of 8. `Show` therefore activates the two together.
  auto& box = addPicture(panel.node(), "auto", {-87, foot}, half, look.row, look.round);
  box.hitTarget = true;
  auto& mark = addPlate(box.node(), "on", look.button, look.round);
  auto& words = addText(box.node(), "text", {}, half - Vector2(look.gap, 0), look.small);
  words.setWraps(true);
  words.setText("Auto-claim rewards");
  auto& toggle = box.node().add<Toggle>();
  toggle.mark = mark.node();
  Btn_mainQuestAutoProgress = toggle;
}

// Builds the panel for both banners and returns the label for the title, which `Show` fills later.
// With a caption the panel is 24 units higher, and the title moves to the opposite edge to make
// room for it.
static Live<Label> addBanner(Node& node, float down, const Colour& colour, const char* caption = nullptr) {
  PlainParts::coverScreen(node);
  node.add<AvoidOverlap>();
  constexpr float head = 24;
  Vector2 size{340, look.line + (caption ? head : 0)};
  auto& panel = PlainParts::addPicture(node, "panel", {}, size, look.panel, look.round);
  PlainParts::pin(panel.node(), {0.5f, 1}, {0, down});
  auto& title = PlainParts::addText(panel.node(), "title", {}, {size.x, look.line}, look.normal);
  title.colour = colour;
  PlainParts::shrinkToFit(title);
  if (!caption) return title;
  PlainParts::pin(title.node(), {0.5f, 0}, {});
  auto& what = PlainParts::addText(panel.node(), "what", {}, {size.x, head}, look.small);
  what.setText(caption);
  what.colour = look.faint;
  PlainParts::pin(what.node(), {0.5f, 1}, {0, -6});
  return title;
}
void QuestTaskStartPopUp::plain(Node& node) {
  node.get<QuestTaskStartPopUp>()->tmp_title = addBanner(node, -190, look.text);
}
void QuestChapterCompletePopUp::plain(Node& node) {
  node.get<QuestChapterCompletePopUp>()->tmp_title = addBanner(node, -238, look.title, "Chapter complete");
}

// --- QuestPopUp

void QuestPopUp::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, &QuestPopUp::OnReject);
  GUIHelper::AddButtonHandler(Btn_Accept, *this, &QuestPopUp::OnAccept);
  GUIHelper::AddButtonHandler(Btn_Drop, *this, &QuestPopUp::OnDrop);
  GUIHelper::AddButtonHandler(Btn_Receive, *this, &QuestPopUp::OnReceive, "quest_reward_button_1");
  if (Btn_mainQuestAutoProgress)
    Btn_mainQuestAutoProgress->onChanged.add(*this, [](QuestPopUp& self, bool on) {
      // Switching the toggle on starts the delay afresh. Otherwise, on a card that has been open
      // for longer than the delay, the next frame could take the reward at once.
      if (on) self.restartAutoDelay();
      OptionManager::options().autoQuestProgress.set(on);
    });
}

void QuestPopUp::restartAutoDelay() { nextTime_ = frameTime.sinceStart + delayTime; }
void QuestPopUp::setAutoProgress(bool on) {
  if (Btn_mainQuestAutoProgress) Btn_mainQuestAutoProgress->setOn(on);  // its callback also stores the option
}

// Fills the card and opens it. The quest and the type are stored before the checks, so they are
// replaced even if the quest is null or has no data and the card isn't opened. That is why
// `onFrame` tests both again.
void QuestPopUp::Show(const Ref<QuestInfo>& quest, PopUpType popupType) {
  quest_ = quest;
  popupType_ = popupType;
  if (!quest) return;
  auto data = quest->data();
  if (!data) return Logger::error("Invalide Quest Id");
  if (data->category == QuestCategory::Special) {
    // A special quest takes its heading from the title of its special, or an empty text if none is
    // found. The stored option isn't applied to the toggle in this branch.
    auto specials = SpecialInfoManager::Instance;
    auto special = specials ? specials->getSpecialQuest(data->chapter) : nullptr;
    if (tmp_chapter) tmp_chapter->setText(special ? translated(special->title) : Text(""));
  } else {
    if (tmp_chapter) tmp_chapter->setText(QuestDescTool::BuildChapter(data->chapter));
    setAutoProgress(OptionManager::options().autoQuestProgress.get() == 1);
  }
  // Needed even after `setAutoProgress`, because the delay has to count from this call also when
  // the toggle was on already. Shown at second 10 with a `delayTime` of 2, the reward is taken
  // from second 12 on.
  restartAutoDelay();
  if (tmp_title) tmp_title->setText(QuestDescTool::BuildTitle(*data));
  showRewards();
  MainUI::hideQuestStartPopUp();  // it would cover this pop-up
  setActive(Btn_Drop, popupType == PopUpType::DailyQuestDrop);
  setActive(Btn_Accept, popupType == PopUpType::DailyQuestAccept);
  setActive(Btn_Receive, popupType == PopUpType::ReceiveReward);
  setActive(Btn_mainQuestAutoProgress, popupType == PopUpType::ReceiveReward);
  if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(node(), TutorialInfoType::Info_29);
  DoShow();
}

// Fills the row of points and the row of items, and hides a row for which the widget reports no
// cells. `quest_` must have data, which `Show` has checked.
void QuestPopUp::showRewards() {
  constexpr int maxItems = 4;
  using enum RewardWidget::RewardPointType;
  using enum RewardWidget::GridOption;
  auto& rewards = quest_->data()->reward;
  if (pointGrid) setActive(rewardPoints, RewardWidget::SetPointGrid(rewards, *pointGrid, NoBg) > 0);
  if (!itemGrid) return;
  auto former = itemGrid->node().children();  // destroyed cells remain children until the end of the frame
  setActive(rewardItems, RewardWidget::SetGrid(rewards, *itemGrid, NoBg, ItemOnly) > 0);
  int shown = 0;
  // Counts only cells that weren't there before `SetGrid`, and turns off those beyond the fourth.
  // With 3 former cells and 6 new ones, the first 4 new ones stay visible and the last 2 are
  // hidden.
  for (auto* cell : itemGrid->node().children())
    if (std::ranges::find(former, cell) == former.end() && ++shown > maxItems) cell->setActive(false);
}

void QuestPopUp::OnReject() {
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
  Close();
}

// Closes the card at once and applies the quest when the reply arrives. The callback keeps its own
// reference to the quest, because `quest_` may be another one by then. A reply without quest info
// changes nothing.
void QuestPopUp::OnAccept() {
  NetMsgExtension::RequestWithLock(make<RefreshDailyQuestList>(), *this,
                                   [quest = quest_](QuestPopUp&, RefreshDailyQuestList::Result& reply) {
                                     auto team = Session::getTeamInfo();
                                     if (!team || !reply.info) return;
                                     // The team's list is updated before the change is announced,
                                     // so that listeners already find the new quest in it.
                                     team->quest->setQuest(reply.info);
                                     quest->taskIdx = 0;
                                     QuestManager::fireQuestChanged(false);
                                     if (QuestManager::instance)
                                       QuestManager::instance->activateQuest(reply.info, false);
                                   });
  Close();
}

// Asks first, and sends the request only from the callback of the question. The id is copied into
// both callbacks, so a later `Show` can't change which quest is dropped. The quest leaves the
// team's list only when the server has replied.
void QuestPopUp::OnDrop() {
  MessageWindow::ask("quest.dropconfirm", *this, [id = quest_->questId](QuestPopUp& self) {
    auto request = make<DropQuest>();
    request->questId = id;
    NetMsgExtension::RequestWithLock(request, self, [id](QuestPopUp&, DropQuest::Result&) {
      if (auto team = Session::getTeamInfo()) team->quest->removeQuest(id);
      QuestManager::fireQuestChanged(false);
    });
    self.Close();
  });
}

// --- receiving the reward

static void showThanksOfNpc(const QuestInfo& quest) {
  auto task = quest.task();
  auto npc = task && WorldProxy::instance ? WorldProxy::instance->findNpc(task->npcId) : nullptr;
  if (auto trigger = npc ? npc->getChatBalloon() : nullptr) trigger->fireQuestComplete();
}

// Takes the reward, for a click as well as for auto progress. A locked quest returns silently and
// a lack of space shows a toast; in both cases the card stays open and the quest is untouched. A
// quest without a reward skips the check for space.
void QuestPopUp::OnReceive() {
  auto team = Session::getTeamInfo();
  auto locks = ContentsLockManager::Instance;
  if (!team || (locks && !locks->isAble_Quest(quest_->questId))) return;
  auto data = quest_->data();
  if (auto full = data->reward.isEmpty() ? ToastKey() : QuestRules::checkRewardSpace(*data, *team))
    return Toast::ShowMsg(full);
  // `setPreCompletedQuest` makes the quest count as completed before the server has answered. The
  // former progress is kept so that the error callback can put it back.
  int before = quest_->cur;
  quest_->setPreCompletedQuest();
  auto request = make<ReceiveQuestReward>();
  request->questId = quest_->questId;
  NetMsgExtension::RequestWithLock(
      request, *this,
      [quest = quest_](QuestPopUp&, ReceiveQuestReward::Result&) {
        showThanksOfNpc(*quest);
        QuestManager::fireQuestChanged(false);
      },
      [quest = quest_, before](QuestPopUp& self, const ReqError&) {
        quest->cur = before;
        if (!self.isDestroyed())
          self.setAutoProgress(false);  // otherwise auto progress would send the same request again
      });
  Close();
}

void QuestPopUp::onFrame() {
  PopUpBase::onFrame();
  // The type must be tested too, since the toggle is merely hidden for the other types and may
  // still be on.
  bool isAuto = popupType_ == PopUpType::ReceiveReward && Btn_mainQuestAutoProgress && Btn_mainQuestAutoProgress->on();
  auto tutorial = TutorialMgr::Instance;
  // An open tutorial holds auto progress back without moving `nextTime_`, so the reward may be
  // taken in the first frame after it closes.
  if (!isAuto || !isActive() || frameTime.sinceStart < nextTime_ || (tutorial && tutorial->isShowTutorial())) return;
  auto team = Session::getTeamInfo();
  auto data = quest_ ? quest_->data() : nullptr;
  // Without team or quest data the toggle stays on, and the next frame tries again.
  if (!team || !data) return;
  // A quest without a reward doesn't pass this test either: its toggle goes off below, and the
  // player has to take it by hand.
  if (!data->reward.isEmpty() && !QuestRules::checkRewardSpace(*data, *team)) {
    Logger::log("run OnReceive");
    restartAutoDelay();  // the pop-up stays open while its chapter is locked
    return OnReceive();
  }
  Logger::log("Not enough inventory space");
  // This also stores the option as off, so later cards start without auto progress until the
  // player switches it on again.
  setAutoProgress(false);
}

// --- banners

static void show(PopUpBase& popUp, const Live<Label>& label, const Text& text, float closeDelay) {
  if (label) label->setText(text);
  popUp.DoShow();
  popUp.Close(closeDelay);
}
void QuestTaskStartPopUp::Show(const QuestInfo& quest) {
  show(*this, tmp_title, QuestDescTool::BuildTaskTitle(quest), closeDelay);
}
void QuestChapterCompletePopUp::Show(int chapter) {
  show(*this, tmp_title, QuestDescTool::BuildChapter(chapter), closeDelay);
}

// --- queued pop-ups

static bool isCardActive() { return MainUI::popups.quest && MainUI::popups.quest->isActive(); }

// Returns false, and shows nothing, while the main window isn't open or the card doesn't exist.
bool QuestPopUpQueue::show(MainUI& ui) {
  if (!ui.isMainWndOpened() || !MainUI::popups.quest) return false;
  MainUI::popups.quest->Show(quest_, popupType_);
  return showed_ = true;
}
void QuestPopUpQueue::hide(MainUI&) {
  if (MainUI::popups.quest) MainUI::popups.quest->Close();
}
// `showed_` keeps an entry that is still waiting from counting as completed. If `Show` refused the
// quest, the card stays closed and the entry is completed at once.
bool QuestPopUpQueue::isCompleted(MainUI&) { return showed_ && !isCardActive(); }

// Also waits until the quest card is closed, so that the banner doesn't open while the player
// still has to answer it.
bool QuestChapterCompletePopUpQueue::show(MainUI& ui) {
  if (!ui.isMainWndOpened() || isCardActive() || !MainUI::popups.questChapter) return false;
  MainUI::popups.questChapter->Show(chapter_);
  return true;
}
void QuestChapterCompletePopUpQueue::hide(MainUI&) {
  if (MainUI::popups.questChapter) MainUI::popups.questChapter->Close();
}
// A banner that doesn't exist counts as completed, so nothing waits for it.
bool QuestChapterCompletePopUpQueue::isCompleted(MainUI&) {
  return !MainUI::popups.questChapter || !MainUI::popups.questChapter->isActive();
}

}  // namespace Kelvo
