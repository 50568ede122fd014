/*
 * Plays guild life through real requests: clients ask the server as players would, and the tests
 * judge it by replies, thrown errors, pushed messages and mails. What no request can provide, such
 * as goods, elapsed days or a guild's join type, is set directly on the host. That goes through
 * host->loop, and call also brings back values read there. Tests with two players usually let Ann
 * found a guild, which makes her its master, and Ben join it.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

TEST_F(LocalServer, KeepsGuildRanksAcrossRestarts) {
  using enum GuildSchema::MemberType;
  constexpr uint64_t lanterns = 2001, millers = 2002;  // the first accepts applicants, the second none
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  GuildCreate wish;
  wish.name = "Lanterns";
  EXPECT_THROW(ann->ask(wish), Error) << "the name of the guild is taken";
  wish.name = "Owls";
  auto founded = ann->ask(wish);
  // Founding has a price of 300 points, which the reply reports as a negative change.
  EXPECT_EQ(founded->points[0]->point, -300);
  EXPECT_THROW(ann->ask(GuildLeave()), Error) << "the master can't leave the guild";

  auto join = [&](uint64_t guildId) {
    GuildRequestJoin request;
    request.guildId = guildId;
    return GuildSchema::MemberType(ben->ask(request)->guildJoinState->memberType);
  };
  EXPECT_THROW(join(millers), Error);
  EXPECT_EQ(join(lanterns), Waiting);
  // The Waiting above is only the state when the reply was made. The acceptance arrives later as a
  // message of its own, so it is awaited here before Ben leaves again.
  EXPECT_EQ(ben->next<GuildChangeMemberClassType::Result>()->type, Member);
  ben->ask(GuildLeave());
  // Unlike the Lanterns, the new guild takes Ben at once, without a Waiting step.
  EXPECT_EQ(join(founded->guildJoinState->guildId), Member);

  auto rank = [](PlainClient& client, uint64_t memberId, GuildSchema::MemberType type, bool degrade = false) {
    GuildChangeMemberClassType request;
    request.memberId = memberId;
    request.type = type;
    request.degrade = degrade;
    return client.ask(request)->type;
  };
  EXPECT_THROW(rank(*ben, benId, Elder), Error);
  // MembersReplaceAMasterWhoStaysAway sends the same request with success. Here Ann is still
  // around, so it must fail.
  EXPECT_THROW(rank(*ben, benId, Master, true), Error) << "the guild already has a master";
  EXPECT_EQ(rank(*ann, benId, SubMaster), SubMaster);
  GuildBanMember ban;
  ban.memberId = annId;
  EXPECT_THROW(ben->ask(ban), Error);

  // Both clients go before their server restarts. Ben then sends SelectTeam himself instead of
  // calling play(), because its reply holds the tie to the guild that is checked below.
  ann.reset();
  ben.reset();
  restart();
  ben = guest(6);
  SelectTeam choice;
  choice.teamId = benId;
  auto tie = ben->ask(choice)->guildJoinState;
  ASSERT_TRUE(tie);
  EXPECT_EQ(tie->memberType, SubMaster);
  EXPECT_EQ(tie->guildName, "Owls");
}

TEST_F(LocalServer, GuildsOfTheServerStayActive) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  // Moves the server's clock by 20 days. Ann belongs to no guild, so nothing she does could keep
  // the listed ones active.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(20 * ticksPerDay); });
  auto guilds = client->ask(GuildGetList())->guilds;
  EXPECT_FALSE(guilds.isEmpty());
  for (auto& guild : guilds) EXPECT_GT(guild->activePoint, 0) << guild->guildName.str();
}

TEST_F(LocalServer, MembersLearnOfDeletedAndRenamedOnes) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  auto owls = foundGuild(*ann, "Owls");
  joinGuild(*ben, owls);

  host->loop.call([&] { host->findTeam(annId)->team->addPoint(make<PointElem>(RewardType::Crystal, 100)); });
  BuyItem letter;
  letter.storeId = "newname";
  letter.nameToChange = "Anna";
  EXPECT_EQ(ann->ask(letter)->result, BuyItem::ResultType::Ok);
  GuildGetBasicInfo look;
  look.id = owls;
  // Ben asks here, so the new name must have reached the guild's data and not only Ann's own
  // character.
  EXPECT_EQ(ben->ask(look)->guildInfo->masterName, "Anna");

  // Ben returns to the character selection before he deletes his character. Ann is still playing
  // and must get the same message as if he had left the guild by request.
  ben->ask(GoToSelectChr());
  DeleteTeam farewell;
  farewell.teamId = benId;
  ben->ask(farewell);
  EXPECT_EQ(ann->next<GuildLeave::Result>()->memberId, benId);

  ann->ask(GoToSelectChr());
  farewell.teamId = annId;
  EXPECT_THROW(ann->ask(farewell), Error) << "the guild would have no master";
}

TEST_F(LocalServer, MembersReplaceAMasterWhoStaysAway) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  GuildGetBasicInfo look;
  look.id = foundGuild(*ann, "Owls");
  joinGuild(*ben, look.id);
  // Ann disconnects before the clock jumps, so the 21 days pass in her absence.
  disconnect(ann, annId);
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(21 * ticksPerDay); });
  GuildChangeMemberClassType claim;
  claim.memberId = benId;
  claim.type = GuildSchema::MemberType::Master;
  claim.degrade = true;
  ben->ask(claim);
  EXPECT_EQ(ben->ask(look)->guildInfo->masterName, "Ben");
  ann = guest(5);
  play(*ann, annId);
  EXPECT_TRUE(latestMails(*ann).any([](auto& mail) { return mail->title == "Your guild"; }));
}

TEST_F(LocalServer, MailsTheRefusalOfAGuildToOfflinePlayers) {
  auto ann = guest(5), ben = guest(6);
  auto benId = create(*ben, "Ben")->teamId;
  play(*ann, create(*ann, "Ann")->teamId);
  play(*ben, benId);
  auto owls = foundGuild(*ann, "Owls");
  GuildBanMember ban;
  ban.memberId = benId;
  for (auto [type, title] :
       {std::pair(GuildSchema::JoinType::NeedAllow, "Owls"), {GuildSchema::JoinType::Open, "Your guild"}}) {
    // The join type decides which mail Ben gets after the same ban: one titled with the guild's
    // name under NeedAllow, one titled "Your guild" under Open. The titles differ, so the mail of
    // the first round can't satisfy the second.
    host->loop.call([&] { host->guilds.find(owls)->info->info->joinType = type; });
    joinGuild(*ben, owls);
    // Ben has to stop playing before the ban, since mailRefusal() writes nothing for a character
    // that findTeam() still returns.
    ben->ask(GoToSelectChr());
    ann->ask(ban);
    ben->others.clear();
    play(*ben, benId);
    EXPECT_TRUE(latestMails(*ben).any([&](auto& mail) { return mail->title == title; })) << title;
  }
}

TEST_F(LocalServer, RejoiningAGuildCountsNothingTwice) {
  auto ann = guest(5), ben = guest(6);
  play(*ann, create(*ann, "Ann")->teamId);
  play(*ben, create(*ben, "Ben")->teamId);
  auto owls = foundGuild(*ann, "Owls");
  auto exp = [&] { return host->loop.call([&] { return host->guilds.find(owls)->info->Exp(); }); };
  joinGuild(*ben, owls);
  ben->ask(GuildAttendance());
  auto before = exp();
  ben->ask(GuildLeave());
  joinGuild(*ben, owls);
  // Attendance had already been counted in `before`, so leaving and joining again must neither add
  // to the guild's experience nor allow a second attendance.
  EXPECT_EQ(exp(), before);
  EXPECT_THROW(ben->ask(GuildAttendance()), Error);
}

TEST_F(LocalServer, MembersDonateOnlyWhatTheyOwn) {
  constexpr auto potion = ItemType::HPPotion_01;
  const auto ember = parseEnum<ItemType>("Guild_Ember");
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  foundGuild(*client, "Owls");
  host->loop.call([&] {
    for (auto type : {potion, ember}) host->findTeam(id)->team->inventory->setMaterial(type, 3);
  });
  auto donate = [&](ItemType type, const std::vector<int>& parts) {
    GuildDonate request;
    request.mat = empty;
    for (int count : parts) request.mat.add(make<MaterialSchema>(id, type, count));
    client->ask(request);
  };
  EXPECT_THROW(donate(potion, {1}), Error) << "not useful for the guild";
  // The character owns 3. One part of 4 is too much, and so are 2 + 2, which only their sum
  // reveals. The parts 3 and -1 add up to an affordable 2, but a negative part is refused by
  // itself, as is zero.
  for (auto& parts : {std::vector{4}, {2, 2}, {-1}, {3, -1}, {0}}) EXPECT_THROW(donate(ember, parts), Error);
  // Giving 2 + 1 uses up exactly the 3 owned, which works only if the refused donations above took
  // nothing. Each ember counts as one skylight, for the guild and for the member.
  donate(ember, {2, 1});
  host->loop.call([&] {
    EXPECT_EQ(host->findTeam(id)->team->inventory->countMaterial(ember), 0);
    auto& guild = *host->guilds.of(id)->info;
    EXPECT_EQ(guild.getMaterial(int(ember)), 3);
    EXPECT_EQ(guild.info->skylight, 3);
    EXPECT_GT(guild.findMember(id)->totalContribution, 0);
    EXPECT_EQ(guild.findMember(id)->totalSkylight, 3);
  });
}

}  // namespace host
