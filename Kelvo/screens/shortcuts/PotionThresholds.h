#pragma once
#include "Kelvo/screens/options/OptionSlider.h"

namespace Kelvo {

// Below which share of health and mana potions are drunk by themselves. A change counts at once; the server hears of it
// when the sliders go.
class PotionThresholds {
 public:
  void init(WidgetBase& owner, Live<OptionSlider> hp, Live<OptionSlider> mp);
  void reload();
  void send();

 private:
  Live<OptionSlider> hp_, mp_;
  bool changed_ = false;
};

}  // namespace Kelvo
