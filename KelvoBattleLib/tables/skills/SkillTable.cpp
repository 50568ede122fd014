/*
 * Reads and writes skills that span several table lines, makes their copies for each level,
 * selects the skills of a character and checks the table. After loading, a skill gets its own copy
 * of its projectile's row. GetSkillByLevel() then leads to Build(), which clones the skill,
 * applies the values of the level and keeps the result in a linked list that is read without a
 * lock. The projectile rows must be in place before the first Build(), because a stored copy isn't
 * refreshed.
 */
#include "KelvoBattleLib/tables/skills/SkillTable.h"

#include <algorithm>

#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

TABLES(SkillTable)

Text SkillData::MakeId(RaceType raceType, int skillType) { return format("{0}.{1}", raceType, skillType); }

// --- table lines

void SkillData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s.all("raceType, skillType", raceType, skillType);
  // The key comes first, since an invalid one ends the row before its operations are read, and
  // syncOperation() needs it for the effect path.
  if (s.reading() && !isValid()) return line.skipRow();
  columnList(s);
  int number = 0;
  s("number", number);
  // Whatever number the first line has, its operation is oper0.
  syncOperation(s, oper0, "0");

  // The other operations have their own lines, in which the cells of the skill itself are empty.
  const struct {
    int number;
    Part<SkillOperation>& oper;
    std::string_view name;
  } others[] = {{1, oper1, "1"}, {99, operSelf, "Self"}};
  constexpr int cellsOfSkill = 41;
  if (s.reading()) {
    while (line.nextLine()) {
      line.skip(cellsOfSkill);
      // Starts at 0 so that the number of an earlier line can't carry over. A number other than 1
      // and 99 matches no operation, and the line is ignored.
      number = 0;
      s("number", number);
      for (auto& other : others)
        if (other.number == number) syncOperation(s, other.oper, other.name);
    }
  } else {
    for (auto& other : others) {
      // oper0 is written even if it is empty, because it shares the line of the skill; the others
      // would add a line for nothing.
      if (!other.oper || other.oper->isNull()) continue;
      line.nextLine();
      line.skip(cellsOfSkill);
      number = other.number;
      s("number", number);
      syncOperation(s, other.oper, other.name);
    }
  }
}

void SkillData::syncOperation(ISynchronizer& s, Part<SkillOperation>& oper, std::string_view name) {
  Text endMark = "EEE";
  if (s.reading()) {
    oper.reset();
    // With a null mark, a line without EEE can't pass the check below.
    endMark = nullptr;
  }
  s.all("oper, endMark", oper, endMark);
  if (!s.reading()) return;
  // The path isn't a column, so it is derived from the key and the name, such as skill3_Self for
  // skill 3.
  if (oper) oper->effPath = EffectPath::createSkill(raceType, skillType, name);
  // A wrong mark is logged, but the operation is kept.
  if (endMark != "EEE") Logger::error(format("Oper{0} endmark is error", name));
}

// --- operations

uint8_t SkillData::getOperNum(const SkillOperation& oper) const {
  // Compares addresses, so an operation of another copy of the skill counts as 2.
  return oper0.get() == &oper ? 0 : oper1.get() == &oper ? 1 : 2;
}

Ref<const EffectPath> SkillData::getEffPath(const SkillOperation& oper) const {
  if (oper.effPath) return oper.effPath;
  constexpr std::string_view names[] = {"0", "1", "Self"};
  return EffectPath::createSkill(raceType, skillType, names[getOperNum(oper)]);
}

bool SkillData::IsDamageSkill() const { return (oper0 && oper0->damageOp) || (oper1 && oper1->damageOp); }
bool SkillData::IsHeal() const { return (oper0 && oper0->healOp) || (oper1 && oper1->healOp); }

Vector3 SkillData::getRangePivotPos(int idx) const {
  if (rangePivotPosList.isEmpty()) return {};
  // Wraps around: with two offsets, index 3 uses the second one.
  return rangePivotPosList[idx % rangePivotPosList.size()].ToVector3();
}

// --- levels

Ref<SkillData> SkillData::Clone() const {
  auto copy = make<SkillData>();
  copyFields(*this, *copy);
  copy->skillLevel_ = skillLevel_;
  // The projectile's row isn't listed in FIELDS, so it is cloned separately. The list of built
  // copies isn't taken over, and the clone starts without any.
  if (projectile) copy->projectile->projectileData = cloneAs<ProjectileData>(Ref(projectile->projectileData.get()));
  return copy;
}

SkillData::~SkillData() {
  for (auto* built = prebuilts_.load(); built;) delete std::exchange(built, built->next);
}

const SkillData::Built* SkillData::findBuilt(uint8_t skillLevel) const {
  // Pairs with the release in Build(), so an element that is found here is complete.
  auto* built = prebuilts_.load(std::memory_order_acquire);
  while (built && built->level != skillLevel) built = built->next;
  return built;
}

