#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/math/Colour.h"

namespace KelvoBattleLib {
struct QuestTotalInfo;
}

namespace Kelvo {

class ContentsButton;
class SmartGrid;

// An icon for tasks of certain types.
class QuestWidgetTaskType : public Component {
 public:
  List<QuestTaskType> CurTypes = empty;
  FIELDS(CurTypes)
  bool judgeTaskType(QuestTaskType type);  // shows the icon if it is for this type, and returns whether it does
};

// A quest in the list next to the battle. A click makes the hero work on it, or stop.
class QuestWidget : public WidgetBase {
 public:
  Colour color_main{0.8f, 0.4f, 0, 0.7f}, color_daily{0, 0.4f, 0.6f, 0.7f}, color_special{0, 0.4f, 0.2f, 0.7f},
      color_etc{0.2f, 0.2f, 0.2f, 0.7f};
  Live<Image> bg;
  Live<Node> descObj;
  Live<ContentsButton> contentsBtn;
  Live<Label> tmp_title, tmp_task;
  Live<Node> itemObj;
  Live<Image> icon;
  Live<Label> tmp_progress;
  Live<Node> activated;  // shown while the hero works on the quest
  List<Live<QuestWidgetTaskType>> taskMarks = empty;
  Live<Button> Btn_DailyInfo;
  FIELDS(color_main, color_daily, color_special, color_etc, bg, descObj, contentsBtn, tmp_title, tmp_task, itemObj,
         icon, tmp_progress, activated, taskMarks, Btn_DailyInfo)
  void plain(Node& node);

  std::function<void(const Ref<QuestInfo>&)> callback;
  void Set(Ref<QuestInfo> quest);
  void DoInvalidate() override;
  void onWake() override;

 private:
  void press();
  void showMark(const QuestTask& task);

  Ref<QuestInfo> questInfo_;
};

// The list of quests next to the battle. It can slide out to the edge of the screen and back.
class QuestWidgetList : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  float guideShowTime = 1;          // seconds without an active quest until the hint appears
  int guideShowLevelMax = 50;       // no hint above this level
  Live<Button> Btn_Hide, Btn_Show;  // Btn_Show is visible while the list is hidden
  Live<Node> tweenObj;
  float tweenMaximizePos = 100, tweenMinimizePos = 10, tweenDuration = 0.3f;
  // Open the journal; shown while the player has no quests of this kind.
  Live<Button> dailyQuestRemainCount, specialQuestBtn;
  Live<Node> guide;
  FIELDS(grid, guideShowTime, guideShowLevelMax, Btn_Hide, Btn_Show, tweenObj, tweenMaximizePos, tweenMinimizePos,
         tweenDuration, dailyQuestRemainCount, specialQuestBtn, guide)
  void plain(Node& node);

  void OnQuestClicked(const Ref<QuestInfo>& quest);
  void AnimateSlide(bool maximize);
  static void OnDailyQuestEmpty();  // informs the player that the daily quests are used up for today

  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 private:
  void OnQuestChanged(const Ref<QuestInfo>& active, const Ref<QuestTotalInfo>& quests);
  const List<Ref<QuestInfo>>& shown();

  List<Ref<QuestInfo>> quests_;  // absent if it must be rebuilt
  Ptr<const FieldData> field_;   // field and level for which quests_ was built
  int level_ = 0;
  QuestCategory listedLast_{};
  bool maximized_ = true;
  float questNotActivatedTime_ = 0;
};

// A button that stops the active quest.
class QuestAutoUI : public Component {
 public:
  Live<Button> Btn_deactivate;
  FIELDS(Btn_deactivate)
  void plain(Node& node);
  void onWake() override;
  void onFrame() override;
};

}  // namespace Kelvo
