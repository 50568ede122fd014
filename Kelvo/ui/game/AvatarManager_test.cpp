/*
 * Tests the record cache, the rows and the photos together against a scripted server. The fixture
 * signs in as player 7 and subscribes to replies, so 7 is answered from the session and other ids
 * need a request. answerAll() installs the replies and counts them; get() collects the received
 * names in one string, whose order and repeats the tests compare. Replies arrive later, so the
 * tests wait for a result instead of checking it right after the call. The fixed clock lets a test
 * outdate records without a real delay.
 */
#include "Kelvo/ui/game/AvatarManager.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

struct Avatars : ServerTest {
  Avatars() {
    withTexts();
    signIn(7);
    AvatarManager::OnLogIn();
  }
  static Ref<AvatarGuildSchema> avatarOf(uint64_t id, const Text& name) {
    auto avatar = make<AvatarGuildSchema>();
    avatar->teamId = id;
    avatar->teamName = name;
    avatar->level = int(id);
    // -1 keeps AvatarWidget from adding the gender and nation marks.
    avatar->gender = avatar->nation = -1;
    avatar->RecalcHash();
    return avatar;
  }
  static Ref<GetAvatarGuild::Result> replyOf(uint64_t id, const Ref<AvatarGuildSchema>& avatar) {
    auto reply = make<GetAvatarGuild::Result>();
    reply->teamId = id;
    reply->avatar = avatar;
    return reply;
  }
  // Replies to all requests. The name consists of the id and the number of requests so far; 13 is a deleted character.
  void answerAll() {
    server.on<GetAvatarGuild>([this](auto& request) {
      ++asked;
      return replyOf(request.teamId, request.teamId == 13
                                         ? nullptr
                                         : avatarOf(request.teamId, format("{0}.{1}", request.teamId, int(asked))));
    });
  }
  bool get(uint64_t id) {
    return AvatarManager::Get(
        id, asks, [this](uint64_t, auto& avatar) { received += avatar ? avatar->teamName.str() + ' ' : "nobody "; });
  }
  bool hears(const std::string& what) {
    return wait([&] { return received == what; });
  }

  std::atomic<int> asked = 0;
  std::string received;
  Live<Node> asks = create("asks");
  FixedClock clock;
};

// Player 7 is known at once, while both calls for 8 wait for one request and each get its reply,
// hence "8.1" twice.
TEST_F(Avatars, AreRequestedOnceAndAgainWhenOutdated) {
  answerAll();
  Session::getTeamInfo()->team->teamName = "Ann";
  EXPECT_TRUE(get(7));
  EXPECT_FALSE(get(8));
  EXPECT_FALSE(get(8));
  EXPECT_TRUE(hears("Ann 8.1 8.1 "));
  EXPECT_TRUE(get(8));
  EXPECT_EQ(asked, 1);

  // Now the record is 300 seconds old: the call still gets 8.1 at once and then 8.2 from the
  // second request.
  clock.pass(AvatarManager::cachingTime);
  received = "";
  EXPECT_TRUE(get(8));
  EXPECT_EQ(received, "8.1 ");
  EXPECT_TRUE(hears("8.1 8.2 "));

  received = "";
  EXPECT_FALSE(get(13));
  EXPECT_TRUE(hears("nobody "));
  EXPECT_TRUE(get(13));
  // Two requests for 8 and one for 13; the second call for 13 is answered with the cached null.
  EXPECT_EQ(asked, 3);
}

