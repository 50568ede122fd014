#include "host/fields/Contest.h"
#include "host/Handlers.h"
#include "host/Host.h"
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

// Dungeons, and the rooms where parties gather for them.
namespace host {

// --- entering

const FieldData& openDungeon(Visitor& visitor, const Text& id, BattleType type) {
  auto field = Data::row<FieldTable>(id);
  if (!field || field->type != type) throw Refusal("UnknownError");
  visitor.standingHero();
  auto info = Data::row<FieldInfoTable>(id);
  auto [second, day] = TimeUtil::getSecsOfDay();
  if (info && info->reqGuildLevel > visitor.team->level()) throw Refusal("battle.lowlevel");
  if (!FieldInfoDataExtension::IsAvailableTime2(info, second, day)) throw Refusal("notavailable_period");
  auto rules = Data::row<ContentsUnlockTable>(field->GetContentType());
  if (rules && visitor.team->GetTicketRemain(field->GetContentType(), TimeUtil::getGameDay()) < 1)
    throw Refusal(rules->ticketType == TicketType::Time ? "insufficient_ticket_time" : "insufficient_ticket");
  return *field;
}

// Returns the battle in this field that another player for whom `fits` returns true is in, or 0.
static uint64_t battleThere(const Visitor& visitor, const FieldData& field, FunctionRef<bool(Visitor&)> fits) {
  for (auto* other : visitor.host.visitors) {
    auto* dungeon = other->field ? other->field->dungeon() : nullptr;
    if (other != &visitor && other->team && other->destination.get() == &field && !(dungeon && dungeon->isOver()) &&
        fits(*other))
      return other->battleId;
  }
  return 0;
}

// Returns the battle that party members are already in, or 0 if there is none or it is full.
static uint64_t battleOfParty(const Visitor& visitor, const FieldData& field) {
  auto& parties = visitor.host.parties;
  auto party = parties.idOf(visitor.team->Id());
  size_t most = size_t(Data::table<GameParameters>()->dungeonMaxMember);
  if (!party || field.type != BattleType::NormalDungeon) return 0;
  return battleThere(visitor, field, [&](Visitor& other) {
    return parties.idOf(other.team->Id()) == party && !(other.field && other.field->players().size() >= most);
  });
}

template <class Request, BattleType type>
static void startBattle(Visitor& visitor, const Request& request) {
  auto& field = openDungeon(visitor, request.dungeonId, type);
  visitor.payEntrance(field.GetContentType());
  visitor.answer(request, make<typename Request::Result>());
  visitor.enterField(field.id, battleOfParty(visitor, field));
}

static void startLesson(Visitor& visitor, const TutorialDungeon_StartBattle& request) {
  auto field = Data::row<FieldTable>(request.fieldId);
  if (!field || field->type != BattleType::TutorialDungeon) throw Refusal("UnknownError");
  visitor.answer(request, make<TutorialDungeon_StartBattle::Result>());
  visitor.enterField(field->id);
}

// Requires a quest task for this dungeon, except from managers.
static void startQuestDungeon(Visitor& visitor, const QuestDungeon_StartBattle& request) {
  auto field = Data::row<FieldTable>(request.dungeonId);
  bool isSent = visitor.team->quest->quests.any([&](auto& quest) {
    auto task = quest->task();
    return task && task->dungeonId == request.dungeonId;
  });
  if (!field || !field->isQuestDungeon() || !(isSent || visitor.host.managers)) throw Refusal("UnknownError");
  visitor.standingHero();
  visitor.answer(request, make<QuestDungeon_StartBattle::Result>());
  visitor.enterField(field->id);
}

// --- the tower

static void climb(Visitor& visitor, const InfTower_StartBattle& request) {
  auto tower = Data::table<FieldTable>()->findInfTower(0);
  if (!tower) throw Refusal("UnknownError");
  auto& field = openDungeon(visitor, tower->id, BattleType::InfTowerDungeon);
  auto& record = visitor.team->infTower;
  if (!record) record = make<InfTowerSchema>(visitor.team->Id());
  bool isClosed = TimeUtil::GetRemainUSec(TimeUtil::getNextGameWeekUSec()) <=
                  uint32_t(Data::table<GameParameters>()->infTowerForbidenDuration);
  if (isClosed || !Data::row<InfTowerTable>(record->GetCleared() + 1)) throw Refusal("UnknownError");
  visitor.answer(request, make<InfTower_StartBattle::Result>());
  visitor.enterField(field.id);
}
static void leaveTower(Visitor& visitor, const InfTower_Exit&) {
  if (auto* dungeon = visitor.field ? visitor.field->dungeon() : nullptr) dungeon->giveUp();
}

// --- world bosses

static void enterWorldBoss(Visitor& visitor, const WorldBoss_Enter& request) {
  using enum WorldBoss_Enter::ResultCode;
  auto field = Data::row<FieldTable>(request.dungeonId);
  if (!field || field->type != BattleType::WorldBoss) throw Refusal("UnknownError");
  visitor.standingHero();
  auto info = Data::row<FieldInfoTable>(field->id);
  auto [second, day] = TimeUtil::getSecsOfDay();
  auto reply = make<WorldBoss_Enter::Result>();
  reply->dungeonIndex = request.dungeonIndex;
  reply->dungeonId = field->id;
  if (!FieldInfoDataExtension::IsAvailableTime2(info, second, day))
    reply->resultCode = Closed;
  else if (info && info->reqGuildLevel > visitor.team->level())
    reply->resultCode = Level;
  visitor.answer(request, reply);
  if (reply->resultCode != Success) return;
  // Joins the battle of players who are already there.
  visitor.enterField(field->id, battleThere(visitor, *field, [](auto&) { return true; }));
}

static void rollDice(Visitor& visitor, const DiceRollReq& request) {
  if (auto* dungeon = visitor.field ? visitor.field->dungeon() : nullptr)
    dungeon->dice().roll(visitor.team->Id(), request.diceId);
}

static void startArea(Visitor& visitor, const StartArea&) {
  if (auto* dungeon = visitor.field ? visitor.field->dungeon() : nullptr) dungeon->onReady();
}

// --- tickets

static Ref<AddPaidTickets::Result> addPaidTickets(Visitor& visitor, const AddPaidTickets& request) {
  auto rules = Data::row<ContentsUnlockTable>(request.contentType);
  auto& team = *visitor.team;
  int today = TimeUtil::getGameDay();
  if (!rules || team.GetTicketRechargedCount(request.contentType, today) >= rules->maxRechargeCount)
    throw Refusal("UnknownError");
  auto reply = make<AddPaidTickets::Result>();
  if (request.contentType == ContentType::Battle_ExpDungeon) {
    int price = Data::table<GameParameters>()->expDungeon->tickets->resetPrice;
    if (!team.hasPoint(RewardType::Crystal, price)) throw Refusal("insufficient_crystal");
    team.reducePoint(RewardType::Crystal, price, reply->points);
  } else {
    if (!team.inventory->hasMaterial(rules->rechargePriceType, rules->rechargePrice)) throw Refusal("UnknownError");
    team.inventory->payMaterial(rules->rechargePriceType, rules->rechargePrice);
  }
  reply->ticket = team.AddTicketPaid(request.contentType, today, rules->rechargeableTime);
  return reply;
}

// --- queue for resource dungeons

static Ref<ResourceDungeon_GetStatus::Result> resourceStatus(Visitor& visitor,
                                                             const ResourceDungeon_GetStatus& request) {
  auto reply = make<ResourceDungeon_GetStatus::Result>();
  for (auto* other : visitor.host.visitors) {
    reply->playingCount += other->field && other->field->data().id == request.dungeonId;
    reply->waitingCount += other->queuedFor == request.dungeonId;
  }
  reply->playerCount = reply->playingCount + reply->waitingCount;
  return reply;
}

// Runs the action after a delay, unless the player has left the queue by then.
static void laterInQueue(Visitor& visitor, double seconds, void (*act)(Visitor& visitor)) {
  visitor.host.loop.after(seconds, [&host = visitor.host, id = visitor.id(), place = visitor.queuedFor, act] {
    auto* player = host.findPlayer(id);
    if (player && player->team && player->queuedFor == place) act(*player);
  });
}

static void takeIn(Visitor& visitor) {
  auto place = std::exchange(visitor.queuedFor, {});
  visitor.enterField(place);
}
template <class Notify>
static void announce(Visitor& visitor) {
  constexpr float countdown = 5;  // seconds
  auto news = make<Notify>();
  news->startTime = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(countdown);
  visitor.Send(news);
  laterInQueue(visitor, countdown, takeIn);
}

template <class Request, BattleType type, class Notify, int seconds>
static Ref<typename Request::Result> queueUp(Visitor& visitor, const Request& request) {
  auto& field = openDungeon(visitor, request.dungeonId, type);
  if (!Dungeon::isPlayable(field)) throw Refusal("battle.notready");
  visitor.queuedFor = field.id;
  laterInQueue(visitor, seconds, announce<Notify>);
  auto reply = make<typename Request::Result>();
  reply->reservationNumber = 1;
  return reply;
}

template <class Request>
static Ref<typename Request::Result> leaveQueue(Visitor& visitor, const Request&) {
  auto reply = make<typename Request::Result>();
  reply->success = !std::exchange(visitor.queuedFor, {}).isEmpty();
  return reply;
}

// --- global field, shared by several servers, but hosted here

static Ref<GlobalField_GetState::Result> globalState(Visitor&, const GlobalField_GetState&) {
  auto reply = make<GlobalField_GetState::Result>();
  auto& fields = Data::table<FieldTable>()->globalFieldDatas;
  reply->openedFieldId = fields.isEmpty() ? "" : fields.first()->id;
  return reply;
}

static Ref<GlobalField_EnterWaitingLine::Result> moveUp(Visitor& visitor, const GlobalField_EnterWaitingLine& request) {
  constexpr int othersInFront = 2;
  if (visitor.queuedFor != request.dungeonId) visitor.placeInQueue = othersInFront + 1;
  visitor.queuedFor = request.dungeonId;
  auto reply = make<GlobalField_EnterWaitingLine::Result>();
  reply->waitingNum = --visitor.placeInQueue;
  return reply;
}
static void leaveLine(Visitor& visitor, const GlobalField_LeaveWaitingLine&) { visitor.queuedFor = {}; }

static void enterGlobal(Visitor& visitor, const GlobalField_Enter& request) {
  auto reply = make<GlobalField_Enter::Result>();
  reply->dungeonId = request.dungeonId;
  bool isHisTurn = visitor.queuedFor == request.dungeonId && visitor.placeInQueue <= 0;
  if (!isHisTurn) reply->resultCode = GlobalField_Enter::ResultCode::NotPermission;
  visitor.answer(request, reply);
  if (!isHisTurn) return;
  visitor.queuedFor = {};
  visitor.enterField(openDungeon(visitor, request.dungeonId, BattleType::GlobalField).id);
}

// --- rooms

// Sends the reply first, since the client ignores messages of the room before it.
static void answerRoom(Visitor& visitor, const NetMsgBase& request, const Ref<Rooms::Result>& reply) {
  visitor.answer(request, reply);
  if (reply->result == DungeonQueue_Enqueue::ResultCode::Success) visitor.host.rooms.greet(visitor.team->Id());
}

static const Text& openStage(Visitor& visitor, const Text& id, int difficulty) {
  if (auto war = Data::row<FieldTable>(id); war && war->type == BattleType::GuildPvP) {
    visitor.host.guilds.ledBy(visitor.team->Id(), GuildSchema::MemberType::Member);
    if (visitor.host.guildBattles.season().phase != GuildPvPSeasonPhase::InBattle) throw Refusal("notavailable_period");
    return openDungeon(visitor, id, war->type).id;
  }
  auto& field = openDungeon(visitor, id, BattleType::BossDungeon);
  auto& levels = dynamic_cast<const BossDungeonData&>(field).limitLevels;
  if (!levels.has(difficulty) || visitor.team->level() < levels[difficulty]) throw Refusal("UnknownError");
  return field.id;
}

static void createRoom(Visitor& visitor, const DungeonRoomCreate& request) {
  auto& id = openStage(visitor, request.dungeonId, request.difficulty);
  answerRoom(visitor, request, visitor.host.rooms.create(visitor.team->Id(), id, request.difficulty));
}
static void createTicketDungeon(Visitor& visitor, const CreateTicketDungeon& request) {
  auto place = Data::table<FieldTable>()->getChaosDungeonByItemType(request.itemType);
  if (!place || !visitor.team->inventory->hasMaterial(request.itemType, 1)) throw Refusal("UnknownError");
  auto& id = openDungeon(visitor, place->id, BattleType::ChaosDungeon).id;
  answerRoom(visitor, request, visitor.host.rooms.create(visitor.team->Id(), id, 0));
}

// Joins other players, or waits for them in a new room. The battle starts automatically.
static void joinShowdown(Visitor& visitor, const DungeonQueue_Enqueue& request) {
  auto& field = openDungeon(visitor, request.dungeonId, BattleType::ShowDown_Single);
  auto& rooms = visitor.host.rooms;
  auto teamId = visitor.team->Id();
  answerRoom(visitor, request,
             request.roomId ? rooms.join(teamId, request.roomId) : rooms.find(teamId, field.id, 0, true));
  visitor.host.loop.after(Contest::patience / 2, [&rooms, teamId, id = field.id] {
    if (auto* room = rooms.roomOf(teamId); room && room->dungeonId == id) rooms.start(room->members[0]);
  });
}

static void joinRoom(Visitor& visitor, const DungeonQueue_Enqueue& request) {
  auto field = Data::row<FieldTable>(request.dungeonId);
  if (field && field->type == BattleType::ShowDown_Single) return joinShowdown(visitor, request);
  auto& rooms = visitor.host.rooms;
  auto teamId = visitor.team->Id();
  if (field && field->type == BattleType::ChaosDungeon) {  // another player has opened it with a ticket
    openDungeon(visitor, field->id, field->type);
    return answerRoom(visitor, request, rooms.join(teamId, request.roomId));
  }
  auto& id = openStage(visitor, request.dungeonId, request.difficulty);
  answerRoom(visitor, request,
             request.roomId ? rooms.join(teamId, request.roomId)
                            : rooms.find(teamId, id, request.difficulty, request.createIfNotExist));
}
static Ref<DungeonQueue_Dequeue::Result> leaveRoom(Visitor& visitor, const DungeonQueue_Dequeue&) {
  visitor.host.rooms.leave(visitor.team->Id());
  return make<DungeonQueue_Dequeue::Result>();
}

static Ref<DungeonRoomGetList::Result> listRooms(Visitor& visitor, const DungeonRoomGetList& request) {
  auto reply = make<DungeonRoomGetList::Result>();
  reply->rooms = empty;
  for (auto& room : visitor.host.rooms.all()) {
    if (!room.isPublic || room.dungeonId != request.dungeonId || room.difficulty != request.difficulty) continue;
    auto& info = reply->rooms.add(make<DungeonRoomInfo>());
    info->dungeonId = room.dungeonId;
    info->difficulty = room.difficulty;
    info->roomId = room.id;
    info->masterId = room.members[0];
    info->memberCount = int(room.members.size());
  }
  return reply;
}

static Ref<DungeonRoomInvite::Result> inviteToRoom(Visitor& visitor, const DungeonRoomInvite& request) {
  auto reply = make<DungeonRoomInvite::Result>();
  reply->result = visitor.host.rooms.invite(visitor.team->Id(), request.invitee);
  return reply;
}
static void banFromRoom(Visitor& visitor, const DungeonRoomBan& request) {
  visitor.host.rooms.ban(visitor.team->Id(), request.teamId);
}
static void changeRoom(Visitor& visitor, const DungeonRoomChangeOption& request) {
  visitor.host.rooms.setOptions(visitor.team->Id(), request.isPublic, request.isAutoStart);
}
static void startRoom(Visitor& visitor, const DungeonRoomStart&) {
  auto& rooms = visitor.host.rooms;
  auto* room = rooms.roomOf(visitor.team->Id());
  if (room && !Dungeon::isPlayable(*Data::row<FieldTable>(room->dungeonId))) throw Refusal("battle.notready");
  rooms.start(visitor.team->Id());
}
static void readyInRoom(Visitor& visitor, const DungeonRoomReady&) { visitor.host.rooms.setReady(visitor.team->Id()); }

Handlers dungeonHandlers() {
  return handlers<
      startBattle<NormalDungeon_StartBattle, BattleType::NormalDungeon>,
      startBattle<ExpDungeon_StartBattle, BattleType::ExpDungeon>,
      startBattle<DailyDungeon_StartBattle, BattleType::DailyDungeon>, startLesson, startQuestDungeon, climb,
      leaveTower, enterWorldBoss, rollDice, startArea, addPaidTickets, resourceStatus,
      queueUp<ResourceDungeon_StartBattle, BattleType::ResourceDungeon, ResourceDungeon_StartingNotify, 3>,
      leaveQueue<ResourceDungeon_Leave>,
      queueUp<GuildBattleField_StartBattle, BattleType::GuildBattleField, GuildBattleField_StartingNotify, 10>,
      leaveQueue<GuildBattleField_Leave>, globalState, moveUp, leaveLine, enterGlobal, createRoom, createTicketDungeon,
      joinRoom, leaveRoom, listRooms, inviteToRoom, banFromRoom, changeRoom, startRoom, readyInRoom>();
}

}  // namespace host
