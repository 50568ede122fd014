/*
 * Declares the quest journal: a row of category tabs, a row of chapter tabs, the list of quests in
 * the chosen chapter and a view of the selected quest's details. The window passes chapter and
 * category on to the list, which holds the selected quest itself. What the player chose is kept in
 * the window rather than in the tabs, so it outlasts a change of category and hiding the window.
 */
#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

class Progress;
class QuestDetailWindow;
class QuestPanel_Scroll;
class SmartGrid;

// A quest in the list of the journal.
class QuestListItem : public WidgetBase {
 public:
  Live<Node> selected;
  Live<Node> icon_clear, icon_noclear, complete;  // icons for accepted, not accepted and completed quests
  Live<Label> tmp_title;
  Live<Progress> progress;
  FIELDS(selected, icon_clear, icon_noclear, complete, tmp_title, progress)
  void plain(Node& node);
  void Set(const QuestData& quest, bool isSelected);
};

// The quests of a chapter.
class QuestList : public WidgetBase {
 public:
  Live<SmartGrid> list;
  FIELDS(list)

  Ptr<const QuestData> selectedQuest;
  void Set(Ptr<const QuestChapterData> chapter, QuestCategory category);  // null shows an empty list

 private:
  Ptr<const QuestChapterData> chapter_;
  QuestCategory category_{};
};

// The quest journal. Its parameter is the category to show.
class QuestWindow : public WidgetWindow, public IReceiveFilter {
 public:
  using Param = QuestCategory;
  struct MainTabData : TabMenuGroupWidget::ITabData {
    explicit MainTabData(QuestCategory category) : category(category) {}
    Text getText() const override;
    const QuestCategory category;
  };
  // Holds the same pair that QuestList::Set() takes and that selectedChapters_ maps from category
  // to chapter.
  struct ChapterTabData : TabMenuGroupWidget::ITabData {
    ChapterTabData(QuestCategory category, Ptr<const QuestChapterData> chapter)
        : category(category), chapter(chapter) {}
    Text getText() const override;
    const QuestCategory category;
    const Ptr<const QuestChapterData> chapter;
  };

  Live<TabMenuGroupWidget> mainTabs, chapters;
  Live<QuestList> questList;
  Live<QuestDetailWindow> detailWindow;
  Live<QuestPanel_Scroll> scrolls;
  Live<Button> Btn_Scrolls;
  FIELDS(base<WidgetWindow>(this), mainTabs, chapters, questList, detailWindow, scrolls, Btn_Scrolls)
  void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  using Chapters = List<Ptr<const QuestChapterData>>;
  void refreshCategory();
  void OnMainTabSelected(const MainTabData& tab);
  void showChapters();
  Chapters chaptersOf(QuestCategory category) const;
  void choose(const Chapters& chapters);

  // Starts at a value that no entry of categories_ has.
  QuestCategory selectedCategory_ = QuestCategory::NotUse;
  // With one entry per category, a look at Main doesn't disturb the chapter that was picked under
  // Daily.
  Dict<QuestCategory, Ptr<const QuestChapterData>> selectedChapters_ = empty;  // kept as long as the window exists
  // The number of tabs isn't fixed at three: while an event offers special quests, a fourth one is
  // expected.
  List<Ref<MainTabData>> categories_ = {make<MainTabData>(QuestCategory::Main), make<MainTabData>(QuestCategory::Daily),
                                        make<MainTabData>(QuestCategory::NpcQuest)};
  // Code that changes selectedCategory_ must keep this in step, or the tabs of the former category
  // would count as current.
  bool hasChapters_ = false;  // the chapter tabs match selectedCategory_
};

}  // namespace Kelvo
