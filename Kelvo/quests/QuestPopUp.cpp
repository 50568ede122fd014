#include "Kelvo/quests/QuestPopUp.h"

#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestRules.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/StandAside.h"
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

static void fireQuestChanged() {
  if (QuestManager::instance) QuestManager::instance->fireQuestChanged(false);
}

// --- without art

void QuestPopUp::plain(Node& node) {
  using namespace PlainParts;
  standOverAll(node);
  node.add<StandAside>().waits = false;  // for an answer
  constexpr Vector2 size{340, 236};
  auto& panel = addPicture(node, "panel", {}, size, look.panel);
  panel.round = 2 * look.round;
  panel.hitTarget = true;
  pin(panel.node(), {0.5f, 1}, {0, -116});
  auto& popUp = *node.get<QuestPopUp>();
  auto& chapter = addText(panel.node(), "chapter", {0, 100}, {300, 22}, look.small);
  chapter.colour = look.faint;
  popUp.tmp_chapter = chapter;
  auto& title = addText(panel.node(), "title", {0, 76}, {300, 28}, look.normal);
  title.colour = look.title;
  popUp.tmp_title = title;
  auto addGrid = [&](const char* name, float y, const Vector2& cell, Live<Node>& around) {
    around = addPart(panel.node(), name, {0, y}, {324, cell.y});
    auto& grid = addPart(*around, "grid", {}, {324, cell.y}).add<GridLayout>();
    grid.setCell(cell);
    grid.setSpacing({look.gap, look.gap});
    return Live<GridLayout>(grid);
  };
  popUp.pointGrid = addGrid("points", 40, {100, look.line}, popUp.rewardPoints);
  popUp.itemGrid = addGrid("items", -18, {look.icon, look.icon}, popUp.rewardItems);
  auto addAction = [&](const char* name, const char* caption) {
    return Live<Button>(addPress(panel.node(), name, {60, -86}, {200, look.line}, caption));
  };
  popUp.Btn_Receive = addAction("receive", "Take the reward");
  popUp.Btn_Accept = addAction("accept", "Accept");
  popUp.Btn_Drop = addAction("drop", "Give it up");
  popUp.Btn_Close = addPress(panel.node(), "close", {148, 96}, {32, 32}, "×");
  auto& box = addPicture(panel.node(), "auto", {-104, -86}, {112, look.line}, look.row);
  box.hitTarget = true;
  box.round = look.round;
  auto& mark = addPlate(box.node(), "on", look.press);
  mark.round = look.round;
  addText(box.node(), "text", {}, {112, look.line}, look.small).setText("By itself");
  auto& toggle = box.node().add<Toggle>();
  toggle.mark = mark.node();
  popUp.Btn_mainQuestAutoProgress = toggle;
}

static Live<Label> addBanner(Node& node, float down, const Colour& colour) {
  PlainParts::standOverAll(node);
  node.add<StandAside>();
  constexpr Vector2 size{340, look.line};
  auto& panel = PlainParts::addPicture(node, "panel", {}, size, look.panel);
  panel.round = look.round;
  PlainParts::pin(panel.node(), {0.5f, 1}, {0, down});
  auto& title = PlainParts::addText(panel.node(), "title", {}, size, look.normal);
  title.colour = colour;
  return title;
}
void QuestTaskStartPopUp::plain(Node& node) {
  node.get<QuestTaskStartPopUp>()->tmp_title = addBanner(node, -190, look.text);
}
void QuestChapterCompletePopUp::plain(Node& node) {
  node.get<QuestChapterCompletePopUp>()->tmp_title = addBanner(node, -238, look.title);
}

// --- the card

void QuestPopUp::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, &QuestPopUp::OnReject);
  GUIHelper::AddButtonHandler(Btn_Accept, *this, &QuestPopUp::OnAccept);
  GUIHelper::AddButtonHandler(Btn_Drop, *this, &QuestPopUp::OnDrop);
  GUIHelper::AddButtonHandler(Btn_Receive, *this, &QuestPopUp::OnReceive, "quest_reward_button_1");
  if (Btn_mainQuestAutoProgress)
    Btn_mainQuestAutoProgress->onChanged.add(*this, [](QuestPopUp& self, bool on) {
      if (on) self.waitAgain();
      OptionManager::options().autoQuestProgress.set(on);
    });
}

void QuestPopUp::waitAgain() { nextTime_ = frameTime.sinceStart + delayTime; }
void QuestPopUp::setAutoProgress(bool on) {
  if (Btn_mainQuestAutoProgress) Btn_mainQuestAutoProgress->setOn(on);  // which stores it
}

void QuestPopUp::Show(const Ref<QuestInfo>& quest, PopUpType popupType) {
  quest_ = quest;
  popupType_ = popupType;
  if (!quest) return;
  auto data = quest->data();
  if (!data) return Logger::error("Invalide Quest Id");
  if (data->category == QuestCategory::Special) {
    auto specials = SpecialInfoManager::Instance;
    auto special = specials ? specials->getSpecialQuest(data->chapter) : nullptr;
    if (tmp_chapter) tmp_chapter->setText(special ? special->title : Text(""));
  } else {
    if (tmp_chapter) tmp_chapter->setText(QuestDescTool::BuildChapter(data->chapter));
    setAutoProgress(OptionManager::options().autoQuestProgress.get() == 1);
  }
  waitAgain();
  if (tmp_title) tmp_title->setText(QuestDescTool::BuildTitle(*data));
  showRewards();
  if (MainUI::instance) MainUI::instance->hideQuestStartPopUp();  // it would lie over the card
  setActive(Btn_Drop, popupType == PopUpType::DailyQuestDrop);
  setActive(Btn_Accept, popupType == PopUpType::DailyQuestAccept);
  setActive(Btn_Receive, popupType == PopUpType::ReceiveReward);
  if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(node(), TutorialInfoType::Info_29);
  DoShow();
}

