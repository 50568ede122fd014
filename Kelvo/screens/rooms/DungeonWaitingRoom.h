#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Here a party gathers before its dungeon.
class DungeonWaitingRoom : public WidgetWindow {
 public:
  static inline bool Active = false;  // while it is shown
  uint64_t roomId = 0;
  bool shouldBeClosedByOthers() const override { return false; }
  void Set(uint64_t id, const Text& /*fieldId*/, bool /*isPublic*/, bool /*isAutoStart*/) { roomId = id; }
};

class DungeonWaitingRoom_ShowDownSingle : public DungeonWaitingRoom {};

}  // namespace Kelvo
