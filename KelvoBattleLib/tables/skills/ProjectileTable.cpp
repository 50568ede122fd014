/*
 * Converts projectile rows between table cells, where a kind name precedes the cells of a single
 * record, and the other forms, where the records are plain fields. Reading cells turns the kind
 * name into a new record, and writing picks the record that kind() would choose. Both walk the
 * records through takeKind, whose order ties each record to its number.
 */
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

TABLES(ProjectileTable)

namespace ProjectileDataExt {

RECORDS(ArrowRain, BloodSucking, Chain, Dot, Laser, Lightning, Pierce, Tarintus_Skill1, ThrowMarble, GhostStorm,
        CurvedMissile, TimeBomb, Mine)

void MultiMissile::sync(ISynchronizer& s) {
  s.checkVersion(1);
  ISynchronizer::visitLists(s, *this);
}

}  // namespace ProjectileDataExt

namespace {

// Calls `take` with the record members of all kinds, in order, until it returns true.
template <class Take>
bool takeKind(ProjectileData& row, Take take) {
  // Callers count the calls to get the number of the kind, so this order must be that of
  // ProjectileKind after Normal. Chain comes third and is 3.
  return take(row.ext_ArrowRain) || take(row.ext_BloodSucking) || take(row.ext_Chain) || take(row.ext_Dot) ||
         take(row.ext_Laser) || take(row.ext_Lightning) || take(row.ext_Pierce) || take(row.ext_Tarintus_Skill1) ||
         take(row.ext_ThrowMarble) || take(row.ext_GhostStorm) || take(row.ext_CurvedMissile) ||
         take(row.ext_MultiMissile) || take(row.ext_TimeBomb) || take(row.ext_Mine);
}

}  // namespace

ProjectileKind ProjectileData::kind() const {
  int kind = 0;
  bool found = takeKind(const_cast<ProjectileData&>(*this), [&](auto& record) { return ++kind, bool(record); });
  return found ? ProjectileKind(kind) : ProjectileKind::Normal;
}

void ProjectileData::sync(ISynchronizer& s) {
  ISynchronizer::visitLists(s, *this);
  if (s.lists() != ISynchronizer::Lists::Columns) return;
  Text type;
  if (s.reading()) {
    // The path has no column of its own. It can be made here because visitLists has already read
    // the name.
    effPath = EffectPath::createProjectile(name);
    s("type", type);
    if (type.isEmpty()) return;
  } else if (kind() == ProjectileKind::Normal) {
    return;
  }
  int at = 0;
  bool known = takeKind(*this, [&]<class T>(Ref<T>& record) {
    auto kindName = nameOf(ProjectileKind(++at));
    // Reading looks for the exact name, case included; writing looks for the first record that
    // exists.
    if (s.reading() ? type != kindName : !record) return false;
    if (s.reading())
      record = make<T>();
    else
      type = kindName, s("type", type);
    record->sync(s);
    return true;
  });
  if (!known) throw Error("unknown kind of projectile: " + type.str());
}

}  // namespace KelvoBattleLib
