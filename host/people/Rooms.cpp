/*
 * Keeps the waiting rooms in one vector and takes them from the first member to the start of the
 * battle. A start gives the room a battle id, and timers then lead through the announcement and a
 * countdown to the check that everyone is ready. The timers know only this id, never a room,
 * because rooms move in memory and a start can be canceled meanwhile. Two guilds that fight each
 * other share one id, so that whatever is done for a battle reaches both rooms. A room without
 * members is erased at once, hence members[0] can be read everywhere as the leader.
 */
#include "host/people/Rooms.h"

#include <algorithm>

#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

// Lairs and normal dungeons take their limit from the game parameters. All others hold five, as
// does a dungeon id without a row in the table.
bool Room::isFull() const {
  constexpr size_t maxMembers = 5;
  auto field = Data::row<FieldTable>(dungeonId);
  bool isParty = field && (field->type == BattleType::NormalDungeon || field->type == BattleType::BossDungeon);
  return members.size() >= (isParty ? size_t(Data::table<GameParameters>()->dungeonMaxMember) : maxMembers);
}

static bool isIn(const Room& room, uint64_t teamId) { return std::ranges::count(room.members, teamId) > 0; }

// The first match is the only one, since create() and join() take the player out of the old room
// before enter(). The pointer is valid only until a room is added or erased.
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

// A guild that can no longer be found admits nobody. A ban counts even for members of the right
// guild.
bool Rooms::mayJoin(uint64_t teamId, const Room& room) const {
  auto guild = room.guildId ? host_.guilds.find(room.guildId) : nullptr;
  return !room.banned.contains(teamId) && (!room.guildId || (guild && guild->has(teamId)));
}

// --- joining

static Ref<Rooms::Result> refused(DungeonQueue_Enqueue::ResultCode why) {
  auto reply = make<Rooms::Result>();
  reply->result = why;
  return reply;
}

// Checks nothing and doesn't leave the old room; the callers must have done both. Newcomers go to
// the end, so leadership passes on in the order of arrival.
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

// The dungeon id must exist in the field table, as its row is read without a check.
Ref<Rooms::Result> Rooms::create(uint64_t teamId, const Text& dungeonId, int difficulty) {
  Room room{.id = Uid::genUnique(), .dungeonId = dungeonId, .difficulty = difficulty};
  if (Data::row<FieldTable>(dungeonId)->type == BattleType::GuildPvP)
    room.guildId = host_.guilds.requireRank(teamId, GuildSchema::MemberType::Member).id();
  // Comes after the guild check, so that a player who is refused there by an exception keeps the
  // old room.
  leave(teamId);
  return enter(teamId, rooms_.emplace_back(room));
}

Ref<Rooms::Result> Rooms::join(uint64_t teamId, uint64_t roomId) {
  auto* room = find(roomId);
  // A room that is about to start, or that has banned the player, is reported as if it didn't
  // exist. Nobody can therefore enter during a countdown, which canBegin() relies on.
  if (!room || room->battleId || isIn(*room, teamId) || !mayJoin(teamId, *room))
    return refused(DungeonQueue_Enqueue::ResultCode::RoomIsNotExists);
  if (room->isFull()) return refused(DungeonQueue_Enqueue::ResultCode::RoomIsFull);
  leave(teamId);
  // The room is looked up again because leave() may have erased the player's old room and moved
  // the others. If that was the first of two rooms, the wanted one has moved from index 1 to 0,
  // and the earlier pointer is wrong.
  return enter(teamId, *find(roomId));
}