TEST_F(Avatars, AreRequestedAgainAfterAnErrorUnlessCached) {
  server.on<GetAvatarGuild>([](auto& request) {
    auto error = make<ServerError>();
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  get(8);
  EXPECT_TRUE(sent<GetAvatarGuild>());
  // Asks repeatedly, since a new request goes out only after the error has removed the pending
  // entry.
  EXPECT_TRUE(wait([&] {
    get(8);
    return !server.take<GetAvatarGuild>().empty();
  }));
  EXPECT_EQ(received, "");

  auto old = avatarOf(9, "Old");
  // With 0 seconds the record expires at the current time, so get(9) passes it on and still sends
  // a request.
  AvatarManager::UpdateAvatar(old, 0);
  get(9);
  EXPECT_EQ(received, "Old ");
  // The error gives the old record another 300 seconds.
  EXPECT_TRUE(wait([&] { return old->expiration == TimeUtil::GetCurrentUSec() + AvatarManager::cachingTime; }));
}

TEST_F(Avatars, GetTheNewMarkOfTheirGuildAtOnce) {
  std::vector<Ref<AvatarGuildSchema>> people;
  for (uint64_t id : {8, 9}) {
    auto& avatar = people.emplace_back(avatarOf(id, "somebody"));
    // Only player 8 is in guild 5, whose mark changes; player 9 shows that other guilds stay
    // untouched.
    avatar->guildId = id == 8 ? 5 : 6;
    AvatarManager::UpdateAvatar(avatar);
  }
  int before = people[0]->hash;
  AvatarManager::UpdateGuildMark(5, 3);
  EXPECT_EQ(people[0]->guildMark, 3u);
  EXPECT_NE(people[0]->hash, before) << "the hash must change, so that the server sends the new record";
  EXPECT_EQ(people[1]->guildMark, 0u);
}

// Disconnecting doesn't report an error for pending requests.
TEST_F(Avatars, AreRequestedAgainIfPendingAtSignOut) {
  get(8);
  EXPECT_TRUE(sent<GetAvatarGuild>());
  client.Disconnect(DisconnectType::Graceful);
  // Clears the pending entry for 8. If it stayed, the next get(8) would only join it and send
  // nothing.
  AvatarManager::OnLogOut();
  connect();
  AvatarManager::OnLogIn();
  get(8);
  EXPECT_TRUE(sent<GetAvatarGuild>());
}

TEST_F(Avatars, AreRequestedOncePerPlayerNotPerRow) {
  answerAll();
  std::vector<AvatarWidget*> rows;
  for (int i = 0; i < 40; ++i) {
    auto& row = *rows.emplace_back(&create("row").add<AvatarWidget>());
    row.tmp_name = create("name", &row.node()).add<Label>();
    row.tmp_level = create("level", &row.node()).add<Label>();
    // Ids 10 to 19, four rows each, so 40 rows lead to 10 requests.
    row.Set(10 + i % 10, "somebody");
  }
  // 11 is already requested, so this adds no request, and the reply for 10 must not show in this
  // row.
  rows[0]->Set(11, "somebody");  // reuses the row for another player
  EXPECT_TRUE(wait([&] { return asked == 10 && rows[9]->tmp_level->node().active(); }));
  EXPECT_EQ(rows[0]->tmp_name->text(), rows[1]->tmp_name->text());
  EXPECT_NE(rows[10]->tmp_name->text(), rows[1]->tmp_name->text());
  EXPECT_EQ(rows[3]->tmp_name->text(), "Deleted");
  EXPECT_FALSE(rows[3]->tmp_level->node().active());
  // 20 isn't cached, so the row shows the given name and hides the level until the reply.
  rows[9]->Set(20, "Ben");
  EXPECT_EQ(rows[9]->tmp_name->text(), "Ben");
  EXPECT_FALSE(rows[9]->tmp_level->node().active());
  EXPECT_TRUE(wait([&] { return rows[9]->tmp_level->node().active(); }));
}

TEST_F(Avatars, OpenRowsFollowNamesGuildsAndLevels) {
  answerAll();
  Session::getTeamInfo()->team->teamName = "Ann";
  for (uint64_t id : {7, 8}) {  // 7 is the player
    auto& row = create("row").add<AvatarWidget>();
    row.tmp_level = create("level", &row.node()).add<Label>();
    row.tmp_guildname = create("guild", &row.node()).add<Label>();
    row.tmp_name = create("name", &row.node()).add<Label>();
    row.levelNumberOnly = true;
    row.Set(id, "");
    EXPECT_TRUE(wait([&] { return row.tmp_level->node().active(); }));
    AvatarManager::OnLevelUp(id, 30);
    EXPECT_EQ(row.tmp_level->text(), "30") << id;
    EXPECT_TRUE(AvatarManager::OnRenamed(id, "Zoe"));
    EXPECT_NE(row.tmp_name->text().str().find("Zoe"), std::string::npos) << id;
    // OnGuildChanged() looks only in the cache, where the own character isn't.
    if (id == 7) continue;
    GuildInfoChangedNotify joined;
    joined.guildId = 5;
    joined.guildName = "Owls";
    AvatarManager::OnGuildChanged(id, joined);
    EXPECT_EQ(row.tmp_guildname->text(), "Owls");
  }
}

TEST_F(Avatars, LongNamesStayInTheirLine) {
  auto& row = addPlain<AvatarWidget>(create("canvas").add<Canvas>().node(), "row");
  row.tmp_name->setText("WWWWWWWWWWWW");
  layoutMarked();
  EXPECT_LE(row.tmp_name->preferredWidth(), row.tmp_name->rect().size().x);
}

// A late photo is shown by the widgets that show its player by then.
TEST_F(Avatars, PhotosFollowTheirPlayers) {
  auto editions = make<KelvoBuildSetting>();
  auto setting = editions->settings.add(make<KelvoBuildSetting::Setting>());
  setting->photoRegion = make<AwsRegion>();
  setting->photoRegion->cloudFrontBaseUrl = blankDevice.folder + "/photos";
  KelvoBuildSetting::setInstance(editions);
  // The width tells the photos apart: photoUid 3 leads to a file that is 3 wide, 5 to one that is
  // 5 wide.
  for (int width : {3, 5})
    files::write(blankDevice.folder + "/photos/" + std::to_string(width), make<Texture>(width, 1)->toPng());
  module<TextureUpDownLoader>();
  auto addRow = [] {
    auto& row = create("row").add<PhotoWidget>();
    row.img = row.node().add<Image>();
    return Live(row);
  };
  auto first = addRow(), second = addRow(), third = addRow();
  auto width = [](auto& row) { return row->img->sprite() ? row->img->sprite()->shape().width : 0; };
  auto ann = avatarOf(8, "Ann"), ben = avatarOf(9, "Ben");
  ann->photoUid = 3;
  first->Set(ann);
  second->Set(ann);
  first->Set(ben);  // before the photo is loaded
  EXPECT_TRUE(wait([&] { return width(second) == 3; }));
  EXPECT_EQ(width(first), 0);
  third->Set(ann);
  EXPECT_EQ(width(third), 3);

  // OnUpdatePhotoUrl() ignores players who aren't cached.
  AvatarManager::UpdateAvatar(ann);
  // A hidden widget is dropped from the subscribers, so it keeps the photo with width 3.
  third->node().setActive(false);
  AvatarManager::OnUpdatePhotoUrl(8, 5);
  EXPECT_TRUE(wait([&] { return width(second) == 5; }));
  EXPECT_EQ(width(third), 3);
  // The instance is global and would otherwise stay for later tests.
  KelvoBuildSetting::setInstance(nullptr);
}

}  // namespace
}  // namespace Kelvo
