#pragma once
#include <cmath>
#include <functional>
#include <map>
#include <vector>

#include "host/fields/KillRewards.h"
#include "host/Quests.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/protocol/Frame.h"

namespace KelvoBattleLib {
class FieldBroadcaster;
class Referee;
struct FatigueNotify;
struct GuildJoinStateSchema;
}  // namespace KelvoBattleLib

namespace host {

class Books;
class Dungeon;
class Gathering;
class GlobalField;
class MonsterSpawner;

// A running field with its players and monsters. It is independent of connections: each player has a callback that
// receives the messages. Its time is game time. All players receive everything that happens in the field.
class Field {
 public:
  // Receives a player's messages. All receivers of a message share `frame`, which is empty until one has encoded it.
  using Sender = std::function<void(const Ref<NetMsgResult>& message, Frame& frame)>;

  // Whether players return to this field after signing out. Otherwise, such as in a dungeon, leaving is final.
  static bool isKept(const FieldData& field);

  // Dead bosses are listed in `books`, if there are any, and return later. See BossBook.
  explicit Field(Ptr<const FieldData> data, Books* books = nullptr);
  ~Field();

  // Adds the player's hero and pet, or reconnects the player if they are still here. Units that are already present
  // aren't reported, since the client receives them in the snapshot. `changed` is called after the field itself has
  // changed the player's records.
  void enter(
      const Ref<TeamInfo>& team, Sender send, std::function<void()> changed = [] {}, uint64_t partyId = 0,
      const Ref<GuildJoinStateSchema>& guild = nullptr, List<int> familyBuffs = empty);
  void leave(uint64_t teamId);
  // Keeps a disconnected player's hero for a minute.
  void holdForReconnect(uint64_t teamId, std::function<void()> changed);
  // Drops the pending messages before a reconnect, since the client receives the latest records.
  void dropPendingMessages(uint64_t teamId);
  bool awaitsReconnect() const;
  bool isConnected(uint64_t teamId) const;  // whether the player is here and hasn't lost the connection
  void storeHero(uint64_t teamId);          // writes the hero's position, health and lasting buffs into the records
  Monster* hero(uint64_t teamId) const;
  PosRot placeBeside(const PosRot& place, uint64_t teamId) const;  // the place itself if no other hero is there
  Ref<TeamInfo> team(uint64_t teamId) const;                       // null if the player isn't here
  Ref<AvatarGuildSchema> avatar(uint64_t teamId) const;            // a player here, as others see the character
  uint64_t partyOf(uint64_t teamId) const;                         // 0 if in no party, or not here
  std::vector<uint64_t> players() const;                           // ids of the players' characters

  uint64_t battleId = 0;  // id of the battle in a dungeon; the channel of an open field
  float timeScale = 1;    // game seconds per real second
  bool hasLuckyHours = false;

  const FieldData& data() const { return *data_; }
  const Ref<BattleParam>& param() const { return simulation_->param(); }
  BattleSimulation& simulation() const { return *simulation_; }
  Ref<BattleSnapshot> snapshot(uint64_t first = 0) const;  // `first` is the uid of the unit that precedes all others
  void advance();

  void sendToAll(const Ref<NetMsgResult>& message, uint64_t except = 0);
  void send(uint64_t teamId, const Ref<NetMsgResult>& message) const;
  // Saves the changed records, then notifies only this player. If the disk is full, the message waits until the records
  // are saved.
  void saveAndSend(uint64_t teamId, const Ref<NetMsgResult>& message);
  void command(Ref<Cmd> cmd);  // executes the command and sends it to all players
  // Lets a unit gather, build or capture something, and notifies all players. Sets the duration. Returns false if the
  // unit can't do that now. Doesn't check the distance.
  bool operate(const Ref<OperateCmd>& cmd);
  void revive(uint64_t teamId, const Vector3& pos);
  Vector3 revivalPlace(uint64_t teamId) const;           // the start of the player's side, or the centre of the field
  void replacePet(uint64_t teamId);                      // replaces the present pet by the selected one
  void sendSnapshot(Monster& unit);                      // sends the unit's complete state to all players
  void sendRecovery(const Monster& unit);                // by regeneration, not by a skill
  void reduceFatigue(uint64_t teamId, float amount);     // of both kinds
  void refreshHero(uint64_t teamId, bool heal = false);  // applies changed records, such as a new level or equipment
  void kill(Monster& unit, Monster& killer);             // kills the unit
  bool advanceQuests(uint64_t teamId, TaskTest fits);    // also notifies the player; returns false if no task fits
  void setParty(uint64_t teamId, uint64_t partyId);      // 0 if the player is in no party
  void setGuild(uint64_t teamId, const Ref<GuildJoinStateSchema>& guild);
  void setFamilyBuffs(uint64_t teamId, const List<int>& ids);  // ids of rows in FamilyTable
  Gathering& gathering() const { return *gathering_; }
  MonsterSpawner& spawner() const { return *spawner_; }
  Dungeon* dungeon() const { return dungeon_.get(); }              // null in an open field
  GlobalField* globalField() const { return globalField_.get(); }  // null in all others
  bool isOver() const;  // the battle has ended, and the remaining players are about to leave
  // Makes all units immune for good. Once the outcome is decided, no damage counts: poison could otherwise kill a hero
  // while the player looks at the result.
  void protectUnits() const;

  // Callbacks of the field's units.
  void onHit(Monster& attacker, Monster& target, float damage);
  void onDied(Monster& unit, Monster* killer);

 private:
  struct Player {
    Ref<TeamInfo> team;
    Sender send;
    std::function<void()> changed;
    uint64_t partyId = 0;
    Ref<GuildJoinStateSchema> guild;
    List<int> familyBuffs = empty;
    float sinceFight = INFINITY;  // seconds; a new player counts as rested
    float sinceRest = 0;
    float sinceWork = INFINITY;  // seconds since gathering
    Ref<FatigueNotify> fatigue;  // as last sent
    bool reviving = false;
    int64_t awaitedUntil = 0;                // game tick; 0 while the player is connected
    std::vector<Ref<NetMsgResult>> pending;  // messages about changed records, which wait for a reconnect or the disk

    void notify(const Ref<NetMsgResult>& message) const {
      Frame unshared;
      send(message, unshared);
    }
    void sendPending();  // no-op while the player is disconnected
  };
  static Ref<MonsterInfo> heroInfo(const Player& player);
  void spawnPet(TeamInfo& team, Monster& master);
  void removePet(uint64_t teamId);
  void regenerate(Player& player, Monster& hero, float seconds);
  static void updateFatigue(Player& player, const Monster& hero, float seconds);
  void finishRevival(Player& player, Monster& hero);
  void onLevelUp(const TeamInfo& team);
  void reportDuel(uint64_t winner, uint64_t loser);

  const Ptr<const FieldData> data_;
  const Books* const books_;
  Ref<BattleSimulation> simulation_;
  std::unique_ptr<Referee> referee_;
  std::unique_ptr<FieldBroadcaster> broadcaster_;
  std::unique_ptr<Dungeon> dungeon_;
  std::unique_ptr<GlobalField> globalField_;
  std::unique_ptr<MonsterSpawner> spawner_;
  std::unique_ptr<Gathering> gathering_;
  std::map<uint64_t, Player> players_;
  KillRewards rewards_{*this};
  std::map<uint64_t, uint64_t> onePunched_;  // units that a one-punch hit kills in the next frame, with their attackers
  int64_t lastTick_ = 0;
};

}  // namespace host
