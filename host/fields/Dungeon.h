#pragma once
#include <optional>
#include <set>

#include "host/fields/Dice.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {
class Monster;
struct FieldData;
struct ISpawnInfoData;
struct NetMsgResult;
struct SpawnPointData;
struct TeamInfo;
}  // namespace KelvoBattleLib

namespace host {

class Field;
class Host;
class Visitor;

// The field, if it is one of that type; refuses who may not go there now.
const FieldData& openDungeon(Visitor& visitor, const Text& id, BattleType type);

// The course of a dungeon. Most go through areas: one is prepared, begins when the clients are ready, and ends with its
// last monster, with its time, or with the last hero. Others end with their boss. Then everybody hears how it went, and
// gets his reward.
class Dungeon {
 public:
  static Ref<BattleParam> paramOf(const FieldData& field);  // of any field
  static bool isPlayable(const FieldData& field);           // its battle isn't merely that of an open field
  static bool isOne(const FieldData& field);
  static std::unique_ptr<Dungeon> of(Field& field);  // none for an open field

  explicit Dungeon(Field& field);
  virtual ~Dungeon() = default;
  virtual void gather(Host& /*host*/, uint64_t /*battleId*/) {}  // it has just been opened for those who go there
  virtual void begin(TeamInfo& /*first*/) {}                     // the first player comes
  bool mayStand(const SpawnPointData& point) const;              // its area has begun
  void onReady();                                                // a client is
  virtual void onHit(uint64_t teamId, const Monster& target, float damage);  // by a player
  virtual void onDied(const Monster& unit, const Monster* killer);
  virtual void onGoing(uint64_t /*teamId*/) {}                 // he wants to leave before the end
  virtual int flagOf(uint64_t /*teamId*/) const { return 0; }  // a player's side
  void offerLoot(const ISpawnInfoData& dead);                  // for which all roll
  Dice& dice() { return dice_; }
  void giveUp();
  virtual void onReturn(uint64_t teamId) { known_.erase(teamId); }  // he has to be told again how far it is
  bool isOver() const { return step_ == Step::Over; }
  int area() const { return area_; }
  void advance();

 protected:
  static constexpr int none = -1;
  virtual bool isAwaited() { return false; }  // somebody without whom it doesn't begin
  virtual void onFighting() {}                // in each frame
  virtual std::optional<bool> outcome();      // of the area, once it is decided: whether it is won
  virtual int nextArea() const;
  virtual std::optional<PosRot> placeFor(Monster& hero) const;  // where he begins the area
  virtual int64_t endOf(int64_t startTick) const;               // in game ticks; 0 for never
  virtual bool sendMore() { return false; }                     // against who has beaten all that were there
  virtual void onCleared() {}                                   // the area
  virtual Ref<NetMsgResult> settle(TeamInfo& team);             // gives the reward, and tells how it went, if need be

  Field& field_;
  int area_ = 0;
  int64_t startedAt_ = 0, endsAt_ = 0;

 private:
  enum class Step { Waiting, Preparing, Fighting, Over };
  bool hasAreas() const;
  void tellRanking();
  void later(float seconds, void (Dungeon::*next)());
  void greetLatecomers();
  void prepare();
  void endArea(bool won);
  void finish();
  bool isLost() const;

  Dice dice_;
  DamageRank ranking_;
  int64_t rankingAt_ = 0;  // when all hear of it; 0 while nothing has changed
  Step step_ = Step::Waiting;
  std::set<uint64_t> known_;  // who knows what goes on
  bool won_ = false;
  int64_t nextAt_ = 0;  // when `next_` is due
  void (Dungeon::*next_)() = nullptr;
};

}  // namespace host
