/*
 * Serves one connection, from the first request to the cleanup after its end. onBytes() decodes a
 * request, handle() runs the handler that suits the session's access level while the journal is
 * held, and answer() saves the changes before the reply is sent. The player's way through the game
 * has two steps: enterField() leaves the old field and announces a destination, and
 * onFieldLoaded() enters it when the client is ready. In between, `destination` is set but `field`
 * is null, so requests that need a hero are refused.
 */
#include "host/ClientSession.h"

#include "host/fields/Dungeon.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
#include "host/people/Friends.h"
#include "KelvoBattleLib/battle/ResourceDungeonDefinition.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

// Counts from 1 on each thread separately, so hosts on different threads don't affect each other's
// numbers.
static uint32_t nextIndex() {
  static thread_local uint32_t last = 0;
  return ++last;
}

ClientSession::ClientSession(Host& h, Link& link)
    : host(h), link_(link), index_(nextIndex()), shield_(Data::shield(), *this) {
  host.sessions.push_back(this);
}

// An exception that left a destructor would end the program, so it is logged instead. The session
// stays in the host's list until the cleanup is over, and is removed even if that fails.
ClientSession::~ClientSession() {
  try {
    onDisconnected();
  } catch (...) {
    Logger::exception("When client " + std::to_string(index_) + " disconnected");
  }
  std::erase(host.sessions, this);
}

Monster& ClientSession::hero() const {
  auto* unit = field ? field->hero(team->team->Id) : nullptr;
  if (!unit) throw Refusal("not_in_battlestate");
  return *unit;
}

Monster& ClientSession::livingHero() const {
  auto& unit = hero();
  if (unit.IsDead()) throw Refusal("battle.fallen");
  return unit;
}

Ref<AvatarGuildSchema> ClientSession::avatar() const { return team->getAvatar(host.guilds.membershipOf(team->Id())); }

void ClientSession::refreshHero() const {
  if (field) field->refreshHero(team->Id());
}

// An item without data() is refused as well, so callers can use the data without checking it.
Ref<ItemSchema> ClientSession::item(uint64_t id) const {
  auto found = team->inventory->findItem(id);
  if (!found || !found->data()) throw Refusal("UnknownError");
  return found;
}

// A session with a key can't change its account. After a sign-in with the key 0, isPlayer() is
// still false and another sign-in is possible.
void ClientSession::signIn(Ref<Account> owned, int authKey) {
  if (isPlayer()) throw Refusal("login fail");
  account = std::move(owned);
  authKey_ = authKey;
}

// The cleanup needs `account` for saving, so it comes before the account is cleared. When the
// destructor calls onDisconnected() again, field, destination and team are null and nothing is
// left to do. The index -1 shows that the message answers no request.
void ClientSession::disconnectForNewSignIn() {
  onDisconnected();
  auto news = make<ServerError>();
  news->msg = "DisconnectByDuplicated";
  news->reqPacketIdx = -1;
  Send(news);
  account = nullptr;
  authKey_ = 0;
  Close();
}

void ClientSession::onDisconnected() {
  // A dungeon that is still loading is entered first, since otherwise there would be no place to
  // hold for the player.
  if (!field && destination && !Field::isKept(*destination)) onFieldLoaded();
  payDailyTime();
  if (field && !Field::isKept(field->data()))
    std::exchange(field, nullptr)->holdForReconnect(team->Id(), [&host = host, owner = account] { host.save(*owner); });
  play(nullptr);
}

// The field has to be left while `team` is still the old character, whose id leaveField() uses.
// Friends and families are updated after the exchange, when this session no longer plays the old
// character.
void ClientSession::play(Ref<TeamInfo> character) {
  leaveField();
  destination = nullptr;
  if (team) {
    host.rooms.leave(team->Id());
    Logger::log(team->team->teamName.str() + " left the game");
    Goals::end(*team);
    host.save(*account);
  }
  auto left = std::exchange(team, std::move(character));
  usedAt.clear();
  if (left) {
    notifyFriends(host, left->Id());
    updateFamilyBuffs(host, left->Id());
  }
  if (!team) return;
  Logger::log(team->team->teamName.str() + " entered the game");
  notifyFriends(host, team->Id());
  updateFamilyBuffs(host, team->Id());
}

