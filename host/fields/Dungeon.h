#pragma once
#include <optional>
#include <set>

#include "host/fields/DamageBoard.h"
#include "host/fields/Dice.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "TovakCoreLib/base/Event.h"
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
class ClientSession;

// Returns the dungeon's field. Refuses the request if the field has another type, or if the player may not enter it
// now.
const FieldData& openDungeon(ClientSession& session, const Text& id, BattleType type);

// The course of a battle in a dungeon. Most dungeons consist of areas. Each area is prepared, starts when the clients
// are ready, and ends when all monsters are dead, when its time is up, or when all heroes are dead. Other dungeons end
// with their boss. Finally, all players receive the result and their reward.
class Dungeon {
 public:
  static Ref<BattleParam> paramOf(const FieldData& field);  // for any field, also an open one
  static bool isDungeon(const FieldData& field);
  static std::unique_ptr<Dungeon> of(Field& field);  // null for an open field

  explicit Dungeon(Field& field);
  virtual ~Dungeon() = default;
  // Called once, before the players of this battle arrive.
  virtual void gather(Host& /*host*/, uint64_t /*battleId*/) {}
  virtual void begin(TeamInfo& /*first*/) {}         // called when the first player enters
  bool maySpawn(const SpawnPointData& point) const;  // whether the monster may spawn, since its area has started
  void onReady();                                    // called when a client is ready for the area
  virtual void onHit(uint64_t teamId, const Monster& target, float damage);  // called when a player hits a monster
  virtual void onDied(const Monster& unit, const Monster* killer);
  virtual void onEntered(uint64_t /*teamId*/) {}       // called when the hero of a player has entered
  virtual void onLeaving(uint64_t /*teamId*/) {}       // called when a player leaves, but not after a lost connection
  virtual void onRevived(Monster& /*hero*/) {}         // called when a dead hero is alive again
  virtual void onGuildChanged(uint64_t /*teamId*/) {}  // called when a player here joins or leaves a guild
  virtual int flagOf(uint64_t /*teamId*/) const { return 0; }  // the side on which the player fights
  // Where the player's hero enters and revives; no value for the usual places.
  virtual std::optional<PosRot> startOf(uint64_t /*teamId*/) const { return {}; }
  virtual bool mustContinue() const { return false; }  // whether the battle goes on without connected players

  // Building a tower, and capturing a flag or a tower. Returns the duration in seconds, or no value if the unit may not
  // do that now. Moving, a stun, death and leaving interrupt the unit, but hits don't.
  virtual std::optional<float> operateTime(const Monster& /*unit*/, OperateType /*type*/, uint64_t /*targetId*/) const {
    return {};
  }
  virtual void onOperateStarted(Monster& /*unit*/, OperateType /*type*/, uint64_t /*targetId*/) {}
  virtual void onOperateEnded(Monster& /*unit*/, OperateType /*type*/, uint64_t /*targetId*/, bool /*finished*/) {}
  void offerLoot(const ISpawnInfoData& dead);  // lets all players roll for the monster's rare loot
  Dice& dice() { return dice_; }
  void giveUp();
  // Called after a reconnect; sends the current state again.
  virtual void onReturn(uint64_t teamId) { informed_.erase(teamId); }
  bool isOver() const { return step_ == Step::Over; }
  int area() const { return area_; }
  virtual void advance();

 protected:
  static constexpr int none = -1;
  virtual bool mustWait() { return false; }  // whether to delay the start for missing players
  virtual std::optional<bool> outcome();     // whether the area is won, or no value while it is undecided
  virtual int nextArea() const;
  // Where the hero starts the area; no value keeps the position.
  virtual std::optional<PosRot> placeFor(Monster& hero) const;
  virtual int64_t endOf(int64_t startTick) const;  // end of the area in game ticks; 0 for no time limit
  virtual bool spawnNextWave() { return false; }   // spawns the next wave; false if there is none
  virtual void onCleared() {}                      // called when the area is won
  // Gives the reward, and returns the result for the client, or null.
  virtual Ref<NetMsgResult> giveReward(TeamInfo& team);
  void close() { step_ = Step::Over; }  // ends the dungeon without a result

  Field& field_;
  int difficulty_ = 0;  // selected by the players; 0 is the easiest, and the only one in most dungeons
  int area_ = 0;
  int64_t startedAt_ = 0, endsAt_ = 0;

 private:
  enum class Step { Waiting, Preparing, Fighting, Over };
  bool hasAreas() const;
  void later(float seconds, void (Dungeon::*next)());
  void updateLatecomers();
  void proceed();  // starts the next step when it is due
  void prepare();
  void endArea(bool won);
  void finish();
  bool isLost() const;

  Dice dice_;
  Subscription operateStarted_, operateEnded_;
  DamageBoard damage_;
  Step step_ = Step::Waiting;
  std::set<uint64_t> informed_;  // players who have received the current state
  bool won_ = false;
  int64_t nextAt_ = 0;  // when to call `next_`, in game ticks
  void (Dungeon::*next_)() = nullptr;
};

}  // namespace host
