#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Entrance animation of a window's parts. The window plays it whenever it is shown.
class WidgetFadeInEffect : public Component {
 public:
  static constexpr bool needsArt = true;
  List<Live<Node>> objs = empty;
  Ease ease = Ease::OutQuad;
  FIELDS(objs, ease)

  virtual void Play() {}
  virtual void Stop();  // moves all parts to their final state
  virtual void SetObjects(List<Live<Node>> objects) { objs = std::move(objects); }
};

// Slides parts in from a side of the screen. Those nearest to a pivot start first.
class WidgetFadeInEffect_FromSide : public WidgetFadeInEffect {
 public:
  ENUM(FromSide, Left, Right, Top, Bottom, BothSide);
  Vector2 pivotRate{0.5f, 0};         // position of the pivot, as a fraction of the screen size
  Vector2 delayPerLine{0.1f, 0.07f};  // seconds for each column (x) and line (y) of parts between a part and the pivot
  FromSide fromSide{};
  float duration = 0.4f;
  float fromDist = 700;
  FIELDS(base<WidgetFadeInEffect>(this), pivotRate, delayPerLine, fromSide, duration, fromDist)

  void Play() override;
  void Stop() override;
  void SetObjects(List<Live<Node>> objects) override;

 private:
  struct ElemData {
    Live<Node> tr;
    Vector3 oriPos, fromDir;
    int gapX = 0, gapY = 0;  // distance from the pivot, in steps of ten units
    float delay = 0;
  };
  void build();
  ElemData elemOf(Node& object) const;
  List<ElemData> elems_ = empty;
};

// Shrinks parts to their final size, one after another.
class WidgetFadeInEffect_ScaleUp : public WidgetFadeInEffect {
 public:
  float delayPerObj = 0.1f, scaleDuration = 0.2f;  // seconds
  float fromScale = 1.3f, toScale = 1;
  FIELDS(base<WidgetFadeInEffect>(this), delayPerObj, scaleDuration, fromScale, toScale)

  void Play() override;
};

}  // namespace Kelvo
