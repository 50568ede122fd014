#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct EventDataInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The server's happy hours.
class GlobalDropManager : public Module<GlobalDropManager> {
 public:
  ENUM(HotTimeType, None, Exp, FieldDrop, ItemCombine, ItemStrengthen, PetCombine, VehicleCombine, CraftGrade,
       CraftTier, CraftSocket);
  Event<> onChanged;
  virtual float rate(HotTimeType type) const = 0;  // 0.5 for half as much again
  virtual const List<Ref<EventDataInfo>>& GetActivateds() const = 0;
  virtual List<std::pair<HotTimeType, float>> GetList() const = 0;
  bool anyHottime() const { return GetList().size() > 0; }
};

}  // namespace Kelvo
