#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(ArenaResult, Win, Lose, Draw);

// A number that counts from an old value to a new one, beside an icon for the result.
class UpdownText : public Component {
 public:
  Live<Image> up, down, draw;
  Live<Label> txt;
  float space = 5;
  Ease ease = Ease::OutQuad;
  float duration = 2, delay = 0;  // seconds
  bool withComma = true;
  FIELDS(up, down, draw, txt, space, ease, duration, delay, withComma)

  void Set(int before, int after, ArenaResult result);
  void setCur(int val);
  int getCur() const { return curval_; }
  void Layout();

 private:
  ArenaResult result_{};
  int curval_ = 0;
  Tween tween_;
};

}  // namespace Kelvo
