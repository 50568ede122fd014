/*
 * Implements the stored records of items and stacks: their serialization, option slots, flags and
 * copies for the warehouse. An item's own flags are combined with those of its design row, which
 * is looked up by type on each call and may be null. The rating cache of an item depends on its
 * other members, so reading, copying and changing options reset it.
 */
#include "KelvoBattleLib/model/items/ItemRecords.h"

#include <algorithm>

#include "KelvoBattleLib/tables/content/ExchangeTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

RECORDS(WarehouseItemSchema, WarehouseMaterialSchema, ItemSkillBuffSchema, PotionAbsoluteValue)

void ItemSchema::sync(ISynchronizer& s) {
  ISynchronizer::visitLists(s, *this);
  // Reading may have replaced members that the rating depends on. A level of -1 means that nothing
  // is cached.
  if (cachedChrLevel_ != -1 && s.reading()) ClearCachedRating();
}

void MaterialSchema::sync(ISynchronizer& s) {
  s.all("teamId, subId, num, expiredTick", teamId, subId, num, expiredTick);
  if (s.lists() != ISynchronizer::Lists::Members) {
    bool destroyed = false;
    // When reading, the value is consumed and dropped.
    s("destroyed", destroyed);  // unused, but part of the format
  } else if (!s.reading()) {
    int type = subId;
    s("type", type);  // redundant with subId
  }
}

// The row isn't cached, since CopyFrom() may change the type of an item.
Ptr<const ItemData> IBelongItem::data() const { return Data::GetItemData(itemType()); }

bool IPeriodItemUtil::isEnd(uint32_t periodEndTime) {
  // 0 means no time limit. An end time equal to the current time hasn't passed yet.
  return periodEndTime != 0 && periodEndTime < TimeUtil::GetCurrentUSec();
}

// --- items

Ref<ItemSchema> ItemSchema::createTmp(ItemType itemType) {
  auto item = make<ItemSchema>(Uid::genUnique(), 0);
  item->type = int(itemType);
  item->flag = 1;
  item->strengthen = 10;
  item->tier = 1;
  item->option0 = item->option1 = item->option2 = item->option3 = 1;
  item->optionSlotGrade = 3;
  return item;
}

void ItemSchema::CopyFrom(const ItemSchema& src) {
  auto id = Id;
  auto team = teamId;
  *this = src;
  // The assignment has overwritten the keys too, so they are restored. Otherwise this record would
  // pass for src in storage.
  Id = id;
  teamId = team;
  ClearCachedRating();
}

std::string ItemSchema::BuildEquiped(uint64_t team) { return where("teamId", team) + " AND \"equipedSlot\" > 0"; }

// The position in this table is the slot number, so the order must not change.
static constexpr OmitIfZero<int> ItemSchema::* options[ItemSchema::MaxTotalSlotCount] = {
    &ItemSchema::option0, &ItemSchema::option1, &ItemSchema::option2, &ItemSchema::option3};

static bool isOptionSlot(int slot) { return slot >= 0 && slot < ItemSchema::MaxTotalSlotCount; }

int ItemSchema::GetOption(int slot) const { return isOptionSlot(slot) ? (this->*options[slot]).value : 0; }

int ItemSchema::getCurOptionCount() const {
  return int(std::ranges::count_if(options, [&](auto option) { return (this->*option).value != 0; }));
}

int ItemSchema::addOption(int optionId) {
  ClearCachedRating();
  for (int slot = 0; slot < MaxTotalSlotCount; ++slot) {
    // Fills gaps first: with slots 0 and 2 taken, the option goes to slot 1.
    if (GetOption(slot) != 0) continue;
    this->*options[slot] = optionId;
    return slot;
  }
  return -1;
}

void ItemSchema::removeOption(int slot, int optionId) {
  ClearCachedRating();
  // The comparison protects an option that has meanwhile taken the slot.
  if (isOptionSlot(slot) && GetOption(slot) == optionId) this->*options[slot] = 0;
}

bool ItemSchema::GetFlag(ItemFlag f, bool itemOnly) const {
  if (flag.value & int(f)) return true;
  // For an unknown type there is no row, so only the item's own flags count.
  auto row = itemOnly ? nullptr : data();
  return row && row->GetFlag(f);
}

bool ItemSchema::noTrade() const {
  if (!GetFlag(ItemFlag::NoTrade)) return false;
  auto forced = Data::table<ExchangeForcedTradableTable>();
  // The table can only lift the ban. If it isn't loaded, the flag stands.
  return !forced || !forced->IsForcedTradable(itemType());
}

bool ItemSchema::noInherit() const {
  if (GetFlag(ItemFlag::NoInherit)) return true;
  auto row = data();
  return row && row->isCashAccessory();
}

// --- warehouse rows

WarehouseItemSchema::WarehouseItemSchema(uint64_t character, const ItemSchema& item) : char_id(character) {
  CopyFrom(item);
  // CopyFrom() leaves out the keys, so the id is copied here. teamId keeps its default, and
  // char_id names the owner instead.
  Id = item.Id;
}
std::string WarehouseItemSchema::BuildCharWhere(uint64_t character) { return where("char_id", character); }

std::string WarehouseMaterialSchema::BuildCharWhere(uint64_t character) { return where("char_id", character); }
std::string WarehouseMaterialSchema::BuildUniqueWhere(uint64_t character, int sub) {
  return where("char_id", character) + " AND " + where("subId", sub);
}

}  // namespace KelvoBattleLib
