#pragma once
#include "Kelvo/screens/dungeons/BattleWindow.h"

namespace KelvoBattleLib {
struct DungeonDifficulty;
struct ExpDungeonData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// A difficulty in the list.
class ExpDungeonStage : public Component {
 public:
  Live<Node> over;  // shown while selected
  Live<Label> tmp_title, tmp_limitLevel;
  List<Live<Image>> areaDots;
  FIELDS(over, tmp_title, tmp_limitLevel, areaDots)
  void plain(Node& node);
  void Set(const Ref<const DungeonDifficulty>& difficulty, bool isSelected);
};

// Lobby of the experience dungeon. Each difficulty has its own field.
class ExpDungeonWindow : public BattleWindow {
 public:
  Live<SmartGrid> stageList;
  Live<ItemIconWidget> rewardIcon;
  Live<Label> tmp_rewardName, tmp_rewardText, tmp_desc, tmp_battlePower, tmp_limitTime;
  Live<Button> Btn_Start, Btn_ResetTickets;
  List<Live<Image>> areaDots;
  FIELDS(base<BattleWindow>(this), stageList, rewardIcon, tmp_rewardName, tmp_rewardText, tmp_desc, tmp_battlePower,
         tmp_limitTime, Btn_Start, Btn_ResetTickets, areaDots)
  void plain(Node& node);

  Ref<const DungeonDifficulty> selectedDifficulty() const { return selectedDifficulty_; }
  void OnStageSelected(const Ref<const DungeonDifficulty>& difficulty);
  void OnStart();  // also saves the difficulty on this device
  void OnResetTickets();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ptr<const ExpDungeonData> dungeon() const;  // null if the data has no field for the difficulty
  Ref<const DungeonDifficulty> selectedDifficulty_;
  Handle starting_;
};

}  // namespace Kelvo
