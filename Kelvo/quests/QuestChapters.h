#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;

// A chapter of the main story on the map.
class QuestWorldMapPoint : public WidgetBase {
 public:
  Live<Node> now, complete, selected;
  Live<Label> tmp_areaname;
  FIELDS(now, complete, selected, tmp_areaname)
  std::function<void(QuestWorldMapPoint&)> callback;

  Text fieldId() const { return chapter_ ? chapter_->fieldId : Text(); }
  int num() const { return chapter_ ? chapter_->id : 0; }
  void init(Ptr<const QuestChapterData> chapter);
  void onWake() override;

 private:
  Ptr<const QuestChapterData> chapter_;
};

// A map with all chapters. Initially selects the current chapter of the main story.
class QuestWorldMapWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  Text selectedFieldId;
  std::function<void(const Text& fieldId)> onPointSelected;

  void OnPointSelected(const QuestWorldMapPoint& point);
  void DoInvalidate() override;

 private:
  void setPoint(QuestWorldMapPoint& point, Ptr<const QuestChapterData> chapter);
  List<Ptr<const QuestChapterData>> chapters_;  // absent until the first redraw
};

// A list entry for a chapter, with its progress.
class QuestListItem_Chapter : public WidgetBase {
 public:
  Live<Node> icon_clear, icon_noclear, complete;
  Live<Label> tmp_num, tmp_title;
  Live<Slider> progress;
  Live<Button> Btn_Receive, Btn_Detail, Btn_DetailReceived;
  FIELDS(icon_clear, icon_noclear, complete, tmp_num, tmp_title, progress, Btn_Receive, Btn_Detail, Btn_DetailReceived)
  Callback<> onChapterToggle, onRecv, onDetail;

  void Set(Ptr<const QuestChapterData> chapter);
  void plain(Node& node);
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ptr<const QuestChapterData> chapter_;
};

// A task of the main story in a list, with its progress.
class QuestTaskListItem : public WidgetBase {
 public:
  Live<TabMenu> completed;
  Live<Label> task, progress;
  FIELDS(completed, task, progress)
  void Set(Ptr<const QuestData> quest, int taskIdx);
  void DoInvalidate() override;

 private:
  Ptr<const QuestData> quest_;
  int taskIdx_ = 0;
};

}  // namespace Kelvo
