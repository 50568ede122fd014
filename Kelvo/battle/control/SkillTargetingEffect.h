#pragma once
#include "Kelvo/battle/control/GroundMark.h"

namespace Kelvo {

// Marks the area of a skill on the ground, while aiming and for a moment after the skill was used.
class SkillTargetingEffect : public GroundMark {
 public:
  ENUM(State, Hide, Targeting, Waiting, Fading);

  Colour lineWaitingColor{1, 0, 0, 0.3f};
  float fadeDuration = 1;  // seconds
  // Colours of the area:
  Colour circleColor{1, 0, 0, 0.8f}, circleWaitingColor{1, 0, 0, 0.3f}, fadeStartColor{1, 0, 0, 0.8f};
  // Colours along the outline; their alpha values apply in all states.
  Gradient boxLineColor, arcLineColor, circleLineColor;
  FIELDS(base<GroundMark>(this), lineWaitingColor, fadeDuration, circleColor, circleWaitingColor, fadeStartColor,
         boxLineColor, arcLineColor, circleLineColor)

  void plain(Node& node);

  void init(Ptr<const SkillData> skillData);  // call only once
  void onSkillExecuted(const Vector3& pos);
  // Same as onSkillExecuted(), but also moves and rotates the mark to where the unit's skill hits.
  void showStrike(Monster& monster, const Skill& skill, const Vector3& targetPos);
  void show();
  void hide();
  State CurState() const { return state_; }
  void SetLineColor(const Colour& color);
  static float CalcUv(const Vector3& pos, float maxDist);  // distance from the centre, from 0 to 1 at maxDist

  void onFrame() override;

 private:
  void enter(State state);
  void fade();
  State state_ = State::Hide;
  List<Gradient::AlphaKey> srcAlphaKeys_ = empty;
};

}  // namespace Kelvo