void ClientSession::enterField(const Text& fieldId, uint64_t joined) {
  leaveField();
  queuedFor = {};  // clients don't leave the queue themselves when they change the field
  isMaster = false;
  difficulty = 0;
  host.rooms.leave(team->Id());
  battleId = joined ? joined : Uid::genUnique();  // an earlier battle there may still have players
  destination = Data::row<FieldTable>(fieldId);
  if (!destination) throw Error("unknown field " + fieldId.str());
  if (Field::isKept(*destination)) {
    // Dungeons aren't remembered here, so checkDailyTime() can send the player back to this field.
    team->team->savedFieldId = fieldId;
    // Players leave a full channel for another one, but stay if all are full.
    auto players = playersInChannels(host, destination);
    // With room for 50 and counts of 51, 50 and 12, a player in the first channel moves to the
    // third. A player in the second one stays, since 50 doesn't exceed the limit.
    int room = destination->maxUserPerInstance(), other = players.indexIf([&](int count) { return count < room; });
    if (players[host.channels.get(team->Id())] > room && other >= 0) host.channels.set(team->Id(), other);
  }
  auto move = make<BattleStateNotifyToClient::Result>();
  move->globalServerAddr = "";
  move->fieldId = fieldId;
  Send(move);
}

void ClientSession::onFieldLoaded() {
  if (!destination) throw Refusal("not_in_battlestate");
  // A party meets in one dungeon because its members share the battle id. For kept fields, the
  // player's channel selects the instance; other fields have the single instance 0.
  auto instance = Dungeon::isDungeon(*destination) ? battleId : 0;
  if (Field::isKept(*destination)) instance = uint64_t(host.channels.get(team->Id()));
  auto& there = host.field(destination->id, instance);
  // Usually enterField() has already done this. It matters if the client reports the same field as
  // loaded twice, which would otherwise enter the hero a second time.
  leaveField();
  there.enter(
      team, [this](auto& message, auto& frame) { Send(message, frame); }, [this] { host.save(*account); },
      host.parties.idOf(team->Id()), host.guilds.membershipOf(team->Id()), familyBuffsOf(host, team->Id()));
  // Set after enter(), so a failure there leaves the session without a field.
  field = &there;
  enteredAt_ = TimeUtil::GetCurrentUSec();
  checkedDay_ = TimeUtil::getGameDay();
}

// The time is paid first, because timedContent() reads `field`. The dungeon is told before the
// hero is removed from it. Does nothing without a field.
void ClientSession::leaveField() {
  payDailyTime();
  auto* left = std::exchange(field, nullptr);
  if (!left) return;
  if (auto* dungeon = left->dungeon()) dungeon->onLeaving(team->Id());
  left->leave(team->Id());
}

void ClientSession::payEntrance(ContentType content) {
  auto rules = Data::row<ContentsUnlockTable>(content);
  if (!rules || rules->ticketType == TicketType::None) return;
  constexpr int minTime = 60;
  int price = rules->ticketType == TicketType::Time ? minTime : 1;
  int today = TimeUtil::getGameDay();
  auto news = make<TicketUsedNotify>();
  // Takes no more than is left: if 40 seconds remain of the daily time, min(60, 40) takes 40.
  news->ticket = team->UseSimpleTicket(content, today, std::min(price, team->GetTicketRemain(content, today)));
  Send(news);
}

// Excludes dungeons, which have a time limit of their own.
ContentType ClientSession::timedContent() const {
  auto content = field && !field->dungeon() ? field->data().GetContentType() : ContentType::None;
  auto rules = Data::row<ContentsUnlockTable>(content);
  return rules && rules->ticketType == TicketType::Time ? content : ContentType::None;
}

void ClientSession::payDailyTime() {
  auto content = timedContent();
  if (content == ContentType::None) return;
  auto news = make<TicketUsedNotify>();
  news->ticket = team->UseTimedTicket(content, enteredAt_, TimeUtil::GetCurrentUSec()).first;
  Send(news);
}

void ClientSession::checkDailyTime() {
  auto content = timedContent();
  if (content == ContentType::None) return;
  int today = TimeUtil::getGameDay();
  // onFieldLoaded() has noted the day of entering, so this is sent when the day changes during the
  // stay, and once per change.
  if (std::exchange(checkedDay_, today) != today) Send(make<ResourceDungeon_AcquisitionDailyReset>());
  auto isOverIn = [&](float seconds) {
    return team->IsOutOfTimedTicket(content, enteredAt_, TimeUtil::GetCurrentUSec() + uint32_t(seconds));
  };
  bool endsSoon = isOverIn(ResourceDungeonDefinition::ALARM_TIMELEFT_COUNT);  // reset when the player buys more time
  // Warns when the answer turns from no to yes: if three checks yield no, yes, yes, the second one
  // sends the warning.
  if (!std::exchange(isWarned_, endsSoon) && endsSoon) Send(make<ResourceDungeon_Alarm_TimeLeft>());
  if (!isOverIn(0)) return;
  Send(make<ResourceDungeon_Alarm_KickOut>());
  // This also charges the time spent here, since enterField() leaves the field first.
  enterField(team->team->savedFieldId);
}

