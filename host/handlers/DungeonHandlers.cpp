#include "host/Dungeon.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Dungeons, and the rooms where parties gather for them.
namespace host {

// --- who may enter

static const FieldData& openDungeon(Visitor& visitor, const Text& id, BattleType type) {
  auto field = Data::row<FieldTable>(id);
  if (!field || field->type != type || visitor.hero().IsDead()) throw Refusal("UnknownError");
  auto info = Data::row<FieldInfoTable>(id);
  auto [second, day] = TimeUtil::getSecsOfDay();
  if (info &&
      (info->reqGuildLevel > visitor.team->level() || !FieldInfoDataExtension::IsAvailableTime2(info, second, day)))
    throw Refusal("UnknownError");
  if (visitor.team->GetTicketRemain(field->GetContentType(), TimeUtil::getGameDay()) < 1 &&
      Data::row<ContentsUnlockTable>(field->GetContentType()))
    throw Refusal("UnknownError");
  return *field;
}

// An entrance costs a ticket, or at least a minute of the time that one has there.
static void payEntrance(Visitor& visitor, ContentType content) {
  auto rules = Data::row<ContentsUnlockTable>(content);
  if (!rules || rules->ticketType == TicketType::None) return;
  constexpr int leastTime = 60;
  int price = rules->ticketType == TicketType::Time ? leastTime : 1;
  int today = TimeUtil::getGameDay();
  auto news = make<TicketUsedNotify>();
  news->ticket =
      visitor.team->UseSimpleTicket(content, today, std::min(price, visitor.team->GetTicketRemain(content, today)));
  visitor.Send(news);
}

template <class Request, BattleType type>
static void startBattle(Visitor& visitor, const Request& request) {
  auto& field = openDungeon(visitor, request.dungeonId, type);
  payEntrance(visitor, field.GetContentType());
  visitor.answer(request, make<typename Request::Result>());
  visitor.enterField(field.id);
}

static void startLesson(Visitor& visitor, const TutorialDungeon_StartBattle& request) {
  auto field = Data::row<FieldTable>(request.fieldId);
  if (!field || field->type != BattleType::TutorialDungeon) throw Refusal("UnknownError");
  visitor.answer(request, make<TutorialDungeon_StartBattle::Result>());
  visitor.enterField(field->id);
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

// --- the queue for places where many gather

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

// What is still to come of a queue that the player has left doesn't come.
static void laterInQueue(Visitor& visitor, double seconds, void (*act)(Visitor& visitor)) {
  visitor.host.loop.after(seconds, [&host = visitor.host, id = visitor.id(), place = visitor.queuedFor, act] {
    auto* player = host.findPlayer(id);
    if (player && player->team && player->queuedFor == place) act(*player);
  });
}

static constexpr double queueTime = 3, countdown = 5;  // seconds

static void takeIn(Visitor& visitor) {
  auto id = std::exchange(visitor.queuedFor, {});
  payEntrance(visitor, ContentType::Battle_ResourceDungeon);
  visitor.enterField(id);
}
static void announce(Visitor& visitor) {
  auto news = make<ResourceDungeon_StartingNotify>();
  news->startTime = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(float(countdown));
  visitor.Send(news);
  laterInQueue(visitor, countdown, takeIn);
}

static Ref<ResourceDungeon_StartBattle::Result> queueUp(Visitor& visitor, const ResourceDungeon_StartBattle& request) {
  visitor.queuedFor = openDungeon(visitor, request.dungeonId, BattleType::ResourceDungeon).id;
  laterInQueue(visitor, queueTime, announce);
  auto reply = make<ResourceDungeon_StartBattle::Result>();
  reply->reservationNumber = 1;
  return reply;
}

static Ref<ResourceDungeon_Leave::Result> leaveQueue(Visitor& visitor, const ResourceDungeon_Leave&) {
  auto reply = make<ResourceDungeon_Leave::Result>();
  reply->success = !std::exchange(visitor.queuedFor, {}).isEmpty();
  return reply;
}

// --- the field of several servers, which lies on this one, too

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

Handlers dungeonHandlers() {
  return handlers<startBattle<NormalDungeon_StartBattle, BattleType::NormalDungeon>,
                  startBattle<ExpDungeon_StartBattle, BattleType::ExpDungeon>,
                  startBattle<DailyDungeon_StartBattle, BattleType::DailyDungeon>, startLesson, startArea,
                  addPaidTickets, resourceStatus, queueUp, leaveQueue, globalState, moveUp, leaveLine, enterGlobal>();
}

}  // namespace host
