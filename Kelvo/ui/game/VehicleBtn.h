/*
 * Adapts the companion button to vehicle data, with a plain template and a refresh() of its own.
 */
#pragma once
#include "Kelvo/ui/game/CompanionBtn.h"

namespace Kelvo {

class VehicleBtn : public CompanionBtn<VehicleSchema> {
 public:
  FIELDS(riding, selected, rebuyable, icon, fatigueGauge, tmp_fatigueLabel, expiredAlert, grade, tmp_level, locked)
  static void plain(Node& node);

 protected:
  void refresh() override;  // updates the fatigue gauge
};

}  // namespace Kelvo