void ClientSession::checkSignIn() {
  // Compares with zero exactly, so later calls, which count on below it, don't close the link
  // again.
  if (!account && --secondsToSignIn_ == 0) Close();
}

// --- login queue

int ClientSession::joinLoginQueue() { return placeInLoginQueue_ = host.loginQueueLength; }

// A client at place 1 moves to 0 and receives the address with the same message. From then on it
// counts as not waiting, and further calls do nothing.
void ClientSession::advanceLoginQueue() {
  if (placeInLoginQueue_ == 0) return;
  auto news = make<SelectGameServer::Result>();
  news->error = "";
  news->waitingOrder = --placeInLoginQueue_;
  news->gameServerAddr = placeInLoginQueue_ > 0 ? "" : host.gameAddress;
  Send(news);
}

// --- messages

void ClientSession::onBytes(ByteView& unread) {
  if (!checkLength(unread)) return;
  auto request = SerializerHelper::decode(TypeSet::Messages, unread, &shield_);
  if (!request) return;  // dropped; the log has the reason
  auto* message = dynamic_cast<const NetMsgBase*>(request.get());
  if (!message) throw Error("client " + std::to_string(index_) + " sent a server message");
  handle(*message);
}

// For the log, so that support can find the player.
static std::string nameOf(const ClientSession& session) {
  if (session.team) return format("{0} (account {1})", session.team->Name(), session.id());
  return session.account ? format("account {0}", session.id()) : format("client {0}", session.sessionIdx());
}

void ClientSession::handle(const NetMsgBase& request) {
  auto name = findType(TypeSet::Messages, request.typeCode())->name;
  // Without a key, the session hasn't signed in on the game port, and the comparison is skipped. A
  // dropped request gets no reply.
  if (authKey_ && request.authKey.reveal() != authKey_)  // sent before the client received the new key
    return Logger::log("Dropped a request with a wrong key: " + std::string(name));
  auto refuse = [&](Text why) {
    auto error = make<ServerError>();
    error->packet = name;
    error->msg = std::move(why);
    error->reqPacketIdx = request.packetIdx;
    Send(error);
  };
  // The access level takes part in the search, so a guest's request for players is refused like
  // one that has no handler at all.
  auto* handler = findHandler(request.typeCode(), accessLevel());
  if (!handler) {
    Logger::log("No handler for " + std::string(name));
    return refuse("not_in_battlestate");
  }
  // Time alone changes the account, too. While the disk is full, only this request's own changes count.
  if (account && !host.journal.write()) host.save(*account);
  // Counted after the save above, so that answer() can tell this request's changes from earlier
  // ones.
  changesBefore_ = host.journal.changes();
  host.journal.hold();  // saves payment and goods together, even if the handler calls save()
  try {
    handler->handle(*this, request);
  } catch (const Refusal& refusal) {
    refuse(refusal.what());
  } catch (...) {
    Logger::exception(format("When handling the request {0} of {1}", name, nameOf(*this)));
    host.revert(account);  // the player may have paid already
    // The unit in the field may still reflect equipment or skills that have just been reverted.
    if (field && field->hero(team->Id())) refreshHero();
    refuse("UnknownError");
  }
  // For handlers that make changes without calling answer(), which releases the journal and saves
  // by itself.
  if (host.journal.release()) account ? host.save(*account) : host.books.save();
}

AccessLevel ClientSession::accessLevel() const {
  return team ? AccessLevel::Player : isPlayer() ? AccessLevel::Guest : AccessLevel::Anybody;
}

// Saves the changes that the reply confirms before sending it. If that fails, disconnects the client, which receives
// the actual state at its next sign-in.
void ClientSession::answer(const NetMsgBase& request, const Ref<NetMsgResponse>& reply) {
  host.journal.release();
  bool isSafe = account ? host.save(*account) : host.books.save();
  // A request that changed nothing is answered even if saving fails. Otherwise the client must not
  // hear of goods that weren't stored.
  if (!isSafe && host.journal.changes() != changesBefore_) return Close();
  reply->reqPacketIdx = request.packetIdx;
  Send(reply);
}

void ClientSession::Send(const Ref<NetMsgResult>& message) { link_.send(seal(*message)); }
void ClientSession::Send(const Ref<NetMsgResult>& message, Frame& frame) {
  // The first recipient's session fills the frame and the others send the same bytes, so a frame
  // belongs to one message.
  if (frame.empty()) frame = seal(*message);
  link_.send(frame);
}

Frame ClientSession::seal(Record& record) {
  auto frame = SerializerHelper::encode(record, &shield_);
  if (frame.empty()) throw Error("a message can't be encoded");
  return frame;
}

}  // namespace host
