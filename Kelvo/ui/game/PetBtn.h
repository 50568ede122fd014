#pragma once
#include "Kelvo/ui/game/CompanionBtn.h"

namespace Kelvo {

class PetBtn : public CompanionBtn<PetSchema> {
 public:
  Live<Node> searching, searchFinishMark;  // shown while the pet is out searching, and once it is back
  Live<Label> tmp_searchingRemain;
  FIELDS(riding, selected, rebuyable, icon, fatigueGauge, tmp_fatigueLabel, searching, tmp_searchingRemain, grade,
         expiredAlert, tmp_level, searchFinishMark, locked)
  static void plain(Node& node);

 protected:
  void refresh() override;

 private:
  uint32_t countsTo_ = 0;
};

}  // namespace Kelvo
