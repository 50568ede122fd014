#pragma once
#include <memory>
#include <mutex>

#include "KelvoBattleLib/tables/items/ItemModelTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

struct ChrData;
struct Inventory;
struct ItemData;
struct ItemSchema;
struct TeamTable;

// A buff of an item for one ability of its wearer.
struct ItemBuffOpInfo : Record {
  MonsterAbilityType abilityType = MonsterAbilityType::None;
  Ref<Amount> amount;
  List<Ref<const Amount>> grades;  // replace the amount, by grade from C
  int minStrengthen = 0;           // strengthening level that the buff requires
  bool isNull() const { return abilityType == MonsterAbilityType::None; }
  FIELDS(abilityType, amount, grades, minStrengthen)
  COLUMNS(abilityType, orElse(amount, Amount::Point(0)), minStrengthen)

  Ref<const Amount> GetGradeAmount(GradeType grade) const { return grades.get(int(grade) - 1, amount); }
  // Returns the amount for an owned item. The level penalty is the number of levels that the owner lacks.
  Amount getAmount(int levelPenalty, const ItemData& item, int strengthen, int tier, bool debug = false) const;
};

// A type of item.
struct ItemData : CSVTableData {
  static constexpr int TempMaxLevel = 1000;  // the value of reqLvMax for no limit

  ItemType id{};
  Text strId;  // name of the id
  bool disabled = false;
  ItemType modelId{};  // item whose model is used; None for its own
  GradeType grade{};
  int shortcutType = 0;
  ItemKindCategory kindCategory{};
  ItemKindType kindType = ItemKindType::Equip;
  List<StrengthenType> strengthenTypes;  // for strengthen stones: the types of items that they strengthen
  List<Text> groups;
  ItemType representativeId{};  // the base item, if this is another grade of it
  int rank = 0;
  Text rewardId;  // content of a box
  int rewardCountMin = 0, rewardCountMax = 0;
  ItemSlotType slot{};
  WeaponType2 weaponType2{};
  List<Ref<const ItemBuffOpInfo>> buffs;
  RewardType sellPriceType = RewardType::Gold;
  int sellPrice = 0;
  Ref<Amount> exp = Amount::Point(0);  // experience, or another effect of using the item
  int reqLvMin = 0, reqLvMax = TempMaxLevel;
  int level = 0;
  int itemSkill = 0;
  float numRestoreStone = 0;
  int flag = 0;  // bits of ItemFlag
  GradeType abilityGrade{};
  FIELDS(named("name", id), strId, disabled, modelId, grade, shortcutType, kindCategory, kindType, strengthenTypes,
         groups, representativeId, rank, rewardId, rewardCountMin, rewardCountMax, slot, weaponType2, buffs,
         sellPriceType, sellPrice, exp, reqLvMin, reqLvMax, level, itemSkill, numRestoreStone, flag, abilityGrade)
  COLUMNS(id, disabled, grade, shortcutType, kindCategory, kindType, strengthenTypes, groups, representativeId, rank,
          upTo<7>(buffs), rewardId, rewardCountMin, rewardCountMax, slot, weaponType2, sellPriceType, sellPrice, exp,
          reqLvMin, reqLvMax, level, itemSkill, numRestoreStone, bit(flag, ItemFlag::NoWrapping),
          bit(flag, ItemFlag::NoStorage), bit(flag, ItemFlag::NoSell), bit(flag, ItemFlag::NoTrade),
          bit(flag, ItemFlag::NoStrengthen), abilityGrade)
  void afterColumns() override;
  bool checkError() const override;

  GradeType GetAbilityGrade() const { return abilityGrade != GradeType::None ? abilityGrade : grade; }
  bool GetFlag(ItemFlag f) const { return flag & int(f); }
  void SetFlag(ItemFlag f, bool val) { flag = val ? flag | int(f) : flag & ~int(f); }

  bool isEquip() const { return kindCategory == ItemKindCategory::Equippment; }
  bool isMaterial() const { return kindCategory == ItemKindCategory::Material; }
  bool isConsumption() const { return kindCategory == ItemKindCategory::Consumption; }
  bool isStackable() const { return isMaterial() || isConsumption(); }
  bool isWeapon() const { return kindType == ItemKindType::Equip && slot == ItemSlotType::Equip_Weapon; }
  bool isShield() const { return kindType == ItemKindType::Equip && slot == ItemSlotType::Equip_Shield; }
  bool isCloth() const;      // includes shields
  bool isAccessory() const;  // excludes wedding rings
  bool isCashAccessory() const;
  bool HasOptionSlot() const { return isEquip() && !isCashAccessory(); }
  StrengthenType strengthenType() const;  // type of the stones that strengthen it; None if it can't be strengthened
  bool isCostume() const { return kindType == ItemKindType::Costume; }
  bool isTempObject() const { return kindType == ItemKindType::TempObject; }
  bool isShortcutAble() const { return shortcutType != 0; }
  bool isAutoAble() const;  // whether automatic play may use it
  bool canDonateToGuild() const { return kindType == ItemKindType::GuildRaidStone; }
  bool canUse() const;
  bool canUsePotion() const;

