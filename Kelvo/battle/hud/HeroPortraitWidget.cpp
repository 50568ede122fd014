/*
 * Gives the portrait empty bodies: the setters ignore their arguments, and raceType returns a
 * default RaceType.
 */
#include "Kelvo/battle/hud/HeroPortraitWidget.h"

namespace Kelvo {

void HeroPortraitWidget::SetFull(const RaceType&, bool) {}
void HeroPortraitWidget::Set(const RaceType&, bool, bool) {}
void HeroPortraitWidget::SetState(const Text&) {}
RaceType HeroPortraitWidget::raceType() const { return {}; }

}  // namespace Kelvo
