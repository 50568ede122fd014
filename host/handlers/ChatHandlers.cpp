#include <algorithm>

#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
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

using Hears = FunctionRef<bool(const Visitor& other)>;

template <class Line>
static void tell(const Host& host, const Line& line, Hears hears) {
  auto copy = make<Line>(line);
  copy->reqPacketIdx = -1;
  for (auto* other : host.visitors)
    if (other->team && hears(*other)) other->Send(copy);
}
template <class Line>
static void say(Visitor& visitor, const NetMsgBase& request, const Ref<Line>& line, Hears hears) {
  tell(visitor.host, *line, [&](auto& other) { return &other != &visitor && hears(other); });
  visitor.answer(request, line);
}

template <class Line>
static Ref<Line> lineOf(const TeamInfo& speaker, const Text& msg, const Text& emotion = "") {
  auto line = make<Line>();
  line->senderId = speaker.Id();
  line->senderName = speaker.Name();
  line->msg = msg;
  line->emotion = emotion;
  return line;
}
template <class Line, class Request>
static Ref<Line> lineOf(const Visitor& visitor, const Request& request) {
  return lineOf<Line>(*visitor.team, request.msg, request.emotion);
}

static void chatPublic(Visitor& visitor, const ChatPublic& request) {
  auto isHere = [field = visitor.field](const Visitor& other) { return other.field == field; };
  say(visitor, request, lineOf<ChatPublic::Result>(visitor, request), isHere);
  auto& host = visitor.host;
  auto neighbour = std::ranges::find_if(host.people.all, [&](auto& person) {
    return visitor.field && visitor.field->hero(person.id()) && person.manner == Person::Manner::Agrees;
  });
  if (neighbour == host.people.all.end()) return;
  host.people.decide(*neighbour, [&host, isHere, speaker = neighbour->team, name = visitor.team->Name()](bool) {
    tell(host, *lineOf<ChatPublic::Result>(*speaker, "Well said, <chr>" + name.str() + "</chr>."), isHere);
  });
}

static void chatWorld(Visitor& visitor, const ChatWorld& request) {
  auto& rules = *Data::table<GameParameters>();
  auto speaker = request.globalChat ? rules.ChatGlobalWorldItem : rules.ChatWorldItem;
  auto& bag = *visitor.team->inventory;
  if (!bag.hasMaterial(speaker, 1)) throw Refusal("UnknownError");
  bag.payMaterial(speaker, 1);
  auto line = make<ChatWorld::Result>();
  line->globalChat = request.globalChat;
  line->worldIdx = Host::serverIdx;
  line->avt = make<AvatarGuildSchema>(*visitor.team->team, visitor.host.guilds.tieOf(visitor.team->Id()));
  line->msg = request.msg;
  line->emotion = request.emotion;
  say(visitor, request, line, [](auto&) { return true; });
}

static Ref<ChatWhisper::Result> whisper(const TeamInfo& speaker, const Text& msg, const Text& emotion,
                                        uint64_t receiver) {
  auto line = lineOf<ChatWhisper::Result>(speaker, msg, emotion);
  line->receiver = receiver;
  line->sendTime = TimeUtil::GetCurrentUSec();
  return line;
}

static void chatWhisper(Visitor& visitor, const ChatWhisper& request) {
  auto& host = visitor.host;
  auto* person = host.people.find(request.receiver);
  if (person ? !person->online : !host.findTeam(request.receiver)) throw Refusal("notconnected");
  auto line = whisper(*visitor.team, request.msg, request.emotion, request.receiver);
  say(visitor, request, line, [&](auto& other) { return other.team->Id() == request.receiver; });
  if (!person) return;
  host.people.decide(*person, [&host, speaker = person->team, id = visitor.team->Id()](bool agrees) {
    host.tell(id, whisper(*speaker, agrees ? "I was just thinking of you." : "Not now.", "", id));
  });
}

static void partyChat(Visitor& visitor, const PartyChat& request) {
  auto party = visitor.host.parties.idOf(visitor.team->Id());
  say(visitor, request, lineOf<PartyChat::Result>(visitor, request),
      [&](auto& other) { return party && visitor.host.parties.idOf(other.team->Id()) == party; });
}

static void familyChat(Visitor& visitor, const FamilyChat& request) {
  auto line = lineOf<FamilyChat::Result>(visitor, request);
  line->sendTime = TimeUtil::GetCurrentUSec();
  say(visitor, request, line, [&](auto& other) { return areFamily(visitor.host, line->senderId, other.team->Id()); });
}

