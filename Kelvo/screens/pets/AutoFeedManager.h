#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct ItemSchema;
struct TeamUniqueElementSchemaBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Which pet or vehicle eats what the hero finds.
struct AutoFeedSetting : Record {
  uint64_t petId = 0, vehicleId = 0;      // 0 for none; the pet comes first
  bool strengthen = false, tier = false;  // whether good items may be fed, too
  FIELDS(petId, vehicleId, strengthen, tier)
};

class AutoFeedManager : public Module<AutoFeedManager> {
 public:
  // The pet or vehicle that eats it, or none.
  virtual Ref<TeamUniqueElementSchemaBase> OnGetEquip(const Ref<ItemSchema>& item) = 0;
  virtual void StopAutoFeed() = 0;
  Ref<AutoFeedSetting> setting;  // none while nothing is fed
};

}  // namespace Kelvo
