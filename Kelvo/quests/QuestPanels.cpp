/*
 * Shows quests as cards in panels and lets the player accept or drop them. A panel gives each card
 * its quest and two callbacks; a button press runs the callback, which sends a request, and the
 * list in QuestManager changes only when the reply arrives. The panel is then redrawn, and the
 * cards look up again whether their quest is active instead of remembering it. Present items work
 * apart from this and pass their index to a callback.
 */
#include "Kelvo/quests/QuestPanels.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(QuestListItem_QuestBig_TaskDesc, QuestListItem_QuestBig, QuestPanel, QuestPanel_Daily, QuestPanel_Weekly,
        QuestPanel_Scroll, QuestPresentItem)

using SceneHelper::setActive;
// Shared by the card's fixed layout and the grid of the scroll window, so that cells and cards
// match.
static constexpr Vector2 cardSize{560, 150};
using TaskDesc = QuestListItem_QuestBig_TaskDesc;

// --- cards

void QuestListItem_QuestBig::plain(Node& node) {
  using namespace PlainParts;
  constexpr float line = 26, button = 150;
  setFixedLayout(node, cardSize, look.row);
  tmp_title = below(addText(node, "title", look.normal, TextSide::Left), look.gap, look.line, {look.margin, button});
  tmp_title->colour = look.title;
  tmp_count = below(addText(node, "count", look.normal, TextSide::Right), look.gap, look.line, {0, look.margin});
  localize(*tmp_count, "questwindow", "scrolls");
  auto& tasks = addPart(node, "tasks", {}, {});
  below(tasks, look.gap + look.line, 2 * line, {look.margin, look.margin});
  tasks.add<LineLayout>();
  auto& task = addPart(tasks, "task", {}, {0, line}).add<TaskDesc>();
  // The text takes the left 0.8 of the line and the count the remaining 0.2.
  task.tmp_taskdesc = stretch(addText(task.node(), "text", look.small, TextSide::Left), {0, 0}, {0.8f, 1});
  task.tmp_taskdesc_count = stretch(addText(task.node(), "count", look.small, TextSide::Right), {0.8f, 0}, {1, 1});
  taskdesc_long = task;
  auto& rewards = addPart(node, "rewards", {}, {});
  stretch(rewards, {0, 0}, {1, 0}, {look.margin, look.gap}, {button, -look.gap - look.icon});
  lineUp(rewards, 0, look.gap);
  pointReward = addPlain<GridLayout>(rewards, "points");
  itemReward = addPlain<GridLayout>(rewards, "things");
  // Each grid has room for two icons with their gaps.
  for (auto& grid : {pointReward, itemReward}) Rect::of(grid->node()).setSize({2 * (look.icon + look.gap), look.icon});
  // Both buttons sit in the same corner. They don't collide because DoInvalidate() shows at most
  // one of them.
  for (auto [field, name] : {std::pair(&Btn_Accept, "Btn_Accept"), {&Btn_Drop, "Btn_Drop"}}) {
    *field = addPlain<Button>(node, name);
    Rect::of((*field)->node()).setSize({button, look.line});
    pin((*field)->node(), {1, 0}, {-look.margin, look.gap});
  }
  // These fields get no control in this layout. SetTaskDesc() returns early for the absent short
  // line, so only the long lines are filled.
  skipPlainFields(node, {"taskdesc_short", "obj_task_long", "obj_task_short", "obj_reward_item", "Obj_Completed"});
}

void TaskDesc::SetDesc(const QuestData& quest, int taskIdx, bool completed) {
  if (tmp_taskdesc) tmp_taskdesc->setText(QuestDescTool::BuildTask(quest, taskIdx));
  auto task = quest.getTask(taskIdx);
  bool isHunt = task && QuestData::GetAction(task->type) == QuestActionType::HuntMonster;
  // Only hunting tasks have a number to count; for others the count is hidden and the text stands
  // alone.
  setActive(tmp_taskdesc_count, isHunt);
  if (!isHunt) return;
  auto quests = QuestManager::all();
  auto info = quests ? quests->findQuest(quest.id) : nullptr;
  // Tasks are done in order, so the index tells the progress. Take a required value of 10 and an
  // active quest at task 1 with 4 done: task 0 shows 10/10, task 1 shows 4/10 and task 2 shows
  // 0/10. A quest that isn't active shows 0/10 throughout, a completed one 10/10.
  bool isAhead = !completed && (!info || info->taskIdx < taskIdx);
  bool isNow = !completed && info && info->taskIdx == taskIdx;
  int done = isAhead ? 0 : isNow ? info->cur : task->reqValue;
  if (tmp_taskdesc_count) tmp_taskdesc_count->setText(format("{0}/{1}", done, task->reqValue));
}

