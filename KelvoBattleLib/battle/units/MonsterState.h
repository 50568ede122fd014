#pragma once
#include <memory>

#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

class Monster;
class RaceType;
struct EffectId;
struct ItemSkillData;
struct MonsterShield;
struct MonsterStateData;
struct PotionAbsoluteValue;
struct AbnormalStateInfo;
struct SkillData;

// State whose values are sent by the server.
struct LegacyState {
  uint64_t uid = 0;
  MonsterStateType type{};
  bool isGood = false;
  BuffUnits units;
  float keepTime = 0;  // seconds; 0 or less for no limit
  Ref<MonsterShield> shield;
};

// State as listed on the screen. Also used for bonuses that aren't states.
class IMonsterStateView {
 public:
  virtual ~IMonsterStateView() = default;
  virtual TexturePath Icon() const = 0;
  virtual bool ShowPlus() const { return false; }
  virtual Text NameCategory() const = 0;
  virtual Text NameKey() const = 0;
  virtual bool IsGood() const = 0;
  virtual int ItemSkillBuffType() const = 0;  // a BuffItemSlotType; 0 or less for none
  virtual const BuffUnits& Units() const = 0;
  virtual Ref<MonsterShield> Shield() const { return nullptr; }
  virtual MonsterStateType StateType() const { return MonsterStateType::None; }
  virtual float KeepTime() const { return 0; }  // seconds left; below 0 for no limit
  virtual void AppendDesc(std::string& /*text*/) const {}
};

ENUM(StateSourceType, ItemSkill, Skill, Legacy);

// Origin of a state: an operation of a skill, the skill of an item, or values that the server has sent.
class IMonsterStateSource {
 public:
  virtual ~IMonsterStateSource() = default;
  virtual StateSourceType sourceType() const = 0;
  virtual void sync(ISynchronizer& s) = 0;

  virtual MonsterStateType stateType() const = 0;
  virtual const BuffUnits& units() const = 0;
  virtual void addUnit(Ref<const SkillBuffUnit> unit);  // throws if the buffs belong to a design row
  virtual const SkillData* skill() const { return nullptr; }
  virtual MonsterStateEventType eventType() const { return MonsterStateEventType::None; }
  virtual bool isGood() const = 0;
  virtual bool isAbnormal() const { return false; }
  virtual bool isPermanent() const { return false; }  // survives death and the end of a battle
  virtual bool isStatic() const { return false; }     // can't be removed by effects
  virtual uint64_t caster() const { return 0; }
  virtual int itemSkillId() const { return 0; }
  virtual int itemSkillBuffType() const = 0;  // a BuffItemSlotType, or below 0 for none
  virtual MonsterStateType onBeAttackedStateType() const { return MonsterStateType::None; }
  virtual float onBeAttackedStateDuration() const { return 0; }

  // Display of the state.
  virtual Text nameCategory() const = 0;
  virtual Text nameKey() const = 0;
  virtual TexturePath icon() const = 0;
  virtual bool showBufText() const { return true; }
  virtual EffectId effStateId() const;
  virtual EffectId effShieldHitId() const;
};

// Buff, debuff or condition of a unit. Owned by the StateManager of that unit, though the screen may keep it in memory
// for longer.
class MonsterState final : public Record, public IMonsterStateView {
 public:
  void init(const AbnormalStateInfo& info);
  void init(uint64_t uid, const ItemSkillData& itemSkill, float keepTime);
  void init(const LegacyState& state);
  void sync(ISynchronizer& s) override;

  bool updateTime(float deltaTime);  // returns false if the state has ended
  bool updateEvent(MonsterStateEventType type, Monster* invoker);
  // Takes "wanted" from the rest of the potion, or less if not enough is left. Returns the amount taken.
  float checkRemainValue(float wanted);

  const IMonsterStateSource& source() const { return *source_; }
  MonsterStateType getType() const { return type_; }
  const BuffUnits& units() const { return source_->units(); }
  // Must be called before the state is added to a unit.
  void AddUnit(Ref<const SkillBuffUnit> unit) { source_->addUnit(std::move(unit)); }
  bool isSkillOf(RaceType raceType, int skillType) const;
  bool stopAttack() const;
  bool stopSkill() const;
  bool stopMove() const;

  uint64_t id() const { return id_; }
  float totalTime() const { return totalTime_; }
  void SetKeepTime(float seconds) { keepTime_ = seconds; }  // a state that starts with 0 or less has no time limit
  const Ref<PotionAbsoluteValue>& potion() const { return potion_; }
  Ptr<const MonsterStateData> data() const { return data_; }

  TexturePath Icon() const override { return source_->icon(); }
  Text NameCategory() const override { return source_->nameCategory(); }
  Text NameKey() const override { return source_->nameKey(); }
  bool IsGood() const override { return source_->isGood(); }
  int ItemSkillBuffType() const override { return source_->itemSkillBuffType(); }
  const BuffUnits& Units() const override { return units(); }
  Ref<MonsterShield> Shield() const override { return shield_; }
  MonsterStateType StateType() const override { return getType(); }
  float KeepTime() const override { return keepTime_; }

 private:
  friend class StateManager;
  void begin(uint64_t uid, float keepTime, Ref<MonsterShield> shield, std::unique_ptr<IMonsterStateSource> source);
  void onSource();

  uint64_t id_ = 0;
  float totalTime_ = 0;
  float keepTime_ = 0;
  int eventCount_ = 0;  // events left; 0 for no limit
  Ref<MonsterShield> shield_;
  Ref<PotionAbsoluteValue> potion_;
  std::unique_ptr<IMonsterStateSource> source_;
  MonsterStateType type_{};  // of the source
  Ptr<const MonsterStateData> data_;
};

}  // namespace KelvoBattleLib
