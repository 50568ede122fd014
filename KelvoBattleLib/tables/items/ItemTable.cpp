#include "KelvoBattleLib/tables/items/ItemTable.h"

#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemAbilityTables.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(ItemBuffOpInfo, ItemData)
TABLES(ItemTable)

void ItemData::afterColumns() { strId = nameOf(id); }

bool ItemData::checkError() const { return exp->type != Amount::Type::RATE || isConsumption(); }

Amount ItemBuffOpInfo::getAmount(int levelPenalty, const ItemData& item, int strengthen, int tier, bool debug) const {
  if (strengthen < minStrengthen) return {Amount::Type::POINT, 0};
  auto grade = item.GetAbilityGrade();
  auto base = GetGradeAmount(grade);
  auto levels = Data::table<AbilityLevelValueTable>();
  auto tiers = Data::table<AbilityTierValueTable>();
  float levelValue = levels ? levels->getValue(abilityType, grade, strengthen) : 0;
  float tierValue = tiers ? tiers->getValue(abilityType, grade, tier) : 0;
  float efficiency = 1;
  if (levelPenalty >= 1)
    if (auto gotcha = Data::table<GotchaEfficiencyTable>())
      efficiency = gotcha->GetEfficiency(abilityType, levelPenalty);
  Amount amount(base->type, base->val * (((levelValue + 1) + tierValue) * efficiency));
  if (debug)
    Logger::log(format("{0} {1} = {2} * (1 + {3} + {4}) * {5}", abilityType, amount.val, toText(*base), levelValue,
                       tierValue, efficiency));
  return amount;
}

// --- kinds

namespace {

template <class T>
bool isOneOf(T value, std::initializer_list<T> values) {
  return std::ranges::find(values, value) != values.end();
}

}  // namespace

bool ItemData::isCloth() const {
  using enum ItemSlotType;
  return kindType == ItemKindType::Equip && isOneOf(slot, {Equip_Boots, Equip_Arm, Equip_Body, Equip_Shield});
}

bool ItemData::isAccessory() const {
  using enum ItemSlotType;
  return kindType == ItemKindType::Accessory &&
         (isOneOf(slot, {Acc_Ring, Acc_Necklace, Acc_Earring, Acc_Belt}) || isCashAccessory());
}

bool ItemData::isCashAccessory() const {
  return slot >= ItemSlotType::Acc_Ring_cash_1 && slot <= ItemSlotType::ACC_Bracelet_cash_1;
}

bool ItemData::isAutoAble() const {
  using enum ItemKindType;
  return isShortcutAble() && isOneOf(kindType, {HPPotion, MPPotion, UseItem});
}

bool ItemData::canUse() const {
  using enum ItemKindType;
  return isInheritTicket(id) || isOneOf(kindType, {ExpPotion, HPPotion, MPPotion, UseItem, TicketStore,
                                                   TicketChaosDungeon, FatiguePotion, SlotExpand, ReidentifyStone});
}

bool ItemData::canUsePotion() const {
  using enum ItemKindType;
  return isOneOf(kindType, {HPPotion, MPPotion, FatiguePotion});
}

// --- who may wear it

ApplyResult ItemData::canApplyByRace(const ChrData& chr) const {
  using enum ApplyResult;
  if (!isEquip() && !isCostume()) return Err_NotEquip;
  if (isWeapon() && weaponType2 != chr.model().weaponType2) return Err_WeaponType;
  if (isShield() && !chr.model().needShield) return Err_NoShieldCharacter;
  auto& looks = equipInfos();
  if (looks.isNone() || kindType == ItemKindType::Accessory) return Success;
  return looks.any([&](auto& info) { return info->races.contains(chr.id); }) ? Success : Err_RaceType;
}

ApplyResult ItemData::canApplyByRace(RaceType race) const {
  auto chr = Data::GetChrData(race);
  return chr ? canApplyByRace(*chr) : ApplyResult::Err_RaceType;
}

ApplyResult ItemData::canApply(RaceType race, int mobLevel, bool isGotcha) const {
  using enum ApplyResult;
  if (auto result = canApplyByRace(race); result != Success) return result;
  if (isGotcha) return Success;
  if (mobLevel < reqLvMin) return Err_NeedMoreLevel;
  return mobLevel > reqLvMax ? Err_NeedLowerLevel : Success;
}

