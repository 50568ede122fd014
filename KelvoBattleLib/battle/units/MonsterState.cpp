/*
 * Implements a timed state of a unit as a shell around a source object that supplies its type,
 * buffs and display data. Each init overload builds one kind of source and passes it to begin(),
 * which resets the counters and has onSource() look up the row of the type. From then on,
 * updateTime() and updateEvent() report by returning false that time, events or the shield are
 * used up. Methods that ask the source don't check it for null, so init() or a reading sync() must
 * come first.
 */
#include "KelvoBattleLib/battle/units/MonsterState.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

EffectId IMonsterStateSource::effStateId() const { return {}; }
EffectId IMonsterStateSource::effShieldHitId() const { return {}; }
// Only a legacy state overrides this, as it has a list of its own. The other sources return
// references to units kept outside the state, where a change would reach other users too.
void IMonsterStateSource::addUnit(Ref<const SkillBuffUnit>) {
  throw Error("the units of a design row can't be changed");
}

namespace {

// units() returns a reference, so "no buffs" needs an object that outlives the call.
const BuffUnits noUnits;

// --- sources of states

// If the skill is unknown on this side, the state has no effect.
class MonsterStateSourceSkill final : public IMonsterStateSource {
 public:
  // Starts with the null operation, because the getters read abnormal_ without a check, even
  // before sync() has filled the source.
  MonsterStateSourceSkill() { setOperation(nullptr); }
  MonsterStateSourceSkill(SkillRow skill, Ptr<const SkillOperation> oper, uint64_t caster)
      : skill_(std::move(skill)), casterUid_(caster) {
    setOperation(oper);
  }
  int eventCount() const { return abnormal_->eventCount; }

  StateSourceType sourceType() const override { return StateSourceType::Skill; }
  void sync(ISynchronizer& s) override {
    AbnormalStateInfo::syncOperation(s, skill_, oper_);
    // Replaces a missing operation by the null one and moves abnormal_ to the operation just read;
    // it would otherwise still point to the previous data.
    if (s.reading()) setOperation(oper_);
  }
  MonsterStateType stateType() const override { return abnormal_->abnormalStateType2; }
  const BuffUnits& units() const override { return abnormal_->units; }
  const SkillData* skill() const override { return skill_.get(); }
  MonsterStateEventType eventType() const override { return abnormal_->eventType; }
  bool isGood() const override { return abnormal_->isGood; }
  bool isAbnormal() const override {
    // A type without a row in the table counts as not abnormal.
    auto row = stateType() != MonsterStateType::None ? Data::row<MonsterStateTable>(stateType()) : nullptr;
    return row && row->abnormal;
  }
  bool isStatic() const override { return skill_ && skill_->triggerType == MonsterSkillTriggerType::OnBattleStarted; }
  uint64_t caster() const override { return casterUid_; }
  int itemSkillBuffType() const override { return -2; }
  MonsterStateType onBeAttackedStateType() const override { return abnormal_->onBeAttackedStateType; }
  float onBeAttackedStateDuration() const override { return abnormal_->onBeAttackedStateDuration; }

  Text nameCategory() const override { return "skillnames"; }
  Text nameKey() const override { return skill_ ? skill_->GetId() : Text(); }
  TexturePath icon() const override {
    if (!skill_) return {};
    if (!skill_->skillicon.isAbsent()) return skill_->skillicon;
    auto race = Data::GetChrData(skill_->raceType);
    return race ? race->model().chricon : TexturePath();
  }
  bool showBufText() const override { return !isStatic(); }
  EffectId effStateId() const override { return effect("state"); }
  EffectId effShieldHitId() const override { return effect("shieldhit"); }

 private:
  // Keeps both pointers non-null. An operation without a state part stays in oper_, where effect()
  // needs it, and only abnormal_ falls back to the null operation. This relies on the null
  // operation having a state part.
  void setOperation(Ptr<const SkillOperation> oper) {
    auto& none = SkillOperation::NullOper();
    oper_ = oper ? oper : &none;
    abnormal_ = oper_->abnormalStateOp ? oper_->abnormalStateOp : none.abnormalStateOp;
  }
  EffectId effect(const char* key) const { return skill_ ? EffectId(skill_->getEffPath(*oper_), key) : EffectId(); }