void QuestPopUp::showRewards() {
  constexpr int mostItems = 4;
  using enum RewardWidget::RewardPointType;
  using enum RewardWidget::GridOption;
  auto& rewards = quest_->data()->reward;
  if (pointGrid) setActive(rewardPoints, RewardWidget::SetPointGrid(rewards, *pointGrid, NoBg) > 0);
  if (!itemGrid) return;
  auto former = itemGrid->node().children();  // a destroyed cell counts until the frame ends
  setActive(rewardItems, RewardWidget::SetGrid(rewards, *itemGrid, NoBg, ItemOnly) > 0);
  int shown = 0;
  for (auto* cell : itemGrid->node().children())
    if (std::ranges::find(former, cell) == former.end() && ++shown > mostItems) cell->setActive(false);
}

void QuestPopUp::OnReject() {
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
  Close();
}

void QuestPopUp::OnAccept() {
  NetMsgExtension::RequestWithLock(make<RefreshDailyQuestList>(), *this,
                                   [quest = quest_](QuestPopUp&, RefreshDailyQuestList::Result& reply) {
                                     auto team = Session::getTeamInfo();
                                     if (!team || !reply.info) return;
                                     team->quest->setQuest(reply.info);
                                     quest->taskIdx = 0;
                                     fireQuestChanged();
                                     if (QuestManager::instance)
                                       QuestManager::instance->activateQuest(reply.info, false);
                                   });
  Close();
}

void QuestPopUp::OnDrop() {
  MessageWindow::ShowYesNo("quest.dropconfirm",
                           [self = Live(*this), id = quest_->questId](MessageWindowResultType answer) {
                             if (answer != MessageWindowResultType::Yes || !self) return;
                             auto request = make<DropQuest>();
                             request->questId = id;
                             NetMsgExtension::RequestWithLock(request, *self, [id](QuestPopUp&, DropQuest::Result&) {
                               if (auto team = Session::getTeamInfo()) team->quest->removeQuest(id);
                               fireQuestChanged();
                             });
                             self->Close();
                           });
}

// --- the reward

static void thank(const QuestInfo& quest) {
  auto task = quest.task();
  auto npc = task && WorldProxy::instance ? WorldProxy::instance->findNpc(task->npcId) : nullptr;
  if (auto trigger = npc ? npc->getChatBalloon() : nullptr) trigger->fireQuestComplete();
}

void QuestPopUp::OnReceive() {
  auto team = Session::getTeamInfo();
  auto locks = ContentsLockManager::Instance;
  if (!team || (locks && !locks->isAble_Quest(quest_->questId))) return;
  auto data = quest_->data();
  if (auto full = data->reward.isEmpty() ? ToastKey() : QuestRules::whyNoRoom(*data, *team))
    return Toast::ShowMsg(full);
  int before = quest_->cur;
  quest_->setPreCompletedQuest();
  auto request = make<ReceiveQuestReward>();
  request->questId = quest_->questId;
  NetMsgExtension::RequestWithLock(
      request, *this,
      [quest = quest_](QuestPopUp&, ReceiveQuestReward::Result&) {
        thank(*quest);
        fireQuestChanged();
      },
      [quest = quest_, before](QuestPopUp& self, const ReqError&) {
        quest->cur = before;
        if (!self.gone()) self.setAutoProgress(false);  // or it would ask again and again
      });
  Close();
}

void QuestPopUp::onFrame() {
  PopUpBase::onFrame();
  bool isAuto = popupType_ == PopUpType::ReceiveReward && Btn_mainQuestAutoProgress && Btn_mainQuestAutoProgress->on();
  auto tutorial = TutorialMgr::Instance;
  if (!isAuto || !isActive() || frameTime.sinceStart < nextTime_ || (tutorial && tutorial->isShowTutorial())) return;
  auto team = Session::getTeamInfo();
  auto data = quest_ ? quest_->data() : nullptr;
  if (!team || !data) return;
  if (!data->reward.isEmpty() && !QuestRules::whyNoRoom(*data, *team)) {
    Logger::log("run OnReceive");
    waitAgain();  // it stays while its chapter is closed
    return OnReceive();
  }
  Logger::log("Not enough inventory space");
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

// --- their turn

static bool isCardActive() { return MainUI::popups.quest && MainUI::popups.quest->isActive(); }

bool QuestPopUpQueue::show(MainUI& ui) {
  if (!ui.isMainWndOpened() || !MainUI::popups.quest) return false;
  MainUI::popups.quest->Show(quest_, popupType_);
  return showed_ = true;
}
void QuestPopUpQueue::hide(MainUI&) {
  if (MainUI::popups.quest) MainUI::popups.quest->Close();
}
bool QuestPopUpQueue::isCompleted(MainUI&) { return showed_ && !isCardActive(); }

bool QuestChapterCompletePopUpQueue::show(MainUI& ui) {
  if (!ui.isMainWndOpened() || isCardActive() || !MainUI::popups.questChapter) return false;
  MainUI::popups.questChapter->Show(chapter_);
  return true;
}
void QuestChapterCompletePopUpQueue::hide(MainUI&) {
  if (MainUI::popups.questChapter) MainUI::popups.questChapter->Close();
}
bool QuestChapterCompletePopUpQueue::isCompleted(MainUI&) {
  return !MainUI::popups.questChapter || !MainUI::popups.questChapter->isActive();
}

}  // namespace Kelvo
