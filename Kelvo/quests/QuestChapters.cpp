/*
 * Draws the chapters and tasks of the main story as points on a map, as list entries and as lines
 * of a task list. Each widget is handed its table row through init() or Set() and redraws from it.
 * Progress isn't stored here: it is worked out at each redraw by comparing ids with the current
 * main quest from story(), so ids must rise along the story. Clicks go out through callbacks that
 * the owner of the widget sets.
 */
#include "Kelvo/quests/QuestChapters.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(QuestWorldMapPoint, QuestWorldMapWidget, QuestListItem_Chapter, QuestTaskListItem)

using SceneHelper::setActive;

// Returns the current main quest, or an empty QuestInfo if there is none.
static QuestInfo story() {
  // The result is a copy, so callers can read its fields without testing for null, and must call
  // again to see later progress.
  auto team = Session::getTeamInfo();
  auto main = team && team->quest ? team->quest->mainQuest() : nullptr;
  return main ? *main : QuestInfo();
}

// --- map

void QuestWorldMapPoint::onWake() {
  // The callback is looked up at the click, so setPoint() may set it after the point has woken.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](QuestWorldMapPoint& self) {
    if (self.callback) self.callback(self);
  });
}
// The chapter must not be null, since its field is read for the label.
void QuestWorldMapPoint::init(Ptr<const QuestChapterData> chapter) {
  chapter_ = chapter;
  if (tmp_areaname) tmp_areaname->setText(FieldDescTool::buildFieldName(chapter->fieldId));
}

void QuestWorldMapWidget::setPoint(QuestWorldMapPoint& point, Ptr<const QuestChapterData> chapter) {
  point.init(chapter);
  point.callback = whileAlive(*this, &QuestWorldMapWidget::OnPointSelected);
  // The mark goes by field and not by chapter, so chapters that share a field are marked together.
  setActive(point.selected, chapter->fieldId == selectedFieldId);
  auto button = point.node().get<ContentsButton>();
  if (!button) return;
  // check() comes last, after both values that describe this chapter have been set.
  button->questCategory = QuestCategory::NotUse;
  button->contentType = ContentTypeUtil::GetContentTypeByQuestChapter(chapter->id);
  button->check();
}

// The new field is stored before the listener is called, so a listener that reads selectedFieldId
// already sees it. The redraw then moves the mark.
void QuestWorldMapWidget::OnPointSelected(const QuestWorldMapPoint& point) {
  selectedFieldId = point.fieldId();
  if (onPointSelected) onPointSelected(selectedFieldId);
  Invalidate();
}

void QuestWorldMapWidget::DoInvalidate() {
  // Runs only once, since the list is present afterwards, even if it is empty. Later redraws
  // therefore keep the point that the player has selected.
  if (chapters_.isAbsent()) {
    chapters_ = empty;
    for (auto [id, chapter] : Data::table<QuestChapterTable>()->GetAll()) chapters_.add(chapter.get());
    std::ranges::sort(chapters_, {}, [](auto& chapter) { return chapter->id; });
    auto main = story().data();
    // Without a main quest or a row for its chapter, selectedFieldId keeps the value it had.
    if (auto chapter = main ? Data::row<QuestChapterTable>(main->chapter) : nullptr) selectedFieldId = chapter->fieldId;
  }
  if (grid)
    grid->show<QuestWorldMapPoint>(
        *this, chapters_,
        [](QuestWorldMapWidget& self, auto& chapter, QuestWorldMapPoint& point) { self.setPoint(point, chapter); });
}

// --- chapter

