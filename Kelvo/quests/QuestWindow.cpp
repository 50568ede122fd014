/*
 * Runs the quest journal: tabs for categories, tabs for chapters, the list of quests and the
 * details of the selected one. Show settles the category and fills the main tabs; choosing one
 * leads to DoInvalidate, which rebuilds the chapter tabs if hasChapters_ is false, then fills the
 * list and finally the details. Taps on chapters and rows only store the selection and invalidate
 * the window, so all drawing takes this one path. Messages from the server about quests do the
 * same while the window is enabled.
 */
#include "Kelvo/quests/QuestWindow.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/quests/QuestChapters.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestDetailWindow.h"
#include "Kelvo/quests/QuestPanels.h"
#include "Kelvo/quests/QuestRules.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/controls/Progress.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(QuestListItem, QuestList, QuestWindow)

using SceneHelper::setActive;
using enum QuestCategory;

// --- plain template

static constexpr float rowHeight = 56;

void QuestListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float sign = 40, gauge = 92;
  node.add<FitContent>();
  addBackground(node);
  selected = addFrame(node, "selected", look.row);
  auto addIcon = [&](const char* name, const char* text, const Colour& colour) {
    // All state icons share the same place at the left edge, since Set shows no more than one of
    // them at a time.
    auto& label = stretch(addText(node, name, look.large), {0, 0}, {0, 1}, {}, {-sign, 0});
    label.setText(text);
    label.colour = colour;
    return Live<Node>(label.node());
  };
  icon_clear = addIcon("taken", "»", look.title);
  complete = addIcon("complete", "✓", {0.45f, 0.85f, 0.5f, 1});
  auto& title = addText(node, "name", {}, {}, look.normal);
  title.side = TextSide::Left;
  shrinkToFit(title);
  // Leaves room for the icon on the left and for the progress with a gap on both sides on the
  // right.
  stretch(title.node(), {0, 0}, {1, 1}, {sign, 0}, {gauge + 2 * look.gap, 0});
  tmp_title = title;
  auto& done = create("progress", &node).add<Progress>();
  stretch(done.node(), {1, 0}, {1, 1}, {-gauge - look.gap, look.gap}, {look.gap, look.gap});
  done.tmp_label = addText(done.node(), "steps", {}, {}, look.small);
  stretch(done.tmp_label->node(), {0, 0.4f}, {1, 1});
  auto& ground = addPicture(done.node(), "ground", {}, {}, look.field);
  stretch(ground.node(), {0, 0}, {1, 0}, {}, {0, -10});
  done.gauge = addGauge(ground.node(), "gauge", {}, {}, {0.45f, 0.85f, 0.5f, 1});
  done.gauge->node().rect()->fill();
  progress = done;
  skipPlainFields(node, {"icon_noclear"});
}
void QuestWindow::plain(Node& node) {
  mainTabs = addPlain<TabMenuGroupWidget>(node, "mainTabs");
  chapters = addPlain<TabMenuGroupWidget>(node, "chapters");
  for (auto& tabs : {mainTabs, chapters})  // arranged horizontally
    tabs->node().get<GridLayout>()->setCell({130, look.line});
  // Separates them from the chapters, which are beside them or, in portrait, below.
  mainTabs->node().get<GridLayout>()->setPadding({.right = look.margin, .bottom = look.gap});
  questList = addPlain<QuestList>(node, "questList");
  questList->list->node().get<GridLayout>()->setCell({look.column, rowHeight});
  questList->node().add<LayoutSize>().setMin({-1, 8 * look.line});  // at least as high as the details
  // No field refers to this header. QuestList::Set finds the chapter row by its type and shows or
  // hides its parent, so the row needs this node of its own.
  auto& head = PlainParts::addPart(questList->node(), "head", {}, {look.column, 32});
  head.add<FitContent>();
  head.add<CanvasGroup>().input = false;  // a tap on the chapter does nothing here
  Rect::of(addPlain<QuestListItem_Chapter>(head, "chapter").node()).fill();
  detailWindow = addPlain<QuestDetailWindow>(node, "page");
  scrolls = addPlain<QuestPanel_Scroll>(node, "scrolls");
  scrolls->node().setActive(false);
  GuideInfoBtn::addPlain(node, "info_15");
}

// --- list

void QuestListItem::Set(const QuestData& quest, bool isSelected) {
  auto team = Session::getTeamInfo();
  if (!team || !team->quest) return;
  // Null if the team does not hold the quest, be it not yet taken or no longer recorded.
  auto info = team->quest->findQuest(quest.id);
  bool isCleared = QuestRules::isCleared(quest, *team);
  setActive(selected, isSelected);
  // The three states exclude each other: not taken, taken but unfinished (icon_clear) and finished
  // (complete).
  setActive(icon_noclear, !isCleared && !info);
  setActive(icon_clear, !isCleared && info);
  setActive(complete, isCleared);
  if (tmp_title) tmp_title->setText(QuestDescTool::BuildTitle(quest));
  setActive(progress, isCleared || info);
  int count = quest.tasks.size();
  // The index of the current task equals the number of tasks before it. With five tasks, a quest
  // at index 2 shows 2 of 5, and a finished one 5 of 5 even without a record.
  if (progress) progress->Set(isCleared ? count : info ? info->taskIdx : 0, count);
}

