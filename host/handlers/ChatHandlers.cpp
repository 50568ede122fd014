/*
 * Sends chat lines to the players who may read them. A handler builds a line and a filter, and
 * say() gives the line to the matching sessions before it answers the speaker. check() runs before
 * a line is built from a request, so a refused message reaches nobody and isn't stored. Guild
 * lines are also kept in a book, from which the history is read. Bots speak through callbacks
 * given to decide(), and the last handlers change a character's list of blocked players.
 */
#include <algorithm>

#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
#include "host/people/GuildTalk.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Chat. Each message goes to all players who may read it, and to the sender as the reply. Server-controlled characters
// answer.
namespace host {

using Filter = FunctionRef<bool(const ClientSession& other)>;

// Copies the line once and shares the copy among all receivers, with -1 in place of the packet
// index of a request. Sessions without a character are skipped before the filter runs, so filters
// may use other.team without a check.
template <class Line>
static void send(const Host& host, const Line& line, Filter receives) {
  auto copy = make<Line>(line);
  copy->reqPacketIdx = -1;
  for (auto* other : host.sessions)
    if (other->team && receives(*other)) other->Send(copy);
}
// Leaves the sender out of the broadcast, because it gets the same line as the answer to its
// request.
template <class Line>
static void say(ClientSession& session, const NetMsgBase& request, const Ref<Line>& line, Filter receives) {
  send(session.host, *line, [&](auto& other) { return &other != &session && receives(other); });
  session.answer(request, line);
}

// Takes a speaker instead of a session, so that bots can use it too. It checks nothing.
template <class Line>
static Ref<Line> lineOf(const TeamInfo& speaker, const Text& msg, const Text& emotion = "") {
  auto line = make<Line>();
  line->senderId = speaker.Id();
  line->senderName = speaker.Name();
  line->msg = msg;
  line->emotion = emotion;
  return line;
}
// Refuses long texts, and too many messages. A single client could otherwise fill the connections of all players until
// the server disconnects them.
template <class Request>
static void check(ClientSession& session, const Request& request) {
  checkTextLength(request.msg);
  checkTextLength(request.emotion);
  checkFrequency(session);
}
template <class Line, class Request>
static Ref<Line> lineOf(ClientSession& session, const Request& request) {
  check(session, request);
  return lineOf<Line>(*session.team, request.msg, request.emotion);
}

static void chatPublic(ClientSession& session, const ChatPublic& request) {
  // Holds the field by value. The bot's callback gets a copy, so its answer goes to the field
  // where the line was spoken, even if the speaker has left it by then.
  auto isHere = [field = session.field](const ClientSession& other) { return other.field == field; };
  say(session, request, lineOf<ChatPublic::Result>(session, request), isHere);
  auto& host = session.host;
  // Takes the first agreeing bot with a hero in this field, so at most one answers. Without a
  // field, none matches.
  auto neighbour = std::ranges::find_if(host.bots.all, [&](auto& bot) {
    return session.field && session.field->hero(bot.id()) && bot.manner == Bot::Manner::Agrees;
  });
  if (neighbour == host.bots.all.end()) return;
  host.bots.decide(*neighbour, [&host, isHere, speaker = neighbour->team, name = session.team->Name()](bool) {
    send(host, *lineOf<ChatPublic::Result>(*speaker, "Well said, <chr>" + name.str() + "</chr>."), isHere);
  });
}

static void chatWorld(ClientSession& session, const ChatWorld& request) {
  auto& rules = *Data::table<GameParameters>();
  auto speaker = request.globalChat ? rules.ChatGlobalWorldItem : rules.ChatWorldItem;
  auto& bag = *session.team->inventory;
  // The item is required first, but paid only after check() has passed, so a refused message costs
  // nothing.
  if (!bag.hasMaterial(speaker, 1)) throw Refusal("UnknownError");
  check(session, request);
  bag.payMaterial(speaker, 1);
  auto line = make<ChatWorld::Result>();
  line->globalChat = request.globalChat;
  line->worldIdx = Host::serverIdx;
  line->avt = session.avatar();
  line->msg = request.msg;
  line->emotion = request.emotion;
  say(session, request, line, [](auto&) { return true; });
}

// Used for players and bots alike. The line names its receiver, since the speaker gets the same
// line as the reply.
static Ref<ChatWhisper::Result> whisper(const TeamInfo& speaker, const Text& msg, const Text& emotion,
                                        uint64_t receiver) {
  auto line = lineOf<ChatWhisper::Result>(speaker, msg, emotion);
  line->receiver = receiver;
  line->sendTime = TimeUtil::GetCurrentUSec();
  return line;
}

static void chatWhisper(ClientSession& session, const ChatWhisper& request) {
  auto& host = session.host;
  // Bots must count as online here, or their answer below would never be reached.
  if (!isOnline(host, request.receiver)) throw Refusal("notconnected");
  checkAllowed(host, request.receiver, &OptionSchema::allowWhisper);
  check(session, request);
  auto line = whisper(*session.team, request.msg, request.emotion, request.receiver);
  say(session, request, line, [&](auto& other) { return other.team->Id() == request.receiver; });
  auto* bot = host.bots.find(request.receiver);
  if (!bot) return;
  // Keeps the player's id instead of the session, so the callback doesn't depend on a session that
  // may have ended.
  host.bots.decide(*bot, [&host, speaker = bot->team, id = session.team->Id()](bool agrees) {
    host.send(id, whisper(*speaker, agrees ? "I was just thinking of you." : "Not now.", "", id));
  });
}

static void partyChat(ClientSession& session, const PartyChat& request) {
  auto party = session.host.parties.idOf(session.team->Id());
  // Without the test of `party`, a speaker who is in no party would match all others who are in
  // none.
  say(session, request, lineOf<PartyChat::Result>(session, request),
      [&](auto& other) { return party && session.host.parties.idOf(other.team->Id()) == party; });
}

static void familyChat(ClientSession& session, const FamilyChat& request) {
  auto line = lineOf<FamilyChat::Result>(session, request);
  line->sendTime = TimeUtil::GetCurrentUSec();
  say(session, request, line, [&](auto& other) { return areFamily(session.host, line->senderId, other.team->Id()); });
}

static void dungeonRoomChat(ClientSession& session, const DungeonRoomChat& request) {
  auto line = lineOf<DungeonRoomChat::Notify>(session, request);
  line->roomId = request.roomId;
  auto* room = session.host.rooms.roomOf(session.team->Id());
  // As with parties, null must not match null, or players outside of rooms would hear each other.
  say(session, request, line, [&](auto& other) { return room && session.host.rooms.roomOf(other.team->Id()) == room; });
}

// Creates a message that the guild chat stores. An emotion is stored as text.
template <class Item, class Request>
static Ref<Item> itemOf(ClientSession& session, const Request& request) {
  check(session, request);
  auto item = make<Item>();
  item->chatNid = Uid::genUnique();
  item->senderId = session.team->Id();
  item->senderName = session.team->Name();
  // The emotion replaces the text: with the emotion "wave", "/e:wave" is stored and request.msg is
  // dropped.
  item->msg = request.emotion.isEmpty() ? request.msg : "/e:" + request.emotion.str();
  return item;
}

// The stored guild chat. maxLines limits each list, and page is the number of older lines that a
// history request adds.
struct GuildTalk : Record {
  static constexpr const char* file = "guildtalk";
  static constexpr int maxLines = 200, page = 20;
  // By guild id, or by character id without a guild; oldest first.
  Dict<uint64_t, List<Ref<GuildChatItem>>> lines = empty;
  FIELDS(lines)
};
RECORDS(GuildTalk)

static uint64_t guildOf(const ClientSession& session) {
  auto guild = session.host.guilds.of(session.team->Id());
  // Returns 0 unless has() confirms the character in the guild. Callers must test for 0 before
  // they compare two results.
  return guild && guild->has(session.team->Id()) ? guild->id() : 0;
}
// Returns the stored list itself, and creates it if needed, so changes go straight into the book.
// A character without a guild gets a list of its own.
static List<Ref<GuildChatItem>>& guildLines(const ClientSession& session) {
  auto guild = guildOf(session);
  auto& lines = session.host.books.open<GuildTalk>().lines;
  return lines.getOrAdd(guild ? guild : session.team->Id(), [] { return List<Ref<GuildChatItem>>(empty); });
}

// Takes either kind of key. leaveAll() uses it for the own lines of a character that is deleted.
void removeGuildTalk(Host& host, uint64_t id) { host.books.open<GuildTalk>().lines.remove(id); }

static void guildChat(ClientSession& session, const GuildChat& request) {
  auto line = make<GuildChat::Result>();
  line->chat = itemOf<GuildChatItem>(session, request);
  auto& lines = guildLines(session);
  lines.add(line->chat);
  // Each call adds one line, so removing the oldest one is enough to keep the limit.
  if (lines.size() > GuildTalk::maxLines) lines.removeAt(0);
  line->guildId = guildOf(session);
  // Without a guild, the line is stored and returned to the speaker, but nobody else gets it.
  say(session, request, line, [&](auto& other) { return line->guildId && guildOf(other) == line->guildId; });
}

// Clients only keep the latest reply, so each one repeats the newest messages and adds an older page, as far as they
// fit.
static Ref<GuildChatHistory::Result> guildChatHistory(ClientSession& session, const GuildChatHistory& request) {
  auto& lines = guildLines(session);
  // The index is the number of newest lines to skip before the page. Of 30 lines, index 0 gives 30
  // - 0 - 20 = 10 as the first line, and index 20 gives 0 instead of -10.
  int older = std::max(0, lines.size() - std::clamp(request.index, 0, GuildTalk::maxLines) - GuildTalk::page);
  size_t size = 0;
  // Adds up sizes from the newest line backwards. The line that exceeds the limit is left out, and
  // raising `older` to i also ends the loop.
  for (int i = lines.size(); i > older; --i)
    if ((size += toBytes(*lines[i - 1]).size()) > maxListSize) older = i;
  auto reply = make<GuildChatHistory::Result>();
  // Counts only the lines before this page, not all of them.
  reply->totalCount = older;
  reply->chatmsgs = List<Ref<GuildChatItem>>(lines.begin() + older, lines.end());
  return reply;
}

static void guildUnionChat(ClientSession& session, const GuildUnionChat& request) {
  auto line = make<GuildUnionChat::Result>();
  line->chat = itemOf<GuildUnionChatItem>(session, request);
  auto own = line->guildId = line->chat->senderGuildId = guildOf(session);
  say(session, request, line, [&](auto& other) {
    auto guild = guildOf(other);
    // The own guild always receives the line. Another one must be both named in the request and
    // allied, so a client can't reach strangers by listing their ids.
    return own && guild &&
           (guild == own || (request.guildIds.contains(guild) && session.host.guilds.areAllied(own, guild)));
  });
}

// --- blocked players

static Ref<BlockUserAdd::Result> blockUserAdd(ClientSession& session, const BlockUserAdd& request) {
  constexpr int maxBlocked = 500;
  checkTextLength(request.teamName);
  // Tested before adding, so the 500th entry still fits and the next one is refused.
  if (session.team->blockUserInfo->Count() >= maxBlocked) throw Refusal("UnknownError");
  session.team->blockUserInfo->Add(request.teamId, request.teamName);
  auto reply = make<BlockUserAdd::Result>();
  reply->teamId = request.teamId;
  return reply;
}

static Ref<BlockUserRemove::Result> blockUserRemove(ClientSession& session, const BlockUserRemove& request) {
  session.team->blockUserInfo->Remove(request.teamId);
  auto reply = make<BlockUserRemove::Result>();
  reply->teamId = request.teamId;
  return reply;
}

Handlers chatHandlers() {
  return handlers<chatPublic, chatWorld, chatWhisper, partyChat, familyChat, dungeonRoomChat, guildChat,
                  guildChatHistory, guildUnionChat, blockUserAdd, blockUserRemove>();
}

}  // namespace host
