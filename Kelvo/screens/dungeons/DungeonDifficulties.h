#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace KelvoBattleLib {
struct BossDungeonData;
struct DungeonDifficulty;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Shows a difficulty as dots: one for the easiest, one more for each higher one, all in the colour of the difficulty.
void showDifficultyDots(const List<Live<Image>>& dots, int idx);

class DungeonDifficultyBtn : public Component {
 public:
  Live<Node> over;  // shown while selected
  Live<Label> tmp_text, tmp_battlePower;
  List<Live<Image>> areaDots;
  FIELDS(over, tmp_text, tmp_battlePower, areaDots)

  Callback<int> callback;  // receives the difficulty

  void Set(const Ref<const DungeonDifficulty>& data);
  bool selected() const { return over && over->active(); }
  void setSelected(bool on);
  void OnClick();
  void onWake() override;

 private:
  Ref<const DungeonDifficulty> data_;
};

// A difficulty of a boss dungeon, with the required level.
class BossDungeonLevel : public Component {
 public:
  Live<Label> limitLevel;
  Live<Node> selected, locked;
  List<Live<Node>> difficultyIcons;  // one per difficulty
  FIELDS(limitLevel, selected, locked, difficultyIcons)
  void plain(Node& node);

  void Set(const BossDungeonData& stage, int idx, bool isSelected, Callback<int> onSelected);
  void OnClick();
  void onWake() override;

 private:
  int idx_ = 0, limitLevel_ = 0;
  Callback<int> callback_;
};

// Provides the difficulties of a boss dungeon to a list.
struct LimitLevelProvider : SmartGrid::IDataProvider {
  Ptr<const BossDungeonData> stage;
  int difficulty = 0;  // the selected one
  Callback<int> OnSelected;

  int count() override;
  void Set(int idx, Node& cell) override;
};

}  // namespace Kelvo
