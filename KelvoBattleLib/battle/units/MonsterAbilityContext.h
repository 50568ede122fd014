#pragma once
#include <array>

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

class AbilityReviseTable;
class MonsterState;
struct AbilityCalcParameter;
struct ChrData;

// Ability on its way from the initial value to the final one. Rates are summed in units of 1e-5, so taking one away
// gives exactly the former sum.
struct MonsterFinalAbility {
  float staticvalue = 0;  // with what is permanent
  float dispValue = 0;    // what screens show
  float staticBuffPoint = 0;
  int staticBuffRate = 0;
  float mutableBuffPoint = 0;
  int mutableBuffRate = 0;

  static int ToIntPoint(float rate);
  static float FromFloatPoint(int rate) { return float(rate) * 1e-5f; }
  static float applyBuff(float init, float point, int rate) { return init + point + FromFloatPoint(rate) * init; }

  // A negative value takes away what was added.
  void addStatic(MonsterAbilityType type, Amount::Type amountType, float val);
  void addMutable(MonsterAbilityType type, Amount::Type amountType, float val);
};

// Ability values of one fighter, computed from its snapshot, and raised and lowered by states and operations. Items
// that no row knows vanish from the snapshot's list.
class MonsterAbilityContext {
 public:
  explicit MonsterAbilityContext(Ref<MonsterInfo> info);

  // The final value, within its cap; 0 for no ability.
  float getAbility(MonsterAbilityType type) const;
  struct PointAndRate {
    float point = 0;
    float rate = 0;
  };
  PointAndRate getPointAndRate(MonsterAbilityType type) const;  // of all buffs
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

  void applyAndCalcAll();  // the permanent part anew
  void calcAbility(MonsterAbilityType type);
  void recalcAbilities();
  bool addStaticBuffDebuff(MonsterAbilityType type, float val, Amount::Type amountType);
  // The units are known by identity: take away the same ones that were added.
  void addMutableBuffDebuff(const BuffUnits& units);
  void addMutableBuffDebuff(const List<Ref<MonsterState>>& states);
  void removeMutableBuffDebuff(std::string_view where, int skillType, const BuffUnits& units);
  void removeMutableBuffDebuffs(std::string_view where, int skillType, const List<Ref<MonsterState>>& states);
  void SetFamilyBufs(List<int> families);  // count from the next applyAndCalcAll on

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
  // Calls for each ability that a buff of this type changes.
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
  std::array<float, size_t(MonsterAbilityType::MaxCount)> values_{};  // what battle counts with
  BuffUnits mutableUnits_;
};

}  // namespace KelvoBattleLib
