#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

// Health bar of a unit with its shields. A boss has several bars, one behind the other.
class HPBarWidget : public Component {
 public:
  // Overlapping sliders. Each reaches from the left to the end of its section.
  Live<Slider> hp, none, magical, physical;
  Live<Label> hpText;
  Live<Image> bgGage;                        // the next bar, behind the current one
  bool useValueMode = false;                 // for bosses, which have several bars
  List<Asset<Sprite>> hpBarResList = empty;  // sprite of each bar, sorted by name; the last bar comes first
  FIELDS(hp, none, magical, physical, hpText, bgGage, useValueMode, hpBarResList)
  void plain(Node& node);
  void createPlainBars();  // sprites for the bars of a boss

  void Set(const Monster* monster);
  int getCurGauge() const { return curHpGauge_; }
  static int getBossGaugeCount(BaseAbilityClassType classType);

  void onWake() override;

 private:
  bool showRates(const Monster::HpAndShields& shares);
  bool showValues(const Monster& monster);
  void showShields(const Monster::HpAndShields& shields);

  int maxGaugeCount_ = 0;
  float maxMonsterHp_ = 0;
  int curHpGauge_ = 0;  // index of the current bar; 0 is the last one
  Monster::HpAndShields shown_{-1, -1, -1, -1};
  float maxHp_ = -1;
};

}  // namespace Kelvo
