#pragma once
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"

namespace KelvoBattleLib {
struct InfTowerSchema;
}

namespace Kelvo {

class ClearRewardWidget_InfTower;
class ItemIconWidget;
class SmartGrid;

// A floor: cleared, the next one, or still locked.
class InfTowerStageBtn : public Component {
 public:
  Live<Node> floor;  // parent of the following nodes
  Live<Node> cleared, active, locked, selected;
  Live<Node> basementImg;                // image of the first floor
  List<Live<Node>> otherFloorImgs, fxs;  // images of all other floors, and effects
  FIELDS(floor, cleared, active, locked, selected, basementImg, otherFloorImgs, fxs)
  void plain(Node& node);

  int stage = 0;
  Callback<int> callback;
  void setFloor(int number);
  void setBasement();  // shows no floor
  void setSelected(bool on);
  void SetActiveFx(bool on);
  void onWake() override;
};

// The part of the tower around the next floor.
class InfTowerStageListWidget : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  float towerCeilRelPosY = 392.95f;  // distance of the roof from the upper edge of the floors
  Live<Node> towerCeil;
  int FloorCount = 3;  // visible floors below the topmost one
  FIELDS(base<WidgetWindow>(this), grid, towerCeilRelPosY, towerCeil, FloorCount)

  Callback<int> stageSelected;
  void selectStage(int stage);
  void setCurrent();
  void SetActiveFx(bool on);
  static int MaxFloor();
  int floorAt(int row) const;  // row 0 is the lowest visible one; returns 0 if there is no floor

  void DoInvalidate() override;
  void onFrame() override;

 private:
  int selected_ = 0;
};

// Entry to the tower. The client itself resets the record at the start of a week.
class InfTowerWindow : public BattleWindow {
 public:
  Live<InfTowerStageListWidget> stageList;
  Live<Label> title;
  Live<Node> noRecordTitle;
  Live<Label> highScore_thisweek, highScore, remainTimeToReset;
  Live<Button> Btn_ShowReward, Btn_Start;
  Live<ClearRewardWidget_InfTower> rewardWidget;
  Live<Node> eff;  // inactive while the rewards or the rules cover the tower
  FIELDS(base<BattleWindow>(this), stageList, title, noRecordTitle, highScore_thisweek, highScore, remainTimeToReset,
         Btn_ShowReward, Btn_Start, rewardWidget, eff)
  void plain(Node& node);

  static Ref<InfTowerSchema> info();  // null if there is no character
  void OnStart();
  void OnJoinQueue();

  void Show(bool show) override;
  bool Close() override;  // closes only the rewards if they are open
  void DoInvalidate() override;
  void onShowRewarInfo(bool show) override;
  void onShowRule(bool show) override;
  void onWake() override;

 private:
  bool areRewardsOpen() const;
  void showEffects(bool on);
};

// Reward of one floor of the tower.
class InfTowerBattleWidget : public WidgetWindow {
 public:
  Live<ItemIconWidget> rewardIcon;
  Live<Label> tmp_rewardName, tmp_rewardText;
  FIELDS(base<WidgetWindow>(this), rewardIcon, tmp_rewardName, tmp_rewardText)

  void Set(int stage) { stage_ = stage; }
  void DoInvalidate() override;

 private:
  int stage_ = 0;
};

}  // namespace Kelvo
