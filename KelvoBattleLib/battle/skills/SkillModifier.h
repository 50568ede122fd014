#pragma once
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

class Monster;
struct SkillData;

// Scales the skills of a unit, which must have its own copies of the rows.
class SkillModifier : public Object {
 public:
  static List<Ref<SkillModifier>> of(Monster& unit);  // one for a pet, otherwise empty

  explicit SkillModifier(Monster& self) : SkillModifier(self, Amount::Rate(1)) {}
  const Amount& ability() const { return *ability_; }
  virtual bool isNotAvail() const { return true; }
  virtual void applySkill(SkillData& skill) const;  // scales by the attack power of the unit's owner

 protected:
  SkillModifier(Monster& self, Ref<const Amount> ability) : self_(self), ability_(std::move(ability)) {}
  Monster& self_;

 private:
  const Ref<const Amount> ability_;
};

class HeroSkillModify : public SkillModifier {
 public:
  explicit HeroSkillModify(Monster& self) : SkillModifier(self, Amount::Rate(0)) {}
  bool isNotAvail() const override;
  void applySkill(SkillData& skill) const override;
};

class PetSkillModify : public SkillModifier {
 public:
  explicit PetSkillModify(Monster& self);
  bool isNotAvail() const override;
};

}  // namespace KelvoBattleLib
