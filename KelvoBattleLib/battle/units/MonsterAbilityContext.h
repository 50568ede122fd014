#pragma once
#include <array>
#include <bitset>

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

class AbilityReviseTable;
class MonsterState;
struct AbilityCalcParameter;
struct ChrData;

// One ability, from its initial to its final value. Rates are summed in units of 1e-5, so removing a buff restores the
// exact sum from before.
struct MonsterFinalAbility {
  float staticvalue = 0;  // with all permanent buffs
  float dispValue = 0;    // shown on the screen
  float staticBuffPoint = 0;
  int staticBuffRate = 0;
  float mutableBuffPoint = 0;
  int mutableBuffRate = 0;

  static int ToIntPoint(float rate);
  static float FromFloatPoint(int rate) { return float(rate) * 1e-5f; }
  static float applyBuff(float init, float point, int rate) { return init + point + FromFloatPoint(rate) * init; }

  // A negative value removes a buff.
  void addStatic(MonsterAbilityType type, Amount::Type amountType, float val);
  void addMutable(MonsterAbilityType type, Amount::Type amountType, float val);
};

// Abilities of one unit, calculated from its MonsterInfo and changed by states and operations. It changes the
// MonsterInfo, so pass a clone() for a preview.
class MonsterAbilityContext {
 public:
  explicit MonsterAbilityContext(Ref<MonsterInfo> info);

  // Returns the final value, limited by its cap, or 0 if "type" isn't an ability.
  float getAbility(MonsterAbilityType type) const;
  struct PointAndRate {
    float point = 0;
    float rate = 0;
  };
  PointAndRate getPointAndRate(MonsterAbilityType type) const;  // sum of all buffs
  float getAbilityDisp(MonsterAbilityType type) const;
  float getInitialAbility(MonsterAbilityType type) const;

  float getMaxHp() const;
  int getMaxMp() const;
  int getLevel() const { return info_->level; }
  float getAttackPower(AttributeType attribute) const;
  float getInitialAttackPower(AttributeType attribute) const;
  float getAdaptedAttackPower() const;
  float getTenacitySum() const;
  int getBattlePower() const;
  const ChrData& data() const { return *chr_; }

  void applyAndCalcAll();  // recalculates the permanent part
  void calcAbility(MonsterAbilityType type);
  void recalcAbilities();
  bool addStaticBuffDebuff(MonsterAbilityType type, float val, Amount::Type amountType);
  // Buffs are compared by identity: remove the same objects that were added.
  void addMutableBuffDebuff(const BuffUnits& units);
  void addMutableBuffDebuff(const List<Ref<MonsterState>>& states);
  void removeMutableBuffDebuff(std::string_view where, int skillType, const BuffUnits& units);
  void removeMutableBuffDebuffs(std::string_view where, int skillType, const List<Ref<MonsterState>>& states);
  void SetFamilyBufs(List<int> families);  // takes effect with the next applyAndCalcAll()

 private:
  template <class Buffs>
  void addStaticBuffs(const Buffs& buffs);
  void applyRaceBonusAbilities();
  void applyEquipItems();
  void applyItemBuffOp(const ItemSchema& item);
  void applyItemOption(int option);
  void applyFamilyBufs();
  void applyMasteryBufs();
  void applyCollectionBufs();
  void addMutableUnits(const BuffUnits& units);
  void removeMutableUnits(std::string_view where, int skillType, const BuffUnits& units);
  void recalcChanged();
  // Calls "change" for each ability that a buff of this type affects.
  template <class Change>
  void forEachAffected(MonsterAbilityType type, Change change);
  float capped(MonsterAbilityType type, float value) const;

  Ptr<const AbilityCalcParameter> formulas_;
  Ptr<const AbilityReviseTable> curves_;
  Ref<MonsterInfo> info_;
  Ptr<const ChrData> chr_;
  MonsterAbilityType classMainAbility_ = MonsterAbilityType::None;
  BaseAbilityValues baseAbilities_;
  BaseAbilityValues baseAbilitiesFinal_;
  std::array<MonsterFinalAbility, size_t(MonsterAbilityType::MaxCount)> finalAbilities_;
  std::array<float, size_t(MonsterAbilityType::MaxCount)> values_{};  // final values, used in battle
  BuffUnits mutableUnits_;
  std::bitset<size_t(MonsterAbilityType::MaxCount)> changed_;  // by temporary buffs, since the last recalcChanged()
};

}  // namespace KelvoBattleLib
