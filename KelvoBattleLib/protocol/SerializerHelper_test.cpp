/*
 * Tests frames on their way through both packet shields and the file shield. The fixture joins a
 * client and a server shield with the same settings, so a frame encoded by one can be decoded by
 * the other, and refusals are read back from the log. Both shields count frames, so the order in
 * which a test creates and delivers requests matters. Other tests compare exact bytes, lengths at
 * the limit, and the handling of damaged, repeated and unexpected frames.
 */
#include "KelvoBattleLib/protocol/SerializerHelper.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/util/Hash.h"

namespace KelvoBattleLib {
namespace {

// Stands for a signed-in client. Tests switch "authd" to change that; the server shield sees it at
// once, as it refers to this object.
struct Session : INetMsgSession {
  bool authd = true;
  uint64_t id() const override { return 1; }
  uint32_t sessionIdx() const override { return 4; }
  bool isAuthd() const override { return authd; }
  void Close() override {}
  void Send(const Ref<NetMsgResult>&) override {}
  void AddToSection(uint64_t, int, int) override {}
  void LeaveSection(uint64_t, int, int) override {}
};

// The order of the members matters: the shields are built from the settings, and the server shield
// also needs the session.
struct SerializerHelperTest : testing::Test {
  Ref<ShieldSettings> settings = loadShieldSettings("data/shields.json");
  ClientPacketShield client{*settings};
  Session session;
  ServerPacketShield server{*settings, session};
  LogLines log;

