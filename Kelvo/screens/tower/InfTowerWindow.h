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
  Live<Node> floor;  // all that follows
  Live<Node> cleared, active, locked, selected;
  Live<Node> basementImg;                // of the first floor
  List<Live<Node>> otherFloorImgs, fxs;  // the former of all others
  FIELDS(floor, cleared, active, locked, selected, basementImg, otherFloorImgs, fxs)
  static void plain(Node& node);

  int stage = 0;
  Callback<int> callback;
  void setFloor(int number);
  void setBasement();  // nobody lives there
  void setSelected(bool on);
  void SetActiveFx(bool on);
  void onWake() override;
};

// The part of the tower around the next floor.
class InfTowerStageListWidget : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  float towerCeilRelPosY = 392.95f;  // above the upper edge of the floors
  Live<Node> towerCeil;
  int FloorCount = 3;  // below the highest one that is seen
  FIELDS(base<WidgetWindow>(this), grid, towerCeilRelPosY, towerCeil, FloorCount)

  Callback<int> stageSelected;
  void selectStage(int stage);
  void setCurrent();
  void SetActiveFx(bool on);
  static int MaxFloor();
  int floorAt(int row) const;  // from the lowest that is seen; 0 for none

  void DoInvalidate() override;
  void onFrame() override;

 private:
  int selected_ = 0;
};

// Where a climb begins. The week's record counts from the first floor again without a word of the server.
class InfTowerWindow : public BattleWindow {
 public:
  Live<InfTowerStageListWidget> stageList;
  Live<Label> title;
  Live<Node> noRecordTitle;
  Live<Label> highScore_thisweek, highScore, remainTimeToReset;
  Live<Button> Btn_ShowReward, Btn_Start;
  Live<ClearRewardWidget_InfTower> rewardWidget;
  Live<Node> eff;  // hidden while something lies over the tower
  FIELDS(base<BattleWindow>(this), stageList, title, noRecordTitle, highScore_thisweek, highScore, remainTimeToReset,
         Btn_ShowReward, Btn_Start, rewardWidget, eff)
  static void plain(Node& node);

  static Ref<InfTowerSchema> info();  // none without a character
  void OnStart();
  void OnJoinQueue();

  void Show(bool show) override;
  bool Close() override;  // folds the rewards first
  void DoInvalidate() override;
  void onShowRewarInfo(bool show) override;
  void onShowRule(bool show) override;
  void onWake() override;

 private:
  bool isLadderOpen() const;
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
