#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace Kelvo {

class SmartGrid;

// Change of the hero's battle power, with the abilities that caused it if they are few.
class BattlePowerUpPopUp : public PopUpBase {
 public:
  static inline Live<BattlePowerUpPopUp> instance;  // that of the main screen

  Live<SmartGrid> abilityGrid;
  Live<Label> tmp_battlePower, tmp_battlePowerInc;
  float closeDelay = 5;
  Live<Node> up, down;
  FIELDS(abilityGrid, tmp_battlePower, tmp_battlePowerInc, closeDelay, up, down)
  static void plain(Node& node);

  // Nothing is to be seen when all abilities show the same as before. Changes that come while it waits behind a window
  // are shown as one.
  void Show(const MonsterAbilityContext& before, const MonsterAbilityContext& after);
  Routine rollNumber(int start, int end, float duration);  // counts the power up or down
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
