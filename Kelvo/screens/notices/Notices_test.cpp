/*
 * Drives two tickers frame by frame with fixed time steps. The first test logs the texts that a
 * NoticeDirectMsg shows, and checks the order of its queue, repeats, removal and clearing. The
 * second one checks the distance between texts on a NoticeBoard.
 */
#include "engine/ui/Label.h"
#include "Kelvo/screens/notices/NoticeBoard.h"
#include "Kelvo/screens/notices/NoticeDirectMsg.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

namespace Kelvo {
namespace {

struct TickerTest : UiTest {
  static Ref<NoticeInfoScheme> notice(uint64_t uid, uint32_t times) {
    auto notice = make<NoticeInfoScheme>();
    notice->uid = uid;
    notice->title = format("notice {0}", uid);
    notice->repeatCount = times;
    return notice;
  }
};

TEST_F(TickerTest, NoticesOfTheServerGoFirst) {
  auto& banner = addPlainCopy<NoticeDirectMsg>(canvas.node());
  banner.scrollTime = 1;
  banner.repeatTerm = 2;
  banner.Close();
  std::string seen;
  auto watch = [&](float duration) {
    bool shown = false;
    for (float time = 0; time < duration && banner.node().active(); time += 0.1f, frame(0.1f)) {
      bool now = banner.scrollArea->node().active();
      // Logs a text when the scroll area changes from hidden to visible, so a repeated message is
      // logged once per run.
      if (now && !shown) seen += banner.targetMsg->text().str() + "; ";
      shown = now;
    }
  };
  banner.setDirectMsgData("first");
  banner.setDirectMsgData("last");
  banner.setDirectMsgData(notice(7, 2));
  banner.setDirectMsgData(notice(7, 1));  // ignored, since it is still queued
  banner.setDirectMsgData(notice(8, 1));
  banner.setDirectMsgData(notice(9, 0));
  watch(60);
  // "first" is already on show when the others arrive. Notice 7 runs twice, its duplicate is
  // dropped, and notice 9 with a count of 0 doesn't run.
  EXPECT_EQ(seen, "first; notice 7; notice 7; notice 8; last; ");
  EXPECT_FALSE(banner.node().active());

  seen.clear();
  banner.setDirectMsgData("a word");
  banner.removeDirectMsg(7);
  EXPECT_TRUE(banner.node().active()) << "removing another message must not hide this one";
  watch(60);
  EXPECT_EQ(seen, "a word; ");
  seen.clear();
  banner.setDirectMsgData(notice(7, 500));
  watch(1);
  banner.removeDirectMsg(7);
  EXPECT_FALSE(banner.node().active());
  banner.maxCount = 3;
  banner.setDirectMsgData(notice(7, 500));
  watch(60);
  // One run before the removal plus three runs under `maxCount`, which cuts the 500 short.
  EXPECT_EQ(seen, "notice 7; notice 7; notice 7; notice 7; ");

  seen.clear();
  banner.setDirectMsgData("to the last player");
  banner.setDirectMsgData("also to the last player");
  banner.clear();
  EXPECT_FALSE(banner.node().active());
  banner.setDirectMsgData("hello");
  watch(60);
  EXPECT_EQ(seen, "hello; ");
}

TEST_F(TickerTest, TextsOfTheBoardKeepTheirDistance) {
  auto& board = addPlainCopy<NoticeBoard>(canvas.node());
  board.scrollSpeed = 100;
  board.showMsg("a text that is somewhat longer than the others");
  board.showMsg("next");
  // Child 0 isn't a text, so the first text is child 1.
  auto texts = [&] { return board.dispRect->node().children().size() - 1; };
  float half = board.dispRect->size().x / 2;
  frame(0.1f);
  EXPECT_EQ(texts(), 1);
  while (texts() == 1) frame(0.1f);
  auto& first = *board.dispRect->node().children()[1]->get<Label>();
  // When the second text enters, the end of the first must be `space` left of the right edge. A
  // frame moves the texts by 100 * 0.1 = 10, so the match can't be exact.
  EXPECT_NEAR(first.node().pos().x + first.preferredWidth() / 2, half - board.space, 25);
  for (int i = 0; i < 200; ++i) frame(0.1f);
  EXPECT_EQ(texts(), 0);
}

}  // namespace
}  // namespace Kelvo
