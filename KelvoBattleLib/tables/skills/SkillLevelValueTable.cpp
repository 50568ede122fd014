/*
 * Replaces values of a skill by those of a level, such as its cooltime or the damage rate of an
 * operation. Each column pairs a cell name with a function that changes one member, and the groups
 * list the columns in cell order. Reading a level walks the groups, keeps the values that aren't
 * null and stores them at index level - 1. Apply later takes them in the same order and calls each
 * column's function on the given skill, which is changed in place.
 */
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"

#include <span>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

TABLES(SkillLevelValueTable)

// A column of the table, with the function that applies its value.
struct SkillLevelValueColumn {
  const char* name;  // name in the stored form
  const char* key;
  // Makes the null value of the column. This also fixes the type that the variant holds, and with
  // it how the cell is read and which std::get in apply succeeds.
  SkillLevelValue::Value (*none)();
  void (*apply)(SkillData& skill, uint8_t operNum, const SkillLevelValue::Value& value);

  // The parameters of `set` determine the record that it changes, and the type of the cells.
  template <class Set>
  constexpr SkillLevelValueColumn(const char* n, const char* k, Set set) : SkillLevelValueColumn(n, k, set, +set) {}

 private:
  // The unary plus in the public constructor turns the lambda into a function pointer, from which
  // Target and V are deduced. As the lambda captures nothing, Set() can create it again inside
  // apply, and no function object has to be stored. Plain drops the reference, because the variant
  // holds the values themselves.
  template <class Set, class Target, class V, class Plain = std::decay_t<V>>
  constexpr SkillLevelValueColumn(const char* n, const char* k, Set, void (*)(Target&, V))
      : name(n),
        key(k),
        none([] { return SkillLevelValue::Value(Plain()); }),
        apply([](SkillData& skill, uint8_t operNum, const SkillLevelValue::Value& value) {
          // Only setters for an operation use operNum. The others go to the skill or its
          // projectile data, so the 99 of their group never serves as an index.
          if constexpr (std::is_same_v<Target, SkillOperation>)
            Set()(*skill.getOper(operNum), std::get<Plain>(value));
          else if constexpr (std::is_same_v<Target, ProjectileData>)
            Set()(*skill.projectile->projectileData, std::get<Plain>(value));
          else
            Set()(skill, std::get<Plain>(value));
        }) {}
};