  SkillRow skill_;
  Ptr<const SkillOperation> oper_;  // belongs to skill_
  Ptr<const SkillAbnormalStateOpData> abnormal_;
  uint64_t casterUid_ = 0;  // 0 if the state was read from a snapshot
};

// Without a row, the state has no effect but still lasts.
class MonsterStateSourceItemSkill final : public IMonsterStateSource {
 public:
  explicit MonsterStateSourceItemSkill(Ptr<const ItemSkillData> row = nullptr) : data_(row) {}

  StateSourceType sourceType() const override { return StateSourceType::ItemSkill; }
  void sync(ISynchronizer& s) override {
    int id = itemSkillId();
    // Only the id of the row is sent, 0 for none. The reader takes the buffs from its own table,
    // so both sides need the same row.
    s("id", id);
    if (s.reading()) data_ = Data::row<ItemSkillTable>(id);
  }
  MonsterStateType stateType() const override { return MonsterStateType::None; }
  const BuffUnits& units() const override { return data_ ? data_->getBuffs() : noUnits; }
  bool isGood() const override { return true; }
  bool isPermanent() const override { return data_ && data_->saveToDB; }
  int itemSkillId() const override { return data_ ? data_->id : 0; }
  int itemSkillBuffType() const override { return data_ ? data_->buffType : -1; }

  Text nameCategory() const override { return "itemskillnames"; }
  Text nameKey() const override { return data_ ? Text(std::to_string(data_->id)) : Text(); }
  TexturePath icon() const override { return data_ ? data_->icon : TexturePath(); }
  EffectId effStateId() const override { return data_ ? EffectId(data_->effPath, "0") : EffectId(); }

 private:
  Ptr<const ItemSkillData> data_;
};

// Holds its values itself instead of referring to design data, so sync() has to carry each of
// them.
class MonsterStateSourceLegacy final : public IMonsterStateSource {
 public:
  MonsterStateSourceLegacy() = default;
  explicit MonsterStateSourceLegacy(const LegacyState& state)
      : stateType_(state.type), isGood_(state.isGood), units_(state.units) {}

  StateSourceType sourceType() const override { return StateSourceType::Legacy; }
  void sync(ISynchronizer& s) override { s.all("stateType, isGood, units", stateType_, isGood_, units_); }
  MonsterStateType stateType() const override { return stateType_; }
  const BuffUnits& units() const override { return units_; }
  void addUnit(Ref<const SkillBuffUnit> unit) override { units_.add(std::move(unit)); }
  bool isGood() const override { return isGood_; }
  bool isStatic() const override { return true; }
  int itemSkillBuffType() const override { return -3; }

  Text nameCategory() const override { return "test"; }
  Text nameKey() const override { return Text(nameOf(stateType_)); }
  TexturePath icon() const override {
    auto row = Data::row<MonsterStateTable>(stateType_);
    return row ? row->icon : TexturePath();
  }

 private:
  MonsterStateType stateType_{};
  bool isGood_ = false;
  BuffUnits units_;
};

// Makes an empty source for sync() to fill. Any value other than the first two gives a legacy
// source.
std::unique_ptr<IMonsterStateSource> makeSource(StateSourceType type) {
  if (type == StateSourceType::ItemSkill) return std::make_unique<MonsterStateSourceItemSkill>();
  if (type == StateSourceType::Skill) return std::make_unique<MonsterStateSourceSkill>();
  return std::make_unique<MonsterStateSourceLegacy>();
}

}  // namespace

// --- MonsterState

void MonsterState::begin(uint64_t uid, float keepTime, Ref<MonsterShield> shield,
                         std::unique_ptr<IMonsterStateSource> source) {
  id_ = uid;
  // totalTime_ keeps the full duration, while updateTime() counts keepTime_ down.
  totalTime_ = keepTime_ = keepTime;
  eventCount_ = 0;
  shield_ = std::move(shield);
  potion_ = nullptr;
  source_ = std::move(source);
  onSource();
}

