#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace KelvoBattleLib {
class Monster;
struct FieldData;
struct SpawnPointData;
}  // namespace KelvoBattleLib

namespace host {

class Field;

// The course of a dungeon. Most go through areas: one is prepared, begins when the clients are ready, and ends with its
// last monster, with its time, or with the last hero. Others end with their boss. Then everybody hears how it went, and
// gets his reward.
class Dungeon {
 public:
  static Ref<BattleParam> paramOf(const FieldData& field);  // of any field
  static bool isOne(const FieldData& field);

  explicit Dungeon(Field& field);
  bool mayStand(const SpawnPointData& point) const;  // its area has begun
  void onReady();                                    // a client is
  void onDied(const Monster& unit, bool isBoss);
  void advance();

 private:
  enum class Step { Waiting, Preparing, Fighting, Over };
  bool hasAreas() const;
  void later(float seconds, void (Dungeon::*next)());
  void prepare();
  void endArea(bool won);
  void finish();
  bool isLost() const;

  Field& field_;
  Step step_ = Step::Waiting;
  int area_ = 0;
  bool won_ = false;
  int64_t endsAt_ = 0;  // game ticks; 0 for never
  int64_t nextAt_ = 0;  // when `next_` is due
  void (Dungeon::*next_)() = nullptr;
};

}  // namespace host
