/*
 * Turns a unit's level, class, race, equipment, companions and states into the ability numbers
 * that battle code reads. Permanent sources are summed into the static part of each ability,
 * temporary ones into the mutable part, and both parts are kept so that either can change without
 * rebuilding the other. calcAbility() then runs formula, permanent buffs, temporary buffs, curve
 * and cap in that order and stores the result in values_, from which getAbility() reads. Base
 * abilities feed the formulas through baseAbilitiesFinal_, so they must be calculated before the
 * rest. Adding a buff changes sums only; a recalculation has to follow before getters show it.
 */
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/MasteryTable.h"
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

using enum MonsterAbilityType;

// Guards the arrays, which have MaxCount slots. MaxCount itself is out of range, and slots below
// Strength are not calculated, so their final value stays 0.
static bool isAbility(MonsterAbilityType type) { return type >= Strength && type < MaxCount; }

// --- one ability

int MonsterFinalAbility::ToIntPoint(float rate) { return toInt(std::nearbyint(double(rate * 100000))); }

// The ability type can override how the amount is read, so the converted type decides between rate
// and point. A rate of 0.15 adds 15000 to the integer sum, while a point value is added unchanged.
static void addBuff(MonsterAbilityType type, Amount::Type amountType, float val, float& point, int& rate) {
  if (ConvertAmountTypeByAbilityType(type, amountType) == Amount::Type::RATE)
    rate += MonsterFinalAbility::ToIntPoint(val);
  else
    point += val;
}

void MonsterFinalAbility::addStatic(MonsterAbilityType type, Amount::Type amountType, float val) {
  addBuff(type, amountType, val, staticBuffPoint, staticBuffRate);
}

void MonsterFinalAbility::addMutable(MonsterAbilityType type, Amount::Type amountType, float val) {
  addBuff(type, amountType, val, mutableBuffPoint, mutableBuffRate);
}

// --- all abilities

MonsterAbilityContext::MonsterAbilityContext(Ref<MonsterInfo> info)
    : formulas_(Data::table<AbilityCalcParameter>()),
      curves_(Data::table<AbilityReviseTable>()),
      info_(std::move(info)),
      chr_(info_->data()) {
  // The loops over the equipment dereference items without a null check, so empty entries and
  // items without a table row are dropped before the first calculation.
  info_->items.removeIf([](auto& item) { return !item || !item->data(); });
  applyAndCalcAll();
}

// Returns the buffs of a pet or vehicle for its level, or for the highest level that its abilities and its level table
// have.
template <class Table>
static List<Ref<const SkillBuffUnit>> buffsOf(const IRebuyable* companion, const char* curve) {
  // The level is the lowest of three limits: a companion of level 12 with 10 ability units and a
  // level table that ends at 8 gets the buffs of level 8. A missing companion, row or unit gives a
  // null list, which adds no buffs.
  auto abilities = companion ? Data::row<Table>(companion->type) : nullptr;
  if (!abilities) return nullptr;
  int level = std::min(companion->GetLevel(), abilities->units.size());
  if (auto levels = Data::row<LevelTable>(curve)) level = std::min(level, levels->MaxLevel());
  auto unit = abilities->getData(level);
  return unit ? unit->buffs : nullptr;
}

