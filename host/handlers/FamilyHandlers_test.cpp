/*
 * Plays through proposals, weddings, adoptions and divorces as guest clients of a local test
 * server. A client gets a character with create, enters the game with play and then sends
 * requests; a refused request surfaces as an Error thrown by ask. What the client can't see, such
 * as buffs and balances, is read or set inside host->loop.call. A family carries the id of the
 * character who proposed, so the divorces below name Ann's id even when Ben files them.
 */
#include "host/HostChecks.h"
#include "host/people/Families.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

static FamilyProposeRequest proposalTo(uint64_t teamId) {
  FamilyProposeRequest proposal;
  proposal.targetId = teamId;
  proposal.ringType = int(parseEnum<ItemType>("Wedding_Ring02"));
  proposal.memberType = FamilyMemberType::FATHER;
  return proposal;
}

// The order matters: the answer refers to an open proposal by the proposer's id, not by the id of
// the one answering. Since ask throws on a refusal, a test that can't complete the wedding stops
// here.
static void marry(PlainClient& proposer, uint64_t proposerId, PlainClient& other, uint64_t otherId) {
  auto proposal = proposalTo(otherId);
  proposer.ask(proposal);
  FamilyProposeAnswer yes;
  yes.proposerId = proposerId;
  yes.accepted = true;
  other.ask(yes);
}

TEST_F(LocalServer, KeepsFamiliesAcrossRestarts) {
  options.fullBags = true;
  restart();
  auto ann = guest(5);
  auto annId = create(*ann, "Ann")->teamId;
  play(*ann, annId);
  auto family = ann->next<FamilyInfoLoadNotify>();
  // Before any wedding the notification already holds a family object, just one without members.
  EXPECT_EQ(family->myMarriageFamily->members.size(), 0);
  ann->ask(EnterBattleState());
  // Looks up the field and the hero anew on each call, so it still works after the restart below.
  // The character has to be in a field first, hence the EnterBattleState requests before it is
  // used.
  auto buffs = [&] { return host->loop.call([&] { return host->fieldOf(annId)->hero(annId)->getInfo().families; }); };

  // The 0 is a placeholder; the loop fills in the real target.
  auto proposal = proposalTo(0);
  // The refusal comes first, which also shows that being turned down doesn't prevent a new
  // proposal. After the loop, targetId still holds Mira's id, and the check after the restart
  // relies on that.
  for (auto [name, answer] : {std::pair("Bram", FamilyProposeNotify::MessageType::Refuse),
                              {"Mira", FamilyProposeNotify::MessageType::Accept}}) {
    proposal.targetId = host->bots.find(name)->id();
    ann->ask(proposal);
    auto said = ann->next<FamilyProposeNotify>();
    EXPECT_EQ(said->messageType, answer);
    EXPECT_EQ(said->name, name);
  }
  // A marriage gives two entries, the ring and the spouse relation. The adopted child makes it
  // three.
  EXPECT_EQ(buffs(), List({proposal.ringType, int(FamilyRelationType::SPOUSE)}));
  FamilyAdoptRequestToSpouse wish;
  wish.targetId = host->bots.find("Odo")->id();
  ann->ask(wish);
  EXPECT_EQ(ann->next<FamilyListAddNotify>()->member->memberId, wish.targetId);
  auto allBuffs = buffs();
  EXPECT_EQ(allBuffs.size(), 3) << "an online child gives another buff";
  EXPECT_THROW(ann->ask(wish), Error) << "a family member can't be adopted again";

  restart();
  ann = guest(5);
  play(*ann, annId);
  auto home = ann->next<FamilyInfoLoadNotify>()->myMarriageFamily;
  // The proposer's id has become the family's id.
  EXPECT_EQ(home->familyId, annId);
  EXPECT_EQ(home->weddingRingType, proposal.ringType);
  EXPECT_EQ(home->GetSpouse(annId)->memberId, proposal.targetId);
  EXPECT_EQ(home->GetMemberType(wish.targetId), FamilyMemberType::CHILD);
  ann->ask(EnterBattleState());
  // Comparing with the list from before the restart covers ring, spouse and child at once.
  EXPECT_EQ(buffs(), allBuffs);
}

TEST_F(LocalServer, SpousesStrengthenEachOtherWhileBothAreOnline) {
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  marry(*ann, annId, *ben, benId);
  ann->ask(EnterBattleState());
  // Reads Ann's buffs only, so the changes below come from Ben leaving and returning while Ann
  // does nothing.
  auto isStronger = [&] {
    return host->loop.call([&] {
      return host->fieldOf(annId)->hero(annId)->getInfo().families.contains(int(FamilyRelationType::SPOUSE));
    });
  };
  EXPECT_TRUE(isStronger());
  ben->ask(GoToSelectChr());
  EXPECT_FALSE(isStronger());
  play(*ben, benId);
  EXPECT_TRUE(isStronger());
}

