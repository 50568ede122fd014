#pragma once
#include "host/Field.h"

namespace KelvoBattleLib {
struct SpawnInfoData;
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
  bool isCleared(int area) const;                               // of a dungeon, whose monsters stay dead
  Ptr<const SpawnInfoData> spawnOf(const Monster& unit) const;  // none for others than its own

 private:
  struct Place {
    Ref<const SpawnPointData> point;
    uint64_t unit = 0;   // who stands for it; 0 for nobody
    int64_t backAt = 0;  // in game ticks
  };
  void spawn(Place& place);

  Field& field_;
  std::vector<Place> places_;
};

}  // namespace host