// Rebuilds the permanent part from nothing. The class comes first, because group buffs need
// classMainAbility_ to find their members, and the base values must be in place before race
// bonuses are added to them. The mutable sums are left alone, so active states keep their effect.
void MonsterAbilityContext::applyAndCalcAll() {
  classMainAbility_ = None;
  baseAbilities_ = {};
  // A class set on the unit itself takes priority over the class of its character row.
  auto classType = info_->classType != BaseAbilityClassType::None ? info_->classType : chr_->classType;
  if (auto table = Data::table<BaseAbilityTable>()) {
    auto base = table->calcBaseAbility(classType, info_->level);
    classMainAbility_ = base.main;
    baseAbilities_ = base.values;
  }
  // Without this reset, each further call would add the same permanent buffs again.
  for (auto& ability : finalAbilities_) {
    ability.staticvalue = ability.staticBuffPoint = 0;
    ability.staticBuffRate = 0;
  }
  applyRaceBonusAbilities();
  applyEquipItems();
  addStaticBuffs(buffsOf<PetAbilityTable>(info_->selectedPet.get(), "pet"));
  addStaticBuffs(buffsOf<VehicleAbilityTable>(info_->selectedVehicle.get(), "vehicle"));
  applyFamilyBufs();
  addStaticBuffs(info_->staticBufs);
  applyMasteryBufs();
  applyCollectionBufs();
  recalcAbilities();
}

// Base abilities come first, since the others depend on them.
void MonsterAbilityContext::recalcAbilities() {
  for (int type = 0; type < int(MaxCount); ++type) calcAbility(MonsterAbilityType(type));
}

// Permanent rates scale the initial value, temporary rates scale the result of the permanent step.
// With an initial 200, permanent buffs of 20 points and 10%, and a temporary 50%, staticvalue is
// 200 + 20 + 20 = 240 and dispValue is 240 + 120 = 360.
void MonsterAbilityContext::calcAbility(MonsterAbilityType type) {
  if (!isAbility(type)) return;
  auto& ability = finalAbilities_[size_t(type)];
  float permanent =
      MonsterFinalAbility::applyBuff(getInitialAbility(type), ability.staticBuffPoint, ability.staticBuffRate);
  // Permanent debuffs can't push the value below 0, which also keeps a temporary rate from scaling
  // a negative number.
  ability.staticvalue = permanent <= 0 ? 0 : permanent;
  ability.dispValue =
      MonsterFinalAbility::applyBuff(ability.staticvalue, ability.mutableBuffPoint, ability.mutableBuffRate);
  // The curve changes only the value used in battle; dispValue keeps the number from before it.
  // The formulas get the value without the cap, since the cap is applied only to what goes into
  // values_.
  auto curve = curves_ ? curves_->Find(type) : nullptr;
  float value = curve ? curve->Revise(ability.dispValue) : ability.dispValue;
  baseAbilitiesFinal_.setValue(type, value);
  values_[size_t(type)] = capped(type, value);
}

// --- getters

float MonsterAbilityContext::capped(MonsterAbilityType type, float value) const {
  // An ability without a maximum passes through unchanged. There is no lower limit here.
  auto max = formulas_->GetMaxValue(type);
  return max ? std::min(*max, value) : value;
}

float MonsterAbilityContext::getAbility(MonsterAbilityType type) const {
  return isAbility(type) ? values_[size_t(type)] : 0;
}

// Applies the cap but not the curve, so this can differ from getAbility() for an ability that has
// a curve.
float MonsterAbilityContext::getAbilityDisp(MonsterAbilityType type) const {
  return isAbility(type) ? capped(type, finalAbilities_[size_t(type)].dispValue) : 0;
}

// Adds permanent and temporary buffs without the initial value. The sum can't be used to rebuild
// the final value: in the example at calcAbility() it gives 20 points and 0.6, which on 200 makes
// 340 instead of 360, because the temporary rate applies to the permanent result.
MonsterAbilityContext::PointAndRate MonsterAbilityContext::getPointAndRate(MonsterAbilityType type) const {
  if (!isAbility(type)) return {};
  auto& ability = finalAbilities_[size_t(type)];
  return {ability.mutableBuffPoint + ability.staticBuffPoint,
          MonsterFinalAbility::FromFloatPoint(ability.staticBuffRate + ability.mutableBuffRate)};
}

// "Initial" means before the buffs of this ability itself. The final base abilities are passed in
// too, so buffs on those can still change the result.
float MonsterAbilityContext::getInitialAbility(MonsterAbilityType type) const {
  return formulas_->calc(type, baseAbilities_, baseAbilitiesFinal_, info_->level, *chr_);
}

