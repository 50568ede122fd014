#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct TeamUniqueElementSchemaBase;
}

namespace Kelvo {

// Pet or vehicle that eats what the hero finds.
struct AutoFeedSetting : Record {
  uint64_t petId = 0, vehicleId = 0;      // 0 for none; the pet comes first
  bool strengthen = false, tier = false;  // whether good items may be fed, too
  FIELDS(petId, vehicleId, strengthen, tier)
};

// Feeds the player's favourite with equipment that the hero finds while he fights by himself.
class AutoFeedManager : public Module<AutoFeedManager> {
 public:
  const Ref<AutoFeedSetting>& GetSetting() const { return setting_; }  // none while nothing is fed
  void StartAutoFeed(Ref<AutoFeedSetting> setting) { setting_ = std::move(setting); }
  void StopAutoFeed() { setting_ = nullptr; }

  // The pet or vehicle that eats it, or none.
  Ref<TeamUniqueElementSchemaBase> OnGetEquip(const Ref<ItemSchema>& item);

  static bool IsItemToFeed(const ItemSchema& item, const AutoFeedSetting& setting);
  static List<Ref<ItemSchema>> GetItemsToFeed(const List<Ref<ItemSchema>>& items, const AutoFeedSetting& setting);

  Routine Init() override { co_return; }
  void OnLogOut() override { StopAutoFeed(); }

 private:
  template <class T>
  Ref<TeamUniqueElementSchemaBase> GetFeedTo(uint64_t id) const;
  template <class T>
  void Feed(uint64_t id, const ItemSchema& item);
  Ref<AutoFeedSetting> setting_;
};

}  // namespace Kelvo
