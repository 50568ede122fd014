/*
 * Tests the mailbox against a simulated server: first the requests for pages, a push, a deletion
 * and a failed request, then the replies to taking attachments. held() puts the ids in their order
 * and the count into one string, such as "2 4 1 5 of 4", so a single comparison covers both.
 */
#include "Kelvo/screens/social/mail/MailStock.h"

#include "engine/ResetAtStart.h"
#include "Kelvo/ScreenTest.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct MailTest : ScreenTest {
  // Subscribes to the pushes, without which the pushed mail below wouldn't be counted.
  MailTest() { MailStock::OnLogIn(); }
  static Ref<MailSchema> mail(uint64_t id, uint32_t time, uint32_t expires = 0) {
    auto made = make<MailSchema>(id, 7);
    made->createSec = time;
    made->expireSec = expires;
    return made;
  }
  static std::string held() {
    std::string ids;
    for (auto& one : MailStock::mails()) ids += format("{0} ", one->Id);
    return ids + format("of {0}", MailStock::mailCount());
  }
  FixedClock clock;
};

TEST_F(MailTest, PagesGoBackInTime) {
  auto now = uint32_t(TimeUtil::GetCurrentUSec());
  MailStock::refreshMails(false);
  MailStock::refreshMails(false);  // ignored, since a request is open
  EXPECT_EQ(sent<Mail_GetList>()->startTime, now + 600);
  MailStock::addMails({mail(1, 50), mail(2, 70), mail(3, 60, now - 1), mail(4, 60, now)});
  // Mail 1 comes twice but is kept once, and mail 3 expired a second ago. The times 70, 60, 50 and
  // 40 then give the order 2 4 1 5.
  MailStock::addMails({mail(1, 50), mail(5, 40)});
  EXPECT_EQ(held(), "2 4 1 5 of 4");
  // The pages were added by hand, so the first request still counts as open.
  MailStock::clearRequestFlag();
  MailStock::refreshMails(false);
  EXPECT_EQ(sent<Mail_GetList>()->startTime, 40u);
  // Nothing is left after the two requests taken above, so the ignored call sent nothing.
  EXPECT_TRUE(server.take<Mail_GetList>().empty());

  server.push(make<Mail_NewMail::Result>());
  EXPECT_TRUE(wait([] { return MailStock::mailCount() == 5 && MailStock::needRefresh; }));
  MailStock::remove({MailStock::mails()[0]}, nullptr);
  EXPECT_EQ(held(), "4 1 5 of 4");

  server.on<Mail_GetList>([](auto& request) {
    auto error = make<ServerError>();
    // Ties the error to its request, so that the handler for failures runs.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  MailStock::refreshMails(true);
  EXPECT_TRUE(wait([] { return !MailStock::isWaiting(); })) << "a failed request must not prevent the next one";
}

TEST_F(MailTest, KeepsMailsThatDontFitIntoTheBag) {
  using enum ApplyRewardResult;
  struct {
    std::vector<ApplyRewardResult> results;
    const char* left;
  } cases[] = {{{Success, InventoryFull}, "2 of 1"}, {{NotExist, Success}, "of 0"}, {{NotExist}, "2 of 1"}};
  for (auto& [results, left] : cases) {
    // Empties the list and the count of the case before, which would otherwise add to this one.
    resetStaticVariables();
    MailStock::addMails({mail(1, 2), mail(2, 1)});
    server.on<Mail_ReceiveReward>([results](auto&) {
      auto reply = make<Mail_ReceiveReward::Result>();
      reply->results = empty;
      for (auto result : results) {
        auto& one = *reply->results.add(make<Mail_ReceiveReward::ResultElem>());
        // The size after adding gives the ids 1 and 2, which match the mails above.
        one.mailUid = uint64_t(reply->results.size());
        one.result = result;
      }
      reply->reward = make<RewardInfo>();
      reply->reward->points->Add(RewardType::Gold, 5);
      return reply;
    });
    bool done = false;
    MailStock::receive(MailStock::mails(), [&] { done = true; });
    EXPECT_TRUE(wait([&] { return done; }));
    EXPECT_EQ(held(), left);
  }
  // The gold adds up over the three cases, even the one with only NotExist, because the reward is
  // applied whatever the results say.
  EXPECT_EQ(team->getPoint(RewardType::Gold), 3 * 5);
}

}  // namespace
}  // namespace Kelvo
