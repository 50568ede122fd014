#pragma once
#include "Kelvo/battle/control/GroundMark.h"

namespace Kelvo {

// Marks on the ground where a skill acts, while somebody aims or for a moment after he has struck.
class SkillTargetingEffect : public GroundMark {
 public:
  ENUM(State, Hide, Targeting, Waiting, Fading);

  Colour lineWaitingColor{1, 0, 0, 0.3f};
  float fadeDuration = 1;  // seconds
  // Of the area:
  Colour circleColor{1, 0, 0, 0.8f}, circleWaitingColor{1, 0, 0, 0.3f}, fadeStartColor{1, 0, 0, 0.8f};
  Gradient boxLineColor, arcLineColor, circleLineColor;  // along the edge; their opacity stays in all states
  FIELDS(base<GroundMark>(this), lineWaitingColor, fadeDuration, circleColor, circleWaitingColor, fadeStartColor,
         boxLineColor, arcLineColor, circleLineColor)

  void init(Ptr<const SkillData> skillData);  // once
  void onSkillExecuted(const Vector3& pos);
  // The same at the place that a skill of this unit strikes, turned as it strikes.
  void showStrike(Monster& monster, const Skill& skill, const Vector3& targetPos);
  void show();
  void hide();
  State CurState() const { return state_; }
  void SetLineColor(const Colour& color);
  static float CalcUv(const Vector3& pos, float maxDist);  // how far out a place is: 0 in the middle, 1 at the edge

  void onFrame() override;

 private:
  void enter(State state);
  State state_ = State::Hide;
  List<Gradient::AlphaKey> srcAlphaKeys_ = empty;
};

}  // namespace Kelvo
