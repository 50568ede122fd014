#pragma once
#include "Kelvo/screens/options/OptionSlider.h"

namespace Kelvo {

// Sliders for the health and mana below which potions are used automatically. A change takes effect immediately, and is
// sent to the server when the sliders are closed.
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
