/*
 * Plays one guild through three connected clients: Cat applies to a guild that Ann leads, is
 * accepted, promoted and banned, and then Ben becomes master. The test reads what the clients are
 * told, and looks at the guild itself within host->loop.call().
 */
#include "host/people/Guilds.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"

namespace host {
namespace {

using enum GuildSchema::MemberType;

// Ann leads the guild "Owls", of which Ben is a member. Cat applies.
TEST_F(LocalServer, MembersLearnOfApplicantsOnceTheyAreAccepted) {
  auto ann = guest(5), ben = guest(6), cat = guest(7);
  std::vector<uint64_t> ids;
  for (auto& [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}, {cat.get(), "Cat"}}) {
    ids.push_back(create(*client, name)->teamId);
    play(*client, ids.back());
    client->ask(EnterBattleState());
  }
  auto catId = ids[2];
  auto owls = foundGuild(*ann, "Owls");
  joinGuild(*ben, owls);
  auto guild = [&]() -> Guild& { return *host->guilds.find(owls); };
  // From now on joining makes an applicant; Ben joined before this and is a member at once.
  host->loop.call([&] { guild().info->info->joinType = GuildSchema::JoinType::NeedAllow; });
  ann->ask(Ping());
  for (auto* client : {ann.get(), ben.get()}) client->others.clear();

  joinGuild(*cat, owls);
  EXPECT_EQ(ann->next<GuildRequestJoin::Notify>()->memberInfo->teamId, catId);
  int exp = host->loop.call([&] {
    host->guilds.addStones(guild(), 1);
    return guild().info->Exp();
  });
  // Waiting for the reply to a ping lets earlier notifications arrive first; without it the checks
  // for missing ones could pass too early.
  for (auto* client : {ben.get(), cat.get()}) client->ask(Ping());
  for (auto& news : ben->others) EXPECT_NE(news->typeCode(), GuildRequestJoin::Notify::Code);
  for (auto& news : cat->others) EXPECT_NE(news->typeCode(), GuildSkylightNotify::Code) << "isn't a member yet";

  auto rank = [&](uint64_t id, GuildSchema::MemberType type) {
    GuildChangeMemberClassType request;
    request.memberId = id;
    request.type = type;
    ann->ask(request);
  };
  rank(catId, Member);
  EXPECT_EQ(cat->next<GuildRequestJoin::Notify>()->guildId, owls);
  while (ben->next<GuildInfoChangedNotify>()->memberId != catId) continue;
  host->loop.call([&] {
    EXPECT_GT(guild().info->Exp(), exp) << "a new member is worth some experience";
    // updateNamePlate() passes the new membership to the field, where Cat's hero takes it over.
    EXPECT_EQ(host->fieldOf(catId)->hero(catId)->getGuildId(), owls) << "skills recognise allies by it";
  });
  rank(catId, SubMaster);
  while (ben->next<GuildChangeMemberClassType::Result>()->type != SubMaster) continue;
  GuildBanMember ban;
  ban.memberId = catId;
  ann->ask(ban);
  // Cat is out of the member list by now and gets this only because ban() sends it separately.
  EXPECT_EQ(cat->next<GuildBanMember::Result>()->memberId, catId);
  rank(ids[1], Master);
  host->loop.call([&] { EXPECT_EQ(guild().info->info->masterId, ids[1]); });
}

}  // namespace
}  // namespace host