// A maximum of 0 becomes 1, so that a ratio to the maximum HP doesn't divide by zero.
float MonsterAbilityContext::getMaxHp() const {
  float hp = getAbility(MaxHp);
  return hp == 0 ? 1 : hp;
}

int MonsterAbilityContext::getMaxMp() const { return toInt(getAbility(MaxMp)); }

template <class Value>
static float attackPower(AttributeType attribute, Value valueOf) {
  // The caller supplies the lookup, so final and initial power share the same pairs of factors.
  // Elements multiply the magical attack: a FireAttack of 1.2 and a MagicalAttack of 100 give 120.
  // An attribute without a case gives 0.
  switch (attribute) {
    case AttributeType::Fire:
      return valueOf(FireAttack) * valueOf(MagicalAttack);
    case AttributeType::Ice:
      return valueOf(IceAttack) * valueOf(MagicalAttack);
    case AttributeType::Lightning:
      return valueOf(LightningAttack) * valueOf(MagicalAttack);
    case AttributeType::Poison:
      return valueOf(PoisonAttack) * valueOf(MagicalAttack);
    case AttributeType::Physical:
      return valueOf(PhysicalAttack) * valueOf(PhysicalAttackAttr);
    default:
      return 0;
  }
}

float MonsterAbilityContext::getAttackPower(AttributeType attribute) const {
  return attackPower(attribute, [this](auto type) { return getAbility(type); });
}

float MonsterAbilityContext::getInitialAttackPower(AttributeType attribute) const {
  return attackPower(attribute, [this](auto type) { return getInitialAbility(type); });
}

float MonsterAbilityContext::getAdaptedAttackPower() const {
  return std::max(getAbility(PhysicalAttack), getAbility(MagicalAttack));
}

float MonsterAbilityContext::getTenacitySum() const {
  float sum = 0;
  // Relies on the enum order: each type between these two is added, so a new type placed there
  // joins the sum.
  for (int type = int(Tenacity_Stun); type <= int(Tenacity_Shock); ++type) sum += getAbility(MonsterAbilityType(type));
  return sum;
}

int MonsterAbilityContext::getBattlePower() const {
  return Data::table<BattleParameter>()->calcMonsterBattlePower(*info_, *this);
}

// --- permanent buffs

template <class Change>
void MonsterAbilityContext::forEachAffected(MonsterAbilityType type, Change change) {
  // An ordinary type affects only its own slot, and a type that isn't an ability affects nothing.
  if (!isMultipleApplingAbility(type)) {
    if (isAbility(type)) change(type, finalAbilities_[size_t(type)]);
    return;
  }
  // For a group, the whole range is searched. Membership can depend on the main ability of the
  // class, so classMainAbility_ must be set before buffs are applied.
  for (int i = 0; i < int(MaxCount); ++i)
    if (auto other = MonsterAbilityType(i); isSameOrInclude(type, other, classMainAbility_))
      change(other, finalAbilities_[size_t(i)]);
}

// Returns true for a group that has no value of its own, only members.
static bool isOnlyAGroup(MonsterAbilityType type) {
  // The three excluded types are groups too, but also hold a value of their own.
  return isMultipleApplingAbility(type) && type != AllDamRate && type != AllDefResRate && type != AllDamReflectRate;
}

// Changes the sums only, so call calcAbility() or recalcAbilities() afterwards. The next
// applyAndCalcAll() clears what was added here. Returns false only if the type isn't an ability.
bool MonsterAbilityContext::addStaticBuffDebuff(MonsterAbilityType type, float val, Amount::Type amountType) {
  if (!isAbility(type)) return false;
  forEachAffected(type, [&](MonsterAbilityType member, MonsterFinalAbility& ability) {
    if (member != type || !isOnlyAGroup(type)) ability.addStatic(member, amountType, val);
  });
  return true;
}

