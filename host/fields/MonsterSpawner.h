#pragma once
#include "host/Books.h"
#include "host/fields/Field.h"

namespace KelvoBattleLib {
struct ISpawnInfoData;
struct SpawnPointData;
}  // namespace KelvoBattleLib

namespace host {

// Dead bosses of open fields and dead world bosses, with the time of their return. A field is removed when its last
// player leaves, so without this list, the boss would be back in the next one.
struct BossBook : Record {
  struct Absence : Record {
    Text spawnInfoId = "";
    uint32_t until = 0;  // in Unix seconds
    FIELDS(spawnInfoId, until)
  };
  static constexpr const char* file = "bosses";
  List<Ref<Absence>> absences = empty;
  FIELDS(absences)

  void add(const Text& spawnInfoId, float seconds);
  void remove(const Text& spawnInfoId);
  uint32_t secondsLeft(const Text& spawnInfoId) const;  // 0 if the boss isn't absent
};

// The monsters of a field. They spawn at the points in the field's data, and respawn some time after their death.
class MonsterSpawner {
 public:
  MonsterSpawner(Field& field, Books* books);  // without books, each field begins with its boss
  void advance();
  void onDied(Monster& unit);
  bool isBoss(const Monster& unit) const;
  bool isCleared(int area) const;                                // for dungeons, whose monsters don't respawn
  Ptr<const ISpawnInfoData> spawnOf(const Monster& unit) const;  // null if the unit isn't one of these monsters
  // Adds a monster that doesn't respawn.
  void spawnOnce(const ISpawnInfoData& kind, int level, Ref<const SpawnPointData> point);
  void raiseLevels(int levels);  // of all monsters that haven't spawned yet
  void respawnBosses();          // respawns missing bosses at once
  int64_t nextBossAt() const;    // game tick of the next boss that respawns; 0 if all are present
  bool paused = false;           // pauses all monsters

 private:
  struct Place {
    Ref<const SpawnPointData> point;
    Ptr<const ISpawnInfoData> kind;
    int level = -1;      // -1 uses the level of `kind`
    uint64_t unit = 0;   // id of the present monster; 0 if there is none
    uint64_t mark = 0;   // id of the BossMark, by which clients announce a boss and show it on maps
    int64_t backAt = 0;  // when to respawn, in game ticks
    bool once = false;
  };
  void spawn(Place& place);
  BossBook* bookFor(const Place& place) const;  // null if the monster isn't listed there

  Field& field_;
  Books* const books_;
  std::vector<Place> places_;
};

}  // namespace host
