#include "KelvoBattleLib/tables/items/ItemTable.h"

#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemAbilityTables.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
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

// --- kinds of items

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

StrengthenType ItemData::strengthenType() const {
  if (isWeapon()) return StrengthenType::Weapon;
  if (isCloth()) return StrengthenType::Cloth;
  return isAccessory() ? StrengthenType::Accessory : StrengthenType::None;
}

bool ItemData::isAutoAble() const {
  using enum ItemKindType;
  return isShortcutAble() && isOneOf(kindType, {HPPotion, MPPotion, UseItem});
}

bool ItemData::canUse() const {
  using enum ItemKindType;
  auto rules = Data::table<ItemUpgradeTable>();
  return (rules && rules->IsInheritTicket(id)) ||
         isOneOf(kindType, {ExpPotion, HPPotion, MPPotion, UseItem, TicketStore, TicketChaosDungeon, FatiguePotion,
                            SlotExpand, ReidentifyStone});
}

bool ItemData::canUsePotion() const {
  using enum ItemKindType;
  return isOneOf(kindType, {HPPotion, MPPotion, FatiguePotion});
}

// --- requirements for wearing it

ApplyResult ItemData::canApplyByRace(const ChrData& chr) const {
  using enum ApplyResult;
  if (!isEquip() && !isCostume()) return Err_NotEquip;
  if (isWeapon() && weaponType2 != chr.model().weaponType2) return Err_WeaponType;
  if (isShield() && !chr.model().needShield) return Err_NoShieldCharacter;
  auto& looks = equipInfos();
  if (looks.isAbsent() || kindType == ItemKindType::Accessory) return Success;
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
  if (equipInfos().isAbsent()) return nullptr;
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

// --- model

Ptr<const ItemModelData> ItemData::model() const { return Data::row<ItemModelTable>(GetModelId()); }

const List<Ref<const ItemEquipInfo>>& ItemData::equipInfos() const {
  static const List<Ref<const ItemEquipInfo>> none;
  auto look = model();
  return look ? look->equipInfos : none;
}

List<Ref<const EquipInfo>> ItemData::getEquip(RaceType race) const {
  auto look = model();
  return look ? look->getEquip(race) : nullptr;
}

// --- other grades of the item

void ItemData::AddSubGrades(const ItemData& data) {
  if (subGrades_.isAbsent()) subGrades_.add(this);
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

// --- groups

ItemGroup::RaceTypeChecker::RaceTypeChecker(RaceType race) : chr_(Data::GetChrData(race)) {}

bool ItemGroup::RaceTypeChecker::Check(const ItemData& data) const {
  if (data.disabled || !chr_) return false;
  auto result = data.canApplyByRace(*chr_);
  return result == ApplyResult::Success || result == ApplyResult::Err_NotEquip;
}

static bool fitsRace(const ItemData& data, RaceType race) {
  return !data.disabled && data.canApplyByRace(race) == ApplyResult::Success;
}

void ItemGroup::Add(const ItemData& data) {
  allList_.add(&data);
  for (auto [race, items] : listByRace_)
    if (fitsRace(data, race)) items->add(&data);
}

ItemGroup::Items ItemGroup::GetAllList() const {
  auto items = allList_;
  items.removeIf([](auto& item) { return item->disabled; });
  return items;
}

const ItemGroup::Items& ItemGroup::GetListByRace(RaceType race) const {
  std::lock_guard lock(building_);
  return *listByRace_.getOrAdd(race, [&] {
    auto items = std::make_unique<Items>(allList_);
    items->removeIf([&](auto& item) { return !fitsRace(*item, race); });
    return items;
  });
}

// --- ItemTable

// Registers the item names. Other tables contain these names, and a binary set is loaded without ItemType.csv.
static void addItemTypes(const ItemTable& items) {
  std::vector<EnumNames::Entry> names;
  for (auto [id, row] : items.GetAll()) {
    int32_t known = 0;
    if (!enumNames<ItemType>().find(row->strId, true, known)) names.push_back({row->strId.str(), int32_t(id)});
  }
  if (!names.empty()) enumCatalogue<ItemType>().add(std::move(names));
}

void ItemTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  groupList_ = empty;
  strengthenStoneList_ = empty;
  guardStoneList_ = empty;
  itemListByKindType_ = empty;
  if (!fromRawFiles) addItemTypes(*this);
  for (auto& row : mutableRows()) {
    addToIndexes(*row);
    if (row->isRepresentative()) continue;
    if (auto representative = mutableRow(row->representativeId))
      representative->AddSubGrades(*row);
    else
      Logger::error(format("[ItemData] representativeData == null ItemType:{0} representativeId:{1}", row->id,
                           row->representativeId));
  }
}

void ItemTable::addToIndexes(const ItemData& row) {
  itemListByKindType_.getOrAdd(row.kindType).add(&row);
  if (row.kindType == ItemKindType::GaurdDurable) guardStoneList_.add(row.id);
  if (row.kindType == ItemKindType::StrengthenStone && !row.strengthenTypes.isAbsent()) {
    strengthenStoneList_.getOrAdd(StrengthenType::None).add(&row);
    for (auto type : row.strengthenTypes) strengthenStoneList_.getOrAdd(type).add(&row);
  }
  if (row.isRepresentative())
    for (auto& group : row.groups)
      if (!group.isEmpty()) groupList_.getOrAdd(group, [] { return make<ItemGroup>(); })->Add(row);
}

bool ItemTable::CheckTableError() {
  bool good = true;
  auto logError = [&](const std::string& text) {
    Logger::error(text);
    good = false;
  };
  auto fields = Data::table<FieldTable>();
  for (auto [id, row] : GetAll()) {
    if (row->kindType == ItemKindType::TicketChaosDungeon && !(fields && fields->getChaosDungeonByItemType(id)))
      logError(format("{0} NoChaosDungeon", id));
    if (row->kindType != ItemKindType::Box) continue;
    auto reward = Data::row<RewardTable>(row->rewardId);
    if (!reward) {
      logError(format("{0} Box has invalid rewardId ({1})", id, row->rewardId));
      continue;
    }
    bool mayBeEmpty = reward->pickType == RewardPickType::EachProb && !reward->items.isEmpty() &&
                      reward->points.isEmpty() && !reward->items.any([](auto& item) { return item->prob >= 1; });
    if (mayBeEmpty)
      logError(format("{0} Box has reward ({1}), which is not guaranteed. (Use EachProbMin1 or change prob to 1)", id,
                      row->rewardId));
  }
  return good;
}

void ItemTable::AddFlag(ItemType id, ItemFlag flag) {
  if (auto row = mutableRow(id)) row->SetFlag(flag, true);
}

bool ItemTable::CanSell(const ItemSchema& item) const {
  auto row = Get(item.itemType());
  return row && row->sellPrice > 0;
}

bool ItemTable::isEquip(int type) const {
  auto row = Get(ItemType(type));
  return row && row->isEquip();
}

// --- lists of items

ItemTable::Items ItemTable::getItemsByGroup(const Text& groupName) const {
  auto group = groupList_.get(groupName);
  return group ? group->GetAllList() : nullptr;
}

const ItemTable::Items& ItemTable::getItemsByGroupAndRace(const Text& groupName, RaceType race) const {
  static const Items none;
  auto group = groupList_.get(groupName);
  return group ? group->GetListByRace(race) : none;
}

template <class K>
static const ItemTable::Items& listOf(const Dict<K, ItemTable::Items>& lists, K key) {
  static const ItemTable::Items without = empty;
  auto* list = lists.find(key);
  return list ? *list : without;
}

const ItemTable::Items& ItemTable::getItemsByStrengthenType(StrengthenType type) const {
  return listOf(strengthenStoneList_, type);
}

const ItemTable::Items& ItemTable::getItemsByKindType(ItemKindType type) const {
  return listOf(itemListByKindType_, type);
}

// --- best items for a character

Ptr<const ItemData> ItemTable::GetBestItemForLevel(ItemSlotType slot, RaceType raceType, int level) const {
  Ptr<const ItemData> best;
  for (auto [id, row] : GetAll()) {
    if (row->slot != slot || (best && row->reqLvMin <= best->reqLvMin)) continue;
    if (fitsRace(*row, raceType) && row->canAbleLevel(level) == ApplyResult::Success) best = row.get();
  }
  return best;
}

List<uint64_t> ItemTable::foreachMaxItem(const TeamTable& team, const Inventory& inventory,
                                         const List<Ref<ItemSchema>>& items, const List<ItemSlotType>& slots) const {
  RaceType race(team.raceType);
  auto worn = slots.convertAll([&](auto slot) { return inventory.getEquipItem(slot); });
  auto best = worn;
  for (auto& item : items) {
    auto data = Get(item->itemType());
    if (!data || item->unidentified()) continue;
    int place = slots.indexOf(data->slot);
    if (place < 0 || data->canApply(race, team.level, item->gotcha()) != ApplyResult::Success) continue;
    auto& top = best[place];
    if (!top || CalcRating(*item, team.level) > CalcRating(*top, team.level)) top = item;
  }
  List<uint64_t> ids = empty;
  for (int i = 0; i < best.size(); ++i)
    if (best[i] != worn[i]) ids.add(best[i]->Id);
  return ids;
}

int ItemTable::CompareTo(int chrLevel, const ItemSchema& l, const ItemSchema& r, bool ascending) const {
  if (!ascending) return CompareTo(chrLevel, r, l, true);
  float left = CalcRating(l, chrLevel), right = CalcRating(r, chrLevel);
  if (left != right) return left < right ? -1 : 1;
  return l.type < r.type ? -1 : l.type > r.type;
}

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
