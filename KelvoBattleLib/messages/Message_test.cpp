/*
 * Checks how messages are described, written to bytes, read back, dispatched and looked up by
 * code, mostly with small sample messages defined here. The samples are registered in a table of
 * their own, so printed() can list them while codeOf() still rejects them. The byte tests compare
 * whole vectors, so the order of head and fields counts as much as the values. The later tests use
 * real messages and records to cover missing handlers, unknown type names, null records and codes
 * outside a set.
 */
#include "KelvoBattleLib/messages/Message.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/messages/MessageChecks.h"
#include "KelvoBattleLib/messages/NetMsgDispatcher.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/Serializer.h"

namespace KelvoBattleLib {
namespace {

struct Place {
  int x = 0;
  FIELDS(x)
};
// The fields cover a renamed one, one omitted when zero, enums, a struct held by value, lists and
// dicts, so one expected string checks all these notations.
struct Buy : Request<2001> {
  ENUM(Kind, Now, Later);
  Text shop;
  OmitIfZero<int> count;
  Kind kindOfBuy{};
  Place place;
  List<Place> places;
  Dict<int, Ref<PointElem>> paid;
  Dict<int, int> numbers;
  List<Kind> kinds;
  FIELDS(named("shopID", shop), count, kindOfBuy, place, places, paid, numbers, kinds)

