#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

struct ItemData;

// An entry of the inventory: an item, or a stack of a countable type.
struct IBelongItem : ISchema {
  static constexpr uint32_t FixedFlag = 1;
  // 0 if owned, FixedFlag if the player has fixed it, otherwise the second at which it expires.
  OmitIfZero<uint32_t> expiredTick;

  virtual ItemType itemType() const = 0;
  virtual bool isStackable() const = 0;
  virtual uint64_t ID() const = 0;  // for a stack, its type

  Ptr<const ItemData> data() const;  // null for an unknown type

  void setBelong() { expiredTick = 0; }
  uint32_t ExpirationTime() const { return expiredTick; }
  bool HasExpiration() const { return expiredTick.value > FixedFlag; }
  bool isFixed() const { return expiredTick.value == FixedFlag; }
  void SetFixed(bool val) { expiredTick = val ? FixedFlag : 0; }  // either value ends the expiration
};

// An owned item, that is equipment or a costume, with its strength and options.
struct ItemSchema : IBelongItem {
  TYPE_CODE(353)
  static constexpr auto& dbIndexes = TeamUniqueElementSchemaBase::dbIndexes;
  static constexpr int MaxTotalSlotCount = 4;

  ItemSchema() = default;
  ItemSchema(uint64_t id, uint64_t team) : Id(id), teamId(team) {}
  static Ref<ItemSchema> createTmp(ItemType itemType);  // creates a strong item without an owner, for previews

  uint64_t Id = 0;
  TeamId teamId;
  int type = 0;
  OmitIfZero<uint8_t> strengthen;
  OmitIfZero<uint8_t> tier;
  OmitIfZero<int> option0, option1, option2, option3;  // 0 for an empty slot
  OmitIfZero<int> flag;                                // bits of ItemFlag
  OmitIfZero<uint8_t> optionSlotGrade;
  OmitIfZero<ItemSlotType> equipedSlot;  // None if it isn't equipped
  OmitIfZero<uint32_t> periodEndTime;
  FIELDS(Id, teamId, type, flag, strengthen, tier, option0, option1, option2, option3, named("grade", optionSlotGrade),
         equipedSlot, expiredTick, named("termEndTime", periodEndTime))
  MEMBERS(Id, teamId, type, strengthen, tier, option0, option1, option2, option3, flag, optionSlotGrade, equipedSlot,
          expiredTick, periodEndTime)
  void CopyFrom(const ItemSchema& src);  // copies everything except the keys

  ItemType itemType() const override { return ItemType(type); }
  bool isStackable() const override { return false; }
  uint64_t ID() const override { return Id; }
  std::string QueryWhere() const override { return TeamUniqueElementSchemaBase::BuildUniqueWhere(Id); }
  static std::string BuildEquiped(uint64_t team);  // selects the equipped items of a character

  bool equiped() const { return equipedSlot.value != ItemSlotType::None; }

  // --- options

  int GetOption(int slot) const;  // 0 if the slot is empty or doesn't exist
  int getCurOptionCount() const;
  bool hasOption() const { return getCurOptionCount() > 0; }
  int addOption(int optionId);  // returns the slot used, which is the first empty one, or -1 if all are taken
  void removeOption(int slot, int optionId);  // no effect if the slot holds another option

  // --- flags

  void SetFlag(ItemFlag f) { flag.value |= int(f); }
  void SetFlag(ItemFlag f, bool on) { on ? SetFlag(f) : UnsetFlag(f); }
  void UnsetFlag(ItemFlag f) { flag.value &= ~int(f); }
  // Checks the item's own flags and, unless itemOnly, those of its design row.
  bool GetFlag(ItemFlag f, bool itemOnly = false) const;

