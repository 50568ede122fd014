/*
 * Feeds messages to the DataStore and compares the events they raise with an expected text.
 * Listeners and a replacement for the push notices append words to one shared string, so a single
 * comparison checks which events came and in which order. Most tests then look at the stored
 * records as well. The last fixture sends messages through a scripted server instead, to cover the
 * way from the connection to the store.
 */
#include "Kelvo/core/data/DataStore.h"

#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/core/GameContentsModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/social/FriendList.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace Kelvo {
namespace {

using enum GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;

// Shared by listeners that capture nothing, hence a global; the fixture empties it for each test.
std::string story;

// Records the type of each notice instead of showing it, such as "Guild_Ban ".
struct Notices : IngamePushManager {
  void Push(PushType type, Ref<Record>) override { story += std::string(toText(type)) + " "; }
  Routine Init() override { co_return; }
};

// The player is character 1, the master of guild 5.
struct DataStoreTest : FighterHudTest {
  DataStoreTest() {
    story = "";
    DataStore::init();
    IngamePushManager::Instance = create("notices").add<Notices>();
    store().GuildInfoChanged.add([](bool banned) { story += banned ? "banned " : "info "; });
    // Writes the player's rank at the moment of the event. "Master->" therefore proves that the
    // store still held the old rank when the event was raised.
    store().GuildMasterChanged.add([] { story += format("{0}->", store().GetGuildMemberType(1)); });
    store().onGuildMemberChangeEvent.add([](const DataStore::Members& members) {
      // An absent list, which reports a destroyed guild, is kept apart from a list with no
      // members.
      story += members.isAbsent() ? "nobody " : format("members:{0} ", members.size());
    });
    store().CastleStateChanged.add(
        [](CastleInfo::Phase before, CastleInfo::Phase now, const Ref<DataStore::Castle>& c) {
          story += format("{0}:{1}->{2} ", c->castleId, before, now);
        });
    // This is the session's own object, so tests can change the player's membership through it and
    // see what messages do to it.
    joinState = Session::guildJoinState();
    joinState->memberType = Master;
    // Character 3 has only applied. Character 1 also appears in guild 6 with rank None, so looking
    // in the wrong guild would give a wrong rank.
    basicInfo(5, {{1, Master}, {2, SubMaster}, {3, Waiting}});
    basicInfo(6, {{1, None}, {4, Master}});
    // Discards what the setup itself has raised.
    story = "";
  }
  static DataStore& store() { return *DataStore::instance; }
  // Returns the events that a message raises.
  template <class T, class F>
  static std::string after(F fill) {
    auto message = make<T>();
    fill(*message);
    store().OnMsg(message);
    // Returns the events and empties the text, so the next check sees only its own.
    return std::exchange(story, "");
  }
  static std::string basicInfo(uint64_t guildId, const Dict<uint64_t, GuildSchema::MemberType>& members) {
    return after<GuildGetBasicInfo::Result>([&](auto& reply) {
      reply.guildInfo = make<GuildSchema>();
      reply.guildInfo->Id = guildId;
      for (auto [id, rank] : members) {
        auto member = reply.members.add(make<GuildMemberInfo>());
        member->teamId = id;
        member->memberType = rank;
      }
    });
  }
  static std::string setRank(uint64_t guildId, uint64_t memberId, GuildSchema::MemberType rank) {
    return after<GuildChangeMemberClassType::Result>([&](auto& reply) {
      reply.guildId = guildId;
      reply.memberId = memberId;
      reply.type = rank;
    });
  }
  // Serves any result type with a guild and a member id, such as leaving and banning.
  template <class T>
  static std::string without(uint64_t guildId, uint64_t memberId) {
    return after<T>([&](auto& reply) {
      reply.guildId = guildId;
      reply.memberId = memberId;
    });
  }
  static Ref<GuildUnionSchema> guildUnion(uint64_t uid, uint64_t from, uint64_t to, UnionType type, uint32_t time = 0) {
    auto made = make<GuildUnionSchema>();
    made->unionUid = uid;
    made->fromGuildId = from;
    made->toGuildId = to;
    // Sets the type and the time of the change, for requests as well as for completed unions.
    made->UnionComplete(type, time);
    return made;
  }
  static std::string unions(const List<Ref<GuildUnionSchema>>& list) {
    return after<GuildUnionList::Result>([&](auto& reply) { reply.unions = list; });
  }
  Ref<GuildJoinStateSchema> joinState;
};

TEST_F(DataStoreTest, UpdatesAGuildInPlaceAndKeepsItsRaids) {
  auto guild = store().getMyGuild();
  auto raid = [](uint64_t id, float hp, Text boss = "wolf") {
    auto made = make<GuildRaidSchema>();
    made->Id = id;
    made->fieldId = boss;
    made->guildId = 5;
    made->remainHp = hp;
    return made;
  };
  auto open = [&](uint64_t id, float hp, const char* boss) {
    return after<CreateGuildRaid::Result>([&](auto& reply) {
      reply.guildId = 5;
      reply.info = raid(id, hp, boss);
    });
  };
  // Raid 10 replaces raid 9, as both are for the wolf; raid 11 adds the bear. The second message
  // for raid 10 replaces the first entry again, which leaves health 0.5 and 1 in that order.
  EXPECT_EQ(open(9, 0, "wolf"), "info Guild_RaidOpen ");
  open(10, 1, "wolf");  // the boss is summoned again after its rest
  open(11, 1, "bear");
  open(10, 0.5f, "wolf");
  EXPECT_EQ(guild->raidList.convertAll(&GuildRaidSchema::remainHp), (List<float>{0.5f, 1}));
  // New basic data replaces the members but neither the guild object nor its two raids.
  EXPECT_EQ(basicInfo(5, {{1, Master}}), "members:1 ");
  EXPECT_EQ(store().getMyGuild(), guild);
  EXPECT_EQ(guild->raidList.size(), 2);

  after<GetGuildRaidList::Result>([](auto& reply) { reply.list = empty; });
  EXPECT_EQ(guild->raidList.size(), 2) << "an empty list must change nothing";
  after<GetGuildRaidList::Result>([&](auto& reply) {
    // The reply names guild 6 while its raid names guild 5; the raid decides.
    reply.guildId = 6;
    reply.list = {raid(12, 1)};
  });
  EXPECT_EQ(guild->raidList.size(), 1) << "a list must replace the raids of the guild of its first entry";
  EXPECT_FALSE(store().getGuild(6)->raidList.size());

  auto over = [](int winner) {
    return after<GuildRaidBattleResult>([&](auto& result) {
      result.guildId = 5;
      result.raidId = 12;
      result.winTeamFlag = winner;
      result.newexp = 70;
    });
  };
  // Flag 0 is a victory of the guild and 1 a defeat. Each message carries 70 as the new total of
  // experience, so the guild ends with 70 and not with a sum.
  EXPECT_EQ(over(0), "Guild_RaidSuccess ");
  EXPECT_EQ(over(1), "Guild_RaidFail ");
  EXPECT_EQ(guild->raidList.size(), 0);
  EXPECT_EQ(guild->info->exp, 70);
  fight.field.type = BattleType::GuildRaid;
  EXPECT_EQ(over(0), "") << "no notice in the raid itself, where the result is shown";
}

TEST_F(DataStoreTest, ReportsMemberChanges) {
  // Three records, but the applicant doesn't count.
  EXPECT_EQ(store().getMyGuild()->getMemberCount(), 2);
  // The event passes the whole list, applicant included, hence 3 and not 2.
  EXPECT_EQ(setRank(5, 2, Elder), "info members:3 ");
  // Members of another guild raise only the general event, and so does a guild that the store
  // doesn't know.
  EXPECT_EQ(setRank(6, 4, Elder), "info ");
  EXPECT_EQ(setRank(99, 4, Elder), "info ");
  EXPECT_EQ(setRank(5, 1, SubMaster), "Master->info members:3 ")
      << "the new master must be reported before the member data changes";
  EXPECT_EQ(joinState->memberType, SubMaster);
  // Gaining the rank of master doesn't raise GuildMasterChanged; only losing it does.
  EXPECT_EQ(setRank(5, 1, Master), "info members:3 ");

  auto joins = [](uint64_t guildId, uint64_t id, GuildSchema::MemberType rank) {
    return after<GuildRequestJoin::Notify>([&](auto& notify) {
      notify.guildId = guildId;
      notify.memberInfo = make<GuildMemberInfo>();
      notify.memberInfo->teamId = id;
      notify.memberInfo->memberType = rank;
    });
  };
  // An application adds a member record but raises no member event. It makes four records, so the
  // departure of character 8 below brings the count back to 3.
  EXPECT_EQ(joins(5, 8, Waiting), "info ");
  // The message is about the player, which adds the notice of acceptance even though guild 99 has
  // no data here.
  EXPECT_EQ(joins(99, 1, Member), "Guild_JoinConfirm info ");
  EXPECT_EQ(store().GetGuildMemberType(8), Waiting);

  EXPECT_EQ(without<GuildLeave::Result>(5, 8), "info members:3 ");
  EXPECT_EQ(without<GuildLeave::Result>(6, 4), "info ");
  EXPECT_EQ(without<GuildBanMember::Result>(5, 3), "info members:2 ");
}

TEST_F(DataStoreTest, ReportsThatThePlayerLostTheGuild) {
  auto ally = guildUnion(1, 5, 6, UnionType::Complete);
  // Restores membership, guild data and union, because each case below takes some of them away.
  auto enter = [&] {
    Session::instance->setGuildJoinState(joinState);
    basicInfo(5, {{1, Master}, {2, Member}});
    unions({ally});
  };
  // Describes one way to lose the guild: the events if the message concerns another guild (null if
  // that isn't tried), the events if it concerns the player's guild, and whether the guild and its
  // union remain in the store.
  struct Case {
    std::string (*message)(uint64_t guildId);
    const char *ofAnother, *ofHis;
    bool staysKnown, keepsUnions;
  };
  // Leaving drops the guild but keeps the union, a ban does the reverse, and destroying the guild
  // drops both.
  for (auto& [message, ofAnother, ofHis, staysKnown, keepsUnions] : {
           Case{[](uint64_t id) { return without<GuildLeave::Result>(id, 1); }, nullptr, "info ", false, true},
           Case{[](uint64_t id) { return without<GuildBanMember::Result>(id, 1); }, nullptr, "Guild_Ban banned ", true,
                false},
           Case{[](uint64_t id) { return after<GuildDestroy::Result>([&](auto& reply) { reply.guildId = id; }); },
                "info ", "info Guild_Destroy nobody ", false, false},
       }) {
    enter();
    if (ofAnother) EXPECT_EQ(message(6), ofAnother);
    // A message about another guild must leave the player's membership alone.
    EXPECT_EQ(DataStore::myGuildId(), 5u);
    EXPECT_EQ(message(5), ofHis);
    EXPECT_EQ(DataStore::myGuildId(), 0u);
    EXPECT_EQ(bool(store().getGuild(5)), staysKnown) << ofHis;
    EXPECT_EQ(bool(store().GetUnion(1)), keepsUnions) << ofHis;
  }
  enter();
  // Changes the session's membership too, since enter() has handed this same object to it.
  joinState->memberType = Waiting;
  EXPECT_EQ(without<GuildBanMember::Result>(5, 1), "Guild_JoinDeny banned ") << "only the application was declined";
}

// There is no battle then, which would otherwise handle such messages.
TEST_F(DataStoreTest, FriendsAndGuildsMayAnswerWhileAFieldIsLoading) {
  FriendList::set(make<FriendList>(empty));
  after<FriendListAddNotify>([](auto& news) {
    news.friendInfo = make<FriendInfo>();
    news.friendInfo->id = 2;
    news.friendInfo->type = FriendType::Friend;
  });
  EXPECT_EQ(FriendList::instance->IsFriend(2), FriendType::Friend);
  after<GuildInfoChangedNotify>([&](auto& news) {
    news.memberId = 1;
    // A copy is needed: changing joinState itself would alter the session at once, and the check
    // would pass without the message.
    news.joinState = clone(joinState);
    news.joinState->memberType = Elder;
  });
  EXPECT_EQ(Session::guildJoinState()->memberType, Elder);
}

TEST_F(DataStoreTest, RecordsDonationsAndActivityOfMembers) {
  auto guild = store().getMyGuild();
  EXPECT_EQ(after<GuildDonate::Result>([](auto& reply) {
              reply.guildId = 5;
              // Both entries are of material 3, so 4 and 2 must add up to 6.
              reply.mat = {make<MaterialSchema>(0, 3, 4), make<MaterialSchema>(0, 3, 2)};
            }),
            "info ");
  EXPECT_EQ(guild->getMaterial(3), 6);
  EXPECT_TRUE(guild->hasMaterial(3, 6));
  guild->removeMaterial(3, 5);
  EXPECT_EQ(guild->inventory.size(), 1);
  // Only 1 piece is left, so removing 5 deletes the entry instead of storing -4.
  guild->removeMaterial(3, 5);
  EXPECT_EQ(guild->inventory.size(), 0);

  // Sends 51 items, numbered 0 to 50. The limit of 50 drops item 0, so item 1 is now the first,
  // and the last total of 50 replaces the earlier ones.
  for (int i = 0; i <= DataStore::Guild::MaxNewsCount; ++i)
    after<GuildNewsNotify>([&](auto& notify) {
      notify.guildId = 5;
      notify.totalExp = i;
      notify.news = make<GuildNewsSchema>();
      notify.news->narg0 = i;
    });
  EXPECT_EQ(guild->news.size(), 50);
  EXPECT_EQ(guild->news.first()->narg0, 1);
  EXPECT_EQ(guild->info->exp, 50);

  auto contribution = [](uint64_t guildId) {
    return after<GuildMemberContributionNotify>([&](auto& notify) {
      notify.guildId = guildId;
      notify.Add(2, 7, 30, 40, 50);
      // Character 77 isn't in the guild; its entry must be passed over without harming that of
      // character 2.
      notify.Add(77, 0, 0, 0, 0);
    });
  };
  // Unlike a change of rank, a contribution to an unknown guild raises no event.
  EXPECT_EQ(contribution(99), "");
  EXPECT_EQ(contribution(5), "info ");
  EXPECT_EQ(guild->getMember(2)->GetContribution(7), 30);

  // Character 2 comes first, while the player's own time is still 0, to show that the attendance
  // of others doesn't touch it. The player's own attendance then sets it to 9.
  for (uint64_t member : {2, 1}) {
    after<GuildAttendance::Result>([&](auto& reply) {
      reply.guildId = 5;
      reply.memberId = member;
      reply.attendanceTime = 9;
    });
    EXPECT_EQ(joinState->attendanceTime, member == 1 ? 9u : 0u);
  }

  auto state = make<GuildJoinStateSchema>();
  state->memberType = Elder;
  store().updateGuildInfoChanged(5, 2, state);
  // An unknown member changes nothing, so the two calls together raise a single event.
  store().updateGuildInfoChanged(5, 77, state);
  EXPECT_EQ(story, "info ");
  EXPECT_EQ(store().GetGuildMemberType(2), Elder);
}

TEST_F(DataStoreTest, CastlesChangeHands) {
  auto castle = [](const char* id, uint64_t owner) {
    auto made = make<DataStore::Castle>();
    made->castleId = id;
    // Owner 0 stands for a castle without an owner record.
    if (owner) made->ownerGuild = make<GuildSimpleInfo>();
    if (owner) made->ownerGuild->id = owner;
    return made;
  };
  auto notify = [](CastleInfo::Phase phase, const List<Ref<DataStore::Castle>>& castles) {
    return after<CastleStateNotify>([&](auto& state) {
      state.phase = phase;
      state.phaseEndSec = 60;
      state.castles = castles;
    });
  };
  using enum CastleInfo::Phase;
  // The general event comes once and before the castle events, because guild 5 now owns "north".
  // The previous phase is Bid, the value that the store starts with.
  EXPECT_EQ(notify(Battle, {castle("north", 5), castle("south", 0)}), "info north:Bid->Battle south:Bid->Battle ");
  EXPECT_EQ(store().castleBattlePhaseEndSec, 60);
  EXPECT_TRUE(store().getMyGuild()->isCastleOwner());
  EXPECT_EQ(notify(Bid, {castle("north", 6)}), "info north:Battle->Bid ");
  EXPECT_FALSE(store().getMyGuild()->isCastleOwner());
  EXPECT_EQ(store().getGuild(6)->castleOwned, "north");
  // The owner is the same, so there is no general event, but the castle is still reported although
  // its phase hasn't changed.
  EXPECT_EQ(notify(Bid, {castle("north", 6)}), "north:Bid->Bid ");
  // A list without castles raises nothing, and the known castles keep their owners.
  EXPECT_EQ(notify(Result, {}), "");
  EXPECT_TRUE(store().isOwnerOfCastle(6));
  EXPECT_FALSE(store().isOwnerOfCastle(0));

  auto contested = castle("south", 0);
  contested->bidList.add(make<CastleBattleBidDetail>())->guildInfo = make<GuildSimpleInfo>();
  contested->bidList.first()->guildInfo->id = 5;
  // The bid exists only in the test's object so far; the store learns of it with the next message.
  EXPECT_FALSE(store().isBidderOfCastle(5));
  notify(Bid, {contested});
  EXPECT_TRUE(store().isBidderOfCastle(5));
  EXPECT_FALSE(store().isBidderOfCastle(0));
}

TEST_F(DataStoreTest, UnionsMakeAllies) {
  auto here = make<WorldProxy>(WorldProxy::Setup{.myTeamId = 1, .simul = simul, .parent = stage});
  here->init();
  auto info = WithBattle::infoOf("Crusader");
  info->Id = info->teamId = 2;
  // The other player belongs to guild 6, so the colour of this name plate shows whether guild 6 is
  // an ally.
  info->guildId = 6;
  info->guildName = "Owls";
  here->enterMonster(fight.add(info, 0), false, 0, false);
  auto colour = [&] { return here->findPlayerByTeamId(2)->hud()->tmp_guildname->text(); };
  auto stranger = colour();

  // Guild 5 has a request from 6 and unions with 7 and 8. The union of 8 and 9 doesn't involve the
  // player's guild, so 9 must not count as an ally.
  unions({guildUnion(1, 6, 5, UnionType::Request, 30), guildUnion(2, 5, 7, UnionType::Complete, 30),
          guildUnion(3, 8, 5, UnionType::Complete, 10), guildUnion(4, 8, 9, UnionType::Complete, 5)});
  // Union 3 changed at 10 and union 2 at 30, so 3 comes first although it arrived later.
  EXPECT_EQ(store().GetUnionGuildUnionIdList(5), (List<uint64_t>{3, 2}));
  EXPECT_EQ(store().GetUnionRequestUnionIdList(5), (List<uint64_t>{1}));
  EXPECT_TRUE(store().GetUnionRequestUnionIdList(0).isAbsent());
  EXPECT_TRUE(store().GetUnion(6, 5));
  EXPECT_FALSE(store().GetUnion(5, 6));
  EXPECT_EQ(store().GetUnionTargetGuildId(1), 6u);
  EXPECT_EQ(store().GetUnionTargetGuildId(4), 0u);
  for (auto [guild, allied] : {std::pair(0, false), {5, true}, {6, false}, {7, true}, {8, true}, {9, false}})
    EXPECT_EQ(store().IsUnion(guild), allied) << guild;
  EXPECT_EQ(colour(), stranger);

  after<GuildUnionComplete::Result>([](auto& reply) {
    reply.guildUnion = guildUnion(1, 6, 5, UnionType::Complete, 30);
    // Names union 3 as the one to delete; its id is what counts, as the stored union is complete
    // while this record is a request.
    reply.deleteReversUnion = guildUnion(3, 8, 5, UnionType::Request);
  });
  EXPECT_NE(colour(), stranger) << "the name plate must change its colour immediately";
  EXPECT_EQ(store().GetUnionGuildUnionIdList(5), (List<uint64_t>{1, 2}))
      << "unions of the same age must keep the order in which they were received";

  unions({});
  EXPECT_TRUE(store().IsUnion(6)) << "an empty list must change nothing";
  after<GuildUnionDestroy::Result>([](auto& reply) { reply.unionUid = 1; });
  EXPECT_EQ(colour(), stranger);

  store().SetUnionChatMuted(7, true);
  store().SetUnionChatMuted(8, true);
  // Muting guild 7 twice must have the same effect as once, and unmuting 8 must leave 7 muted.
  store().SetUnionChatMuted(7, true);
  store().SetUnionChatMuted(8, false);
  // Character 2 has muted nobody. Returning to character 1 brings back its stored choice, while
  // the unions from the server are gone.
  store().Clear(2);
  EXPECT_FALSE(store().IsUnionChatMuted(7));
  store().Clear(1);
  EXPECT_TRUE(store().IsUnionChatMuted(7));
  EXPECT_FALSE(store().IsUnionChatMuted(8));
  EXPECT_FALSE(store().GetUnion(2));
}

TEST_F(DataStoreTest, RunsTheCallbackOfAUnionButtonOnce) {
  withTexts({{"errormsgs", "union.db.state", "refused"}});
  using enum GuildUnionSchema::UnionErrorType;
  auto request = [](GuildUnionSchema::UnionErrorType error) {
    return after<GuildUnionRequest::Result>([&](auto& reply) { reply.errorCode = error; });
  };
  auto wait = [] { store().setUnionCallback(DataStore::UnionAction::Request, [] { story += "asked "; }); };
  wait();
  // The answer to a different button must not run the callback that waits for the request.
  EXPECT_EQ(after<GuildUnionRequestCancel::Result>([](auto&) {}), "");
  EXPECT_EQ(request(None), "asked ");
  EXPECT_EQ(request(None), "");
  // A refusal removes the callback without running it, so a later success finds nothing to run.
  for (auto refusal : {eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_STATE, eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_FULL_GUILD_1}) {
    wait();
    EXPECT_EQ(request(refusal), "");
    EXPECT_EQ(request(None), "") << "the callback must have been removed";
  }
}

struct StoreServerTest : ServerTest {};

TEST_F(StoreServerTest, ReceivesTheRepliesToRequestsOfTheSession) {
  module<GameContentsModule>();
  client.removeReceiveFilter(*DataStore::instance);  // simulates a sign-in that created a new client
  server.on<GuildGetBasicInfo>([](auto& request) {
    auto reply = make<GuildGetBasicInfo::Result>();
    reply->guildInfo = make<GuildSchema>();
    // Answers for whichever guild is asked for, so guild 5 appears in the store only if the
    // session requests it.
    reply->guildInfo->Id = request.id;
    return reply;
  });
  auto state = make<GuildJoinStateSchema>();
  state->guildId = 5;
  state->memberType = Member;
  auto team = make<TeamInfo>();
  team->team = make<TeamTable>();
  Session::init();
  Session::instance->setTeamInfo(team, nullptr, state, empty, empty);
  // The test sends no request itself. Signing in must both ask for the guild and register the
  // store with the client again, or this wait fails.
  EXPECT_TRUE(wait([] { return bool(DataStore::instance->getMyGuild()); }));

  auto season = make<GuildPvPStateNotify>();
  season->season = 3;
  season->phase = GuildPvPSeasonPhase::OffSeason;
  server.push(season);
  auto guide = make<FieldguideStateNotify>();
  guide->phase = 2;
  server.push(guide);
  int phase = 0;
  auto token = DataStore::instance->FieldguideStateChanged.listen([&](int now) { phase = now; });
  // The season was pushed before the guide, so once the guide has arrived the season can be
  // checked without another wait.
  EXPECT_TRUE(wait([&] { return phase == 2; }));
  EXPECT_EQ(DataStore::instance->guildPvPSeason, 3);
}

}  // namespace
}  // namespace Kelvo