ApplyResult ItemData::canAbleLevel(int mobLevel) const {
  return mobLevel < reqLvMin || mobLevel > reqLvMax ? ApplyResult::Err_NeedMoreLevel : ApplyResult::Success;
}

int ItemData::CalcLevelPenalty(bool gotcha, const ItemData& data, int level) {
  return gotcha ? std::max(data.reqLvMin - level, 0) : 0;
}

std::string ItemData::buildReqLvText() const {
  return reqLvMax < TempMaxLevel && reqLvMin > 0 ? format("{0}~{1}", reqLvMin, reqLvMax) : std::to_string(reqLvMin);
}

List<RaceType> ItemData::getAvailableRaces() const {
  if (equipInfos().isNone()) return nullptr;
  List<RaceType> heroes = empty;
  for (auto& info : equipInfos())
    for (auto race : info->races)
      if (auto chr = Data::GetChrData(race); chr && chr->hero() && !heroes.contains(race)) heroes.add(race);
  return heroes;
}

uint32_t ItemData::getAvailableRacesFlag() const {
  if (kindType == ItemKindType::Accessory || isStackable()) return ~0u;
  uint32_t flags = 0;
  for (auto race : getAvailableRaces()) flags |= uint32_t(GetHeroFlag(race));
  return flags;
}

// --- how it looks

Ptr<const ItemModelData> ItemData::model() const { return Data::row<ItemModelTable>(GetModelId()); }

const List<Ref<ItemEquipInfo>>& ItemData::equipInfos() const {
  static const List<Ref<ItemEquipInfo>> none;
  auto look = model();
  return look ? look->equipInfos : none;
}

List<Ref<EquipInfo>> ItemData::getEquip(RaceType race) const {
  auto look = model();
  return look ? look->getEquip(race) : nullptr;
}

// --- its other grades

void ItemData::AddSubGrades(const ItemData& data) {
  if (subGrades_.isNone()) subGrades_.add(this);
  subGrades_.add(&data);
  std::ranges::stable_sort(subGrades_, std::greater(), [](auto& item) { return item->grade; });
}

const ItemData& ItemData::GetSubGradeFloor(GradeType gradeType) const {
  auto* found = subGrades_.find([&](auto& item) { return item->grade <= gradeType; });
  return found ? **found : *this;
}

bool ItemData::IsSubgrade(ItemType itemType) const {
  if (subGrades_.isEmpty()) return itemType == id;
  return subGrades_.any([&](auto& item) { return item->id == itemType; });
}

void ItemTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  groupList_ = empty;
  for (auto& row : ownRows()) {
    if (row->representativeId == ItemType::None || row->representativeId == row->id) {
      for (auto& group : row->groups)
        if (!group.isEmpty()) groupList_.getOrAdd(group).add(row.get());
      continue;
    }
    if (auto representative = ownRow(row->representativeId))
      representative->AddSubGrades(*row);
    else
      Logger::error(format("[ItemData] representativeData == null ItemType:{0} representativeId:{1}", row->id,
                           row->representativeId));
  }
}

List<Ptr<const ItemData>> ItemTable::getItemsByGroup(const Text& groupName) const {
  auto items = groupList_.get(groupName);
  items.removeIf([](auto& item) { return item->disabled; });
  return items;
}

// --- comparing owned items

float ItemTable::CalcRating(const ItemSchema& info, int chrLevel) const {
  constexpr float costumeRating = 100;
  if (float rating = 0; info.GetCachedRating(chrLevel, rating)) return rating;
  auto data = Get(ItemType(info.type));
  if (!data) {
    Logger::error("Wrong itemtype, current is " + std::to_string(info.type));
    return 0;
  }
  if (data->isCostume()) return costumeRating;
  bool gotcha = data->GetFlag(ItemFlag::Gotcha) || info.flag.value & int(ItemFlag::Gotcha);
  int penalty = ItemData::CalcLevelPenalty(gotcha, *data, chrLevel);
  float sum = 0;
  for (auto& buff : data->buffs) {
    auto type = buff->abilityType;
    bool isFraction =
        isResistAbility(type) || isAttrAttackAbility(type) || isTenacityAbility(type) || isDamageRaceAbility(type);
    float value = buff->getAmount(penalty, *data, info.strengthen.value, info.tier.value).val;
    sum += isFraction ? value * 1000 : value;
  }
  float rating = std::trunc(sum);
  info.SetCachedRating(chrLevel, rating);
  return rating;
}

}  // namespace KelvoBattleLib