template <class Buffs>
void MonsterAbilityContext::addStaticBuffs(const Buffs& buffs) {
  for (auto& buff : buffs)
    if (buff) addStaticBuffDebuff(buff->abilityType, buff->amount->val, buff->amount->type);
}

// A bonus to a base ability becomes part of the formula input instead of a buff sum, so this must
// run after baseAbilities_ is filled and before the recalculation. Other bonuses count as
// permanent points.
void MonsterAbilityContext::applyRaceBonusAbilities() {
  for (auto& bonus : chr_->bonusAbilities) {
    if (IsBaseAbility(bonus->type))
      baseAbilities_.setValue(bonus->type, baseAbilities_.getValue(bonus->type) + bonus->point);
    else
      addStaticBuffDebuff(bonus->type, bonus->point, Amount::Type::POINT);
  }
}

void MonsterAbilityContext::applyEquipItems() {
  for (auto& item : info_->items) {
    // Items in these slots give neither buffs nor options, though the set search below still
    // receives the full item list.
    if (ItemSlotTypeUtil::IsCostumeAppearanceSlotOnly(item->equipedSlot)) continue;
    applyItemBuffOp(*item);
    for (int option : {item->option0.value, item->option1.value, item->option2.value, item->option3.value})
      applyItemOption(option);
  }
  if (auto sets = Data::table<ItemSetBuffTable>()) {
    auto found = sets->FindSetBuff(*chr_, info_->items);
    for (auto& buff : {found.strengthenBuff, found.gradeBuff})
      if (buff) addStaticBuffs(buff->buffs);
  }
}

void MonsterAbilityContext::applyItemBuffOp(const ItemSchema& item) {
  auto row = item.data();
  if (!row) return;
  // Runes are treated as having strengthen level 0 and tier 0, whatever the item says.
  bool improves = row->kindType != ItemKindType::Rune;
  int strengthen = improves ? item.strengthen.value : 0;
  int tier = improves ? item.tier.value : 0;
  bool gotcha = item.gotcha();
  if (auto parameters = Data::table<GameParameters>(); gotcha && parameters) {
    for (auto& op : parameters->GotchatItemAbilityList) {
      auto amount = op->GetGradeAmount(row->grade);
      addStaticBuffDebuff(op->abilityType, amount->val, amount->type);
    }
  }
  int levelPenalty = ItemData::CalcLevelPenalty(gotcha, *row, info_->level);
  for (auto& op : row->buffs) {
    auto amount = op->getAmount(levelPenalty, *row, strengthen, tier);
    // Amounts of 0 or less are dropped, so a level penalty can cancel an item buff but not turn it
    // into a debuff.
    if (amount.val > 0) addStaticBuffDebuff(op->abilityType, amount.val, amount.type);
  }
}

void MonsterAbilityContext::applyItemOption(int option) {
  auto options = Data::table<ItemOptionListTable>();
  // Option 0 stands for an empty option slot.
  if (option == 0 || !options) return;
  auto type = None;
  Ref<Amount> amount;
  options->getBuff(option, type, amount);
  // The amount is read only if getBuff() has set a type, since it may still be null otherwise.
  if (type != None) addStaticBuffDebuff(type, amount->val, amount->type);
}

void MonsterAbilityContext::applyFamilyBufs() {
  for (int id : info_->families)
    if (auto family = Data::row<FamilyTable>(id)) addStaticBuffs(family->buffs);
}

