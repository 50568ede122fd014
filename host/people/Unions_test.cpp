/*
 * Tests unions both through clients that talk to a running server and by direct calls on the host.
 * Bots::thinkingTime scales the delays of the server's guilds, so the tests set it to make these
 * act soon, or not at all. Messages from these guilds arrive between the replies to a client,
 * which is why the tests wait for a certain kind of message or a certain guild instead of counting
 * messages.
 */
#include "host/people/Unions.h"

#include "host/fields/FieldChecks.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

TEST_F(LocalServer, GuildLeadersSetRulesAndFormUnions) {
  // Harbour ends its union after 200 thinking times, here 200 * 0.002 = 0.4 seconds.
  Bots::thinkingTime = 0.002;  // also shortens the time until a guild leaves its union
  // Lanterns accepts offers and Millers rejects them. Harbour offers a union to new guilds, but
  // doesn't answer offers itself.
  constexpr uint64_t lanterns = 2001, millers = 2002, harbour = 2003;
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  auto owls = foundGuild(*ann, "Owls");
  joinGuild(*ben, owls);

  GuildChangeOption rules;
  rules.notice = "Be kind";
  rules.limitLevel = 20;
  // Ben is a plain member, so he may not change the rules, but he is told when Ann does.
  EXPECT_THROW(ben->ask(rules), Error);
  EXPECT_EQ(ann->ask(rules)->limitLevel, 20);
  EXPECT_EQ(ben->next<GuildChangeOption::Result>()->notice, "Be kind");
  GuildChangeMark mark;
  mark.idx = 5;
  // The leader's reply lists the cost of 100 points. The copy for other members leaves the points
  // out.
  EXPECT_EQ(ann->ask(mark)->points[0]->point, -100);
  EXPECT_TRUE(ben->next<GuildChangeMark::Result>()->points.isEmpty());
  mark.idx = 37;
  EXPECT_THROW(ann->ask(mark), Error);
  EXPECT_THROW(ann->ask(GuildDestroy()), Error) << "a guild with other members can't be disbanded";

  // Each of the server's guilds answers differently.
  auto offered = ann->received<GuildUnionRequest::Result>()->guildUnion;
  EXPECT_EQ(offered->fromGuildId, harbour);
  GuildUnionComplete yes;
  yes.unionUid = offered->unionUid;
  // The refused answer must leave the offer open, as Ann accepts the same one next.
  EXPECT_THROW(ben->ask(yes), Error);
  EXPECT_TRUE(ann->ask(yes)->guildUnion->allies(owls, harbour));
  EXPECT_EQ(ann->received<GuildUnionDestroy::Result>()->guildId, harbour);
  GuildUnionRequest ask;
  ask.targetGuildId = lanterns;
  ann->ask(ask);
  // The reply to the request comes first; the bot's answer follows as a message of its own.
  EXPECT_EQ(ann->received<GuildUnionComplete::Result>()->guildId, lanterns);
  EXPECT_EQ(ann->ask(ask)->errorCode, GuildUnionSchema::UnionErrorType::eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_STATE);
  ask.targetGuildId = millers;
  ann->ask(ask);
  EXPECT_EQ(ann->received<GuildUnionRequestReject::Result>()->guildId, millers);
  // Runs on the loop, where the host's guilds are used. The clock moves after the offer is made,
  // so the offer is then 4 days old, beyond its lifetime of 3.
  host->loop.post([=, this] {
    host->unions.offer(*host->guilds.find(owls), *host->guilds.find(harbour));  // never answers
    TimeUtil::GetTickProvider()->AddTestTick(4 * ticksPerDay);
  });
  // Time alone removes nothing: the offer stays until cancelStaleOffers runs.
  host->loop.skip(60);
  EXPECT_EQ(ann->received<GuildUnionReuqestAutoCancel::Result>()->guildId, owls) << "an old offer expires";

  // Ben has to leave first, since a guild with other members can't be disbanded.
  ben->ask(GuildLeave());
  EXPECT_EQ(ann->ask(GuildDestroy())->guildId, owls);
  // Lanterns doesn't end unions by itself, so this one lasted until the guild was disbanded.
  EXPECT_FALSE(host->loop.call([&] { return host->guilds.areAllied(owls, lanterns); }));
  GuildGetBasicInfo gone;
  gone.id = owls;
  EXPECT_THROW(ann->ask(gone), Error);
  EXPECT_THROW(ann->ask(GuildUnionList()), Error) << "must require a guild";
}

