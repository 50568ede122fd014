#include "host/people/Rooms.h"

#include <algorithm>

#include "host/Host.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

bool Room::isFull() const {
  constexpr size_t maxMembers = 5;
  auto field = Data::row<FieldTable>(dungeonId);
  bool isParty = field && (field->type == BattleType::NormalDungeon || field->type == BattleType::BossDungeon);
  return members.size() >= (isParty ? size_t(Data::table<GameParameters>()->dungeonMaxMember) : maxMembers);
}

static bool isIn(const Room& room, uint64_t teamId) { return std::ranges::count(room.members, teamId) > 0; }

const Room* Rooms::roomOf(uint64_t teamId) const {
  auto found = std::ranges::find_if(rooms_, [&](auto& room) { return isIn(room, teamId); });
  return found == rooms_.end() ? nullptr : &*found;
}
Room* Rooms::ownOf(uint64_t teamId) { return const_cast<Room*>(roomOf(teamId)); }
Room* Rooms::ledBy(uint64_t teamId) {
  auto* room = ownOf(teamId);
  return room && room->members[0] == teamId ? room : nullptr;
}
Room* Rooms::find(uint64_t roomId) {
  auto found = std::ranges::find(rooms_, roomId, &Room::id);
  return found == rooms_.end() ? nullptr : &*found;
}

void Rooms::send(const Room& room, const Ref<NetMsgResult>& news) const {
  for (auto member : room.members) host_.send(member, news);
}

// --- joining

static Ref<Rooms::Result> refused(DungeonQueue_Enqueue::ResultCode why) {
  auto reply = make<Rooms::Result>();
  reply->result = why;
  return reply;
}

Ref<Rooms::Result> Rooms::enter(uint64_t teamId, Room& room) {
  room.members.push_back(teamId);
  auto reply = make<Result>();
  reply->roomId = room.id;
  reply->dungeonId = room.dungeonId;
  reply->difficulty = room.difficulty;
  reply->isPublic = room.isPublic;
  reply->isAutoStart = room.isAutoStart;
  return reply;
}

Ref<Rooms::Result> Rooms::create(uint64_t teamId, const Text& dungeonId, int difficulty) {
  leave(teamId);
  return enter(teamId,
               rooms_.emplace_back(Room{.id = Uid::genUnique(), .dungeonId = dungeonId, .difficulty = difficulty}));
}

Ref<Rooms::Result> Rooms::join(uint64_t teamId, uint64_t roomId) {
  auto* room = find(roomId);
  if (!room || room->battleId || isIn(*room, teamId)) return refused(DungeonQueue_Enqueue::ResultCode::RoomIsNotExists);
  if (room->isFull()) return refused(DungeonQueue_Enqueue::ResultCode::RoomIsFull);
  leave(teamId);
  return enter(teamId, *find(roomId));
}

Ref<Rooms::Result> Rooms::find(uint64_t teamId, const Text& dungeonId, int difficulty, bool createIfNotExist) {
  auto open = std::ranges::find_if(rooms_, [&](auto& room) {
    return room.isPublic && !room.battleId && room.dungeonId == dungeonId && room.difficulty == difficulty &&
           !room.isFull() && !isIn(room, teamId);
  });
  if (open != rooms_.end()) return join(teamId, open->id);
  if (createIfNotExist) return create(teamId, dungeonId, difficulty);
  return refused(DungeonQueue_Enqueue::ResultCode::RoomIsNotExists);
}

// Sends the complete member list to everybody. Clients ignore members that they already have.
void Rooms::sendMembers(uint64_t teamId) {
  auto* room = ownOf(teamId);
  if (!room) return;
  auto news = make<DungeonRoomEnterNotify>();
  news->roomId = room->id;
  news->masterId = room->members[0];
  for (auto member : room->members)
    if (auto* player = host_.findTeam(member)) news->addEnteringTeam(player->avatar());
  send(*room, news);
  if (room->isAutoStart && room->isFull()) start(room->members[0]);
}

