#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Fades what is below its node, each graphic between shares of the opacity that it has. Parts with a tween of their own
// are theirs.
class AlphaTween : public Component {
 public:
  float s = 1, e = 0;
  float duration = 2, startDelay = 0;  // seconds
  EaseValue::Method easeType{};
  EaseValue::Style style{};
  bool autoPlay = true;              // from the start, whenever it is switched on
  bool deactivateGameObject = true;  // at the end of one that runs once
  FIELDS(s, e, duration, startDelay, easeType, style, autoPlay, deactivateGameObject)

  void Play(Callback<> callback = {});  // which runs at the end of one that runs once
  void Reset();                         // stands at the start
  void setPauseAt(float seconds);       // stands where it is after that time
  void apply();
  void playTween();  // once and evenly, whatever style and easing say

  void onEnable() override;
  void onFrame() override;
  void onDestroy() override { callback_ = nullptr; }  // it may hold what is above

 private:
  struct Faded {
    Live<Graphic> graphic;
    Colour colour;
  };
  void show(float alpha);

  List<Faded> graphics_;
  Callback<> callback_;
  Tween tween_;
  bool updating_ = false;
  float elapsed_ = 0;
};

}  // namespace Kelvo