static QuestTable::Quests questsOf(Ptr<const QuestChapterData> chapter, QuestCategory category) {
  if (!chapter) return empty;
  auto quests = Data::table<QuestTable>()->getQuestsByChapter(chapter->id, category);
  std::ranges::sort(quests, {}, [](auto& quest) { return quest->id; });
  return quests;
}

void QuestList::Set(Ptr<const QuestChapterData> chapter, QuestCategory category) {
  // Has to be compared before the members are overwritten. It decides below whether the list
  // scrolls back to the top.
  bool isOther = chapter_ != chapter || category_ != category;
  chapter_ = chapter;
  category_ = category;
  auto quests = questsOf(chapter, category);
  // Done before the check for the grid, because the window reads selectedQuest for the details
  // right after this call. A quest of another chapter must not stay selected.
  if (!quests.contains(selectedQuest)) selectedQuest = nullptr;
  if (!list) return;
  list->show<QuestListItem>(*this, quests, [](QuestList& self, auto& quest, QuestListItem& item) {
    item.Set(*quest, quest == self.selectedQuest);
    // The tap changes the selection and lets the window redraw; the new frame and the details
    // follow from that.
    SmartGridItem::Set(item.node(), 0, self, [quest](QuestList& self, int) {
      self.selectedQuest = quest;
      if (auto window = self.getParent<QuestWindow>()) window->Invalidate();
    });
  });
  // A refresh of the same chapter, such as after a message from the server, keeps the player's
  // scroll position.
  if (isOther) list->setPos(0);
  // Only main quests have a chapter header; for other categories its parent is hidden as well, so
  // that it takes no room.
  for (auto& row : node().getBelow<QuestListItem_Chapter>(true)) {
    setActive(row->node().parent(), chapter && category == Main);
    row->Set(chapter);
  }
}

// --- tabs

Text QuestWindow::MainTabData::getText() const { return QuestDescTool::BuildCategory(category); }

Text QuestWindow::ChapterTabData::getText() const {
  switch (category) {
    case Special: {
      auto special =
          SpecialInfoManager::Instance ? SpecialInfoManager::Instance->getSpecialQuest(chapter->id) : nullptr;
      // The event may have ended since the tab was made, which leaves the tab without a title.
      return special ? translated(special->title) : Text("");
    }
    case Daily:
      // Daily chapters are told apart by their field, so its name serves as the title.
      return FieldDescTool::buildFieldName(chapter->fieldId);
    default: {
      Text number = std::to_string(chapter->id);
      // Chapters without a name in the texts show their number, such as "7".
      return LocalStringMgr::hasString("chapternames", number) ? QuestDescTool::BuildChapter(chapter->id) : number;
    }
  }
}

// --- QuestWindow

void QuestWindow::onWake() {
  if (scrolls) scrolls->node().setParent(&node(), false);  // covers the whole window
  GUIHelper::AddButtonHandler(Btn_Scrolls, *this, [](QuestWindow& self) {
    if (self.scrolls) self.scrolls->Show(true);
  });
}

void QuestWindow::Show(bool show) {
  // Closed both on showing and on hiding, so the journal never opens with the scrolls on top.
  setActive(scrolls, false);
  if (show) {
    StepTime::start("QuestWindow");
    // Without a parameter, the category from the last time stays selected.
    if (param.has_value()) selectedCategory_ = getParam<QuestCategory>();
    if (selectedCategory_ == NotUse) selectedCategory_ = Main;
    // Forces new chapter tabs, since events, locks and the current main quest may have changed
    // while the window was closed.
    hasChapters_ = false;
    // Has to come before the search for the index, as it can add or remove tabs and change the
    // selected category.
    refreshCategory();
    // indexIf gives -1 if the category has no tab, which becomes the first tab.
    int idx = std::max(0, categories_.indexIf([&](auto& tab) { return tab->category == selectedCategory_; }));
    if (mainTabs) mainTabs->init<MainTabData>(whileAlive(*this, &QuestWindow::OnMainTabSelected), idx, categories_);
    if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(node(), TutorialInfoType::Info_15);
  }
  WidgetWindow::Show(show);
}

// Shows or hides the tab for special quests, depending on current events. Removes the tab for NPC quests for good once
// they are locked.
void QuestWindow::refreshCategory() {
  auto isOf = [](QuestCategory category) { return [category](auto& tab) { return tab->category == category; }; };
  bool isOpen = SpecialInfoManager::Instance && SpecialInfoManager::Instance->isAbleSpecialQuest();
  // Checked first, because this runs at each opening and would otherwise add the tab again.
  if (isOpen && !categories_.any(isOf(Special))) categories_.add(make<MainTabData>(Special));
  if (!isOpen) {
    categories_.removeIf(isOf(Special));
    // Keeps the selection from pointing to the tab that was just removed.
    if (selectedCategory_ == Special) selectedCategory_ = Main;
  }
  if (ContentsLockManager::Instance && ContentsLockManager::Instance->isLock_NpcQuestAll())
    categories_.removeIf(isOf(NpcQuest));
}

