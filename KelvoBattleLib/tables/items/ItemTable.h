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

// Buff of an item for one ability of its wearer.
struct ItemBuffOpInfo : Record {
  MonsterAbilityType abilityType = MonsterAbilityType::None;
  Ref<Amount> amount;
  List<Ref<const Amount>> grades;  // in place of the amount, from grade C on
  int minStrengthen = 0;           // below it the item gives nothing
  bool isNull() const { return abilityType == MonsterAbilityType::None; }
  FIELDS(abilityType, amount, grades, minStrengthen)
  COLUMNS(abilityType, orElse(amount, Amount::Point(0)), minStrengthen)

  Ref<const Amount> GetGradeAmount(GradeType grade) const { return grades.get(int(grade) - 1, amount); }
  // For one owned item. The penalty is the number of levels that its owner lacks.
  Amount getAmount(int levelPenalty, const ItemData& item, int strengthen, int tier, bool debug = false) const;
};

// A kind of item.
struct ItemData : CSVTableData {
  static constexpr int TempMaxLevel = 1000;  // as reqLvMax it means no limit

  ItemType id{};
  Text strId;  // the id's name
  bool disabled = false;
  ItemType modelId{};  // whose model it borrows
  GradeType grade{};
  int shortcutType = 0;
  ItemKindCategory kindCategory{};
  ItemKindType kindType = ItemKindType::Equip;
  List<StrengthenType> strengthenTypes;  // what a strengthen stone is good for
  List<Text> groups;
  ItemType representativeId{};  // the item that this one is another grade of
  int rank = 0;
  Text rewardId;  // what is in a box
  int rewardCountMin = 0, rewardCountMax = 0;
  ItemSlotType slot{};
  WeaponType2 weaponType2{};
  List<Ref<const ItemBuffOpInfo>> buffs;
  RewardType sellPriceType = RewardType::Gold;
  int sellPrice = 0;
  Ref<Amount> exp = Amount::Point(0);  // or whatever else using the item gives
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
  bool isCloth() const;      // a shield too
  bool isAccessory() const;  // but no wedding ring
  bool isCashAccessory() const;
  bool HasOptionSlot() const { return isEquip() && !isCashAccessory(); }
  StrengthenType strengthenType() const;  // of the stones that are good for it; None when nothing strengthens it
  bool isCostume() const { return kindType == ItemKindType::Costume; }
  bool isTempObject() const { return kindType == ItemKindType::TempObject; }
  bool isShortcutAble() const { return shortcutType != 0; }
  bool isAutoAble() const;  // for automatic play
  bool canDonateToGuild() const { return kindType == ItemKindType::GuildRaidStone; }
  bool canUse() const;
  bool canUsePotion() const;

  // --- who may wear it

  ApplyResult canApplyByRace(const ChrData& chr) const;
  ApplyResult canApplyByRace(RaceType race) const;  // Err_RaceType for a race without a row
  // Levels don't keep anybody from wearing what came from a gotcha; it only does less for them.
  ApplyResult canApply(RaceType race, int level, bool isGotcha) const;
  ApplyResult canAbleLevel(int level) const;  // Success or Err_NeedMoreLevel, also for a level that is too high
  static int CalcLevelPenalty(bool gotcha, const ItemData& data, int level);
  bool NeedReqLvText() const { return reqLvMin > 0 || reqLvMax < TempMaxLevel; }
  std::string buildReqLvText() const;

  List<RaceType> getAvailableRaces() const;  // those that players choose; none without a model
  uint32_t getAvailableRacesFlag() const;    // see GetHeroFlag

  // --- how it looks

  ItemType GetModelId() const { return modelId != ItemType() ? modelId : id; }
  Ptr<const ItemModelData> model() const;
  const List<Ref<const ItemEquipInfo>>& equipInfos() const;  // of the model; none without one
  List<Ref<const EquipInfo>> getEquip(RaceType race) const;

  // --- its other grades

  bool isRepresentative() const { return representativeId == ItemType() || representativeId == id; }
  const List<Ptr<const ItemData>>& subGrades() const { return subGrades_; }  // itself included, the highest first
  void AddSubGrades(const ItemData& data);
  const ItemData& GetSubGradeFloor(GradeType gradeType) const;  // the best one up to that grade, or itself
  bool IsSubgrade(ItemType itemType) const;

 private:
  List<Ptr<const ItemData>> subGrades_;
};

// The items that have the name of a group, one for all grades of an item.
class ItemGroup : public Object {
 public:
  using Items = List<Ptr<const ItemData>>;

  // Condition on a character's race for getting an item, whether it is worn or not.
  class RaceTypeChecker {
   public:
    explicit RaceTypeChecker(RaceType race);
    bool Check(const ItemData& data) const;

   private:
    Ptr<const ChrData> chr_;
  };

  void Add(const ItemData& data);
  Items GetAllList() const;                         // the enabled ones
  const Items& GetListByRace(RaceType race) const;  // those of them that the race can wear

 private:
  Items allList_ = empty;
  mutable Dict<RaceType, std::unique_ptr<Items>> listByRace_ = empty;
  mutable std::mutex building_;
};

class ItemTable : public DataTable<ItemData> {
 public:
  using Items = ItemGroup::Items;

  void OnPostLoadData(bool fromRawFiles) override;  // brings the grades of an item together
  bool CheckTableError() override;
  void AddFlag(ItemType id, ItemFlag flag);  // for ItemFlagTable, which is loaded behind this one

  bool CanSell(const ItemSchema& item) const;
  bool isEquip(int type) const;

  // --- lists of items. Those of an unknown group are none, all others just empty.

  Items getItemsByGroup(const Text& groupName) const;  // see ItemGroup
  const Items& getItemsByGroupAndRace(const Text& groupName, RaceType race) const;
  const Items& getItemsByStrengthenType(StrengthenType type) const;  // the stones for it; None for all stones
  const Items& getItemsByKindType(ItemKindType type) const;
  const List<ItemType>& getGuardStones() const { return guardStoneList_; }

  // --- the best for a character

  // The one for the highest levels that the character can wear in that slot.
  Ptr<const ItemData> GetBestItemForLevel(ItemSlotType slot, RaceType raceType, int level) const;
  // The ids of those items that are better than what the character wears in these slots, one for each at most.
  List<uint64_t> foreachMaxItem(const TeamTable& team, const Inventory& inventory, const List<Ref<ItemSchema>>& items,
                                const List<ItemSlotType>& slots) const;
  // By rating, then by type: negative when l comes first.
  int CompareTo(int chrLevel, const ItemSchema& l, const ItemSchema& r, bool ascending) const;
  // A number to compare owned items by, for a character of that level.
  float CalcRating(const ItemSchema& info, int chrLevel) const;

 private:
  void sortIn(const ItemData& row);

  Dict<Text, Ref<ItemGroup>> groupList_ = empty;
  Dict<StrengthenType, Items> strengthenStoneList_ = empty;
  List<ItemType> guardStoneList_ = empty;
  Dict<ItemKindType, Items> itemListByKindType_ = empty;
};

}  // namespace KelvoBattleLib