  // --- requirements for wearing it

  ApplyResult canApplyByRace(const ChrData& chr) const;
  ApplyResult canApplyByRace(RaceType race) const;  // Err_RaceType if the race has no row
  // An item from a gotcha can be worn at any level, but is less effective below the required one.
  ApplyResult canApply(RaceType race, int level, bool isGotcha) const;
  ApplyResult canAbleLevel(int level) const;  // Success or Err_NeedMoreLevel, even if the level is too high
  static int CalcLevelPenalty(bool gotcha, const ItemData& data, int level);
  bool NeedReqLvText() const { return reqLvMin > 0 || reqLvMax < TempMaxLevel; }
  std::string buildReqLvText() const;

  List<RaceType> getAvailableRaces() const;  // only playable races; absent if the item has no model
  uint32_t getAvailableRacesFlag() const;    // see GetHeroFlag

  // --- model

  ItemType GetModelId() const { return modelId != ItemType() ? modelId : id; }
  Ptr<const ItemModelData> model() const;
  const List<Ref<const ItemEquipInfo>>& equipInfos() const;  // absent if there is no model
  List<Ref<const EquipInfo>> getEquip(RaceType race) const;

  // --- other grades of the item

  bool isRepresentative() const { return representativeId == ItemType() || representativeId == id; }
  // Returns all grades of the item including this one, highest first. Absent if there are no others.
  const List<Ptr<const ItemData>>& subGrades() const { return subGrades_; }
  void AddSubGrades(const ItemData& data);
  const ItemData& GetSubGradeFloor(GradeType gradeType) const;  // the highest grade up to this one, or the item itself
  bool IsSubgrade(ItemType itemType) const;

 private:
  List<Ptr<const ItemData>> subGrades_;
};

// The items of a group. Contains base items only, not their other grades.
class ItemGroup : public Object {
 public:
  using Items = List<Ptr<const ItemData>>;

  // Checks whether a character of this race can use an item. True for items that can't be worn at all.
  class RaceTypeChecker {
   public:
    explicit RaceTypeChecker(RaceType race);
    bool Check(const ItemData& data) const;

   private:
    Ptr<const ChrData> chr_;
  };

  void Add(const ItemData& data);
  Items GetAllList() const;                         // without disabled items
  const Items& GetListByRace(RaceType race) const;  // enabled items that the race can wear

 private:
  Items allList_ = empty;
  mutable Dict<RaceType, std::unique_ptr<Items>> listByRace_ = empty;
  mutable std::mutex building_;
};

class ItemTable : public DataTable<ItemData> {
 public:
  using Items = ItemGroup::Items;

  void OnPostLoadData(bool fromRawFiles) override;  // links the grades of each item
  bool CheckTableError() override;
  void AddFlag(ItemType id, ItemFlag flag);  // for ItemFlagTable, which is loaded after this table

  bool CanSell(const ItemSchema& item) const;
  bool isEquip(int type) const;

  // --- lists of items. They are absent for an unknown group; all others are empty if nothing matches.

  Items getItemsByGroup(const Text& groupName) const;  // see ItemGroup
  const Items& getItemsByGroupAndRace(const Text& groupName, RaceType race) const;
  const Items& getItemsByStrengthenType(StrengthenType type) const;  // the stones for this type; None for all stones
  const Items& getItemsByKindType(ItemKindType type) const;
  const List<ItemType>& getGuardStones() const { return guardStoneList_; }

  // --- best items for a character

  // Returns the item with the highest required level that the character can wear in this slot.
  Ptr<const ItemData> GetBestItemForLevel(ItemSlotType slot, RaceType raceType, int level) const;
  // Returns the ids of the best items for these slots. Omits slots whose equipped item is at least as good.
  List<uint64_t> foreachMaxItem(const TeamTable& team, const Inventory& inventory, const List<Ref<ItemSchema>>& items,
                                const List<ItemSlotType>& slots) const;
  // Compares by rating, then by type. Negative if l comes first.
  int CompareTo(int chrLevel, const ItemSchema& l, const ItemSchema& r, bool ascending) const;
  // Returns a number for comparing owned items, for a character of this level.
  float CalcRating(const ItemSchema& info, int chrLevel) const;

 private:
  void addToIndexes(const ItemData& row);

  Dict<Text, Ref<ItemGroup>> groupList_ = empty;
  Dict<StrengthenType, Items> strengthenStoneList_ = empty;
  List<ItemType> guardStoneList_ = empty;
  Dict<ItemKindType, Items> itemListByKindType_ = empty;
};

}  // namespace KelvoBattleLib
