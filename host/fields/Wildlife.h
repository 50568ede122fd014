#pragma once
#include "host/fields/Field.h"

namespace KelvoBattleLib {
struct ISpawnInfoData;
struct SpawnPointData;
}  // namespace KelvoBattleLib

namespace host {

// The monsters of a field: they stand where its design has them, and come again some time after their end.
class Wildlife {
 public:
  explicit Wildlife(Field& field);
  void advance();
  void onDied(Monster& unit);
  bool isBoss(const Monster& unit) const;
  bool isCleared(int area) const;                                // of a dungeon, whose monsters stay dead
  Ptr<const ISpawnInfoData> spawnOf(const Monster& unit) const;  // none for others than its own
  void send(const ISpawnInfoData& kind, int level, Ref<const SpawnPointData> point);  // one more, who comes once
  void callBosses();                                                                  // those that aren't there
  int64_t bossComesAt() const;  // the next one that isn't there, in game ticks; 0 when all are
  bool asleep = false;          // nobody thinks

 private:
  struct Place {
    Ref<const SpawnPointData> point;
    Ptr<const ISpawnInfoData> kind;
    int level = -1;      // that of its kind
    uint64_t unit = 0;   // who stands for it; 0 for nobody
    int64_t backAt = 0;  // in game ticks
    bool once = false;
  };
  void spawn(Place& place);

  Field& field_;
  std::vector<Place> places_;
};

}  // namespace host
