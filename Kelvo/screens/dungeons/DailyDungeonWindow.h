#pragma once
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {
struct DungeonDifficulty;
}

namespace Kelvo {

class HeroPortraitWidget;
class ItemIconWidget;
class SmartGrid;

// A dungeon with its boss, danger level and reward.
class DayDungeonBattleWidget : public WidgetWindow {
 public:
  Live<Node> difficultyBtn;
  Live<Image> bossPortrait;
  Live<Label> tmp_bossname, tmp_bossdesc, tmp_battlePower, tmp_bosslv, tmp_dangerLevel;
  Live<ItemIconWidget> rewardIcon;
  Live<Label> tmp_rewardName, tmp_rewardText, tmp_remainTicket, tmp_resetTicketCost;
  Live<Button> Btn_GameStart;
  Live<Label> tmp_otherDayCost;
  List<Live<Image>> areaDots;
  FIELDS(base<WidgetWindow>(this), difficultyBtn, bossPortrait, tmp_bossname, tmp_bossdesc, tmp_battlePower, tmp_bosslv,
         tmp_dangerLevel, rewardIcon, tmp_rewardName, tmp_rewardText, tmp_remainTicket, tmp_resetTicketCost,
         Btn_GameStart, tmp_otherDayCost, areaDots)
  void plain(Node& node);

  void Set(const Text& dungeonId, int difficulty);
  virtual void StartBattle() {}
  void DoInvalidate() override;
  void onWake() override;

 protected:
  virtual bool isOwn(const FieldData& field) const = 0;
  Text dungeonId_;
  int difficulty_ = 0;
};

class DailyDungeonBattleWidget : public DayDungeonBattleWidget {
 public:
  FIELDS(base<DayDungeonBattleWidget>(this))
  void StartBattle() override;
  // Callbacks for templates.
  void StartBattleForOtherDay() { StartBattle(); }
  static void StartBattleForOtherDayFinished();
  static void OnResetTickets();
  Routine refresh();  // redraws the widget each second

 protected:
  bool isOwn(const FieldData& field) const override;

 private:
  Handle starting_;
};

// The dating dungeon can't be started yet.
class DatingDungeonBattleWidget : public DayDungeonBattleWidget {
 public:
  FIELDS(base<DayDungeonBattleWidget>(this))

 protected:
  bool isOwn(const FieldData& field) const override;
};

// Lobby of the dungeons that change with the weekday. Opens on today's dungeon.
class DayDungeonWindow : public BattleWindow {
 public:
  Live<SmartGrid> difficultGrid;
  List<Live<TabMenu>> stageBtns;  // the node names contain the day: "Tab_Monday"
  Live<Node> rule;
  FIELDS(base<BattleWindow>(this), difficultGrid, stageBtns, rule)

  Callback<const Text&> stageSelected;
  void OnStageSelected(TabMenu& tab);
  void selectDifficulty(int difficulty);
  void selectStage(const Text& fieldId);

  using BattleWindow::SelectField;
  void SelectField(Ptr<const FieldData> field) override;
  void Show(bool show) override;
  void DoInvalidate() override;

 protected:
  static void addDays(Node& node);
  virtual Live<DayDungeonBattleWidget> panel() const = 0;
  virtual Ptr<const FieldData> stageOf(DayOfWeek day) const = 0;

 private:
  void redraw();
  Ref<TabMenuGroup> stages_;
  Text stage_;
  int selectedDifficulty_ = -1;
};

class DailyDungeonWindow : public DayDungeonWindow {
 public:
  Live<DailyDungeonBattleWidget> battleWidget;
  FIELDS(base<DayDungeonWindow>(this), battleWidget)
  void plain(Node& node);

 protected:
  Live<DayDungeonBattleWidget> panel() const override;
  Ptr<const FieldData> stageOf(DayOfWeek day) const override;
};

class DatingDungeonWindow : public DayDungeonWindow {
 public:
  Live<DatingDungeonBattleWidget> battleWidget;
  FIELDS(base<DayDungeonWindow>(this), battleWidget)
  void plain(Node& node);

 protected:
  Live<DayDungeonBattleWidget> panel() const override;
  Ptr<const FieldData> stageOf(DayOfWeek day) const override;  // the same dungeon on all days
};

}  // namespace Kelvo
