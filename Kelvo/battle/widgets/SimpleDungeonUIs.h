#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

// Modes that show nothing but what all do.
namespace Kelvo {

class DailyDungeonUI : public DungeonUI {
 public:
  FIELDS(base<DungeonUI>(this))
  void OnExit() override;
};

class DatingDungeonUI : public DungeonUI {
 public:
  FIELDS(base<DungeonUI>(this))
  void OnExit() override;
};

}  // namespace Kelvo
