#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct TeamUniqueElementSchemaBase;
}

namespace Kelvo {

// The pet or vehicle that is fed automatically, and the items that it may get.
struct AutoFeedSetting : Record {
  uint64_t petId = 0, vehicleId = 0;      // 0 if there is none; the pet has priority
  bool strengthen = false, tier = false;  // whether strengthened items, and items with a tier, may be fed
  FIELDS(petId, vehicleId, strengthen, tier)
};

// Feeds the selected pet or vehicle with equipment that the hero finds in automatic battle.
class AutoFeedManager : public Module<AutoFeedManager> {
 public:
  const Ref<AutoFeedSetting>& GetSetting() const { return setting_; }  // null while automatic feeding is off
  void StartAutoFeed(Ref<AutoFeedSetting> setting) { setting_ = std::move(setting); }
  void StopAutoFeed() { setting_ = nullptr; }

  // Feeds the item if the setting allows it. Returns the pet or vehicle that gets it, or null.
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