namespace {

using Column = SkillLevelValueColumn;
using Skill = SkillData;
using Projectile = ProjectileData;
using Oper = SkillOperation;
using Floats = const List<float>&;
using Quantity = const Ref<Amount>&;

// Changes only the number. The amount remains a point or a rate, whether the cell contains 5 or 5%.
void setNumber(Ref<const Amount>& place, Quantity amount) { place = place->SameType(amount->val); }

// The unit is copied before the change and only this list gets the copy, so other holders of the
// old unit keep its amount.
void setUnit(BuffUnits& units, int i, Quantity amount) {
  auto unit = make<SkillBuffUnit>(*units[i]);
  setNumber(unit->amount, amount);
  units[i] = unit;
}

void setArg(Oper& oper, int i, float v) {
  auto& args = oper.specialOp->args;
  if (args.isAbsent()) throw Error("the special operation has no arguments");
  args.set(i, v);
}

// The order decides both the cells and the sequence in which values are applied. The name goes to
// the synchronizer, while the key finds the column of a value when writing, so keys must be unique
// within an array.
constexpr Column skillColumns[] = {
    {"cooltime", "cooltime", [](Skill& skill, float v) { skill.cooltime = v; }},
    {"mana", "mana", [](Skill& skill, Quantity v) { setNumber(skill.mana, v); }},
    {"maxDist", "maxDist", [](Skill& skill, float v) { skill.maxDist = v; }},
    {"applyAreaWidth", "applyAreaWidth", [](Skill& skill, float v) { skill.applyAreaWidth = v; }},
    {"applyAreaHeight", "applyAreaHeight", [](Skill& skill, float v) { skill.applyAreaHeight = v; }},
    {"maxNumTargets", "maxNumTargets", [](Skill& skill, int v) { skill.maxNumTargets = v; }},
    {"proj_timings", "proj.timings", [](Skill& skill, Floats v) { skill.projectile->timings = v; }},
    {"proj_angles", "proj.angles", [](Skill& skill, Floats v) { skill.projectile->angles = v; }},
    {"proj_arrowrain_radius", "proj.arrowrain.radius", [](Projectile& p, float v) { p.ext_ArrowRain->radius = v; }},
    {"proj_arrowrain_duration", "proj.arrowrain.duration",
     [](Projectile& p, float v) { p.ext_ArrowRain->duration = v; }},
    {"proj_arrowrain_arrownum", "proj.arrowrain.arrownum", [](Projectile& p, int v) { p.ext_ArrowRain->arrowNum = v; }},
    {"proj_arrowrain_arrowdmgradius", "proj.arrowrain.arrowdmgradius",
     [](Projectile& p, float v) { p.ext_ArrowRain->arrowDmgRadius = v; }},
    {"proj_pierce_maxhitcount", "proj.pierce.maxhitcount", [](Projectile& p, int v) { p.ext_Pierce->maxHitCount = v; }},
    {"proj_pierce_dist", "proj.pierce.dist", [](Projectile& p, float v) { p.ext_Pierce->pierceDist = v; }},
    {"proj_multimissile_count", "proj.multimissle.count", [](Projectile& p, int v) { p.ext_MultiMissile->count = v; }},
    {"proj_dot_duration", "proj.dot.duration", [](Projectile& p, float v) { p.ext_Dot->duration = v; }},
    {"proj_dot_range", "proj.dot.range", [](Projectile& p, float v) { p.ext_Dot->range = v; }},
    {"proj_chain_maxbounce", "proj.chain.maxbounce", [](Projectile& p, int v) { p.ext_Chain->maxBounce = v; }},
    {"proj_chain_dmgradius", "proj.chain.dmgradius", [](Projectile& p, float v) { p.ext_Chain->dmgRadius = v; }},
    {"proj_mine_checkradius", "proj.mine.checkradius", [](Projectile& p, float v) { p.ext_Mine->check_radius = v; }},
    {"proj_mine_explosionradius", "proj.mine.explosionradius",
     [](Projectile& p, float v) { p.ext_Mine->explosion_radius = v; }},
};

// Three groups share these columns, so a key such as damageOp.dmgRate identifies a value only
// together with its operNum. shieldAmount and attackBuf take the whole amount from the cell, point
// or rate included; amounts set through setNumber or setUnit keep the skill's own type.
constexpr Column operColumns[] = {
    {"damageOp_dmgRate", "damageOp.dmgRate", [](Oper& o, float v) { o.damageOp->dmgRate = v; }},
    {"damageOp_bloodsuckingRate", "damageOp.bloodsuckingRate",
     [](Oper& o, float v) { o.damageOp->bloodsuckingRate = v; }},
    {"dotOp_dmgRate", "dotOp.dmgRate", [](Oper& o, float v) { o.dotOp->dmgRate = v; }},
    {"dotOp_duration", "dotOp.duration", [](Oper& o, float v) { o.dotOp->duration = v; }},
    {"dotOp_count", "dotOp.count", [](Oper& o, int v) { o.dotOp->count = v; }},
    {"abnormalStateOp_successChance", "abnormalStateOp.successChance",
     [](Oper& o, float v) { o.abnormalStateOp->successChance = v; }},
    {"abnormalStateOp_keepTime", "abnormalStateOp.keepTime", [](Oper& o, float v) { o.abnormalStateOp->keepTime = v; }},
    {"abnormalStateOp_shieldRate", "abnormalStateOp.shieldRate",
     [](Oper& o, Quantity v) { o.abnormalStateOp->shieldAmount = v; }},
    {"abnormalStateOp_units_0__amount", "abnormalStateOp.units[0].amount",
     [](Oper& o, Quantity v) { setUnit(o.abnormalStateOp->units, 0, v); }},
    {"abnormalStateOp_units_1__amount", "abnormalStateOp.units[1].amount",
     [](Oper& o, Quantity v) { setUnit(o.abnormalStateOp->units, 1, v); }},
    {"abnormalStateOp_onBeAttackedStateDuration", "abnormalStateOp.onBeAttackedStateDuration",
     [](Oper& o, float v) { o.abnormalStateOp->onBeAttackedStateDuration = v; }},
    {"healOp_amount", "healOp.amount", [](Oper& o, Quantity v) { setNumber(o.healOp->amount, v); }},
    {"summonOp_level", "summonOp.level", [](Oper& o, Quantity v) { setNumber(o.summonOp->level, v); }},
    {"summonOp_amount", "summonOp.amount", [](Oper& o, int v) { o.summonOp->amount = v; }},
    {"summonOp_keepTime", "summonOp.keepTime", [](Oper& o, float v) { o.summonOp->keepTime = v; }},
    {"summonOp_attackBuf", "summonOp.attackBuf", [](Oper& o, Quantity v) { o.summonOp->attackBuf = v; }},
    {"specialOp_args0", "specialOp.args0", [](Oper& o, float v) { setArg(o, 0, v); }},
    {"specialOp_args1", "specialOp.args1", [](Oper& o, float v) { setArg(o, 1, v); }},
    {"operBuf_units_0__amount", "operBuf[0].amount", [](Oper& o, Quantity v) { setUnit(o.operBuffUnits, 0, v); }},
    {"operBuf_units_1__amount", "operBuf[1].amount", [](Oper& o, Quantity v) { setUnit(o.operBuffUnits, 1, v); }},
    {"warpOp_dist", "warpOp.dist", [](Oper& o, float v) { o.warpOp->dist = v; }},
    {"warpOp_duration", "warpOp.duration", [](Oper& o, float v) { o.warpOp->duration = v; }},
    {"warpOp_actionPenaltyDelay", "warpOp.actionPenaltyDelay",
     [](Oper& o, float v) { o.warpOp->actionPenaltyDelay = v; }},
};

// The columns in table order.
struct Group {
  const char* name;
  uint8_t operNum;
  std::span<const Column> columns;
};
constexpr Group groups[] = {{"baseSetters", 99, skillColumns},
                            {"operSetters0", 0, operColumns},
                            {"operSetters1", 1, operColumns},
                            {"operSetters2", 2, operColumns}};

}  // namespace