static void dungeonRoomChat(Visitor& visitor, const DungeonRoomChat& request) {
  auto line = lineOf<DungeonRoomChat::Notify>(visitor, request);
  line->roomId = request.roomId;
  auto* room = visitor.host.rooms.roomOf(visitor.team->Id());
  say(visitor, request, line, [&](auto& other) { return room && visitor.host.rooms.roomOf(other.team->Id()) == room; });
}

// Creates a message that the guild chat stores. An emotion is stored as text.
template <class Item, class Request>
static Ref<Item> itemOf(const Visitor& visitor, const Request& request) {
  auto item = make<Item>();
  item->chatNid = Uid::genUnique();
  item->senderId = visitor.team->Id();
  item->senderName = visitor.team->Name();
  item->msg = request.emotion.isEmpty() ? request.msg : "/e:" + request.emotion.str();
  return item;
}

struct GuildTalk : Record {
  static constexpr const char* file = "guildtalk";
  static constexpr int most = 200, page = 20;
  // By guild id, or by character id without a guild; oldest first.
  Dict<uint64_t, List<Ref<GuildChatItem>>> lines = empty;
  FIELDS(lines)
};
RECORDS(GuildTalk)

static uint64_t guildOf(const Visitor& visitor) {
  auto guild = visitor.host.guilds.of(visitor.team->Id());
  return guild && guild->has(visitor.team->Id()) ? guild->id() : 0;
}
static List<Ref<GuildChatItem>>& guildLines(const Visitor& visitor) {
  auto guild = guildOf(visitor);
  auto& lines = visitor.host.books.open<GuildTalk>().lines;
  return lines.getOrAdd(guild ? guild : visitor.team->Id(), [] { return List<Ref<GuildChatItem>>(empty); });
}

static void guildChat(Visitor& visitor, const GuildChat& request) {
  checkWritten(request.msg);
  auto line = make<GuildChat::Result>();
  line->chat = itemOf<GuildChatItem>(visitor, request);
  auto& lines = guildLines(visitor);
  lines.add(line->chat);
  if (lines.size() > GuildTalk::most) lines.removeAt(0);
  line->guildId = guildOf(visitor);
  say(visitor, request, line, [&](auto& other) { return line->guildId && guildOf(other) == line->guildId; });
}

// Clients only keep the latest reply, so each one repeats the newest messages and adds an older page, as far as they
// fit.
static Ref<GuildChatHistory::Result> guildChatHistory(Visitor& visitor, const GuildChatHistory& request) {
  auto& lines = guildLines(visitor);
  int older = std::max(0, lines.size() - std::clamp(request.index, 0, GuildTalk::most) - GuildTalk::page);
  size_t size = 0;
  for (int i = lines.size(); i > older; --i)
    if ((size += toBytes(*lines[i - 1]).size()) > roomForList) older = i;
  auto reply = make<GuildChatHistory::Result>();
  reply->totalCount = older;
  reply->chatmsgs = List<Ref<GuildChatItem>>(lines.begin() + older, lines.end());
  return reply;
}

static void guildUnionChat(Visitor& visitor, const GuildUnionChat& request) {
  auto line = make<GuildUnionChat::Result>();
  line->chat = itemOf<GuildUnionChatItem>(visitor, request);
  auto own = line->guildId = line->chat->senderGuildId = guildOf(visitor);
  say(visitor, request, line, [&](auto& other) {
    auto guild = guildOf(other);
    return own && guild &&
           (guild == own || (request.guildIds.contains(guild) && visitor.host.guilds.areAllied(own, guild)));
  });
}

// --- blocked players

static Ref<BlockUserAdd::Result> blockUserAdd(Visitor& visitor, const BlockUserAdd& request) {
  visitor.team->blockUserInfo->Add(request.teamId, request.teamName);
  auto reply = make<BlockUserAdd::Result>();
  reply->teamId = request.teamId;
  return reply;
}

static Ref<BlockUserRemove::Result> blockUserRemove(Visitor& visitor, const BlockUserRemove& request) {
  visitor.team->blockUserInfo->Remove(request.teamId);
  auto reply = make<BlockUserRemove::Result>();
  reply->teamId = request.teamId;
  return reply;
}

Handlers chatHandlers() {
  return handlers<chatPublic, chatWorld, chatWhisper, partyChat, familyChat, dungeonRoomChat, guildChat,
                  guildChatHistory, guildUnionChat, blockUserAdd, blockUserRemove>();
}

}  // namespace host
