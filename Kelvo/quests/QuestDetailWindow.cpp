/*
 * Shows the quest that is selected in the journal and lets the player accept or drop it. Set()
 * stores the quest and redraws at once; DoInvalidate() then fills the texts and rewards and asks
 * QuestRules which buttons apply. Accepting and dropping change nothing locally until the server
 * replies. The reply first updates the quests of the session's team, then announces the change,
 * and finally redraws the surrounding QuestWindow, so that listeners and the journal read the new
 * state.
 */
#include "Kelvo/quests/QuestDetailWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestLineTables.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestRules.h"
#include "Kelvo/quests/QuestWindow.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/AutoScrollRect.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(QuestHuntMonsterIcon, QuestDetailWindow)

using SceneHelper::setActive;

void QuestDetailWindow::plain(Node& node) {
  node.add<FitContent>();
  PlainParts::addBackground(node);
  auto& size = node.add<LayoutSize>();  // keeps its size while no quest is selected
  size.setFlexible({1, 1});
  size.setMin({look.column, 8 * look.line});
  auto& hint = PlainParts::addText(node, "empty", {}, {}, look.normal);
  // The hint and the page below both fill the whole node. They don't collide because
  // DoInvalidate() shows only one of them.
  hint.rect().fill();
  hint.colour = look.faint;
  hint.setText("Choose a quest");
  noQuest = hint.node();

  auto& page = create("page", &node);
  Rect::of(page).fill();
  root = page;
  auto& texts = create("texts", &page);  // arranged vertically
  texts.add<LineLayout>();
  tmp_title = addPlain<Label>(texts, "title");
  tmp_title->colour = look.title;
  tmp_desctitle = addPlain<Label>(texts, "place");
  tmp_desctitle->colour = look.faint;
  tmp_desc = addPlain<Label>(texts, "story");
  auto& monsters = PlainParts::addPart(page, "monsters", {}, {look.column, look.icon});
  monsterGrid = addPlainStrip<QuestHuntMonsterIcon>(monsters, {0.7f * look.column, look.icon + look.gap});
  rewardGrid = addPlain<GridLayout>(PlainParts::addCaptionedRow(page, "Reward"), "rewards");
  // Just a label in the plain look, which is enough because Btn_Cleared is only shown and hidden.
  auto& done = addPlain<Label>(page, "done");
  done.setText("Quest complete.");
  Btn_Cleared = done.node();
  Btn_Accept = addPlain<Button>(page, "Btn_Accept");
  Btn_Drop = addPlain<Button>(page, "Btn_Drop");
  page.add<PlainLayout>();
  // These fields stay unset here, so showRewards() has to work without the template and the scroll
  // areas.
  skipPlainFields(node, {"rewardItemBg", "autoScrollRect", "descAutoScrollRect"});
}

void QuestHuntMonsterIcon::Set(const RaceType& race) {
  if (monsterName) monsterName->setText(MonsterDescTool::BuildName(race));
  // A race without a row still gets its name, while the icon keeps its sprite.
  auto row = Data::GetChrData(race);
  if (icon && row) GUIHelper::setSprite(icon, row->model().chricon);
}

void QuestDetailWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Accept, *this, &QuestDetailWindow::OnAccept);
  GUIHelper::AddButtonHandler(Btn_Drop, *this, &QuestDetailWindow::OnDrop);
  // Makes a label clickable for the cheat, if the label exists. The handler is added for all
  // players; onTestLineClicked() checks who may use it.
  auto addTest = [this](const Live<Label>& label, bool completed) {
    if (label)
      GUIHelper::AddButtonHandler(Live<Node>(label->node()), *this,
                                  [completed](QuestDetailWindow& self) { self.onTestLineClicked(completed); });
  };
  addTest(tmp_title, false);
  addTest(tmp_desc, true);
}

void QuestDetailWindow::Set(Ptr<const QuestData> quest) {
  quest_ = quest;
  InvalidateNow();
}

void QuestDetailWindow::redrawJournal() {
  // Replies may arrive after the window has been destroyed, when its parent can no longer be
  // looked up.
  if (isDestroyed()) return;
  if (auto window = getParent<QuestWindow>()) window->InvalidateNow();
}

// --- content

void QuestDetailWindow::DoInvalidate() {
  // Done before the return below, so that a null quest still switches to the hint.
  setActive(noQuest, !quest_);
  setActive(root, bool(quest_));
  auto team = Session::getTeamInfo();
  if (!quest_ || !team || !team->quest) return;
  if (tmp_title) tmp_title->setText(QuestDescTool::BuildTitle(*quest_));
  showTexts();
  showRewards();
  auto buttons = QuestRules::buttonsFor(*quest_, *team);
  setActive(Btn_Accept, buttons.accept);
  setActive(Btn_Drop, buttons.drop);
  setActive(Btn_Cleared, buttons.cleared);
  // An empty refusal leaves the button enabled. Otherwise the button is disabled and receives the
  // refusal as well.
  GUIHelper::SetInteractable(Btn_Accept, !buttons.refusal, buttons.refusal);
}

static Text placeOf(const QuestData& quest, const QuestChapterData& chapter) {
  auto fieldId = chapter.fieldId;
  // A special quest is placed at the first of its tasks that names a field. If none does, the
  // chapter's field is used, as for other categories.
  if (quest.category == QuestCategory::Special)
    if (auto* task = quest.tasks.find([](auto& each) { return !each->fieldId.isEmpty(); })) fieldId = (*task)->fieldId;
  return FieldDescTool::buildFieldName(fieldId);
}

