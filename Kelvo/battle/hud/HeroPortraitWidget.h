/*
 * Declares a component that takes a race in two ways, takes a state postfix separately and reports
 * a race.
 */
#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// The face of a race.
class HeroPortraitWidget : public Component {
 public:
  void SetFull(const RaceType& race, bool withPivot);
  void Set(const RaceType& race, bool ingame, bool withPivot);
  void SetState(const Text& postfix);
  RaceType raceType() const;
};

}  // namespace Kelvo
