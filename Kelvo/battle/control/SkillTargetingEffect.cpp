/*
 * Colours the ground mark of a skill according to its state. init() builds the mark and must run
 * before the colours can change; show(), hide() and onSkillExecuted() switch the state through
 * enter(), and onFrame() then recolours the outline and the area. showStrike() first places the
 * mark at the point of impact and then lets it fade.
 */
#include "Kelvo/battle/control/SkillTargetingEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/view/Renderer.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillTargetingEffect)

// The mark that warns of a boss. The ground and the units on it must remain visible.
void SkillTargetingEffect::plain(Node&) {
  lineWaitingColor = {1, 0.25f, 0.15f, 1};
  fadeStartColor = {1, 0.1f, 0.05f, 0.5f};
  fadeDuration = 2.5f;
}

void SkillTargetingEffect::init(Ptr<const SkillData> skillData) {
  if (!skillData) return;
  auto area = SkillArea::of(*skillData, {count, baseHeight});
  build(area);
  auto colours = area.shape == SkillArea::Shape::Box   ? boxLineColor
                 : area.shape == SkillArea::Shape::Arc ? arcLineColor
                                                       : circleLineColor;
  // SetLineColor() only changes existing keys, so without at least one of each kind the outline
  // couldn't take a colour.
  if (colours.colours.isEmpty()) colours.colours.add({});
  if (colours.alphas.isEmpty()) colours.alphas.add({});
  // SetLineColor() overwrites the alpha values of the line and therefore starts from this copy. A
  // key of 0.5 with a colour of 0.5 gives 0.25 in every frame instead of shrinking further.
  srcAlphaKeys_ = colours.alphas;
  line()->colours = std::move(colours);
}

void SkillTargetingEffect::enter(State state) {
  node().setActive(state != State::Hide);
  state_ = state;
  time = 0;
}

void SkillTargetingEffect::show() { enter(State::Targeting); }
void SkillTargetingEffect::hide() { enter(State::Hide); }
void SkillTargetingEffect::onSkillExecuted(const Vector3&) {
  enter(State::Fading);
  fade();  // otherwise, it would be white in this frame
}

void SkillTargetingEffect::showStrike(Monster& monster, const Skill& skill, const Vector3& targetPos) {
  auto& data = skill.getData();
  auto pivot = skill.getRangePivotPos(0, targetPos);
  node().setWorldPos(pivot);
  if (data.rangeType == MonsterSkillRangeType::MultiTargetInBox || data.rangeType == MonsterSkillRangeType::Arc) {
    auto dir = monster.getDirection();
    // A skill for the nearest target points from its pivot to the target, whichever way the unit
    // looks. Without the height difference, the mark stays level.
    if (data.targetType == MonsterSkillTargetType::Nearest)
      dir = Vector3{targetPos.x - pivot.x, 0, targetPos.z - pivot.z}.GetNormalized();
    // If the target is exactly at the pivot, there is no direction and the mark keeps its
    // rotation.
    if (dir.sqrMagnitude() > 0) node().setWorldRot(Quaternion::LookRotation(dir));
  }
  onSkillExecuted(targetPos);
}

void SkillTargetingEffect::SetLineColor(const Colour& color) {
  if (!line()) return;
  auto& colours = line()->colours;
  for (auto& key : colours.colours) key.colour = color;
  for (int i = 0; i < colours.alphas.size(); ++i)
    colours.alphas[i].alpha = (srcAlphaKeys_.has(i) ? srcAlphaKeys_[i].alpha : 1) * color.a;
}

float SkillTargetingEffect::CalcUv(const Vector3& pos, float maxDist) {
  // The height is ignored: x = 3 and z = 4 with a maxDist of 10 give 0.5.
  return std::min(std::hypot(pos.x, pos.z) / maxDist, 1.f);
}

void SkillTargetingEffect::onFrame() {
  if (state_ == State::Targeting) {
    SetLineColor(pulse());
    setTint(circleColor);
  } else if (state_ == State::Waiting) {
    SetLineColor(lineWaitingColor);
    setTint(circleWaitingColor);
  } else if (state_ == State::Fading) {
    time += frameTime.delta;
    // Returns before fade(), which would compute a negative alpha from here on.
    if (time > fadeDuration) return hide();
    fade();
  }
}

void SkillTargetingEffect::fade() {
  // After 0.5 of 2.5 seconds, 0.8 of the alpha is left. A duration of 0 would divide by zero, so
  // nothing is left then.
  auto faded = [left = fadeDuration > 0 ? 1 - time / fadeDuration : 0](Colour colour) {
    colour.a *= left;
    return colour;
  };
  SetLineColor(faded(lineWaitingColor));
  setTint(faded(fadeStartColor));
}

}  // namespace Kelvo
