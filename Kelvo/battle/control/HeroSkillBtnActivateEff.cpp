/*
 * Shows a node for a fixed time as a flash, with one stored routine that each new Show() replaces.
 * doScale() is independent of it and animates the component's own node.
 */
#include "Kelvo/battle/control/HeroSkillBtnActivateEff.h"

#include "engine/play/Tween.h"
#include "engine/ui/Canvas.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(HeroSkillBtnActivateEff)

void HeroSkillBtnActivateEff::onWake() { SceneHelper::setActive(eff, false); }
void HeroSkillBtnActivateEff::onDisable() { SceneHelper::setActive(eff, false); }

void HeroSkillBtnActivateEff::Show() {
  node().setActive(true);
  // Otherwise the old routine would end the new flash early: with calls 1 s apart, after 0.2 s.
  stop(coPlayEff_);
  coPlayEff_ = start(playEff());
}

Routine HeroSkillBtnActivateEff::playEff() {
  constexpr float length = 1.2f;
  SceneHelper::setActive(eff, false);
  SceneHelper::setActive(eff, true);
  co_await seconds(length);
  SceneHelper::setActive(eff, false);
}

void HeroSkillBtnActivateEff::doScale(const Vector3& start, const Vector3& end, const Colour& color) {
  auto graphic = node().get<Graphic>();
  node().setScale(start);
  if (graphic) {
    graphic->colour = color;
    tweenAlpha(*graphic, 0, 0.5f);
  }
  // Outlasts the 0.5 fade, so the colour reset at the end is not overwritten.
  tweenScale(node(), end, 0.6f).onDone([self = Live(*this), graphic] {
    if (!self) return;
    self->node().setScale(Vector3::one);
    if (graphic) graphic->colour = {};
    self->node().setActive(false);
  });
}

}  // namespace Kelvo