// --- SkillLevelValue

SkillLevelValue::SkillLevelValue(const SkillLevelValueColumn& column, uint8_t operNum)
    : column_(&column), operNum_(operNum), value_(column.none()) {}

std::string_view SkillLevelValue::key() const { return column_->key; }

template <class... F>
struct Each : F... {
  using F::operator()...;
};

// A list is shown as its length: the timings 0, 0.2 and 0.4 give 3.
std::string SkillLevelValue::dispvalue() const {
  return std::visit(Each{[](int v) { return std::to_string(v); }, [](float v) { return format("{0:0.0}", v); },
                         [](Floats v) { return std::to_string(v.size()); }, [](Quantity v) { return toText(*v); }},
                    value_);
}

// Null values are dropped on reading, so a cooltime cell of 0 leaves the skill's own cooltime in
// place.
bool SkillLevelValue::isNull() const {
  return std::visit(Each{[](int v) { return v == 0; }, [](float v) { return v == 0; },
                         [](Floats v) { return v.isAbsent(); }, [](Quantity v) { return !v || v->val == 0; }},
                    value_);
}

void SkillLevelValue::Apply(SkillData& skill) const { column_->apply(skill, operNum_, value_); }

void SkillLevelValue::sync(ISynchronizer& s) {
  auto number = operNum_;
  // In cells, the group already implies the number. Other forms carry it, but what is read goes
  // only into this copy; operNum_ keeps the number from the constructor.
  if (s.lists() != ISynchronizer::Lists::Columns) s("operNum", number);
  std::visit([&](auto& v) { s("value", v); }, value_);
}

