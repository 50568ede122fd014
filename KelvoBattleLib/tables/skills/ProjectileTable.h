/*
 * Describes how a projectile flies and what else it does, as a row with common members plus
 * optional records, from which kind() picks one. FIELDS gives the members and order of the general
 * form, COLUMNS those of the table cells, and the two may differ. Where a column uses orElse, an
 * empty cell gives the value stated there; otherwise the member keeps its default. So a record
 * made in code and one read from empty cells can hold different numbers.
 */
#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/fields/MovePath.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace KelvoBattleLib {

class Monster;
class Projectile;
class Skill;
struct SkillProjectileFireData;

// The kind of a projectile. Normal ones only fly to their target, and have no additional record. If a row has several
// records, the first kind in this order applies.
ENUM(ProjectileKind, Normal, ArrowRain, BloodSucking, Chain, Dot, Laser, Lightning, Pierce, Tarintus_Skill1,
     ThrowMarble, GhostStorm, CurvedMissile, MultiMissile, TimeBomb, Mine);

namespace ProjectileDataExt {

// Empty cells set radius, duration and arrowNum to 0, not to the 10, 3 and 10 given here.
// minRadius is the second field but the last cell, so the two lists can't be swapped for each
// other.
struct ArrowRain : Record {
  float radius = 10, minRadius = 0;  // outer and inner radius of the ring in which the arrows land
  float duration = 3;
  int arrowNum = 10;
  float arrowDmgDelay = 1, arrowDmgRadius = 3;
  std::optional<Vec3> arrowFrom;
  FIELDS(radius, minRadius, duration, arrowNum, arrowDmgDelay, arrowDmgRadius, arrowFrom)
  COLUMNS(orElse(radius, 0), orElse(duration, 0), orElse(arrowNum, 0), orElse(arrowDmgDelay, 0),
          orElse(arrowDmgRadius, 0), orElse(arrowFrom, Vec3::zero), minRadius)
};

// Holds no values; that the record exists is what gives the projectile this kind.
struct BloodSucking : Record {
  FIELDS()
};

// A row with nothing after the kind gets maxBounce 0 and allowReverse false, but bounceDistance
// stays 5, since its column has no orElse.
struct Chain : Record {
  int maxBounce = 4;
  bool allowReverse = true, allowMultiHit = false;
  float bounceDistance = 5;
  float dmgRadius = 0;
  FIELDS(maxBounce, allowReverse, allowMultiHit, bounceDistance, dmgRadius)
  COLUMNS(orElse(maxBounce, 0), orElse(allowReverse, false), allowMultiHit, bounceDistance, dmgRadius)
};

struct Dot : Record {
  float duration = 2, interval = 0.5f, range = 0;
  FIELDS(duration, interval, range)
  COLUMNS(orElse(duration, 0), orElse(interval, 0), range)
};

struct Laser : Record {
  float duration = 0;
  FIELDS(duration)
};

// The offset is the first cell but the second field. When empty, its cell gives 0;0;0 instead of
// 0;3;0, and the duration cell gives 0 instead of -1.
struct Lightning : Record {
  std::optional<Vec3> addOffset = Vec3(0, 3, 0);
  float duration = -1;
  FIELDS(duration, addOffset)
  COLUMNS(orElse(addOffset, Vec3::zero), orElse(duration, 0))
};

struct Pierce : Record {
  float pierceDist = 100, width = 1;
  int maxHitCount = 0;  // 0 for no limit
  FIELDS(pierceDist, width, maxHitCount)
  COLUMNS(orElse(pierceDist, 0), orElse(width, 0), maxHitCount)
};

struct Tarintus_Skill1 : Record {
  float angle = 90, duration = 1, maxdist = 10;
  FIELDS(angle, duration, maxdist)
  COLUMNS(orElse(angle, 0), orElse(duration, 0), orElse(maxdist, 0))
};

struct ThrowMarble : Record {
  FIELDS()
};

struct GhostStorm : Record {
  int ghostNum = 3;
  float duration = 10, radius = 3;
  FIELDS(ghostNum, duration, radius)
  COLUMNS(orElse(ghostNum, 0), orElse(duration, 0), orElse(radius, 0))
};

struct CurvedMissile : Record {
  float speedRandomRange = 3, angleRandomRange = 45;
  FIELDS(speedRandomRange, angleRandomRange)
  COLUMNS(orElse(speedRandomRange, 0), orElse(angleRandomRange, 0))
};

// The path takes three cells, between arrowDelay and hitPosition: 1,2,3,4,curved,5,6 fills the
// four numbers and then the path. An empty hitPosition reads as null instead of center.
struct MultiMissile : Record {
  Ref<MovePath> missilePath;
  float radius = 10, duration = 3;
  int count = 10;
  float arrowDelay = 3;
  Text hitPosition = "center";
  FIELDS(missilePath, radius, duration, count, arrowDelay, hitPosition)
  COLUMNS(orElse(radius, 0), orElse(duration, 0), orElse(count, 0), orElse(arrowDelay, 0), missilePath,
          orElse(hitPosition, nullptr))
};

struct TimeBomb : Record {
  float dist = 10, delay = 1, radius = 0;
  FIELDS(dist, delay, radius)
  COLUMNS(orElse(dist, 0), orElse(delay, 0), radius)
};

// All four fall back to 0: if only the second cell is filled, with 2, explosion_radius is 2 and
// the others are 0.
struct Mine : Record {
  float check_radius = 10, explosion_radius = 10, delay = 1, duration = 10;
  FIELDS(check_radius, explosion_radius, delay, duration)
  COLUMNS(orElse(check_radius, 0), orElse(explosion_radius, 0), orElse(delay, 0), orElse(duration, 0))
};

}  // namespace ProjectileDataExt

