#pragma once
#include <set>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"

namespace host {

class Host;

// A waiting room where players gather for a dungeon. The first member is the leader. The room closes when the last
// member leaves.
struct Room {
  uint64_t id = 0;
  Text dungeonId;
  int difficulty = 0;
  uint64_t guildId = 0;  // of the guild whose members may join, in a flag battle; 0 in dungeons, which are open to all
  bool isPublic = true, isAutoStart = false;
  uint64_t battleId = 0;     // id of the battle about to start, or 0
  bool isSearching = false;  // for another guild to fight
  std::vector<uint64_t> members;
  std::set<uint64_t> ready;   // members who are ready for that battle
  std::set<uint64_t> banned;  // players whom the leader has removed, until he or she invites them again

  bool isFull() const;
};

// The waiting rooms of all dungeons and flag battles. Members are notified of each change.
class Rooms {
 public:
  static inline double searchTime = 10;  // seconds until a guild fights a server-controlled one

  using Result = DungeonQueue_Enqueue::Result;
  using Invited = DungeonRoomInvite::ResultCode;

  explicit Rooms(Host& host) : host_(host) {}

  // These return the room that the player has joined, or the reason why that failed. Call sendMembers() after this
  // reply has been sent, since the client ignores messages of the room until then.
  Ref<Result> create(uint64_t teamId, const Text& dungeonId, int difficulty);
  Ref<Result> join(uint64_t teamId, uint64_t roomId);
  Ref<Result> find(uint64_t teamId, const Text& dungeonId, int difficulty, bool createIfNotExist);
  void sendMembers(uint64_t teamId);
  void leave(uint64_t teamId);

  Invited invite(uint64_t master, uint64_t invitee);
  void ban(uint64_t master, uint64_t teamId);
  void setOptions(uint64_t master, bool isPublic, bool isAutoStart);
  void start(uint64_t master);
  void setReady(uint64_t teamId);
  void checkGuild(uint64_t teamId);  // removes the player from the room of a guild that he or she has left

  const Room* roomOf(uint64_t teamId) const;  // null if the player is in no room
  const std::vector<Room>& all() const { return rooms_; }
  // False if the room belongs to another guild, or if its leader has removed the player.
  bool mayJoin(uint64_t teamId, const Room& room) const;

 private:
  Room* ownOf(uint64_t teamId);
  Room* ledBy(uint64_t teamId);
  Room* find(uint64_t roomId);
  Ref<Result> enter(uint64_t teamId, Room& room);
  void expel(uint64_t teamId);
  void send(const Room& room, const Ref<NetMsgResult>& news) const;
  void findOpponent(Room& room);
  void announce(uint64_t battleId);
  void cancel(uint64_t battleId);
  bool canBegin(const Room& room) const;
  void begin(uint64_t battleId);
  uint64_t openGate(const Room& room) const;

  Host& host_;
  std::vector<Room> rooms_;
};

}  // namespace host