// --- SkillLevelValueSetters

namespace {

// Reads or writes the values of one group. Values that the level doesn't have are absent.
struct ValuesOfGroup {
  const Group& group;
  List<SkillLevelValue>& values;
  int& at;  // index of the next value to write

  // Writing goes through columns and values side by side, and `at` moves only on a match. For mana
  // followed by damageOp.dmgRate of operation 1, mana is written, the cell of operation 0 stays
  // absent because operNum differs, and operation 1 gets the value. This needs the values in
  // column order: one that is out of place holds back all those after it.
  void sync(ISynchronizer& s) {
    for (auto& column : group.columns) {
      std::optional<SkillLevelValue> value;
      // Created before reading, because the column determines the type to read; a default value
      // would hold an int and have no column.
      if (s.reading())
        value.emplace(column, group.operNum);
      else if (values.has(at) && values[at].key() == column.key && values[at].operNum() == group.operNum)
        value = values[at++];
      s(column.name, value);
      if (s.reading() && value && !value->isNull()) values.add(*value);
    }
  }
  static constexpr bool markedPresent = true;
};

}  // namespace

void SkillLevelValueSetters::sync(ISynchronizer& s) {
  if (s.reading()) values = empty;
  // Carried across the groups, so each one continues with the first value not yet written.
  int at = 0;
  for (auto& group : groups) {
    ValuesOfGroup part{group, values, at};
    s(group.name, part);
  }
}

void SkillLevelValueSetters::Apply(SkillData& skill) const {
  for (auto& value : values) {
    // Each value has its own try, so a failure doesn't stop the rest: specialOp.args0 for an
    // operation without arguments is logged, and the values after it still apply.
    try {
      value.Apply(skill);
    } catch (...) {
      Logger::error(format("[{0} oper{1} {2}] {3}", skill.GetId(), value.operNum(), value.key(),
                           messageOf(std::current_exception())));
    }
  }
}

// --- SkillLevelValueTable

Text SkillLevelValueData::GetId() const { return SkillData::MakeId(raceType, skillType); }

// In cells, a row takes several lines: the first has the race and skill type, and each further one
// has a level after one skipped cell.
void SkillLevelValueData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s.all("raceType, skillType", raceType, skillType);
  if (!s.reading()) {
    line.skip(83);
    for (int i = 0; i < settersByLevel.size(); ++i) {
      if (!settersByLevel[i]) continue;
      int level = i + 1;
      line.nextLine();
      line.skip(1);
      s("level", level);
      // The stored setters are const, but sync serves both directions; when writing, it leaves the
      // list as it is.
      asMutable(settersByLevel[i]).sync(s);
    }
    return;
  }
  while (line.nextLine()) {
    int level = 0;
    line.skip(1);
    s("level", level);
    if (level == 0) continue;
    // Lets 1 to 255 pass: 256 is cast to 0 and -1 to 255, so both differ from the level and are
    // rejected.
    if (level != uint8_t(level)) throw Error(format("invalid skill level {0}", level));
    auto setters = make<SkillLevelValueSetters>();
    setters->sync(s);
    // Lines may come in any order, and a repeated level replaces the earlier one. Levels 1 and 3
    // alone give a list of 3, with null for level 2.
    settersByLevel.set(level - 1, setters);
  }
}

Ptr<const SkillLevelValueData> SkillLevelValueTable::getValue(RaceType raceType, int skillType) const {
  return Get(SkillData::MakeId(raceType, skillType));
}

// Gives the highest level that has a line, not the number of lines: with levels 1 and 3 it is 3.
int SkillLevelValueTable::getMaxLevel(RaceType raceType, int skillType) const {
  auto row = getValue(raceType, skillType);
  return row ? row->settersByLevel.size() : 0;
}

}  // namespace KelvoBattleLib
