#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Entrance of a window's parts when it opens. The window plays it after each show.
class WidgetFadeInEffect : public Component {
 public:
  static constexpr bool needsArt = true;
  List<Live<Node>> objs = empty;
  Ease ease = Ease::OutQuad;
  FIELDS(objs, ease)

  virtual void Play() {}
  virtual void Stop();  // everything stands where it belongs
  virtual void SetObjects(List<Live<Node>> objects) { objs = std::move(objects); }
};

// Parts slide in from a side, those nearest to a place of the screen first.
class WidgetFadeInEffect_FromSide : public WidgetFadeInEffect {
 public:
  ENUM(FromSide, Left, Right, Top, Bottom, BothSide);
  Vector2 pivotRate{0.5f, 0};         // that place, in shares of the screen
  Vector2 delayPerLine{0.1f, 0.07f};  // seconds for each line of objects between, along each axis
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
    int gapX = 0, gapY = 0;  // from the place, in steps of ten units
    float delay = 0;
  };
  void build();
  ElemData elemOf(Node& object) const;
  List<ElemData> elems_ = empty;
};

// Parts shrink into their places, one after the other.
class WidgetFadeInEffect_ScaleUp : public WidgetFadeInEffect {
 public:
  float delayPerObj = 0.1f, scaleDuration = 0.2f;  // seconds
  float fromScale = 1.3f, toScale = 1;
  FIELDS(base<WidgetFadeInEffect>(this), delayPerObj, scaleDuration, fromScale, toScale)

  void Play() override;
};

}  // namespace Kelvo