  // Returns the checks that have refused a frame since the last call.
  std::vector<std::string> refusals() {
    static constexpr std::string_view begin = "E OnErrorPacketShield(rule=";
    std::vector<std::string> rules;
    // Taking the lines also removes them, so each call sees only new ones. The rule ends at the
    // first comma: "rule=Checksum, sessionIdx=4" gives "Checksum".
    for (auto& line : log.take())
      if (line.starts_with(begin)) rules.push_back(line.substr(begin.size(), line.find(',') - begin.size()));
    return rules;
  }
  // Each call uses up one number of the client shield, so requests have to reach the server in the
  // order of these calls.
  Frame request(uint64_t item = 5) {
    GachaSystemMsgNotify message;
    message.deviceId = Text("device");
    message.itemUid = item;
    return SerializerHelper::encode(message, &client);
  }
  // Gets its own copy of the view, so the caller's isn't moved on.
  Ref<Record> atServer(ByteView bytes) { return SerializerHelper::decode(TypeSet::Messages, bytes, &server); }
};

TEST_F(SerializerHelperTest, MessagesPassBothShields) {
  GachaSystemMsgNotify plain;
  // Encoding by the base type must still write the code of the actual message, here 0x0605 with
  // the low byte first.
  auto frame = SerializerHelper::encode(static_cast<NetMsgBase&>(plain));
  EXPECT_EQ(std::vector(frame.begin(), frame.begin() + 4), (Frame{21, 0, 0x05, 0x06}));

  auto first = request(5), second = request(6);
  EXPECT_EQ(std::string(first.begin(), first.end()).find("device"), std::string::npos);
  first.insert(first.end(), second.begin(), second.end());
  ByteView bytes = first;
  for (uint64_t item : {5, 6}) {  // two frames in one buffer
    ASSERT_TRUE(checkLength(bytes));
    auto got = SerializerHelper::decode(TypeSet::Messages, bytes, &server).as<GachaSystemMsgNotify>();
    ASSERT_TRUE(got);
    EXPECT_EQ(got->itemUid, item);
    EXPECT_EQ(got->deviceId.reveal(), "device");
  }
  EXPECT_TRUE(bytes.empty());
  EXPECT_FALSE(SerializerHelper::decode(TypeSet::Messages, bytes, &server));

  ServerError error;
  error.msg = "notenoughgold";
  // The other direction: the server adds a checksum but no running number, and the client expects
  // none.
  auto answer = SerializerHelper::encode(error, &server);
  bytes = answer;
  auto got = SerializerHelper::decode(TypeSet::Messages, bytes, &client).as<ServerError>();
  ASSERT_TRUE(got);
  EXPECT_EQ(got->msg, "notenoughgold");

  auto field = make<GlobalFieldBattleParam>();
  field->fieldId = "f";
  Ref<BattleParam> battle = field;  // a server only has the base type here
  EnterBattleState::Result entered;
  answer = SerializerHelper::encode(*battle, &server);
  entered.buf = Bytes(answer.begin(), answer.end());
  entered.buf.add(0);  // more bytes than "length" counts
  entered.length = int(answer.size());
  bytes = entered.param();
  EXPECT_EQ(SerializerHelper::decode(TypeSet::BattleParams, bytes, &client).as<GlobalFieldBattleParam>()->fieldId, "f");
  for (int wrong : {-1, entered.buf.size() + 1}) {
    entered.length = wrong;
    EXPECT_THROW(entered.param(), Error);
  }
  EXPECT_TRUE(refusals().empty());
}

TEST_F(SerializerHelperTest, MessagesCanBeSealedWithMD5) {
  // The shields read this setting when they are built, so the test needs new ones; those of the
  // fixture keep using the CRC.
  settings->packetMd5 = true;
  ClientPacketShield sender(*settings);
  ServerPacketShield receiver(*settings, session);
  auto frame = SerializerHelper::encode(*make<GachaSystemMsgNotify>(), &sender);
  // The plain frame, the running number and the MD5 sum, so 41 bytes.
  EXPECT_EQ(frame.size(), 21u + 4 + 16);
  ByteView bytes = frame;
  EXPECT_TRUE(SerializerHelper::decode(TypeSet::Messages, bytes, &receiver));
}

// Calculates the trailer by hand: the running number, then the checksum of the plain frame with its plain length.
TEST_F(SerializerHelperTest, AddsTheNumberBeforeTheChecksum) {
  Frame frame{4, 0, 77, 0};
  EXPECT_TRUE(client.OutBound(frame).empty());
  // The header's 4 bytes, 4 for the number and 4 for the checksum.
  ASSERT_EQ(frame.size(), 12u);
  EXPECT_EQ(frame[0], 12);
  StreamCipher(settings->packetKey.reveal(), settings->packetStep, false).decipher(std::span(frame).subspan(4));
  // The last four zeros are the running number of the first frame. The length is still 4 here,
  // since the checksum is calculated before the final length is set.
  Frame plain{4, 0, 77, 0, 0, 0, 0, 0};
  auto crc = crc32(plain);
  for (int shift = 0; shift < 32; shift += 8) plain.push_back(uint8_t(crc >> shift));
  plain[0] = 12;
  EXPECT_EQ(frame, plain);
}

// Servers and data files of other versions depend on these bytes.
TEST(Shields, EncryptionNeverChanges) {
  ShieldSettings settings;
  settings.packetStep = 3;
  settings.packetKey = Text("Keys");
  settings.fileStep = 5;
  settings.fileKey = Text("PiRoNeKaT");
  Frame packet{4, 0, 77, 0}, file{6, 0, 77, 0, 1, 2};
  ClientPacketShield(settings).OutBound(packet);
  // The header stays readable and its length grows from 4 to 12, as it counts the trailer.
  EXPECT_EQ(packet, (Frame{12, 0, 77, 0, 248, 12, 158, 231, 248, 103, 25, 37}));
  FileShield(settings).Encode(file);
  // Here the length stays 6 although the file now has 14 bytes.
  EXPECT_EQ(file, (Frame{6, 0, 77, 0, 216, 17, 3, 230, 131, 213, 245, 121, 41, 107}));
}

TEST(Shields, NeedAKey) { EXPECT_THROW(FileShield(ShieldSettings{}), Error); }

TEST_F(SerializerHelperTest, RefusesChangedAndRepeatedFrames) {
  using Rules = std::vector<std::string>;
  auto good = request();
  // Starts behind the length, because a wrong length throws instead of being refused.
  for (size_t i = 2; i < good.size(); ++i) {
    auto bad = good;
    bad[i] ^= 1;
    EXPECT_FALSE(atServer(bad)) << i;
    EXPECT_EQ(refusals().front(), "Checksum");
    server.ResetIOBound();  // a damaged frame still uses up its number
  }

  for (uint8_t length = 4; length < 12; ++length) {  // too short for the trailer, so all checks fail
    Frame bad{length, 0, 77, 0};
    bad.resize(length, 1);
    EXPECT_FALSE(atServer(bad));
    EXPECT_EQ(refusals(), (Rules{"Verification", "Checksum", "Sequence"}));
  }
  server.ResetIOBound();

  EXPECT_TRUE(atServer(good));
  EXPECT_FALSE(atServer(good));  // a repeated frame
  EXPECT_EQ(refusals(), Rules{"Sequence"});
  // The repeated frame had number 0 while 1 was expected. Its refusal didn't move the counter, so
  // the next request, number 1, still fits.
  EXPECT_TRUE(atServer(request()));

  // Both sides have to start again together, or their numbers would no longer match.
  client.ResetIOBound();
  server.ResetIOBound();
  EXPECT_TRUE(atServer(request()));
}

TEST_F(SerializerHelperTest, ThrowsForWrongLengthsAndUnknownTypes) {
  auto good = request();
  // An incomplete header, two lengths below the header size, and a frame that lacks its last byte.
  for (Frame bad : {Frame{9}, Frame{3, 0, 77, 0}, Frame{0, 0, 77, 0}, Frame(good.begin(), good.end() - 1)}) {
    ByteView bytes = bad;
    EXPECT_THROW(SerializerHelper::decode(TypeSet::Messages, bytes), LostFrameError);
    EXPECT_TRUE(bytes.empty());
  }
  for (Frame bad : {Frame{4, 0, 95, 0, 1}, Frame{5, 0, 77, 0, 1, 1}}) {  // unknown type; truncated body
    ByteView bytes = bad;
    try {
      SerializerHelper::decode(TypeSet::Messages, bytes);
      ADD_FAILURE();
    } catch (const Error& error) {
      EXPECT_FALSE(dynamic_cast<const LostFrameError*>(&error));  // the next frame can still be read
    }
    // Only the one byte behind the frame is left, so the bad frame has been removed.
    EXPECT_EQ(bytes.size(), 1u);
  }
}

TEST_F(SerializerHelperTest, TooLongFramesDontUseUpANumber) {
  ServerError error;
  auto sized = [&](size_t bytes) {
    // Measures the message with an empty text first, and without a shield, so that no number is
    // used up.
    error.log = "";
    // The length of the text takes two more bytes.
    error.log = std::string(bytes - SerializerHelper::encode(error).size() - 2, 'x');
    return SerializerHelper::encode(error, &client);
  };
  // The client shield adds 8 bytes, so 65528 would become 65536, one more than fits. 65527 just
  // reaches the limit of 65535.
  EXPECT_TRUE(sized(65528).empty());
  EXPECT_TRUE(sized(65536).empty());
  auto longest = sized(65527);
  EXPECT_EQ(longest.size(), 65535u);
  // The server still expects number 0, so this succeeds only if the two frames before took no
  // number.
  EXPECT_TRUE(atServer(longest));

  error.log = std::string(65536, 'x');
  EXPECT_TRUE(SerializerHelper::encode(error).empty());
}

TEST_F(SerializerHelperTest, DropsMessagesUntilTheSessionHasSignedIn) {
  session.authd = false;
  // The shield has already accepted this frame and counted it, so the messages that follow still
  // arrive in sequence.
  EXPECT_FALSE(atServer(request()));
  for (Ref<Message> allowed : std::initializer_list<Ref<Message>>{make<Ping>(), make<Auth>(), make<AuthToGameServer>(),
                                                                  make<AuthToGlobalServer>()})
    EXPECT_TRUE(atServer(SerializerHelper::encode(*allowed, &client)));
  session.authd = true;
  EXPECT_TRUE(atServer(request()));
}

TEST_F(SerializerHelperTest, DataFilesAreSealed) {
  FileShield shield(*settings);
  GlobalFieldBattleParam battle;
  battle.fieldId = "f";
  auto file = SerializerHelper::encodeData(battle, shield);
  auto length = getLength(file);
  // A CRC and an Adler checksum of 4 bytes each, which the stored length doesn't count.
  EXPECT_EQ(file.size(), length + 8);
  auto decode = [&](Frame bytes) {
    ByteView view = bytes;
    return SerializerHelper::decodeData("field", TypeSet::BattleParams, view, shield);
  };
  EXPECT_EQ(decode(file).as<GlobalFieldBattleParam>()->fieldId, "f");
  for (size_t i = 2; i < file.size(); ++i) {
    auto bad = file;
    bad[i] ^= 0x10;
    EXPECT_FALSE(decode(bad)) << i;
  }
  file.pop_back();
  // The length in the header now promises one byte more than there is.
  EXPECT_THROW(decode(file), Error);
  battle.fieldId = std::string(65536, 'x');
  EXPECT_THROW(SerializerHelper::encodeData(battle, shield), Error);

  // Even an empty frame gets both checksums. The CRC of no bytes is 0 and lands where the header
  // would be, so it isn't encrypted.
  Frame nothing;
  shield.Encode(nothing);
  EXPECT_EQ(std::vector(nothing.begin(), nothing.begin() + 4), Frame(4));
  EXPECT_EQ(nothing.size(), 8u);
}

}  // namespace
}  // namespace KelvoBattleLib