Ptr<const SkillData> SkillData::Build(uint8_t skillLevel) const {
  if (auto* built = findBuilt(skillLevel)) return built->skill.get();
  std::lock_guard lock(building_);
  // Another thread may have built the level while this one waited for the lock; without this
  // second look, a level could get two copies.
  if (auto* built = findBuilt(skillLevel)) return built->skill.get();
  auto copy = Clone();
  // Level 0 gets the values of level 1, but is stored under 0, so the two are different copies.
  copy->skillLevel_ = std::max<uint8_t>(skillLevel, 1);
  auto levels = Data::table<SkillLevelValueTable>();
  // Without values for the level, the copy keeps those of the row.
  if (auto row = levels ? levels->getValue(raceType, skillType) : nullptr)
    if (auto values = row->getLevel(copy->skillLevel_)) values->Apply(*copy);
  prebuilts_.store(new Built{skillLevel, copy, prebuilts_.load()}, std::memory_order_release);
  return copy.get();
}

// --- SkillTable

void SkillTable::OnPostLoadData(bool fromRawFiles) {
  SkillsByRace::OnPostLoadData(fromRawFiles);
  auto projectiles = Data::table<ProjectileTable>();
  if (!projectiles) return;
  for (auto& row : mutableRows())
    if (row->projectile)
      row->projectile->projectileData =
          cloneAs<ProjectileData>(projectiles->GetAll().get(row->projectile->projectileName));
}

static Ptr<const SkillData> atLevel(Ptr<const SkillData> skill, uint8_t skillLevel) {
  return skill ? skill->Build(skillLevel) : nullptr;
}
Ptr<const SkillData> SkillTable::GetSkillByLevel(RaceType raceType, int skillType, uint8_t skillLevel) const {
  return atLevel(GetSkill(raceType, skillType), skillLevel);
}
Ptr<const SkillData> SkillTable::GetSkillByLevel(const Text& skillId, uint8_t skillLevel) const {
  return atLevel(Get(skillId), skillLevel);
}

List<Ref<MonsterSkillInfo>> SkillTable::BuildMonsterSkillInfos(RaceType raceType, const SkillInfo& skillInfo,
                                                               List<Ref<ShortcutSchema>>& shortcuts,
                                                               int skillPresetIdx) const {
  List<Ref<MonsterSkillInfo>> infos = empty;
  auto addSkill = [&](int skillType, uint8_t level) {
    if (level == 0) return;
    auto& info = infos.add(make<MonsterSkillInfo>());
    info->skillType = skillType;
    info->skillLevel = level;
  };
  auto& skills = GetSkills(raceType);
  if (skills.isEmpty()) return infos;
  // The order of the slots becomes the order of their skills in the result. A race without skills
  // returns before this, with the list unsorted.
  std::ranges::stable_sort(shortcuts, std::less(), [](auto& shortcut) { return shortcut->subId; });
  for (auto& skill : skills) {
    if (skill->isDefault)
      addSkill(skill->skillType, 1);
    else if (skill->isPassive())
      addSkill(skill->skillType, skillInfo.GetSkillLevel(skill->skillType));
  }
  for (auto& shortcut : shortcuts)
    if (ShortcutSlotIdxUtil::IsSkillSlot(shortcut->subId, skillPresetIdx))
      addSkill(shortcut->value, skillInfo.GetSkillLevel(shortcut->value));
  return infos;
}

// --- checks

static void checkOper(const Text& name, const Part<SkillOperation>& oper) {
  auto check = [&](std::string_view part, AttributeType attr) {
    if (attr != AttributeType::Physical && !isMagic(attr))
      Logger::error(format("{0}.{1} attr is invalid {2}", name, part, attr));
  };
  if (oper && oper->damageOp) check("damageOp", oper->damageOp->attrType);
  if (oper && oper->dotOp) check("dotOp", oper->dotOp->attrType);
}

bool SkillTable::CheckTableError() {
  for (auto [id, skill] : GetAll()) {
    if (skill->triggerType == MonsterSkillTriggerType::OnBattleStarted && skill->projectile)
      Logger::error(id + " passive skill (OnBattleStarted) can not have a projectile");
    checkOper(id + ".oper0", skill->oper0);
    checkOper(id + ".oper1", skill->oper1);
    checkOper(id + ".operSelf", skill->operSelf);
    if (skill->cooltime > 0 && skill->cooltime < skill->postActionDelay)
      Logger::error(format("{0} cooltime is shorter than postActionDelay. postActionDelay:{1} cooltime:{2}", id,
                           skill->postActionDelay, skill->cooltime));
  }
  // The errors above are logged and don't affect the result, which is that of the base class.
  return DataTable::CheckTableError();
}

}  // namespace KelvoBattleLib