// Falls back to the title of the first task if the table, the row or the text in the player's
// language is missing.
static Text storyOf(const QuestData& quest) {
  auto table = LocalData::GetTable<QuestDescTable>();
  auto row = table ? table->Get(quest.id) : nullptr;
  auto text = row ? row->msg.GetMsg(supportedLanguage(LocalData::CurNation())) : Text();
  return text.isEmpty() ? QuestDescTool::BuildTaskTitle(quest, 0) : text;
}

void QuestDetailWindow::showTexts() {
  auto chapter = Data::row<QuestChapterTable>(quest_->chapter);
  auto show = [](const Live<Label>& label, const Text& text) {
    if (label) label->setText(text);
  };
  // Both the place and the field name depend on the chapter, so dashes stand in for them if it has
  // no row.
  if (!chapter) {
    show(tmp_desctitle, "-");
    return show(tmp_desc, "-");
  }
  auto line = [](const char* key, const FormatValue& value) {
    return format(LocalStringMgr::getString("questdetaildesc", key), value) + "\n";
  };
  // The line for the level is left out if the quest has no minimum above 0.
  show(tmp_desctitle,
       line("location", placeOf(*quest_, *chapter)) + (quest_->levelMin > 0 ? line("reqlevel", quest_->levelMin) : ""));
  show(tmp_desc, "\n" + storyOf(*quest_).str() + "\n");

  // Collects the races of all hunting tasks. A race that occurs in two tasks is listed twice.
  List<RaceType> prey = empty;
  for (auto& task : quest_->tasks)
    if (QuestData::GetAction(task->type) == QuestActionType::HuntMonster) prey.addAll(task->raceTypes);
  if (!monsterGrid) return;
  monsterGrid->setVisible(!prey.isEmpty());
  monsterGrid->show<QuestHuntMonsterIcon>(prey);
}

// Redraws only for another quest, since updates are frequent.
void QuestDetailWindow::showRewards() {
  constexpr int minCells = 4;
  // Returning early also keeps the scroll position, which would otherwise jump back at each
  // update.
  if (!rewardGrid || lastReward_ == quest_) return;
  lastReward_ = quest_;
  int count = RewardWidget::SetGrid(quest_->reward, *rewardGrid, RewardWidget::RewardPointType::WithBg,
                                    RewardWidget::GridOption::All, {.frame = rewardItemBg});
  // Fills the row up with empty cells. Two rewards get two copies, for i = 2 and 3, and 4 columns;
  // six rewards get no copies and 6 columns.
  for (int i = count; rewardItemBg && i < minCells; ++i) copy(*rewardItemBg, &rewardGrid->node()).setActive(true);
  rewardGrid->setLines(GridLines::Columns, std::max(count, minCells));
  // The grid and the scroll areas may still be moved from the previous quest, so the new one
  // starts at the beginning.
  Rect::of(rewardGrid->node()).setAnchoredPos({});
  for (auto& scroll : {autoScrollRect, descAutoScrollRect})
    if (scroll) scroll->ResetPosition();
}

// --- requests

void QuestDetailWindow::OnAccept() {
  // Needs a selected quest. The button is part of the page that is hidden without one.
  auto request = make<AcceptQuest>();
  request->questId = quest_->id;
  NetMsgExtension::RequestWithLock(request, *this, [](QuestDetailWindow& self, AcceptQuest::Result& reply) {
    auto team = Session::getTeamInfo();
    // The quest is stored before the event is fired, since listeners may read it from the team.
    if (team && reply.info) team->quest->setQuest(reply.info);
    QuestManager::fireQuestChanged(false);
    self.redrawJournal();
  });
}

void QuestDetailWindow::OnDrop() {
  auto request = make<DropQuest>();
  request->questId = quest_->id;
  // The id is captured because another quest may be selected by the time the reply arrives.
  NetMsgExtension::RequestWithLock(request, *this, [id = quest_->id](QuestDetailWindow& self, DropQuest::Result&) {
    if (auto team = Session::getTeamInfo()) team->quest->removeQuest(id);
    QuestManager::fireQuestChanged(false);
    self.redrawJournal();
  });
}

// Cheat for managers: starts the selected quest. `completed` also works for main quests that are already done.
void QuestDetailWindow::onTestLineClicked(bool completed) {
  if (!quest_ || !Session::IsManager()) return;
  bool isMain = quest_->category == QuestCategory::Main;
  // The click is counted last, so clicks on the description of a quest outside the main story
  // don't count.
  if ((completed && !isMain) || !click_.click()) return;
  if (!isMain && quest_->category != QuestCategory::Daily) return;
  auto request = make<CheatQuest>();
  // For main quest 12, a click on the title sends "setmain", "12", and one on the description adds
  // "0", "true".
  request->args = {isMain ? "setmain" : "adddaily", std::to_string(quest_->id)};
  if (completed) request->args.addAll(List<Text>{"0", "true"});
  NetMsgExtension::Request(request, *this, [](QuestDetailWindow& self, CheatQuest::Result& reply) {
    auto team = Session::getTeamInfo();
    // An absent list leaves the team's quests alone, whereas an empty one replaces them.
    if (team && !reply.quests.isAbsent()) {
      team->quest->setQuestList(reply.quests);
      QuestManager::fireQuestChanged(false);
    }
    if (auto window = self.isDestroyed() ? nullptr : self.getParent<QuestWindow>()) window->Invalidate();
  });
}

}  // namespace Kelvo
