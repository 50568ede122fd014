#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace Kelvo {

// A gauge that starts over in the next colour each time it is full.
struct SetStateColor {
  int maxGauge = 0;  // value that fills the gauge once
  List<Colour> stateColors = empty;
  FIELDS(maxGauge, stateColors)

  struct Lap {
    float share = 0;
    int colour = 0;
  };
  Lap lapOf(float value) const;
  int CalcColorIndex(int lap) const { return stateColors.isEmpty() ? 0 : lap % stateColors.size(); }
  float calcRate(float value) const;
};

// An ability of a character, with its gauge.
class CharacterStatsWidget : public Component {
 public:
  MonsterAbilityType type{};
  Live<Slider> slider;
  Live<Label> tmp_typetxt, tmp_val;
  SetStateColor setStateColors;
  FIELDS(type, slider, tmp_typetxt, tmp_val, setStateColors)
  void plain(Node& node);

  void Set(const MonsterAbilityContext* context);  // null clears the widget

 private:
  void SetSlider(float value);
  void addSecondGauge();
  Live<Slider> sliderForeground_;  // in front of `slider`
  Live<Image> firstForeground_, secondForeground_;
};

}  // namespace Kelvo