void QuestListItem_Chapter::plain(Node& node) {
  using namespace PlainParts;
  constexpr float gauge = 10;
  setFixedLayout(node, {look.column, look.line});
  tmp_num = addLine(node, "number", {0, 0}, {0.5f, 1}, look.margin);
  tmp_num->colour = look.faint;
  localize(*tmp_num, "questwindow", "chapter");
  progress = addGauge(node, "gauge", {}, {}, look.title);
  // Both anchors are at half height, so the height comes from the offsets alone: 5 above and 5
  // below the middle make 10.
  stretch(progress->node(), {0.5f, 0.5f}, {1, 0.5f}, {0, -gauge / 2}, {look.margin, -gauge / 2});
  addPlate(progress->node(), "ground", look.field).node().setIndex(0);
  skipPlainFields(
      node, {"icon_clear", "icon_noclear", "complete", "tmp_title", "Btn_Receive", "Btn_Detail", "Btn_DetailReceived"});
}

void QuestListItem_Chapter::onWake() {
  // Takes a pointer to the member instead of the callback itself, so that a callback set after
  // onWake() still works. An unset one is skipped.
  auto callbackFor = [](Callback<> QuestListItem_Chapter::* action) {
    return [action](QuestListItem_Chapter& self) {
      if (self.*action) (self.*action)();
    };
  };
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, callbackFor(&QuestListItem_Chapter::onChapterToggle));
  GUIHelper::AddButtonHandler(Btn_Receive, *this, callbackFor(&QuestListItem_Chapter::onRecv));
  GUIHelper::AddButtonHandler(Btn_Detail, *this, callbackFor(&QuestListItem_Chapter::onDetail));
  GUIHelper::AddButtonHandler(Btn_DetailReceived, *this, callbackFor(&QuestListItem_Chapter::onDetail));
}

void QuestListItem_Chapter::Set(Ptr<const QuestChapterData> chapter) {
  chapter_ = chapter;
  InvalidateNow();
}

void QuestListItem_Chapter::DoInvalidate() {
  if (!chapter_) return;
  GUIHelper::setFormat(tmp_num, {chapter_->id});
  if (tmp_title) tmp_title->setText(QuestDescTool::BuildChapter(chapter_->id));
  auto quests = Data::table<QuestTable>()->getQuestsByChapter(chapter_->id, QuestCategory::Main);
  // Counts the quests before the current one. With quests 11 to 14 and 13 as the current quest,
  // done is 2 and the gauge shows 2 / 4 = 0.5.
  int now = story().questId, done = quests.count([&](auto& quest) { return quest->id < now; });
  // Needs the quests in order of id, as only the last one is compared. A chapter without quests
  // doesn't count as cleared.
  bool isCleared = !quests.isEmpty() && quests.last()->id < now;
  setActive(icon_noclear, !isCleared);
  setActive(icon_clear, isCleared);
  setActive(complete, false);
  setActive(Btn_Receive, false);
  setActive(Btn_Detail, !isCleared);
  setActive(Btn_DetailReceived, isCleared);
  // The test for an empty list prevents a division by zero, and the casts keep the fraction, which
  // a division of integers would drop.
  GUIHelper::setValue(progress, quests.isEmpty() ? 0 : float(done) / float(quests.size()));
}

// --- task

void QuestTaskListItem::Set(Ptr<const QuestData> quest, int taskIdx) {
  quest_ = quest;
  taskIdx_ = taskIdx;
  InvalidateNow();
}

void QuestTaskListItem::DoInvalidate() {
  if (!quest_) return;
  auto now = story();
  // Pairs compare the quest first and the task only within the same quest. If the story is at
  // quest 13, task 1, then (12, 4) and (13, 0) are done, but (13, 1) isn't.
  bool isDone = std::pair(quest_->id, taskIdx_) < std::pair(now.questId, now.taskIdx);
  if (completed) completed->setSelected(isDone);
  if (task) task->setText(QuestDescTool::BuildTaskTitle(*quest_, taskIdx_));
  auto row = quest_->getTask(taskIdx_);
  bool counts = row && row->needProgress() && (isDone || now.questId != 0);
  setActive(progress, counts);
  // A finished task shows its full count, such as 5/5, because the story's counter has moved on to
  // another task by then.
  if (progress && counts) progress->setText(format("{0}/{1}", isDone ? row->reqValue : now.cur, row->reqValue));
}

}  // namespace Kelvo
