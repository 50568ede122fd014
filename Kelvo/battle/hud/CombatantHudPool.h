#pragma once
#include "Kelvo/battle/hud/CombatantHud.h"

namespace Kelvo {

// Keeps the plates of fighters who have left.
class CombatantHudPool : public Module<CombatantHudPool> {
 public:
  Live<CombatantHud> Get(CombatantHud::HudType type);
  void Release(CombatantHud& hud);
  void Reserve();
  using ModuleBase::Release;
  Routine Init() override;
};

}  // namespace Kelvo