void Rooms::leave(uint64_t teamId) {
  auto* room = ownOf(teamId);
  if (!room) return;
  std::erase(room->members, teamId);
  if (room->members.empty()) return void(std::erase_if(rooms_, [](auto& one) { return one.members.empty(); }));
  auto news = make<DungeonRoomLeaveNotify>();
  news->roomId = room->id;
  news->masterId = room->members[0];
  news->leavingTeam = teamId;
  send(*room, news);
  if (std::exchange(room->battleId, 0)) send(*room, make<DungeonRoomStart::CanceledNotify>());
}

// --- actions of the leader

// Server-controlled characters are always busy, since they never leave their fields.
Rooms::Invited Rooms::invite(uint64_t master, uint64_t invitee) {
  auto* room = ownOf(master);
  if (!room || room->isFull() || host_.bots.find(invitee)) return Invited::Busy;
  auto* player = host_.findTeam(invitee);
  if (!player) return Invited::NotConnected;
  if (roomOf(invitee) || !player->field || player->field->dungeon()) return Invited::Busy;
  auto field = Data::row<FieldTable>(room->dungeonId);
  if (auto* lair = dynamic_cast<const BossDungeonData*>(field.get());
      lair && player->team->level() < lair->limitLevels.get(room->difficulty))
    return Invited::ContentLocked;
  auto content = field->GetContentType();
  if (auto rules = Data::row<ContentsUnlockTable>(content);
      rules && rules->ticketType != TicketType::None &&
      player->team->GetTicketRemain(content, TimeUtil::getGameDay()) < 1)
    return Invited::NoTicket;
  auto call = make<DungeonRoomInvite::Notify>();
  call->dungeonId = room->dungeonId;
  call->difficulty = room->difficulty;
  call->roomId = room->id;
  if (auto* leader = host_.findTeam(master)) call->invitor = leader->avatar();
  host_.send(invitee, call);
  return Invited::Success;
}

void Rooms::ban(uint64_t master, uint64_t teamId) {
  auto* room = ledBy(master);
  if (!room || teamId == master || !isIn(*room, teamId)) return;
  leave(teamId);
  host_.send(teamId, make<DungeonRoomBan::Notify>());
}

void Rooms::setOptions(uint64_t master, bool isPublic, bool isAutoStart) {
  auto* room = ledBy(master);
  if (!room) return;
  room->isPublic = isPublic;
  room->isAutoStart = isAutoStart;
  auto news = make<DungeonRoomChangeOption::Notify>();
  news->isPublic = isPublic;
  news->isAutoStart = isAutoStart;
  send(*room, news);
  if (isAutoStart && room->isFull()) start(master);
}

// --- starting the battle

void Rooms::start(uint64_t master) {
  auto* room = ledBy(master);
  if (!room || room->battleId) return;
  room->battleId = Uid::genUnique();
  room->ready.clear();
  send(*room, make<DungeonRoomStart::FindingMatchNotify>());
  host_.loop.after(1, [this, id = room->battleId] { announce(id); });
}

void Rooms::announce(uint64_t battleId) {
  auto room = std::ranges::find(rooms_, battleId, &Room::battleId);
  if (room == rooms_.end()) return;
  auto news = make<DungeonRoomStart::WillBeStartedNotify>();
  news->battleId = battleId;
  news->startingTick = 0;
  send(*room, news);
  constexpr double countdown = 5;
  host_.loop.after(countdown, [this, battleId] { begin(battleId); });
}

void Rooms::setReady(uint64_t teamId) {
  if (auto* room = ownOf(teamId)) room->ready.insert(teamId);
}

void Rooms::begin(uint64_t battleId) {
  auto found = std::ranges::find(rooms_, battleId, &Room::battleId);
  if (found == rooms_.end()) return;
  if (found->ready.size() < found->members.size()) {
    found->battleId = 0;
    return send(*found, make<DungeonRoomStart::CanceledNotify>());
  }
  auto room = *found;
  rooms_.erase(found);
  for (auto member : room.members)
    if (auto* player = host_.findTeam(member)) {
      player->payEntrance(Data::row<FieldTable>(room.dungeonId)->GetContentType());
      player->enterField(room.dungeonId, battleId);  // an earlier battle there may still have players
      player->isMaster = member == room.members[0];
      player->difficulty = room.difficulty;
    }
}

}  // namespace host
