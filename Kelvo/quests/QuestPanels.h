#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

class SmartGrid;

// A line of a quest card: a task and its progress.
class QuestListItem_QuestBig_TaskDesc : public Component {
 public:
  Live<Label> tmp_taskdesc, tmp_taskdesc_count;
  FIELDS(tmp_taskdesc, tmp_taskdesc_count)
  void SetDesc(const QuestData& quest, int taskIdx, bool completed);
};

// A card for a quest that the player can accept, with its tasks and rewards. Cards with item rewards are shorter.
class QuestListItem_QuestBig : public WidgetBase {
 public:
  Live<QuestListItem_QuestBig_TaskDesc> taskdesc_short, taskdesc_long;  // the first line; others are copied from it
  Live<Label> tmp_title;
  Live<Node> obj_task_long, obj_task_short, obj_reward_item;
  Live<Label> tmp_count;
  Live<GridLayout> pointReward, itemReward;
  Live<Node> Obj_Completed;
  Live<Button> Btn_Accept, Btn_Drop;
  FIELDS(taskdesc_short, taskdesc_long, tmp_title, obj_task_long, obj_task_short, obj_reward_item, tmp_count,
         pointReward, itemReward, Obj_Completed, Btn_Accept, Btn_Drop)

  std::function<void(const QuestData&)> onAccept, onDrop;
  void plain(Node& node);
  void Set(Ptr<const QuestData> quest, bool completed);
  void SetCount(int count);
  void DoInvalidate() override;
  void onWake() override;

 private:
  void SetTaskDesc(Live<QuestListItem_QuestBig_TaskDesc> first, List<Live<QuestListItem_QuestBig_TaskDesc>>& lines);
  void showRewards();

  Ptr<const QuestData> quest_;
  bool completed_ = false;
  List<Live<QuestListItem_QuestBig_TaskDesc>> shortLines_ = empty, longLines_ = empty;
};

// A list of quests other than the main story, of which one can be active at a time.
class QuestPanel : public WidgetBase {
 public:
  Live<SmartGrid> list;
  FIELDS(list)
  void OnAccept(const QuestData& quest);
  void OnDrop(const QuestData& quest);

 protected:
  explicit QuestPanel(QuestCategory category) : category_(category) {}
  virtual void onAccepted(int /*questId*/) {}

 private:
  const QuestCategory category_;
};

// These two list no quests, since the journal contains the daily ones.
class QuestPanel_Daily : public QuestPanel {
 public:
  QuestPanel_Daily() : QuestPanel(QuestCategory::Daily) {}
  FIELDS(base<QuestPanel>(this))
  void Show(bool show) override;
};
class QuestPanel_Weekly : public QuestPanel {
 public:
  QuestPanel_Weekly() : QuestPanel(QuestCategory::Weekly) {}
  FIELDS(base<QuestPanel>(this))
};

// The quests of the scrolls that the player owns. Accepting one uses up a scroll.
class QuestPanel_Scroll : public QuestPanel {
 public:
  QuestPanel_Scroll() : QuestPanel(QuestCategory::Scroll) {}
  FIELDS(base<QuestPanel>(this))
  void plain(Node& node);
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  void onAccepted(int questId) override;
};

// A reward for completing a certain number of quests.
class QuestPresentItem : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_num, tmp_count;
  Live<Node> received, canReceive;
  FIELDS(icon, tmp_num, tmp_count, received, canReceive)

  struct Present {
    int idx = 0, count = 0;
    Text reward;
    bool canReceive = false, received = false;
  };
  void Set(const Present& present, std::function<void(int)> onReceive);
  void onWake() override;

 private:
  int idx_ = 0;
  std::function<void(int)> onReceive_;
};

}  // namespace Kelvo
