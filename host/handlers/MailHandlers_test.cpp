/*
 * Tests the mailbox through the requests of one or two clients: paging, receiving rewards, sending
 * letters, blocking and expiry. Two tests set fullBags and restart the server before they create a
 * character, because the additional mails are written only once, when a character's mailbox is
 * first used.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"

namespace host {

// Mails of the same second are never split between pages, and rewards that don't fit into the bag stay in the mailbox.
TEST_F(LocalServer, ListsMailsAndGivesTheirRewards) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto status = client->ask(Mail_GetStatus());
  Mail_GetList page;
  page.startTime = status->lastTime + 1;
  int mails = 0;
  uint64_t armoury = 0, gold = 0;
  while (true) {
    auto list = client->ask(page)->mails;
    if (list.isEmpty()) break;
    mails += list.size();
    page.startTime = list.last()->createSec;
    // Pages run from new to old, so `gold` ends as the id of the oldest mail. That is greeting 24,
    // whose 24 potions fit into the bag, while the 300 weapons of the armoury don't.
    for (auto& mail : list) (mail->title == "An armoury" ? armoury : gold) = mail->Id;
  }
  EXPECT_EQ(mails, status->totalCount);
  Mail_ReceiveReward wish;
  wish.mailUids = {armoury, gold, 99};
  auto taken = client->ask(wish);
  using enum ApplyRewardResult;
  for (auto [place, result] : {std::pair(0, InventoryFull), {1, Success}, {2, NotExist}})
    EXPECT_EQ(taken->results[place]->result, result);
  EXPECT_EQ(client->ask(Mail_GetStatus())->totalCount, mails - 1);
  EXPECT_EQ(client->ask(Mail_SendGuild())->error, Mail_SendGuild::Error::NoGuild);
}

TEST_F(LocalServer, KeepsLettersWhenAllRewardsAreReceived) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  int greetings = client->ask(Mail_GetStatus())->totalCount;
  Mail_SendMsg letter;
  letter.receiverName = "Ann";
  letter.msg = std::string(1000, 'x');
  client->ask(letter);
  letter.msg += "x";
  EXPECT_THROW(client->ask(letter), Error);
  client->ask(Mail_ReceiveReward());  // of all mails
  // The greeting and the letter have no reward, so both remain.
  EXPECT_EQ(client->ask(Mail_GetStatus())->totalCount, greetings + 1);

  letter.msg = "";
  // The character takes three bytes in UTF-8. A thousand of them are still accepted, so the limit
  // counts characters, while 30 such letters come to about 90,000 bytes. Sent within one second
  // they can't be paged, yet the reply must not be empty.
  for (int i = 0; i < 1000; ++i) letter.msg += "文";
  constexpr int letters = 30;  // more than one reply can hold
  for (int i = 0; i < letters; ++i) client->ask(letter);
  EXPECT_GT(latestMails(*client).size(), 0);
}

TEST_F(LocalServer, LettersNameTheirSenderUnlessTheReceiverBlocksHim) {
  auto ann = guest(5), ben = guest(6);
  play(*ann, create(*ann, "Ann")->teamId);
  BlockUserAdd block;
  play(*ben, block.teamId = create(*ben, "Ben")->teamId);
  Mail_SendMsg letter;
  letter.receiverName = "Ann";
  letter.title = "Free crystals";
  letter.msg = "Come to the forest.";
  auto letters = [&] {
    ben->ask(letter);
    return latestMails(*ann).count(
        [&](auto& mail) { return mail->title == "Ben: Free crystals" && mail->msg == letter.msg; });
  };
  EXPECT_EQ(letters(), 1);
  Mail_Delete theft;
  theft.mailUids = latestMails(*ann).convertAll(&MailSchema::Id);
  ben->ask(theft);
  ann->ask(block);
  // Still one: the first letter survived Ben's attempt to delete it, and the second was dropped by
  // the block without an error for Ben.
  EXPECT_EQ(letters(), 1);
}

TEST_F(LocalServer, DeletesLettersAfterAMonthButKeepsGoods) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto hasGoods = [](auto& mail) { return !mail->reward.isEmpty() || !mail->chestid.isEmpty(); };
  int before = client->ask(Mail_GetStatus())->totalCount;
  // One day more than letters last. Of the 31 welcome mails, 22 have goods and stay; the notice,
  // four greetings and four of the special kinds go.
  host->loop.post([] { TimeUtil::GetTickProvider()->AddTestTick(31 * ticksPerDay); });
  int left = client->ask(Mail_GetStatus())->totalCount;
  EXPECT_GT(left, 0);
  EXPECT_LT(left, before);
  EXPECT_EQ(latestMails(*client).count(hasGoods), latestMails(*client).size());
}

}  // namespace host