  struct Result : Reply<2002> {
    FIELDS()
  };
};
// Writes its own field first and then those of Buy, which is why its printed form is "event:int, "
// followed by the text for Buy.
struct EventBuy : Request<2003, Buy> {
  int event = 0;
  FIELDS(event, base<Buy>(this))
};
struct GuildNews : GuildResult<2004> {
  List<Ref<Buy::Result>> list;
  FIELDS(list)
};
struct Hello : LobbyRequest<2005> {
  FIELDS()
};
RECORDS(Place)
MESSAGES(testMessages, Buy, Buy::Result, EventBuy, GuildNews, Hello)

TEST(Message, PrintsCodeNameKindAndFields) {
  std::vector<std::string> lines;
  for (auto& entry : testMessages()) lines.push_back(printed(entry));
  std::string buy =
      "shopID:string, count:?int, kindOfBuy:enum Buy.Kind, place:struct Place, places:list<struct Place>, "
      "paid:dict<int,PointElem>, numbers:dict<int,int>, kinds:list<enum Buy.Kind>";
  EXPECT_EQ(lines, (std::vector<std::string>{
                       "2001 | Buy | request | " + buy,
                       "2002 | Buy.Result | reply | none",
                       "2003 | EventBuy | request | event:int, " + buy,
                       "2004 | GuildNews | guild result | list:list<Buy.Result>",
                       "2005 | Hello | request, lobby | none",
                   }));
  EXPECT_TRUE(Hello().IsLobbyMsg());
}

TEST(Message, HeadIsWrittenOnceBeforeTheFields) {
  Hello hello;
  hello.deviceId = Text("d");
  hello.authKey = 5;
  hello.packetIdx = 7;
  // Presence byte 1 for the device id, its length 1 and letter, then authKey and packetIdx as four
  // bytes each, lowest byte first.
  EXPECT_EQ(toBytes(hello), (std::vector<uint8_t>{1, 1, 'd', 5, 0, 0, 0, 7, 0, 0, 0}));

  // The reply takes its reqPacketIdx from the packetIdx of the request, here 7; one made without a
  // request keeps -1.
  auto reply = replyTo<Buy::Result>(hello);
  // The list of points is present but empty.
  EXPECT_EQ(toBytes(*reply), (std::vector<uint8_t>{7, 0, 0, 0, 1, 0, 0, 0, 0}));
  Buy::Result alone;
  EXPECT_EQ(alone.reqPacketIdx, -1);

  GuildNews news;
  news.guildId = 9;  // the presence bit of the missing list is in the same byte as that of the points
  // Four bytes of -1, a presence byte with only the bit of the points set, their count 0 in four
  // bytes, then guildId in eight.
  EXPECT_EQ(toBytes(news), (std::vector<uint8_t>{255, 255, 255, 255, 1, 0, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0, 0}));

  GuildNews holder, back;
  holder.list = {reply};  // a nested message keeps its head
  fromBytes(toBytes(holder), back);
  EXPECT_EQ(back.list[0]->reqPacketIdx, 7);

  ServerError error;
  error.reqPacketIdx = 3;  // its last field
  EXPECT_EQ(toBytes(error), (std::vector<uint8_t>{1, 0, 0, 0, 0, 3, 0, 0, 0}));

  Buy buy;
  EventBuy extended;
  EXPECT_EQ(toBytes(extended).size(), toBytes(buy).size() + 4);
}

TEST(SystemMsgNotify, WritesTheTypeNameOfItsEntry) {
  auto entry = make<PkNotify>();
  entry->killer = make<AvatarGuildSchema>();
  entry->killer->teamName = "K";
  SystemMsgNotify sent, got;
  sent.msg = entry;
  auto bytes = toBytes(sent);
  // The eight letters of the type name take up offsets 6 to 13, so the change to offset 6 below
  // turns it into "XkNotify".
  EXPECT_EQ(std::string(bytes.begin() + 6, bytes.begin() + 14), "PkNotify");
  fromBytes(bytes, got);
  auto back = got.msg.as<PkNotify>();
  ASSERT_TRUE(back);
  EXPECT_EQ(back->killer->teamName, "K");
  EXPECT_FALSE(back->victim);

  bytes[6] = 'X';  // an entry type of a later version
  // An unknown name doesn't throw. It also clears the entry that got still holds from the first
  // read.
  fromBytes(bytes, got);
  EXPECT_FALSE(got.msg);
}

TEST(NetMsgDispatcher, CallsTheHandlerOfTheType) {
  std::string calls;
  NetMsgDispatcher dispatcher;
  dispatcher.SetHandler<ServerError>([&](const Ref<ServerError>& error) { calls += "old " + error->msg.str(); });
  // The second handler replaces the first, so the text must hold "new key" alone. The message
  // without a handler adds nothing.
  dispatcher.SetHandler<ServerError>([&](const Ref<ServerError>& error) { calls += "new " + error->msg.str(); });
  auto error = make<ServerError>();
  error->msg = "key";
  dispatcher.HandleMsg(error);
  dispatcher.HandleMsg(make<ServerMsgNotify>());
  EXPECT_EQ(calls, "new key");
}

TEST(Serializer, ConvertsASingleRecordOrNull) {
  auto keep = [](const Ref<PointElem>& record) { return Segment::of(Serializer<PointElem>::serialize(record)); };
  auto bytes = keep(make<PointElem>(RewardType::Gold, 7));
  EXPECT_EQ(Serializer<PointElem>::deserialize(bytes)->point, 7);
  // Without its last byte the record can't be read completely, and the result is null instead of a
  // half-filled record.
  --bytes.count;
  EXPECT_FALSE(Serializer<PointElem>::deserialize(bytes));
  EXPECT_FALSE(Serializer<PointElem>::deserialize(keep(nullptr)));
}

TEST(TypeCodes, BelongToOneSet) {
  EXPECT_EQ(findType(TypeSet::Messages, 77)->name, "ServerError");
  EXPECT_EQ(findType(TypeSet::BattleParams, 77), nullptr);
  EXPECT_EQ(findType(TypeSet::BattleParams, 1521)->name, "GlobalFieldBattleParam");
  for (int code : {-1, 95, 1552, 65535}) EXPECT_EQ(findType(TypeSet::Messages, code), nullptr);
  // Inherits from a registered message but isn't registered itself. codeOf() goes by the exact
  // type, so it throws instead of returning 77.
  struct Extended : ServerError {
    void sync(ISynchronizer&) override {}
  };
  EXPECT_EQ(codeOf(ServerError()), 77);
  EXPECT_THROW(codeOf(Extended()), Error);
  EXPECT_THROW(codeOf(PointElem()), Error);
  EXPECT_THROW(codeOf(Buy()), Error);  // its table isn't in MESSAGE_TABLES
}

}  // namespace
}  // namespace KelvoBattleLib
