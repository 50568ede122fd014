/*
 * Builds the folders in which effects are found and reads effects from table cells. The functions
 * of EffectPath join a bundle name below the root with a lower-level path. Those of EffectId get
 * their folders through a cache for frequent use, so equal ids often share one folder object, and
 * the comparison makes use of that. The flags of EffectDataOld share one options cell in tables.
 */
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

RECORDS(EffectPath, CameraShake, CameraShakeData, LineEffectConfig, LineEffectData, CameraEffectData)

namespace {

// The slash is part of the root, because toBundleDir cuts off exactly this length.
constexpr std::string_view root = "effectdata/";

template <NamedEnum E>
std::string lowerName(E member) {
  return lower(TovakCoreLib::toText(member));
}

// Returns the folder for an enumerator, cached per thread.
template <auto create, class E>
Ref<const EffectPath> folderOf(E member) {
  // The function is a template parameter, so shields and shield hits have separate dictionaries
  // although their keys are the same. As each thread has its own, no lock is needed, but two
  // threads get different objects for the same folder.
  thread_local Dict<int32_t, Ref<const EffectPath>> folders;
  return folders.getOrAdd(int32_t(member), [member] { return create(member); });
}

}  // namespace

// Uses the custom form, so a state and a custom name with the same lower-case text give the same
// folder.
Ref<EffectPath> EffectPath::createState(MonsterStateType state) { return createStateCustom(lowerName(state)); }
Ref<EffectPath> EffectPath::createShield(ShieldType type) {
  return make<EffectPath>("effectdata/_shield", lowerName(type));
}
Ref<EffectPath> EffectPath::createShieldHit(ShieldType type) {
  return make<EffectPath>("effectdata/_shield", lowerName(type) + "_hit");
}
Ref<EffectPath> EffectPath::createDot(AttributeType attr) {
  return make<EffectPath>("effectdata/_dot", lowerName(attr));
}
Ref<EffectPath> EffectPath::createStateCustom(std::string_view name) {
  return make<EffectPath>("effectdata/_state", name);
}
Ref<EffectPath> EffectPath::createProjectile(std::string_view projectileId) {
  return make<EffectPath>("effectdata/_projectile", projectileId);
}
Ref<EffectPath> EffectPath::createEtc(std::string_view id) { return make<EffectPath>("effectdata/_etc", id); }
Ref<EffectPath> EffectPath::createItemSkill(int id) {
  return make<EffectPath>("effectdata/_itemskill", std::to_string(id));
}
Ref<EffectPath> EffectPath::createSkill(RaceType raceType, int skillType, std::string_view operName) {
  // Skill type 2 and the operation "hit" give the path "skill2_hit" in the bundle of the race.
  return make<EffectPath>(makeBundleName(raceType), format("skill{0}_{1}", skillType, operName));
}
Ref<EffectPath> EffectPath::createSeq(RaceType raceType, std::string_view seqname) {
  return make<EffectPath>(makeBundleName(raceType), format("seq_{0}", seqname));
}
Ref<EffectPath> EffectPath::createAlive(RaceType raceType) {
  return make<EffectPath>(makeBundleName(raceType), "alive");
}

std::string EffectPath::makeBundleName(RaceType raceType) { return std::string(root) + lower(raceType.rtype()); }

std::string EffectPath::toBundleDir(std::string_view bundlename) {
  // A shorter name has no part behind the root, and substr would throw an error that doesn't tell
  // which name was wrong.
  if (bundlename.size() < root.size()) throw Error("'" + std::string(bundlename) + "' isn't an effect bundle");
  return lower(bundlename.substr(root.size()));
}

std::string EffectPath::toAbsPath(std::string_view key) const {
  // The bundle "effectdata/_dot" with path "fire" and key "0" gives
  // "Assets/Data/effectdata/_dot/fire#0.asset".
  return format("Assets/Data/effectdata/{0}/{1}#{2}.asset", toBundleDir(bundlename), path, key);
}

bool operator==(const EffectId& a, const EffectId& b) {
  if (a.key != b.key) return false;
  // Covers folders from the same cache as well as two ids without a folder.
  if (a.folder == b.folder) return true;
  // Folders made separately or by another thread are compared by content. The null tests come
  // first, so an id with a folder differs from one without.
  return a.folder && b.folder && a.folder->bundlename == b.folder->bundlename && a.folder->path == b.folder->path;
}

EffectId EffectId::createState(MonsterStateType stateType) {
  // The key is fixed, so these ids differ just by their folder.
  return {folderOf<&EffectPath::createState>(stateType), "0"};
}
EffectId EffectId::createShield(ShieldType shieldType) {
  return {folderOf<&EffectPath::createShield>(shieldType), "0"};
}
EffectId EffectId::createShieldHit(ShieldType shieldType) {
  return {folderOf<&EffectPath::createShieldHit>(shieldType), "0"};
}
EffectId EffectId::createDot(AttributeType attrType) { return {folderOf<&EffectPath::createDot>(attrType), "0"}; }

void EffectDataOld::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  // An empty count cell means 0, not the default of 1.
  auto countCell = orElse(count, 0);
  s.all("eff, delay, interval, count, lifetime, attachto, pos, rot, scale", eff, delay, interval, countCell, lifetime,
        attachto, pos, rot, scale);
  // One list serves both directions. The names are the words used in the cell, so renaming one
  // changes the table format.
  const std::pair<const char*, bool*> flags[] = {{"ground", &ground},
                                                 {"scaleAppliedByParent", &scaleAppliedByParent},
                                                 {"scaleAppliedByChrSize", &scaleAppliedByChrSize},
                                                 {"shouldBeDestroyed", &shouldBeDestroyed}};
  List<Text> options;
  // When writing, the options must be collected before the cell is handled; when reading, the
  // flags can be set just after it.
  if (!s.reading())
    for (auto [name, flag] : flags)
      if (*flag) options.add(name);
  s("options", options);
  if (s.reading())
    for (auto [name, flag] : flags) *flag = options.contains(name);
}

}  // namespace KelvoBattleLib