TEST_F(QuietServer, MembersOfAlliedGuildsAreAllies) {
  auto& field = host->field("forest");
  auto ann = create("Ann", "Harbour"), bea = create("Bea", "Millers");
  for (auto& team : {ann, bea}) enter(field, team);
  auto areAllies = [&] { return host->unions.IsUnion(*field.hero(ann->Id()), *field.hero(bea->Id())); };
  auto &harbour = *host->guilds.of(ann->Id()), &millers = *host->guilds.of(bea->Id());
  auto offer = host->unions.offer(harbour, millers)->guildUnion;
  // An open offer doesn't make allies yet; the union counts once it's accepted.
  EXPECT_FALSE(areAllies());
  host->unions.accept(offer, millers);
  EXPECT_TRUE(areAllies());
  EXPECT_EQ(harbour.info->news.last()->strArg, "Millers");
  EXPECT_EQ(millers.info->news.last()->strArg, "Harbour");
}

TEST_F(LocalServer, ServerGuildsEndTheirUnionsAfterARestart) {
  auto ann = guest(5);
  auto annId = create(*ann, "Ann")->teamId;
  play(*ann, annId);
  foundGuild(*ann, "Owls");
  GuildUnionComplete yes;
  yes.unionUid = ann->received<GuildUnionRequest::Result>()->guildUnion->unionUid;
  // Set after the offer has arrived, which would otherwise be delayed too. The union would now end
  // after 200 * 1000 seconds.
  Bots::thinkingTime = 1000;  // the union outlives this server
  ann->ask(yes);
  EXPECT_EQ(ann->ask(GuildUnionList())->unions.size(), 1);
  ann.reset();
  stop();
  // With no delay, the restarted server ends the stored union as soon as its loop gets to it.
  Bots::thinkingTime = 0;
  start();
  ann = guest(5);
  play(*ann, annId);
  EXPECT_TRUE(ann->ask(GuildUnionList())->unions.isEmpty());
}

TEST_F(LocalServer, CancelsOffersOfGuildsWithTooManyAllies) {
  std::vector<std::unique_ptr<PlainClient>> leaders;
  std::vector<uint64_t> guilds;
  for (auto* name : {"Owls", "Foxes", "Hares", "Moles", "Bears"}) {
    // The argument is evaluated before the list grows, so the five leaders are guests 5 to 9.
    auto& leader = *leaders.emplace_back(guest(5 + leaders.size()));
    play(leader, create(leader, name)->teamId);
    guilds.push_back(foundGuild(leader, name));
  }
  // The server's own guild also sends offers to the Owls, with the same type of message. Those are
  // skipped until one names the wanted target.
  auto offer = [&](size_t to) {
    GuildUnionRequest wish;
    wish.targetGuildId = guilds[to];
    auto made = leaders[0]->ask(wish)->guildUnion;
    while (made->toGuildId != guilds[to]) made = leaders[0]->next<GuildUnionRequest::Result>()->guildUnion;
    return made->unionUid;
  };
  // Looks through the messages already set aside before it reads more, since the cancellation may
  // have come while another reply was awaited.
  auto awaitCancelOf = [&](uint64_t offered) {
    auto cancelsIt = [&](auto& message) {
      auto news = message.template as<GuildUnionReuqestAutoCancel::Result>();
      return news && news->unionUids.contains(offered);
    };
    auto& received = leaders[0]->others;
    while (std::ranges::none_of(received, cancelsIt)) received.push_back(leaders[0]->read());
  };
  // This offer stays open while three others are accepted. The third union fills the Owls, which
  // cancels it.
  auto toBears = offer(4);
  for (size_t other : {1, 2, 3}) {
    GuildUnionComplete yes;
    yes.unionUid = offer(other);
    leaders[other]->ask(yes);
  }
  awaitCancelOf(toBears);
  // An offer made by a guild that is already full is cancelled as well.
  awaitCancelOf(offer(4));
}

}  // namespace host
