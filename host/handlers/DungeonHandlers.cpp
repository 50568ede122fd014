/*
 * Moves players into dungeon battles, either directly, through queues or through rooms. A direct
 * start makes its checks first, then answers the request and calls enterField. openDungeon holds
 * the checks that many handlers share, and battleThere finds a running battle by looking through
 * host.sessions. The queues have no list of their own: queuedFor and placeInQueue in each session
 * are the queue, and timers on host.loop read them later. Rooms are kept by host.rooms, to which
 * the handlers here pass the team's id after checking the dungeon.
 */
#include <algorithm>

#include "host/fields/Contest.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Dungeons, and the rooms where parties gather for them.
namespace host {

// --- entering

const FieldData& openDungeon(ClientSession& session, const Text& id, BattleType type) {
  // The type is compared too, so that a request for one kind of dungeon can't open another kind
  // under the wrong rules.
  auto field = Data::row<FieldTable>(id);
  if (!field || field->type != type) throw Refusal("UnknownError");
  session.livingHero();
  auto info = Data::row<FieldInfoTable>(id);
  auto [second, day] = TimeUtil::getSecsOfDay();
  // Despite its name, reqGuildLevel is compared with the team's level. A field without a row in
  // this table has no required level.
  if (info && info->reqGuildLevel > session.team->level()) throw Refusal("battle.lowlevel");
  if (!FieldInfoDataExtension::IsAvailableTime2(info, second, day)) throw Refusal("notavailable_period");
  // Content without a row here needs no ticket. The ticket is only looked at, not taken, so
  // callers that charge for entry call payEntrance afterwards.
  auto rules = Data::row<ContentsUnlockTable>(field->GetContentType());
  if (rules && session.team->GetTicketRemain(field->GetContentType(), TimeUtil::getGameDay()) < 1)
    throw Refusal(rules->ticketType == TicketType::Time ? "insufficient_ticket_time" : "insufficient_ticket");
  return *field;
}

// Returns the battle in this field that another player for whom `fits` returns true is in, or 0.
static uint64_t battleThere(const ClientSession& session, const FieldData& field,
                            FunctionRef<bool(ClientSession&)> fits) {
  // Compares the destination rather than the field, so players who are still on their way count as
  // well. Rows are compared by address, so `field` must be the table's own record and not a copy.
  // A battle that is over is passed by, even if players are still in it.
  for (auto* other : session.host.sessions) {
    auto* dungeon = other->field ? other->field->dungeon() : nullptr;
    if (other != &session && other->team && other->destination.get() == &field && !(dungeon && dungeon->isOver()) &&
        fits(*other))
      return other->battleId;
  }
  return 0;
}

// Returns the battle that party members are already in. Where players fight each other, strangers meet in one battle,
// too. Returns 0 if there is none or it is full.
static uint64_t battleToJoin(const ClientSession& session, const FieldData& field) {
  if (field.type != BattleType::NormalDungeon) return 0;
  auto& parties = session.host.parties;
  auto party = parties.idOf(session.team->Id());
  size_t maxPlayers = size_t(Data::table<GameParameters>()->dungeonMaxMember);
  // A player who has no field yet can't be measured against the limit and counts as having room.
  auto hasRoom = [&](ClientSession& other) { return !other.field || other.field->players().size() < maxPlayers; };
  // Without a party the id is 0 and the search is left out. Otherwise all players without a party
  // would match each other as if they formed one.
  auto ofParty =
      party ? battleThere(session, field,
                          [&](auto& other) { return parties.idOf(other.team->Id()) == party && hasRoom(other); })
            : 0;
  return ofParty || !field.isPKArea() ? ofParty : battleThere(session, field, hasRoom);
}

// The order matters: openDungeon throws before the ticket is taken, and the answer goes out before
// the player is moved.
template <class Request, BattleType type>
static void startBattle(ClientSession& session, const Request& request) {
  auto& field = openDungeon(session, request.dungeonId, type);
  session.payEntrance(field.GetContentType());
  session.answer(request, make<typename Request::Result>());
  session.enterField(field.id, battleToJoin(session, field));
}

// Lessons don't go through openDungeon, so level, opening times and tickets play no part.
static void startLesson(ClientSession& session, const TutorialDungeon_StartBattle& request) {
  auto field = Data::row<FieldTable>(request.fieldId);
  if (!field || field->type != BattleType::TutorialDungeon) throw Refusal("UnknownError");
  session.answer(request, make<TutorialDungeon_StartBattle::Result>());
  session.enterField(field->id);
}

// Requires a quest task for this dungeon, except from managers.
static void startQuestDungeon(ClientSession& session, const QuestDungeon_StartBattle& request) {
  auto field = Data::row<FieldTable>(request.dungeonId);
  bool isSent = session.team->quest->quests.any([&](auto& quest) {
    auto task = quest->task();
    return task && task->dungeonId == request.dungeonId;
  });
  if (!field || !field->isQuestDungeon() || !(isSent || session.host.managers)) throw Refusal("UnknownError");
  session.livingHero();
  session.answer(request, make<QuestDungeon_StartBattle::Result>());
  session.enterField(field->id);
}

// Managers can test the chaos dungeon without a ticket.
static void testChaosDungeon(ClientSession& session, const ChaosDungeon_StartBattle& request) {
  // Takes the first chaos dungeon that the table yields and refuses only if there is none.
  for (auto [id, field] : Data::table<FieldTable>()->GetAll()) {
    if (field->type != BattleType::ChaosDungeon) continue;
    session.answer(request, make<ChaosDungeon_StartBattle::Result>());
    return session.enterField(id);
  }
  throw Refusal("UnknownError");
}

// Follows other players through a gate that Rooms has opened. Each player can go through it once.
static void enterGate(ClientSession& session, const ChaosDungeon_StartBattle& request) {
  // The reserved id belongs to the test battle, so it is handled before the search for a gate in
  // the world.
  if (request.chaosId == Uid::CHAOSTEST) return forManagers<testChaosDungeon>(session, request);
  auto& world = session.hero().world();
  // An entity of another kind becomes null in the cast and is refused like an unknown gate.
  Ref<Chaos> gate(dynamic_cast<Chaos*>(world.findEntity(request.chaosId)));
  if (!gate) throw Refusal("UnknownError");
  auto& field = openDungeon(session, gate->dungeonId, BattleType::ChaosDungeon);
  // The gate's uid is also the id of the battle behind it, so comparing the two finds the players
  // who went through.
  auto isBehind = [&](ClientSession& other) { return other.battleId == gate->getUid(); };
  // Once nobody is left in the battle, or it is over, the gate leads nowhere. It is then removed
  // from the world, and the request is refused.
  if (!battleThere(session, field, isBehind)) {
    world.removeEntity(gate->getUid());
    throw Refusal("notavailable_period");
  }
  auto reply = make<ChaosDungeon_StartBattle::Result>();
  // Enter uses up the player's one visit, so it comes after the checks that can throw. A player
  // who is refused for lack of a ticket can come back.
  bool isFirstTime = gate->Enter(session.team->Id());
  if (!isFirstTime) reply->result = ChaosDungeon_StartBattle::Result::ResultType::AlreadyEntered;
  session.answer(request, reply);
  if (!isFirstTime) return;
  session.payEntrance(field.GetContentType());
  session.enterField(field.id, gate->getUid());
}

// --- the tower

static void climb(ClientSession& session, const InfTower_StartBattle& request) {
  auto tower = Data::table<FieldTable>()->findInfTower(0);
  if (!tower) throw Refusal("UnknownError");
  auto& field = openDungeon(session, tower->id, BattleType::InfTowerDungeon);
  auto& record = session.team->infTower;
  // The record is made at the first climb, and the check of the next floor below relies on it.
  if (!record) record = make<InfTowerSchema>(session.team->Id());
  // The tower closes some time before the game week changes: with a duration of 60, it is still
  // open when 61 remain and closed when 60 remain.
  bool isClosed = TimeUtil::GetRemainUSec(TimeUtil::getNextGameWeekUSec()) <=
                  uint32_t(Data::table<GameParameters>()->infTowerForbidenDuration);
  // The next floor is the one after the last cleared: after 7 floors, row 8 must exist. Players
  // who have cleared the last floor are refused.
  if (isClosed || !Data::row<InfTowerTable>(record->GetCleared() + 1)) throw Refusal("UnknownError");
  session.answer(request, make<InfTower_StartBattle::Result>());
  session.enterField(field.id);
}
// Ignored outside the tower, so that the request can't give up another kind of dungeon.
static void leaveTower(ClientSession& session, const InfTower_Exit&) {
  bool isInside = session.field && session.field->data().type == BattleType::InfTowerDungeon;
  if (isInside) session.field->dungeon()->giveUp();
}

// --- world bosses

static void enterWorldBoss(ClientSession& session, const WorldBoss_Enter& request) {
  using enum WorldBoss_Enter::ResultCode;
  auto field = Data::row<FieldTable>(request.dungeonId);
  if (!field || field->type != BattleType::WorldBoss) throw Refusal("UnknownError");
  session.livingHero();
  auto info = Data::row<FieldInfoTable>(field->id);
  auto [second, day] = TimeUtil::getSecsOfDay();
  // A closed field or a low level is reported in the result code instead of being thrown, so the
  // client still gets a reply that names the dungeon. Closed is tested first and hides a low
  // level.
  auto reply = make<WorldBoss_Enter::Result>();
  reply->dungeonIndex = request.dungeonIndex;
  reply->dungeonId = field->id;
  auto boss = field->getBoss();
  // More than 0 seconds left means that the boss isn't back yet. Fields without a boss depend on
  // their opening times alone.
  bool isAbsent = boss && session.host.books.open<BossBook>().secondsLeft(boss->spawnInfoId) > 0;
  if (isAbsent || !FieldInfoDataExtension::IsAvailableTime2(info, second, day))
    reply->resultCode = Closed;
  else if (info && info->reqGuildLevel > session.team->level())
    reply->resultCode = Level;
  session.answer(request, reply);
  if (reply->resultCode != Success) return;
  // Joins the battle of players who are already there.
  session.enterField(field->id, battleThere(session, *field, [](auto&) { return true; }));
}

// The message may come when the player has no field, or one that isn't a dungeon, and is then
// ignored. startArea does the same.
static void rollDice(ClientSession& session, const DiceRollReq& request) {
  if (auto* dungeon = session.field ? session.field->dungeon() : nullptr)
    dungeon->dice().roll(session.team->Id(), request.diceId);
}

static void startArea(ClientSession& session, const StartArea&) {
  if (auto* dungeon = session.field ? session.field->dungeon() : nullptr) dungeon->onReady();
}

// --- tickets

static Ref<AddPaidTickets::Result> addPaidTickets(ClientSession& session, const AddPaidTickets& request) {
  auto rules = Data::row<ContentsUnlockTable>(request.contentType);
  auto& team = *session.team;
  int today = TimeUtil::getGameDay();
  if (!rules) throw Refusal("UnknownError");
  // Recharges are counted by game day: with a limit of 3, the fourth on the same day is refused.
  if (team.GetTicketRechargedCount(request.contentType, today) >= rules->maxRechargeCount)
    throw Refusal("maxdailyrechargecount");
  auto reply = make<AddPaidTickets::Result>();
  // This dungeon has its own price in crystals, while other content is paid with the material
  // named in its row. Both branches check before they pay.
  if (request.contentType == ContentType::Battle_ExpDungeon) {
    int price = Data::table<GameParameters>()->expDungeon->tickets->resetPrice;
    if (!team.hasPoint(RewardType::Crystal, price)) throw Refusal("insufficientcrystal");
    team.reducePoint(RewardType::Crystal, price, reply->points);
  } else {
    if (!team.inventory->hasMaterial(rules->rechargePriceType, rules->rechargePrice)) throw Refusal("UnknownError");
    team.inventory->payMaterial(rules->rechargePriceType, rules->rechargePrice);
  }
  // Reached only after the payment, since a lack of crystals or material has thrown above.
  reply->ticket = team.AddTicketPaid(request.contentType, today, rules->rechargeableTime);
  return reply;
}

// --- queues for resource dungeons and the guild battlefield

template <class Request>
static Ref<typename Request::Result> queueStatus(ClientSession& session, const Request& request) {
  // Each comparison adds 0 or 1. Three players inside and two waiting are reported as 3 and 2,
  // with a playerCount of 5.
  auto reply = make<typename Request::Result>();
  for (auto* other : session.host.sessions) {
    reply->playingCount += other->field && other->field->data().id == request.dungeonId;
    reply->waitingCount += other->queuedFor == request.dungeonId;
  }
  reply->playerCount = reply->playingCount + reply->waitingCount;
  return reply;
}

// Built anew from the sessions at each call, so players who have cleared queuedFor drop out by
// themselves. The order is that of host.sessions, not of the places given out.
static std::vector<ClientSession*> queueFor(const Host& host, const Text& fieldId) {
  std::vector<ClientSession*> queue;
  std::ranges::copy_if(host.sessions, std::back_inserter(queue),
                       [&](auto* player) { return player->team && player->queuedFor == fieldId; });
  return queue;
}

// Starts the countdown for everybody in the queue, so that all of them meet in one battle.
template <class Notify>
static void announceStart(Host& host, const Text& fieldId) {
  constexpr float countdown = 5;  // seconds
  auto news = make<Notify>();
  news->startTime = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(countdown);
  for (auto* player : queueFor(host, fieldId)) {
    // A place of 0 means that the countdown has begun. The timers of other waiting players look
    // for a place above 0, so they don't start a second countdown.
    player->placeInQueue = 0;
    player->Send(news);
  }
  // The queue is read again when the time is up, so players who left meanwhile stay out and those
  // who came later are taken along. fieldId is copied because the reference may be gone by then,
  // while host must outlive the timer.
  host.loop.after(countdown, [&host, fieldId] {
    // One new id for the whole group, drawn outside the loop, brings everybody into the same
    // battle.
    auto battle = Uid::genUnique();
    for (auto* player : queueFor(host, fieldId)) player->enterField(fieldId, battle);
  });
}

// Puts the player in the queue and sets a timer that starts the battle for everybody waiting.
// `seconds` is the wait after joining, to which announceStart adds its countdown.
template <class Request, BattleType type, class Notify, int seconds>
static Ref<typename Request::Result> queueUp(ClientSession& session, const Request& request) {
  auto& field = openDungeon(session, request.dungeonId, type);
  if (type == BattleType::GuildBattleField)
    session.host.guilds.requireRank(session.team->Id(), GuildSchema::MemberType::Member);
  // Leaves the queue first, or a player who asks twice would be counted among those ahead. With
  // two others waiting, the place is 2 + 1 = 3.
  session.queuedFor = {};
  session.placeInQueue = int(queueFor(session.host, field.id).size()) + 1;
  session.queuedFor = field.id;
  // Keeps the id instead of the session, which may be gone when the timer fires. Say the wait is 3
  // seconds, and A joins at 0 and B at 2. At 3, A's timer starts the countdown for both; at 5, B's
  // timer finds place 0 and does nothing; at 8, both enter.
  session.host.loop.after(seconds, [&host = session.host, id = session.id(), place = field.id] {
    auto* player = host.findPlayer(id);
    bool isWaiting = player && player->team && player->queuedFor == place && player->placeInQueue > 0;
    if (isWaiting) announceStart<Notify>(host, place);
  });
  auto reply = make<typename Request::Result>();
  reply->reservationNumber = session.placeInQueue;
  return reply;
}

// Success tells whether the player was waiting at all, not in which queue. A timer that is already
// set finds queuedFor changed and does nothing.
template <class Request>
static Ref<typename Request::Result> leaveQueue(ClientSession& session, const Request&) {
  auto reply = make<typename Request::Result>();
  reply->success = !std::exchange(session.queuedFor, {}).isEmpty();
  return reply;
}

// --- global field, shared by several servers, but hosted here

static Ref<GlobalField_GetState::Result> globalState(ClientSession&, const GlobalField_GetState&) {
  auto reply = make<GlobalField_GetState::Result>();
  auto& fields = Data::table<FieldTable>()->globalFieldDatas;
  // Names the first field of the list, or gives an empty id if there is none.
  reply->openedFieldId = fields.isEmpty() ? "" : fields.first()->id;
  return reply;
}

static Ref<GlobalField_EnterWaitingLine::Result> advanceGlobalQueue(ClientSession& session,
                                                                    const GlobalField_EnterWaitingLine& request) {
  constexpr int playersAhead = 2;
  auto field = Data::row<FieldTable>(request.dungeonId);
  if (!field || field->type != BattleType::GlobalField) throw Refusal("UnknownError");
  // The place goes down by one with each request, whatever other players do. The first request
  // sets 3 and answers 2, the next answers 1 and the third 0, at which enterGlobal lets the player
  // in. Asking for another field starts again at 3.
  if (session.queuedFor != request.dungeonId) session.placeInQueue = playersAhead + 1;
  session.queuedFor = request.dungeonId;
  auto reply = make<GlobalField_EnterWaitingLine::Result>();
  reply->waitingNum = --session.placeInQueue;
  return reply;
}
// placeInQueue can keep its old value, since enterGlobal compares queuedFor as well and a new
// queue sets a new place.
static void leaveDungeonQueue(ClientSession& session, const GlobalField_LeaveWaitingLine&) { session.queuedFor = {}; }

static void enterGlobal(ClientSession& session, const GlobalField_Enter& request) {
  auto reply = make<GlobalField_Enter::Result>();
  reply->dungeonId = request.dungeonId;
  bool mayEnter = session.queuedFor == request.dungeonId && session.placeInQueue <= 0;
  // Waiting doesn't replace the usual checks, which can still throw here before an answer is sent.
  // Players whose turn hasn't come get a result code instead.
  if (mayEnter)
    openDungeon(session, request.dungeonId, BattleType::GlobalField);
  else
    reply->resultCode = GlobalField_Enter::ResultCode::NotPermission;
  session.answer(request, reply);
  if (mayEnter) session.enterField(request.dungeonId);
}

// --- rooms

// Sends the reply first, since the client ignores messages of the room before it.
static void answerRoom(ClientSession& session, const NetMsgBase& request, const Ref<Rooms::Result>& reply) {
  session.answer(request, reply);
  if (reply->result == DungeonQueue_Enqueue::ResultCode::Success) session.host.rooms.sendMembers(session.team->Id());
}

// Returns the id held by the table's row rather than the one in the request, so the reference
// doesn't depend on how long the message lives.
static const Text& checkDungeon(ClientSession& session, const Text& id, int difficulty) {
  // Guild battles have conditions of their own: a rank in the guild and a season that is in its
  // battle phase. Anything else must be a boss dungeon, or openDungeon refuses it.
  if (auto war = Data::row<FieldTable>(id); war && war->type == BattleType::GuildPvP) {
    session.host.guilds.requireRank(session.team->Id(), GuildSchema::MemberType::Member);
    if (session.host.guildBattles.season().phase != GuildPvPSeasonPhase::InBattle) throw Refusal("notavailable_period");
    return openDungeon(session, id, war->type).id;
  }
  auto& field = openDungeon(session, id, BattleType::BossDungeon);
  auto& levels = dynamic_cast<const BossDungeonData&>(field).limitLevels;
  // The difficulty comes from the client and may not exist, so has() must come before the index.
  if (!levels.has(difficulty) || session.team->level() < levels[difficulty]) throw Refusal("UnknownError");
  return field.id;
}

static void createRoom(ClientSession& session, const DungeonRoomCreate& request) {
  auto& id = checkDungeon(session, request.dungeonId, request.difficulty);
  answerRoom(session, request, session.host.rooms.create(session.team->Id(), id, request.difficulty));
}
static void createTicketDungeon(ClientSession& session, const CreateTicketDungeon& request) {
  // The item's type chooses the dungeon. One such item must be in the bag, but it isn't taken in
  // this function.
  auto place = Data::table<FieldTable>()->getChaosDungeonByItemType(request.itemType);
  if (!place || !session.team->inventory->hasMaterial(request.itemType, 1)) throw Refusal("UnknownError");
  auto& id = openDungeon(session, place->id, BattleType::ChaosDungeon).id;
  answerRoom(session, request, session.host.rooms.create(session.team->Id(), id, 0));
}

// Joins other players, or waits for them in a new room. The battle starts automatically.
static void joinShowdown(ClientSession& session, const DungeonQueue_Enqueue& request) {
  auto& field = openDungeon(session, request.dungeonId, BattleType::ShowDown_Single);
  auto& rooms = session.host.rooms;
  auto teamId = session.team->Id();
  // A room id of 0 means that any room will do, and the last argument asks for a new one if none
  // is found.
  answerRoom(session, request,
             request.roomId ? rooms.join(teamId, request.roomId) : rooms.find(teamId, field.id, 0, true));
  // Looks the room up again when the timer fires, as the player may have left it or be in a room
  // for another dungeon by then, and nothing must start in that case. The start is made in the
  // name of the room's first member.
  session.host.loop.after(Contest::timeout / 2, [&rooms, teamId, id = field.id] {
    if (auto* room = rooms.roomOf(teamId); room && room->dungeonId == id) rooms.start(room->members[0]);
  });
}

// Sorts the requests by kind of dungeon, since showdowns, chaos dungeons and the others have
// different checks. A room id that isn't among the open rooms isn't refused here but passed on to
// Rooms.
static void joinRoom(ClientSession& session, const DungeonQueue_Enqueue& request) {
  auto& rooms = session.host.rooms;
  auto teamId = session.team->Id();
  auto selected = std::ranges::find(rooms.all(), request.roomId, &Room::id);
  bool isOpen = selected != rooms.all().end();
  if (isOpen && selected->dungeonId != request.dungeonId) throw Refusal("UnknownError");
  // The room's own difficulty counts, not the one sent along: a request for 1 that names a room of
  // 3 is checked against the level for 3.
  int difficulty = isOpen ? selected->difficulty : request.difficulty;
  auto field = Data::row<FieldTable>(request.dungeonId);
  if (field && field->type == BattleType::ShowDown_Single) return joinShowdown(session, request);
  if (field && field->type == BattleType::ChaosDungeon) {  // another player has opened it with a ticket
    // Called for its checks alone. Those who join need no item, unlike the player who opens the
    // room.
    openDungeon(session, field->id, field->type);
    return answerRoom(session, request, rooms.join(teamId, request.roomId));
  }
  auto& id = checkDungeon(session, request.dungeonId, difficulty);
  answerRoom(session, request,
             request.roomId ? rooms.join(teamId, request.roomId)
                            : rooms.find(teamId, id, difficulty, request.createIfNotExist));
}
static Ref<DungeonQueue_Dequeue::Result> leaveRoom(ClientSession& session, const DungeonQueue_Dequeue&) {
  session.host.rooms.leave(session.team->Id());
  return make<DungeonQueue_Dequeue::Result>();
}

static Ref<DungeonRoomGetList::Result> listRooms(ClientSession& session, const DungeonRoomGetList& request) {
  auto reply = make<DungeonRoomGetList::Result>();
  reply->rooms = empty;
  for (auto& room : session.host.rooms.all()) {
    bool isOffered = room.isPublic && room.dungeonId == request.dungeonId && room.difficulty == request.difficulty;
    if (!isOffered || !session.host.rooms.mayJoin(session.team->Id(), room)) continue;
    auto& info = reply->rooms.add(make<DungeonRoomInfo>());
    info->dungeonId = room.dungeonId;
    info->difficulty = room.difficulty;
    info->roomId = room.id;
    // The first member is the master, in whose name joinShowdown also starts the room.
    info->masterId = room.members[0];
    info->memberCount = int(room.members.size());
  }
  return reply;
}

static Ref<DungeonRoomInvite::Result> inviteToRoom(ClientSession& session, const DungeonRoomInvite& request) {
  // Comes first, so that a player who invites too often is stopped before Rooms does anything.
  checkFrequency(session);
  auto reply = make<DungeonRoomInvite::Result>();
  reply->result = session.host.rooms.invite(session.team->Id(), request.invitee);
  return reply;
}
// The request itself names no room, so the sender's team id has to tell Rooms which one is meant.
// The handlers below do the same.
static void banFromRoom(ClientSession& session, const DungeonRoomBan& request) {
  session.host.rooms.ban(session.team->Id(), request.teamId);
}
static void changeRoom(ClientSession& session, const DungeonRoomChangeOption& request) {
  session.host.rooms.setOptions(session.team->Id(), request.isPublic, request.isAutoStart);
}
static void startRoom(ClientSession& session, const DungeonRoomStart&) { session.host.rooms.start(session.team->Id()); }
static void readyInRoom(ClientSession& session, const DungeonRoomReady&) {
  session.host.rooms.setReady(session.team->Id());
}

// Templates are listed once for each kind of request. The queue for resource dungeons waits 3
// seconds and the one for the guild battlefield 10. With the countdown of 5, a battle begins 8 or
// 15 seconds after the first player has joined, if that player stays.
Handlers dungeonHandlers() {
  return handlers<
      startBattle<NormalDungeon_StartBattle, BattleType::NormalDungeon>,
      startBattle<ExpDungeon_StartBattle, BattleType::ExpDungeon>,
      startBattle<DailyDungeon_StartBattle, BattleType::DailyDungeon>, startLesson, startQuestDungeon, enterGate, climb,
      leaveTower, enterWorldBoss, rollDice, startArea, addPaidTickets, queueStatus<ResourceDungeon_GetStatus>,
      queueStatus<GuildBattleField_GetStatus>,
      queueUp<ResourceDungeon_StartBattle, BattleType::ResourceDungeon, ResourceDungeon_StartingNotify, 3>,
      leaveQueue<ResourceDungeon_Leave>,
      queueUp<GuildBattleField_StartBattle, BattleType::GuildBattleField, GuildBattleField_StartingNotify, 10>,
      leaveQueue<GuildBattleField_Leave>, globalState, advanceGlobalQueue, leaveDungeonQueue, enterGlobal, createRoom,
      createTicketDungeon, joinRoom, leaveRoom, listRooms, inviteToRoom, banFromRoom, changeRoom, startRoom,
      readyInRoom>();
}

}  // namespace host
