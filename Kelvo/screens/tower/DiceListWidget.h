#pragma once
#include "Kelvo/screens/tower/DiceManager.h"

namespace Kelvo {

class SmartGrid;

// A reward that players can roll for, with the highest roll so far.
class DiceListItem : public Component {
 public:
  Live<Image> reward;
  Live<Label> tmp_highestName, tmp_highestDice, tmp_myDice;
  Live<Button> Btn_Roll;
  Live<Label> remainTime;
  FIELDS(reward, tmp_highestName, tmp_highestDice, tmp_myDice, Btn_Roll, remainTime)
  void plain(Node& node);

  void Set(const Ref<Dice>& dice);
  void OnRoll();  // the button remains until the server has answered
  void onWake() override;

 private:
  Ref<Dice> dice_;
};

// The rewards that players can roll for. Inactive while there are none.
class DiceListWidget : public Component {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void onWake() override;

 private:
  void OnListChanged(const DiceManager::Dices& dices);
  Subscription changes_;
};

}  // namespace Kelvo
