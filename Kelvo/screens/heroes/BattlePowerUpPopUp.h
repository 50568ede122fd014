#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace Kelvo {

class SmartGrid;

// Shows a change of the hero's battle power, and lists the changed abilities if there are only a few.
class BattlePowerUpPopUp : public PopUpBase {
 public:
  static inline Live<BattlePowerUpPopUp> instance;  // the one of the main screen

  Live<SmartGrid> abilityGrid;
  Live<Label> tmp_battlePower, tmp_battlePowerInc;
  float closeDelay = 5;
  Live<Node> up, down;
  FIELDS(abilityGrid, tmp_battlePower, tmp_battlePowerInc, closeDelay, up, down)
  void plain(Node& node);

  // Shows nothing if no displayed ability has changed. While the pop-up waits for a window to close, changes are
  // combined.
  void Show(const MonsterAbilityContext& before, const MonsterAbilityContext& after);
  Routine rollNumber(int start, int end, float duration);  // animates the number from start to end
  void onWake() override;

 private:
  Dict<MonsterAbilityType, float> abilitiesBefore_ = empty;
  int powerBefore_ = 0;
};

class BattlePowerWidget : public Component {
 public:
  Live<Label> tmp_power;
  FIELDS(tmp_power)
  void Set(int val);
};

}  // namespace Kelvo