void QuestListItem_QuestBig::onWake() {
  // Takes a pointer to the member rather than the function itself, so the callback is looked up at
  // the press. Panels may therefore set onAccept and onDrop after the card has woken.
  auto callbackFor = [](std::function<void(const QuestData&)> QuestListItem_QuestBig::* action) {
    return [action](QuestListItem_QuestBig& self) {
      if (self.quest_ && self.*action) (self.*action)(*self.quest_);
    };
  };
  GUIHelper::AddButtonHandler(Btn_Accept, *this, callbackFor(&QuestListItem_QuestBig::onAccept), "daily_accept");
  GUIHelper::AddButtonHandler(Btn_Drop, *this, callbackFor(&QuestListItem_QuestBig::onDrop));
}

void QuestListItem_QuestBig::Set(Ptr<const QuestData> quest, bool completed) {
  quest_ = quest;
  completed_ = completed;
  InvalidateNow();
}
void QuestListItem_QuestBig::SetCount(int count) { GUIHelper::setFormat(tmp_count, {count}); }

void QuestListItem_QuestBig::DoInvalidate() {
  auto quests = QuestManager::all();
  // Without a quest or the player's quest list the card keeps what it showed before.
  if (!quest_ || !quests) return;
  bool isActive = bool(quests->findQuest(quest_->id));
  if (tmp_title) tmp_title->setText(QuestDescTool::BuildTitle(*quest_));
  SetTaskDesc(taskdesc_short, shortLines_);
  SetTaskDesc(taskdesc_long, longLines_);
  setActive(Obj_Completed, completed_);
  setActive(Btn_Drop, isActive && !completed_);
  // A completed quest offers neither button.
  setActive(Btn_Accept, !isActive && !completed_);
  showRewards();
}

// The last task only gives the reward, so it has no line.
void QuestListItem_QuestBig::SetTaskDesc(Live<TaskDesc> first, List<Live<TaskDesc>>& lines) {
  if (!first) return;
  // The line from the layout becomes the first entry and the model for the copies.
  if (lines.isEmpty()) lines.add(first);
  // A quest with 4 tasks needs 3 lines, so the first call adds 2 copies.
  int count = quest_->tasks.size() - 1;
  while (lines.size() < count) lines.add(copy(first->node(), first->node().parent().get()).get<TaskDesc>());
  // Lines are kept for reuse and surplus ones hidden. If the card next gets a quest with 2 tasks,
  // one line stays visible and two are switched off.
  for (int i = 0; i < lines.size(); ++i) {
    setActive(lines[i], i < count);
    if (i < count) lines[i]->SetDesc(*quest_, i, completed_);
  }
}

void QuestListItem_QuestBig::showRewards() {
  using enum RewardWidget::GridOption;
  constexpr auto noBg = RewardWidget::RewardPointType::NoBg;
  // One reward with items is enough to switch to the short task area, which leaves space for the
  // item area. Ids without a table row are ignored.
  bool givesThings = quest_->reward.any([](auto& id) {
    auto row = Data::row<RewardTable>(id);
    return row && !row->items.isEmpty();
  });
  setActive(obj_task_long, !givesThings);
  setActive(obj_task_short, givesThings);
  setActive(obj_reward_item, givesThings);
  // Both grids get the same rewards; the option decides whether points or items are picked out.
  if (pointReward) RewardWidget::SetGrid(quest_->reward, *pointReward, noBg, PointOnly);
  if (itemReward) RewardWidget::SetGrid(quest_->reward, *itemReward, noBg, ItemOnly);
}

// --- panels

