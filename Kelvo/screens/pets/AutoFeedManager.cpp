/*
 * Decides whether a found item may be fed to the selected pet or vehicle, and sends the request
 * that does it. OnGetEquip() picks the eater, checks the item against the setting and calls
 * Feed(). The inventory and the eater change when the reply arrives, not when the request is sent.
 * PetTraits and VehicleTraits supply the types and fields in which the two kinds differ.
 */
#include "Kelvo/screens/pets/AutoFeedManager.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoFeedSetting)

// --- items to feed

// Allows only equipment for a lower level than the worn item in the same slot.
bool AutoFeedManager::IsItemToFeed(const ItemSchema& item, const AutoFeedSetting& setting) {
  auto team = Session::getTeamInfo();
  auto row = item.data();
  if (!team || !row || item.GetFlag(ItemFlag::Locked)) return false;
  auto worn = team->inventory->getEquipItem(row->slot);
  auto wornRow = worn ? worn->data() : nullptr;
  // With a worn item for level 30, an item for level 29 passes and one for level 30 doesn't. An
  // empty slot counts as level 0, so an item for level 0 or above is kept.
  return row->reqLvMin < (wornRow ? wornRow->reqLvMin : 0) && !item.unidentified() &&
         (item.strengthen == 0 || setting.strengthen) && (item.tier == 0 || setting.tier);
}

List<Ref<ItemSchema>> AutoFeedManager::GetItemsToFeed(const List<Ref<ItemSchema>>& items,
                                                      const AutoFeedSetting& setting) {
  List<Ref<ItemSchema>> found = empty;
  for (auto& item : items)
    if (IsItemToFeed(*item, setting)) found.add(item);
  return found;
}

// --- feeding

template <class T>
Ref<TeamUniqueElementSchemaBase> AutoFeedManager::GetFeedTo(uint64_t id) const {
  auto team = Session::getTeamInfo();
  auto owned = team ? T::find(*team, id) : nullptr;
  // An eater at its maximum level is treated like one that isn't found, so nothing is sent for it.
  if (!owned || owned->GetLevel() >= Data::table<LevelTable>()->GetMaxLevel(T::levelTable)) return nullptr;
  return owned;
}

Ref<TeamUniqueElementSchemaBase> AutoFeedManager::OnGetEquip(const Ref<ItemSchema>& item) {
  if (!setting_) return nullptr;
  bool isPet = setting_->petId != 0;
  auto eater = isPet ? GetFeedTo<PetTraits>(setting_->petId) : GetFeedTo<VehicleTraits>(setting_->vehicleId);
  if (!eater || !IsItemToFeed(*item, *setting_)) return nullptr;
  if (!isPet)
    Feed<VehicleTraits>(eater->Id, *item);
  else if (!GetItemsToFeed(Session::getTeamInfo()->inventory->items, *setting_).isEmpty())  // not if the bag was full
    Feed<PetTraits>(eater->Id, *item);
  return eater;
}

template <class T>
void AutoFeedManager::Feed(uint64_t id, const ItemSchema& item) {
  auto request = make<typename T::LevelUp>();
  (*request).*T::eaterId = id;
  request->itemUids = {item.Id};
  request->materials = empty;
  NetMsgExtension::Request(request, *this, [request](AutoFeedManager&, typename T::LevelUp::Result& reply) {
    // Looked up again because the team may be gone by the time the reply arrives.
    auto team = Session::getTeamInfo();
    if (!team) return;
    {
      // The inner block ends the helper's life after both changes and before the inventory event
      // is raised.
      BattlePowerUpHelper power(false);
      for (auto eaten : request->itemUids) team->inventory->removeItem(eaten);
      T::update(*team, *(reply.*T::eater));
    }
    Session::fireInventoryModified();
  });
}

}  // namespace Kelvo