  bool belong() const { return GetFlag(ItemFlag::Belong); }
  bool gotcha() const { return GetFlag(ItemFlag::Gotcha); }
  bool initialCostume() const { return GetFlag(ItemFlag::InitialCostume); }
  bool unidentified() const { return GetFlag(ItemFlag::Unidentified); }
  bool damaged() const { return false; }  // items no longer wear out
  bool noSell() const { return GetFlag(ItemFlag::NoSell); }
  bool noTrade() const;  // false for types in ExchangeForcedTradableTable
  bool noImprint() const { return GetFlag(ItemFlag::NoImprint); }
  bool noStrengthen() const { return GetFlag(ItemFlag::NoStrengthen); }
  bool noInherit() const;  // also true for cash accessories
  bool noStorage() const { return GetFlag(ItemFlag::NoStorage); }
  bool noWrapping() const { return GetFlag(ItemFlag::NoWrapping); }

  // --- rating that ItemTable has computed for a character level

  bool GetCachedRating(int chrLevel, float& rating) const {
    rating = cachedRating_;
    return chrLevel == cachedChrLevel_;
  }
  void SetCachedRating(int chrLevel, float rating) const {
    cachedChrLevel_ = chrLevel;
    cachedRating_ = rating;
  }
  void ClearCachedRating() { cachedChrLevel_ = -1; }  // call this after changing a member that affects the rating

 private:
  mutable int cachedChrLevel_ = -1;
  mutable float cachedRating_ = 0;
};

// A stack of a countable item type, which is stored in subId.
struct MaterialSchema : IBelongItem {
  TYPE_CODE(352)
  static constexpr auto& dbIndexes = TeamCombinedElementSchemaBase::dbIndexes;

  MaterialSchema() = default;
  MaterialSchema(uint64_t team, int type, int count) : teamId(team), subId(type), num(count) {}
  MaterialSchema(uint64_t team, ItemType type, int count) : MaterialSchema(team, int(type), count) {}

  TeamId teamId;
  int subId = 0;
  int num = 0;
  void addNum(int n) { num = toInt(int64_t(num) + n); }
  void sync(ISynchronizer& s) override;

  ItemType type() const { return ItemType(subId); }
  ItemType itemType() const override { return type(); }
  bool isStackable() const override { return true; }
  uint64_t ID() const override { return uint64_t(int64_t(subId)); }
  std::string QueryWhere() const override { return TeamCombinedElementSchemaBase::BuildUniqueWhere(teamId, subId); }
};

// The stored rows of a character's warehouse.
struct WarehouseItemSchema : ItemSchema {
  TYPE_CODE(1384)
  WarehouseItemSchema() = default;
  WarehouseItemSchema(uint64_t character, const ItemSchema& item);

  uint64_t char_id = 0;
  FIELDS(base<ItemSchema>(this), char_id)
  static std::string BuildCharWhere(uint64_t character);
};
struct WarehouseMaterialSchema : MaterialSchema {
  TYPE_CODE(1389)
  WarehouseMaterialSchema() = default;
  WarehouseMaterialSchema(uint64_t character, ItemType type, int count)
      : MaterialSchema(0, type, count), char_id(character) {}

  uint64_t char_id = 0;
  FIELDS(base<MaterialSchema>(this), char_id)
  static std::string BuildCharWhere(uint64_t character);
  static std::string BuildUniqueWhere(uint64_t character, int sub);
  std::string QueryWhere() const override { return BuildUniqueWhere(char_id, subId); }
};

// Rented items, pets and vehicles, which expire at periodEndTime.
template <class T>
concept IPeriodItem = requires(const T& item) { item.periodEndTime; };

namespace IPeriodItemUtil {
bool isEnd(uint32_t periodEndTime);
bool hasPeriod(const IPeriodItem auto& item) { return item.periodEndTime.value != 0; }
bool isEndPeriod(const IPeriodItem auto& item) { return isEnd(item.periodEndTime); }
}  // namespace IPeriodItemUtil

// A timed buff from the skill of a used item. subId is the skill's id.
struct ItemSkillBuffSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(364)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  uint32_t buffEndTime = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), buffEndTime)

  int itemSkillId() const { return subId; }
};

// The amount that an active potion may still restore.
struct PotionAbsoluteValue : Record {
  float checkRemain = 0;
  FIELDS(checkRemain)
};

}  // namespace KelvoBattleLib
