#pragma once
#include <set>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"

namespace host {

class Host;

// Waiting room where players gather for a dungeon. The first member leads. A room ends with its last member.
struct Room {
  uint64_t id = 0;
  Text dungeonId;
  int difficulty = 0;
  bool isPublic = true, isAutoStart = false;
  uint64_t battleId = 0;  // of the battle that begins
  std::vector<uint64_t> members;
  std::set<uint64_t> ready;  // for that battle

  bool isFull() const;
};

// Waiting rooms of all dungeons. Whatever changes is told to the members.
class Rooms {
 public:
  using Result = DungeonQueue_Enqueue::Result;
  using Invited = DungeonRoomInvite::ResultCode;

  explicit Rooms(Host& host) : host_(host) {}

  // The room that he has come into, or why he hasn't. It talks to him only from `greet` on, since his client listens
  // as soon as it has this answer.
  Ref<Result> create(uint64_t teamId, const Text& dungeonId, int difficulty);
  Ref<Result> join(uint64_t teamId, uint64_t roomId);
  Ref<Result> find(uint64_t teamId, const Text& dungeonId, int difficulty, bool createIfNotExist);
  void greet(uint64_t teamId);
  void leave(uint64_t teamId);

  Invited invite(uint64_t master, uint64_t invitee);
  void ban(uint64_t master, uint64_t teamId);
  void setOptions(uint64_t master, bool isPublic, bool isAutoStart);
  void start(uint64_t master);
  void setReady(uint64_t teamId);

  const Room* roomOf(uint64_t teamId) const;  // none for who is in none
  const std::vector<Room>& all() const { return rooms_; }

 private:
  Room* ownOf(uint64_t teamId);
  Room* ledBy(uint64_t teamId);
  Room* find(uint64_t roomId);
  Ref<Result> enter(uint64_t teamId, Room& room);
  void tell(const Room& room, const Ref<NetMsgResult>& news) const;
  void announce(uint64_t battleId);
  void begin(uint64_t battleId);

  Host& host_;
  std::vector<Room> rooms_;
};

}  // namespace host