// Picks the oldest suitable room, as new ones are added at the end. The player's own room doesn't
// count, so a player who searches from there with createIfNotExist may get a new one.
Ref<Rooms::Result> Rooms::find(uint64_t teamId, const Text& dungeonId, int difficulty, bool createIfNotExist) {
  auto open = std::ranges::find_if(rooms_, [&](auto& room) {
    return room.isPublic && !room.battleId && room.dungeonId == dungeonId && room.difficulty == difficulty &&
           !room.isFull() && !isIn(room, teamId) && mayJoin(teamId, room);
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
  // An automatic start waits until here, because the newcomer's client would miss its messages
  // before the reply.
  if (room->isAutoStart && room->isFull()) start(room->members[0]);
}

// Also cancels a start in progress, for the opposing guild as well. The player who leaves gets no
// message from here, being no longer among the members.
void Rooms::leave(uint64_t teamId) {
  auto* room = ownOf(teamId);
  if (!room) return;
  // Copied now, since the room may be gone or replaced by another at this address when the id is
  // needed below.
  auto battleId = room->battleId;
  std::erase(room->members, teamId);
  if (room->members.empty()) {
    std::erase_if(rooms_, [](auto& one) { return one.members.empty(); });
  } else {
    auto news = make<DungeonRoomLeaveNotify>();
    news->roomId = room->id;
    // If the leader has left, this is already the successor.
    news->masterId = room->members[0];
    news->leavingTeam = teamId;
    send(*room, news);
  }
  if (battleId) cancel(battleId);
}

void Rooms::expel(uint64_t teamId) {
  leave(teamId);
  host_.send(teamId, make<DungeonRoomBan::Notify>());
  host_.tell(teamId, "You have been removed from the room.");
}

void Rooms::checkGuild(uint64_t teamId) {
  auto* room = roomOf(teamId);
  if (room && !mayJoin(teamId, *room)) expel(teamId);
}

// --- actions of the leader

// Server-controlled characters are always busy, since they never leave their fields.
Rooms::Invited Rooms::invite(uint64_t master, uint64_t invitee) {
  // Any member may invite, not just the leader. The checks run from the general to the specific,
  // and the first that fails gives the answer. Success only sends the call: no place is reserved,
  // and join() checks again whether there is one.
  auto* room = ownOf(master);
  if (!room || room->isFull() || host_.bots.find(invitee)) return Invited::Busy;
  auto* player = host_.findTeam(invitee);
  if (!player) return Invited::NotConnected;
  if (roomOf(invitee) || !player->field || player->field->dungeon()) return Invited::Busy;
  // Only the leader's invitation lifts a ban. If another member invites a banned player, mayJoin()
  // still fails below.
  if (master == room->members[0]) room->banned.erase(invitee);
  if (!mayJoin(invitee, *room)) return Invited::ContentLocked;
  auto field = Data::row<FieldTable>(room->dungeonId);
  // Only boss dungeons have a level limit here, one for each difficulty.
  if (auto* lair = dynamic_cast<const BossDungeonData*>(field.get());
      lair && player->team->level() < lair->limitLevels.get(room->difficulty))
    return Invited::ContentLocked;
  auto content = field->GetContentType();
  // Contents without a row, or with ticket type None, need no ticket.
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
  // Leaders can't ban themselves, so the room keeps at least one member and expel() doesn't close
  // it.
  if (!room || teamId == master || !isIn(*room, teamId)) return;
  room->banned.insert(teamId);
  expel(teamId);
}

void Rooms::setOptions(uint64_t master, bool isPublic, bool isAutoStart) {
  auto* room = ledBy(master);
  if (!room) return;
  room->isPublic = isPublic;
  room->isAutoStart = isAutoStart;
  auto news = make<DungeonRoomChangeOption::Notify>();
  news->isPublic = isPublic;
  news->isAutoStart = isAutoStart;
  // Sent before a possible start, so that clients learn of the option first and of its effect
  // second.
  send(*room, news);
  if (isAutoStart && room->isFull()) start(master);
}

// --- starting the battle

void Rooms::start(uint64_t master) {
  auto* room = ledBy(master);
  // A second request during a countdown is ignored; it would otherwise replace the id that the
  // timers are waiting for.
  if (!room || room->battleId) return;
  bool isTooLate = room->guildId && host_.guildBattles.season().phase != GuildPvPSeasonPhase::InBattle;
  if (isTooLate) throw Refusal("notavailable_period");
  // Each start needs a new id. Timers of a canceled start still fire, but find no room with their
  // id and do nothing.
  room->battleId = Uid::genUnique();
  // Whoever was ready for an earlier start must answer again.
  room->ready.clear();
  send(*room, make<DungeonRoomStart::FindingMatchNotify>());
  if (room->guildId) return findOpponent(*room);
  host_.loop.after(1, [this, id = room->battleId] { announce(id); });
}

// Joins the battle of another guild that is searching, or else waits for one.
void Rooms::findOpponent(Room& room) {
  auto other = std::ranges::find_if(rooms_, [&](auto& one) {
    return one.isSearching && one.dungeonId == room.dungeonId && one.guildId != room.guildId;
  });
  if (other != rooms_.end()) {
    // Gives up the room's own id for that of the waiting guild. From now on both rooms are
    // announced, canceled and begun together.
    room.battleId = other->battleId;
    return announce(room.battleId);
  }
  room.isSearching = true;
  host_.loop.after(searchTime, [this, id = room.battleId] {
    // The search may have ended by now. If an opponent came, announce() has already run for this
    // id, and a second call would begin a second countdown.
    if (std::ranges::any_of(rooms_, [&](auto& one) { return one.battleId == id && one.isSearching; })) announce(id);
  });
}

void Rooms::announce(uint64_t battleId) {
  auto news = make<DungeonRoomStart::WillBeStartedNotify>();
  news->battleId = battleId;
  news->startingTick = 0;
  for (auto& room : rooms_) {
    if (room.battleId != battleId) continue;
    // Takes the room off the search, so that no third guild can join this battle.
    room.isSearching = false;
    send(room, news);
  }
  constexpr double countdown = 5;
  host_.loop.after(countdown, [this, battleId] { begin(battleId); });
}

// Clearing the id opens the room to newcomers again and makes its pending timers ineffective.
void Rooms::cancel(uint64_t battleId) {
  for (auto& room : rooms_) {
    if (room.battleId != battleId) continue;
    room.battleId = 0;
    room.isSearching = false;
    send(room, make<DungeonRoomStart::CanceledNotify>());
  }
}

void Rooms::setReady(uint64_t teamId) {
  if (auto* room = ownOf(teamId)) room->ready.insert(teamId);
}

// Whether all members are ready, and the leader still has the ticket for a chaos dungeon, which the battle will take.
bool Rooms::canBegin(const Room& room) const {
  auto* leader = host_.findTeam(room.members[0]);
  auto field = Data::row<FieldTable>(room.dungeonId);
  auto* chaos = dynamic_cast<const ChaosDungeonData*>(field.get());
  bool hasTicket = !chaos || (leader && leader->team->inventory->hasMaterial(chaos->ticketType, 1));
  // Comparing the numbers is enough: start() empties the set, nobody can join while a battle id is
  // set, and a member who leaves cancels the battle. With two members and one answer, 1 >= 2
  // fails.
  return hasTicket && room.ready.size() >= room.members.size();
}

void Rooms::begin(uint64_t battleId) {
  // Works on copies, because expel() changes the rooms and their member lists while the loops
  // below run. For the id of a canceled start there are none, and everything below does nothing.
  std::vector<Room> rooms;
  std::ranges::copy_if(rooms_, std::back_inserter(rooms), [&](auto& room) { return room.battleId == battleId; });
  if (!std::ranges::all_of(rooms, [&](auto& room) { return canBegin(room); })) {
    // A player who is away would prevent each start, and the others couldn't see who it is.
    for (auto& room : rooms)
      for (auto member : room.members)
        if (!room.ready.empty() && !room.ready.contains(member)) expel(member);
    // Needed when nobody was expelled: if all are ready but the ticket is missing, or if no one in
    // the room has answered. The members then stay together and can start again.
    return cancel(battleId);
  }
  std::erase_if(rooms_, [&](auto& room) { return room.battleId == battleId; });
  for (auto& room : rooms) {
    // Must come before anyone enters, since the gate is placed where the leader stands outside.
    auto gate = openGate(room);
    for (auto member : room.members)
      if (auto* player = host_.findTeam(member)) {
        player->payEntrance(Data::row<FieldTable>(room.dungeonId)->GetContentType());
        // Both guilds of a flag battle pass the same id here, and so meet in one battle.
        player->enterField(room.dungeonId, gate ? gate : battleId);  // an earlier battle there may still have players
        player->isMaster = member == room.members[0];
        player->difficulty = room.difficulty;
      }
  }
}

// Opens a gate to a chaos dungeon where its leader stands, so that players who weren't in the room can follow. Returns
// the gate's uid, which is also the ID of the battle behind it, or 0 in other dungeons.
uint64_t Rooms::openGate(const Room& room) const {
  auto field = Data::row<FieldTable>(room.dungeonId);
  auto* chaos = dynamic_cast<const ChaosDungeonData*>(field.get());
  auto* leader = chaos ? host_.findTeam(room.members[0]) : nullptr;
  // There is no place for a gate if the leader is offline or already in a dungeon. The party then
  // enters with the id of the battle.
  auto* hero = leader && leader->field && !leader->field->dungeon() ? leader->field->hero(room.members[0]) : nullptr;
  if (!hero) return 0;
  auto gate = make<Chaos>(hero->world(), room.dungeonId, float(chaos->durationInSec));
  gate->initPosRot(hero->getPos(), 0);
  // The party counts as inside before the gate appears in the world.
  for (auto member : room.members) gate->Enter(member);
  hero->world().addEntity(gate, {.spawned = true});
  return gate->getUid();
}

}  // namespace host