struct ProjectileData : CSVTableData {
  Text name;
  float _speed = 20;
  float _accel = 0;  // increase in speed per second
  float _lifetimeAfterHit = 0;
  Ref<MovePath> movePath = make<MovePath>();
  bool onGround = false;  // flies at _groundDistance above the ground
  float _groundDistance = 0;
  // An empty targetRelative cell reads as false, although a row made in code starts with true.
  bool startRelative = false, targetRelative = true;  // whether the start and the end of the path move with their units
  bool shareMove = false;
  bool dash = false;  // the shooter moves along with it
  // Derived from the name when cells are read; the other forms carry it as a field.
  Ref<EffectPath> effPath;
  // Reading cells fills at most one of these. A new kind needs a member here, an entry in FIELDS
  // and in takeKind, and the matching place in ProjectileKind.
  Ref<ProjectileDataExt::ArrowRain> ext_ArrowRain;
  Ref<ProjectileDataExt::BloodSucking> ext_BloodSucking;
  Ref<ProjectileDataExt::Chain> ext_Chain;
  Ref<ProjectileDataExt::Dot> ext_Dot;
  Ref<ProjectileDataExt::Laser> ext_Laser;
  Ref<ProjectileDataExt::Lightning> ext_Lightning;
  Ref<ProjectileDataExt::Pierce> ext_Pierce;
  Ref<ProjectileDataExt::Tarintus_Skill1> ext_Tarintus_Skill1;
  Ref<ProjectileDataExt::ThrowMarble> ext_ThrowMarble;
  Ref<ProjectileDataExt::GhostStorm> ext_GhostStorm;
  Ref<ProjectileDataExt::CurvedMissile> ext_CurvedMissile;
  Ref<ProjectileDataExt::MultiMissile> ext_MultiMissile;
  Ref<ProjectileDataExt::TimeBomb> ext_TimeBomb;
  Ref<ProjectileDataExt::Mine> ext_Mine;
  FIELDS(name, _speed, _accel, _lifetimeAfterHit, movePath, onGround, _groundDistance, startRelative, targetRelative,
         shareMove, dash, effPath, ext_ArrowRain, ext_BloodSucking, ext_Chain, ext_Dot, ext_Laser, ext_Lightning,
         ext_Pierce, ext_Tarintus_Skill1, ext_ThrowMarble, ext_GhostStorm, ext_CurvedMissile, ext_MultiMissile,
         ext_TimeBomb, ext_Mine)
  COLUMNS(name, _speed, _accel, _lifetimeAfterHit, movePath, onGround, _groundDistance, startRelative,
          orElse(targetRelative, false), shareMove, dash)

  Text GetId() const { return name; }
  // Searches the records on each call, so it follows changes to them at once.
  ProjectileKind kind() const;
  // Returns whether the server alone decides which targets are hit.
  bool needSync() const { return ext_Chain || ext_ArrowRain || ext_MultiMissile || ext_Pierce; }
};

struct ProjectileTable : DataTable<ProjectileData> {
  // Creates a projectile of the row's kind, without launching it.
  static Ref<Projectile> create(const ProjectileData& data, Monster& shooter, Skill& skill,
                                const SkillProjectileFireData& fireData);
};

}  // namespace KelvoBattleLib