void QuestPanel::OnAccept(const QuestData& quest) {
  auto request = make<AcceptQuest>();
  request->questId = quest.id;
  // The id is copied into the handler because the quest is only a reference, which need not last
  // until the reply.
  NetMsgExtension::RequestWithLock(request, *this, [id = quest.id](QuestPanel& self, AcceptQuest::Result& reply) {
    auto quests = QuestManager::all();
    if (!quests || !reply.info) return;
    // The category holds one quest at a time, so the old one goes first. In the opposite order the
    // new quest would be removed too.
    quests->quests.removeIf([&](auto& each) { return each->category() == self.category_; });
    quests->setQuest(reply.info);
    // Runs before the redraw so that the panel shows what the hook changed, such as a lower number
    // of scrolls.
    self.onAccepted(id);
    self.Invalidate();
    if (QuestManager::instance) QuestManager::instance->activateQuest(reply.info, false);
  });
}

void QuestPanel::OnDrop(const QuestData& quest) {
  auto request = make<DropQuest>();
  request->questId = quest.id;
  NetMsgExtension::RequestWithLock(request, *this, [id = quest.id](QuestPanel& self, DropQuest::Result&) {
    // The quest leaves the list before the redraw, so its card can offer accepting again.
    if (auto quests = QuestManager::all()) quests->removeQuest(id);
    self.Invalidate();
  });
}

void QuestPanel_Daily::Show(bool show) {
  // Hiding the panel leaves the pointer null, so the tutorial is raised only on showing.
  if (auto tutorial = show ? TutorialMgr::Instance : nullptr) tutorial->ShowTutorial(node(), TutorialInfoType::Info_16);
  QuestPanel::Show(show);
}

void QuestPanel_Scroll::plain(Node& node) {
  node.name = "ScrollsWindow";  // the name gives it the plain look of a window
  CloseWindowBtn::addPlain(node, "close");
  list = addPlainGrid(node, "list", cardSize);
  list->setEmptyText("questwindow", "noscrolls");
}

void QuestPanel_Scroll::onWake() { Layer::add(node(), *this, &QuestPanel_Scroll::Close); }

void QuestPanel_Scroll::Show(bool show) {
  QuestPanel::Show(show);
  if (!show) return;
  // The list is filled before it is moved to the top, so each opening starts at the first scroll
  // with current counts.
  InvalidateNow();
  if (list) list->setPos(0);
}

void QuestPanel_Scroll::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!list || !team || !team->scrollQuest) return;
  auto& scrolls = team->scrollQuest->list;
  list->show<QuestListItem_QuestBig>(*this, scrolls, [](QuestPanel_Scroll& self, auto& scroll, auto& card) {
    card.onAccept = whileAlive(self, &QuestPanel_Scroll::OnAccept);
    card.onDrop = whileAlive(self, &QuestPanel_Scroll::OnDrop);
    // The scroll's subId is the key of its quest. The card is never marked completed here, so it
    // offers either accepting or dropping.
    card.Set(Data::row<QuestTable>(scroll->subId), false);
    card.SetCount(scroll->num);
  });
}

void QuestPanel_Scroll::onAccepted(int questId) {
  auto team = Session::getTeamInfo();
  // The server's reply has confirmed the quest, so the local count drops by one to match. The id
  // is the one that the card's quest was found by.
  if (team && team->scrollQuest) team->scrollQuest->Reduce(questId, 1);
}

// --- QuestPresentItem

void QuestPresentItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](QuestPresentItem& self) {
    // The whole item is the button. The active state of canReceive, set in Set(), decides whether
    // a press counts, so a reward that isn't ready ignores it.
    if (self.canReceive && self.canReceive->active() && self.onReceive_) self.onReceive_(self.idx_);
  });
}

void QuestPresentItem::Set(const Present& present, std::function<void(int)> onReceive) {
  // Kept for the press, when it tells the owner which present was chosen.
  idx_ = present.idx;
  onReceive_ = std::move(onReceive);
  RewardWidget::Set(Data::row<RewardTable>(present.reward), icon, tmp_num);
  GUIHelper::setInt(tmp_count, present.count);
  setActive(canReceive, present.canReceive);
  setActive(received, present.received);
}

}  // namespace Kelvo