void MonsterAbilityContext::applyMasteryBufs() {
  auto table = Data::table<MasteryTable>();
  if (!table || info_->masteryLevels.isEmpty()) return;
  auto masteries = table->GetMasteries(info_->raceType);
  // The index in masteryLevels is the mastery type and the element is its level. Levels of {0, 3}
  // skip type 0 and apply the level 3 amounts of type 1.
  for (int type = 0; type < info_->masteryLevels.size(); ++type) {
    int level = info_->masteryLevels[type];
    auto mastery = level ? masteries.getIf([&](auto& row) { return row->masteryType == type; }) : nullptr;
    if (!mastery) continue;
    for (auto& buff : mastery->buffs)
      if (auto amount = buff->getAmount(level)) addStaticBuffDebuff(buff->abilType, amount->val, amount->type);
  }
}

void MonsterAbilityContext::applyCollectionBufs() {
  for (int id : info_->collections)
    if (auto collection = Data::row<CollectionTable>(id)) addStaticBuffs(collection->buffs);
}

void MonsterAbilityContext::SetFamilyBufs(List<int> families) { info_->SetFamily(std::move(families)); }

// --- temporary buffs

void MonsterAbilityContext::addMutableUnits(const BuffUnits& units) {
  // Records the unit, adds it to the sums and marks the affected abilities, but calculates
  // nothing, so callers can collect several states first. The amount is read again on removal, so
  // a unit must not change while it is applied.
  for (auto& unit : units) {
    mutableUnits_.add(unit);
    forEachAffected(unit->abilityType, [&](MonsterAbilityType type, MonsterFinalAbility& ability) {
      ability.addMutable(type, unit->amount->type, unit->amount->val);
      changed_.set(size_t(type));
    });
  }
}

void MonsterAbilityContext::removeMutableUnits(std::string_view where, int skillType, const BuffUnits& units) {
  for (auto& unit : units) {
    // A unit that isn't recorded is logged and skipped. Subtracting it anyway would leave the sums
    // too low for as long as the unit exists.
    if (!mutableUnits_.remove(unit)) {
      Logger::error(
          format("$[doRemoveMutableBuffDebuff] invalid units {0} {1} {2}", info_->Id, std::string(where), skillType));
      continue;
    }
    forEachAffected(unit->abilityType, [&](MonsterAbilityType type, MonsterFinalAbility& ability) {
      // Negating the value cancels the rate exactly, since -0.15 rounds to -15000 just as 0.15
      // rounds to 15000.
      ability.addMutable(type, unit->amount->type, -unit->amount->val);
      changed_.set(size_t(type));
    });
  }
}

// Only base abilities affect others.
void MonsterAbilityContext::recalcChanged() {
  // Takes the marks and clears them in one step, so the next call starts empty.
  auto changed = std::exchange(changed_, {});
  for (int type = 0; type < int(MaxCount); ++type) {
    if (!changed[size_t(type)]) continue;
    // The full recalculation covers the remaining marks as well, so the loop can end here.
    if (IsBaseAbility(MonsterAbilityType(type))) return recalcAbilities();
    calcAbility(MonsterAbilityType(type));
  }
}

void MonsterAbilityContext::addMutableBuffDebuff(const BuffUnits& units) {
  if (units.isEmpty()) return;
  addMutableUnits(units);
  recalcChanged();
}

// Sums up all states before recalculating, so several states that change base abilities cost one
// full pass instead of one each.
void MonsterAbilityContext::addMutableBuffDebuff(const List<Ref<MonsterState>>& states) {
  for (auto& state : states) addMutableUnits(state->units());
  recalcChanged();
}

void MonsterAbilityContext::removeMutableBuffDebuff(std::string_view where, int skillType, const BuffUnits& units) {
  if (units.isEmpty()) return;
  removeMutableUnits(where, skillType, units);
  recalcChanged();
}

// Like the matching add, this recalculates once at the end. "where" and "skillType" only serve the
// error log.
void MonsterAbilityContext::removeMutableBuffDebuffs(std::string_view where, int skillType,
                                                     const List<Ref<MonsterState>>& states) {
  for (auto& state : states) removeMutableUnits(where, skillType, state->units());
  recalcChanged();
}

}  // namespace KelvoBattleLib