// Must run after each change of the source, or type_ and data_ would describe the old one. data_
// is null if the type has no row.
void MonsterState::onSource() {
  type_ = source_->stateType();
  data_ = Data::row<MonsterStateTable>(type_);
}

void MonsterState::init(const AbnormalStateInfo& info) {
  auto source = std::make_unique<MonsterStateSourceSkill>(info.skillData, info.skillOperation, info.caster);
  // Read before the source is moved away, but stored only after begin(), which sets eventCount_ to
  // 0.
  int events = source->eventCount();
  begin(info.uid, info.keepTime, info.shield, std::move(source));
  eventCount_ = events;
}

void MonsterState::init(uint64_t uid, const ItemSkillData& itemSkill, float keepTime) {
  begin(uid, keepTime, nullptr, std::make_unique<MonsterStateSourceItemSkill>(&itemSkill));
}

void MonsterState::init(const LegacyState& state) {
  begin(state.uid, state.keepTime, state.shield, std::make_unique<MonsterStateSourceLegacy>(state));
}

void MonsterState::sync(ISynchronizer& s) {
  // A state without a source is written as an item skill without a row.
  auto type = source_ ? source_->sourceType() : StateSourceType::ItemSkill;
  s("sourceType", type);
  // The kind comes first in the stream, so that a reader can create the matching object before its
  // fields arrive. Reading replaces even a source of the same kind, so nothing of the old one
  // remains.
  if (s.reading() || !source_) source_ = makeSource(type);
  source_->sync(s);
  s.all("m_id, m_keepTime, m_totalTime, m_eventCount, m_shield, m_PotionAbsolute", id_, keepTime_, totalTime_,
        eventCount_, shield_, potion_);
  // The type and its row aren't sent, as they follow from the source.
  if (s.reading()) onSource();
}

// False for item and legacy states, which have no skill.
bool MonsterState::isSkillOf(RaceType raceType, int skillType) const {
  auto* skill = source_->skill();
  return skill && skill->raceType == raceType && skill->skillType == skillType;
}

bool MonsterState::stopAttack() const { return data_ && data_->stopAttack; }
bool MonsterState::stopSkill() const { return data_ && data_->stopSkill; }
bool MonsterState::stopMove() const { return data_ && data_->stopMove; }

static bool isBroken(const Ref<MonsterShield>& shield) { return shield && shield->hp <= 0; }

// With 0.25 seconds left and frames of 0.1, two calls return true and the third, at -0.05, returns
// false. The caller must drop the state at that first false: on the next call, the value below 0
// would count as "no limit".
bool MonsterState::updateTime(float deltaTime) {
  if (isBroken(shield_)) return false;
  if (keepTime_ <= 0) return true;
  keepTime_ -= deltaTime;
  return keepTime_ > 0;
}

// With a count of 2, the first matching event leaves 1 and returns true, and the second leaves 0
// and returns false. As 0 also means "no limit", the state must be dropped then.
bool MonsterState::updateEvent(MonsterStateEventType type, Monster* invoker) {
  if (isBroken(shield_)) return false;
  auto answer = source_->onBeAttackedStateType();
  // The answer goes to the invoker, not to the bearer of this state. It doesn't depend on
  // eventType() and comes before the count, so the event that uses up the state still triggers it.
  bool answers = type == MonsterStateEventType::OnBeAttacked && answer != MonsterStateType::None;
  if (answers && invoker && invoker->world().isServer())  // clients receive this state from the server
    invoker->addLegacyState(
        {.uid = Uid::genUnique(), .type = answer, .keepTime = source_->onBeAttackedStateDuration()});
  if (type != source_->eventType() || eventCount_ <= 0) return true;
  return --eventCount_ > 0;
}

// With 8 left, a first call for 5 gets 5 and a second one gets the remaining 3; later calls get 0.
// Without a potion the result is 0 as well.
float MonsterState::checkRemainValue(float wanted) {
  if (!potion_) return 0;
  float given = std::min(wanted, potion_->checkRemain);
  potion_->checkRemain -= given;
  return given;
}

}  // namespace KelvoBattleLib
