#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Fades the graphics below its node, relative to their own opacity. Skips graphics that have their own AlphaTween.
class AlphaTween : public Component {
 public:
  float s = 1, e = 0;
  float duration = 2, startDelay = 0;  // seconds
  EaseValue::Method easeType{};
  EaseValue::Style style{};
  bool autoPlay = true;              // restarts on each activation
  bool deactivateGameObject = true;  // when a Style::Once animation ends
  FIELDS(s, e, duration, startDelay, easeType, style, autoPlay, deactivateGameObject)

  void Play(Callback<> callback = {});  // the callback runs when a Style::Once animation ends
  void Reset();                         // stops at the start
  void setPauseAt(float seconds);       // stops at the state after this time
  void apply();
  void playTween();  // plays once and linearly, ignoring style and easeType

  void onEnable() override;
  void onFrame() override;
  void onDestroy() override { callback_ = nullptr; }  // the callback may keep parent objects alive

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