void QuestWindow::OnMainTabSelected(const MainTabData& tab) {
  // Choosing the same category again keeps its chapter tabs; only another one needs new ones.
  if (selectedCategory_ != tab.category) hasChapters_ = false;
  selectedCategory_ = tab.category;
  InvalidateNow();
}

// Collects the chapters that have quests in this category. Special chapters come from the current
// events, in their order; the others come from the whole table, without locked NPC chapters.
QuestWindow::Chapters QuestWindow::chaptersOf(QuestCategory category) const {
  auto quests = Data::table<QuestTable>();
  auto table = Data::table<QuestChapterTable>();
  Chapters found = empty;
  auto add = [&](Ptr<const QuestChapterData> chapter) {
    // An event may link to a chapter that the table lacks, hence the check for null.
    if (chapter && quests->HasQuestsByChapter(chapter->id, category)) found.add(chapter);
  };
  if (category == Special) {
    if (SpecialInfoManager::Instance)
      for (auto& special : SpecialInfoManager::Instance->getSpecialQuestList()) add(table->Get(special->linkId));
    return found;
  }
  for (auto [id, chapter] : table->GetAll()) add(chapter.get());
  if (auto locks = ContentsLockManager::Instance; locks && category == NpcQuest)
    found.removeIf([&](auto& chapter) { return locks->isDisable_NpcQuest(chapter->id); });
  return found;
}

// Selects the chapter to show: for main quests the current one, for others the one that was selected last.
void QuestWindow::choose(const Chapters& chapters) {
  // A reference into the map, so assigning to it remembers the choice for this category.
  auto& chosen = selectedChapters_.getOrAdd(selectedCategory_);
  // Takes the first chapter that passes the test and leaves the earlier choice alone if none does.
  auto chooseIf = [&](auto test) {
    for (auto& chapter : chapters)
      if (test(*chapter)) {
        chosen = chapter;
        return;
      }
  };
  auto team = Session::getTeamInfo();
  auto main = team && team->quest ? team->quest->mainQuest() : nullptr;
  if (selectedCategory_ == Main && main) chooseIf([&](auto& chapter) { return chapter.id == main->data()->chapter; });
  // Applies only until a chapter has been chosen: the first visit starts with the field where the
  // player is.
  if (selectedCategory_ == Daily && !chosen)
    chooseIf([](auto& chapter) { return chapter.fieldId == WorldProxy::getFieldId(); });
  if (!chosen && (selectedCategory_ == Special || selectedCategory_ == NpcQuest)) chosen = chapters.get(0);
}

void QuestWindow::showChapters() {
  // Later calls return here until Show or a change of category resets the flag, so a redraw does
  // not rebuild the tabs.
  if (std::exchange(hasChapters_, true)) return;
  auto found = chaptersOf(selectedCategory_);
  // Runs before the sorting, so that the default for special quests is the first event in the list
  // and not the chapter with the lowest id.
  choose(found);
  std::ranges::stable_sort(found, {}, [](auto& chapter) { return chapter->id; });
  auto& chosen = selectedChapters_.getOrAdd(selectedCategory_);
  // A remembered chapter that is no longer offered gives -1 and is replaced by the first one.
  int idx = std::max(0, found.indexOf(chosen));
  chosen = found.get(idx);
  if (!chapters) return;
  List<Ref<ChapterTabData>> tabs = empty;
  for (auto& chapter : found) tabs.add(make<ChapterTabData>(selectedCategory_, chapter));
  // The handler stores the chapter under the tab's own category and leaves hasChapters_ set, so
  // the tabs stay as they are and only list and details change.
  chapters->init<ChapterTabData>(
      [self = Live(*this)](ChapterTabData& tab) {
        if (!self) return;
        self->selectedChapters_.set(tab.category, tab.chapter);
        self->Invalidate();
      },
      found.isEmpty() ? -1 : idx, tabs);
}

void QuestWindow::DoInvalidate() {
  // The order matters: this settles the chapter that the list needs, and the list in turn settles
  // the selected quest that the details need.
  showChapters();
  if (questList) questList->Set(selectedChapters_.get(selectedCategory_), selectedCategory_);
  if (detailWindow) detailWindow->Set(questList ? questList->selectedQuest : nullptr);
  WidgetWindow::DoInvalidate();
  StepTime::check("QuestWindow", "invalidate");
  // Ends the measurement begun in Show.
  StepTime::end("QuestWindow", true);
}

// --- messages from the server

void QuestWindow::onEnable() {
  StepTime::check("QuestWindow", "shown");
  // The filter is held only while the window is enabled; Show rebuilds the content anyway when the
  // journal opens again.
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*this);
}
void QuestWindow::onDisable() {
  if (auto client = GameClient::Instance()) client->removeReceiveFilter(*this);
}
void QuestWindow::OnMsg(const Ref<NetMsgResult>& message) {
  // The records are already updated. Each day offers the daily quests again.
  if (message.as<UpdateQuestNotify>() || message.as<AchievementResetDailyMission>()) Invalidate();
}

}  // namespace Kelvo