TEST_F(LocalServer, NobodyIsMarriedOrDivorcedByOthers) {
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6), cleo = guest(7);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId, cleoId = create(*cleo, "Cleo")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  play(*cleo, cleoId);
  // Sends just the answer, without a proposal before it, so that unfounded acceptances can be
  // tried.
  auto accept = [](PlainClient& client, uint64_t proposerId) {
    FamilyProposeAnswer yes;
    yes.proposerId = proposerId;
    yes.accepted = true;
    client.ask(yes);
  };
  EXPECT_THROW(ann->ask(proposalTo(annId)), Error);
  EXPECT_THROW(accept(*ben, annId), Error) << "there is no proposal";
  ann->ask(proposalTo(benId));
  // The open proposal runs from Ann to Ben. Naming Ben as the proposer finds nothing that Ann
  // could accept.
  EXPECT_THROW(accept(*ann, benId), Error) << "Ann can't answer her own proposal";
  EXPECT_THROW(accept(*cleo, annId), Error) << "Cleo wasn't asked";
  accept(*ben, annId);
  EXPECT_THROW(cleo->ask(proposalTo(benId)), Error) << "Ben is married";
  FamilyLeaveRequest divorce;
  divorce.isDivorce = true;
  divorce.familyId = annId;
  EXPECT_THROW(cleo->ask(divorce), Error);
  // Either spouse may end the marriage, not just the one who proposed. Cleo, who is outside the
  // family, was refused the same request.
  EXPECT_NO_THROW(ben->ask(divorce));
}

TEST_F(LocalServer, WeddingsAndDivorcesAreNotFree) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  const auto ring = parseEnum<ItemType>("Wedding_Ring02");
  // Sets the amounts instead of adding to them, so each case starts from exact numbers whatever
  // the previous one left behind.
  auto give = [&](uint64_t id, int rings, int gold, int crystals) {
    host->loop.call([=, this] {
      auto& team = *host->findTeam(id)->team;
      team.inventory->setMaterial(ring, rings);
      team.team->gold = gold;
      team.cash->cash_free = crystals;
    });
  };
  auto owned = [&](uint64_t id) {
    return host->loop.call([=, this] {
      auto& team = *host->findTeam(id)->team;
      return std::tuple(team.inventory->countMaterial(ring), team.team->gold, team.getPoint(RewardType::Crystal));
    });
  };
  // The ring is there and 9,999 gold is one short of the price, so gold alone causes the refusal.
  give(annId, 1, 9'999, 0);
  EXPECT_THROW(ann->ask(proposalTo(benId)), Error) << "one gold is missing";
  // One more of each than needed: 2 rings and 10,001 gold leave 1 and 1. That proves the exact
  // price of one ring and 10,000 gold, which a balance of zero could not.
  give(annId, 2, 10'001, 0);
  marry(*ann, annId, *ben, benId);
  EXPECT_EQ(owned(annId), std::tuple(1, 1, 0));

  FamilyLeaveRequest divorce;
  divorce.isDivorce = true;
  divorce.familyId = annId;
  // The spouse who files for divorce pays. Ben needs neither rings nor gold for it, but 99
  // crystals are too few, while 101 leave 1, so the price is 100.
  give(benId, 0, 0, 99);
  EXPECT_THROW(ben->ask(divorce), Error) << "one crystal is missing";
  give(benId, 0, 0, 101);
  ben->ask(divorce);
  EXPECT_EQ(owned(benId), std::tuple(0, 0, 1));
}

TEST_F(LocalServer, DeletedCharacterLeavesPartyFamilyAndFriends) {
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  marry(*ann, annId, *ben, benId);
  FriendListAddRequest wish;
  wish.friendId = benId;
  // Ben never answers this request, so it is still pending when he is deleted. Ann must be told
  // about the end of a mere request, too.
  ann->send(wish);
  PartyCreate party;
  ben->send(party);
  PartyInvite call;
  call.targetId = annId;
  ben->send(call);
  PartyJoin come;
  // Ann learns the party's id from the invitation, so Ben has to create the party and invite her
  // first.
  come.partyId = ann->next<PartyInvite::Notify>()->partyId;
  ann->ask(come);

  // Ben leaves the game before his character is deleted.
  ben->ask(GoToSelectChr());
  DeleteTeam farewell;
  farewell.teamId = benId;
  ben->ask(farewell);
  EXPECT_EQ(ann->next<PartyMemberLeaveNotify>()->teamId, benId);
  // To the surviving spouse, the deletion looks like a divorce.
  EXPECT_TRUE(ann->next<FamilyDestroyedNotify>()->isDivorce);
  EXPECT_EQ(ann->next<FriendListRemoveNotify>()->friendId, benId);
}

TEST_F(LocalServer, OfflinePlayersLearnByMailWhatBecameOfTheirMarriage) {
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  // Puts Ann back into the game as a side effect, which the second wedding below depends on. Older
  // notifications are dropped first, and a mail counts if either its title or its message equals
  // the text.
  auto mailsOfAnn = [&](const Text& text) {
    ann->others.clear();
    play(*ann, annId);
    return latestMails(*ann).count([&](auto& mail) { return mail->title == text || mail->msg == text; });
  };
  auto proposal = proposalTo(benId);
  ann->ask(proposal);
  ann->ask(GoToSelectChr());
  // Eight days pass while Ann is away and Ben leaves her proposal unanswered.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(8 * ticksPerDay); });
  host->loop.skip(60);
  EXPECT_EQ(mailsOfAnn("Ben"), 1) << "nobody has answered the proposal";

  // The expired proposal doesn't stand in the way of a new one to the same player.
  marry(*ann, annId, *ben, benId);
  ann->ask(GoToSelectChr());
  FamilyLeaveRequest divorce;
  divorce.isDivorce = true;
  divorce.familyId = annId;
  // Ann is at the character selection when Ben files, so she can find out only from the mail.
  ben->ask(divorce);
  EXPECT_EQ(mailsOfAnn("Your marriage is over."), 1);
}

}  // namespace host
