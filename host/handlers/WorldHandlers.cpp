#include "host/Events.h"
#include "host/fields/Gathering.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Friends.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

// Entering fields, and moving between them.
namespace host {

// Limits the units in the reply, since a frame can't hold a crowd. Returns the others, which follow the reply.
static std::vector<Ref<AddEntities>> takeExcess(List<Ref<EntitySnapshot>>& units) {
  constexpr int room = 40'000;  // bytes
  std::vector<Ref<AddEntities>> excess;
  int size = 0, count = 0;
  while (count < units.size() && (size += units[count]->buf.size()) <= room) ++count;
  for (auto& unit : units.tail(units.size() - count))
    if (excess.empty() || !excess.back()->Add(unit)) excess.emplace_back(make<AddEntities>())->monSnapshots.add(unit);
  units.resize(count);
  return excess;
}

static void enterBattleState(ClientSession& session, const EnterBattleState& request) {
  // A client that is already there only receives the state again. Otherwise entering would revive its hero.
  if (!session.field) session.onFieldLoaded();
  auto& field = *session.field;
  auto channel = make<ChatChannelNotify>();
  channel->battleStateId = field.simulation().id();
  channel->fieldId = field.data().id;
  session.Send(channel);
  auto reply = make<EnterBattleState::Result>();
  auto param = session.seal(*field.param());
  reply->buf = Bytes(param.begin(), param.end());
  reply->length = int(param.size());
  reply->snapshot = field.snapshot(session.team->Id());
  reply->channelNumber = session.host.channels.get(session.team->Id());
  auto excess = takeExcess(reply->snapshot->entities);
  session.answer(request, reply);
  for (auto& units : excess) session.Send(units);
  session.Send(field.gathering().cooldownsOf(session.team->Id()));
  session.host.parties.onReady(session.team->Id());
  notifyFriends(session.host, session.team->Id());
  constexpr float shopDelay = 10;  // seconds, so that the player sees the shop open
  if (session.host.news && !Events::isNewcomer(*session.team))
    session.host.loop.after(shopDelay, [&host = session.host] { openEventShop(host); });
}

// --- moving between fields

// Places the character at the gate to the previous field, or at the given portal.
static void placeAtGate(TeamTable& row, const FieldData& field, const Text& from, const Text& portalId) {
  auto centre = field.getCenterPos();
  row.savedFieldPosX = centre.pos.x;
  row.savedFieldPosZ = centre.pos.z;
  row.savedFieldAngle = centre.rot;
  for (auto& npc : field.npcs) {
    bool isGate = npc->npcType == NpcType::WarpPointIn && npc->arg == from;
    if (portalId.isEmpty() ? !isGate : npc->id != portalId) continue;
    // Distance from the gate, since the character would leave again at once if it were closer.
    constexpr float before = 3;
    auto way = centre.pos - npc->pos;
    float length = Vector3::Distance(centre.pos, npc->pos);
    auto pos = length > before ? npc->pos + way * (before / length) : npc->pos;
    row.savedFieldPosX = pos.x;
    row.savedFieldPosZ = pos.z;
    return;
  }
}

static void warpToField(ClientSession& session, const WarpToField& request) {
  auto& hero = session.hero();
  auto& row = *session.team->team;
  Text to = request.fieldId.isEmpty() ? row.savedFieldId : request.fieldId;
  auto field = Data::row<FieldTable>(to);
  // Dead heroes may leave dungeons, but not open fields.
  bool mustRise = hero.IsDead() && Field::isKept(session.field->data());
  bool isOpen = field && Field::isKept(*field);  // dungeons have an entrance of their own, with a price
  if (!isOpen) throw Refusal("UnknownError");
  if (mustRise) throw Refusal("battle.fallen");
  auto from = session.field->data().id;
  auto reply = make<WarpToField::Result>();
  if (request.useWarpPoint && to != from) {
    int cost = Data::table<FieldTable>()->getWarpCost(session.field->data(), *field);
    if (!session.team->hasPoint(RewardType::WarpPoint, cost)) throw Refusal("insufficient_warppoint");
    session.team->reducePoint(RewardType::WarpPoint, cost, reply->points);
  }
  session.leaveField();
  placeAtGate(row, *field, from, request.portalId);
  session.answer(request, reply);
  session.enterField(to);
}

// Some gates lead to another place of the same field. The hero must be at such a gate.
static Ref<WarpToPortal::Result> warpToPortal(ClientSession& session, const WarpToPortal& request) {
  constexpr float reach = 12;  // the client's hero is ahead of the server's
  auto& hero = session.livingHero();
  auto& places = session.field->data().npcs;
  auto target = places.getIf([&](auto& npc) { return npc->id == request.portalId; });
  bool isAtGate = places.any([&](auto& npc) {
    return npc->npcType == NpcType::WarpPointIn && npc->resourceId == request.portalId &&
           Vector3::Distance(npc->pos, hero.getPos()) < npc->operateDist + reach;
  });
  if (!target || !isAtGate) throw Refusal("UnknownError");
  auto move = make<ResetPosCmd>();
  move->monsterUid = hero.getUid();
  move->pos = target->pos;
  session.field->command(move);
  return make<WarpToPortal::Result>();
}

// --- channels

List<int> playersInChannels(const Host& host, Ptr<const FieldData> field) {
  List<int> counts = empty;
  counts.resize(Data::table<GameParameters>()->DefaultChannelCount);
  for (auto* one : host.sessions)
    if (one->team && one->destination == field) ++counts[host.channels.get(one->team->Id())];
  return counts;
}

static Ref<FieldChannelInfo::Result> fieldChannelInfo(ClientSession& session, const FieldChannelInfo&) {
  auto reply = make<FieldChannelInfo::Result>();
  reply->channelUserCounts = playersInChannels(session.host, session.destination);
  reply->maxChannelNumber = reply->channelUserCounts.size();
  return reply;
}

// The hero stays where he is. From a dungeon, the player reaches the channel when returning to an open field.
static void changeFieldChannel(ClientSession& session, const ChangeFieldChannel& request) {
  int channel = request.newChannelNumber;
  if (channel < 0 || channel >= Data::table<GameParameters>()->DefaultChannelCount) throw Refusal("UnknownError");
  auto id = session.hero().teamId();
  bool moves = Field::isKept(session.field->data()) && channel != session.host.channels.get(id);
  if (moves) {
    session.livingHero();  // refuses the dead, who would be revived
    auto& field = session.field->data();
    if (playersInChannels(session.host, &field)[channel] >= field.maxUserPerInstance())
      throw Refusal("channel.not_enough_space");
  }
  session.host.channels.set(id, channel);
  auto reply = make<ChangeFieldChannel::Result>();
  reply->channelNumber = channel;
  session.answer(request, reply);
  if (moves) session.enterField(session.team->team->savedFieldId);
}

Handlers worldHandlers() {
  return handlers<enterBattleState, warpToField, warpToPortal, fieldChannelInfo, changeFieldChannel>();
}

}  // namespace host
