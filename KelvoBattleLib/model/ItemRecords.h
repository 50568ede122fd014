#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/ItemTypes.h"

namespace KelvoBattleLib {

// One owned item.
struct ItemSchema : TeamUniqueElementSchemaBase {
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  static constexpr uint32_t FixedFlag = 1;
  static constexpr int MaxTotalSlotCount = 4;

  int type = 0;
  IfSet<uint8_t> strengthen;
  IfSet<uint8_t> tier;
  IfSet<int> option0, option1, option2, option3;  // 0 is an empty slot
  IfSet<int> flag;                                // bits of ItemFlag
  IfSet<uint8_t> optionSlotGrade;
  IfSet<int> equipedSlot;       // an ItemSlotType, 0 while it isn't worn
  IfSet<uint32_t> expiredTick;  // 0 owned, FixedFlag, or the second at which it expires
  IfSet<uint32_t> periodEndTime;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, flag, strengthen, tier, option0, option1, option2, option3,
         named("grade", optionSlotGrade), equipedSlot, expiredTick, named("termEndTime", periodEndTime))
  MEMBERS(Id, teamId, type, strengthen, tier, option0, option1, option2, option3, flag, optionSlotGrade, equipedSlot,
          expiredTick, periodEndTime)

  // What ItemTable has found out for a character's level. Whoever changes the item clears it.
  bool GetCachedRating(int chrLevel, float& rating) const {
    rating = cachedRating_;
    return chrLevel == cachedChrLevel_;
  }
  void SetCachedRating(int chrLevel, float rating) const {
    cachedChrLevel_ = chrLevel;
    cachedRating_ = rating;
  }
  void ClearCachedRating() { cachedChrLevel_ = -1; }

 private:
  mutable int cachedChrLevel_ = -1;
  mutable float cachedRating_ = 0;
};

// A stack of a countable item type, which is its subId.
struct MaterialSchema : TeamCombinedElementSchemaBase {
  MaterialSchema() = default;
  MaterialSchema(uint64_t team, int type, int count) : TeamCombinedElementSchemaBase(team, type), num(count) {}
  MaterialSchema(uint64_t team, ItemType type, int count) : MaterialSchema(team, int(type), count) {}

  int num = 0;
  IfSet<uint32_t> expiredTick;  // as in ItemSchema
  void sync(ISynchronizer& s) override;
};

// A timed buff from the skill of a used item, which is its subId.
struct ItemSkillBuffSchema : TeamCombinedElementSchemaBase {
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  uint32_t buffEndTime = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), buffEndTime)
};

// What a running potion may still restore.
struct PotionAbsoluteValue : Record {
  float checkRemain = 0;
  FIELDS(checkRemain)
};

}  // namespace KelvoBattleLib
