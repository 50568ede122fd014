/*
 * Tests the news window against a test server, and the notice window by opening and closing it.
 * NewsTest collects entries in `list`; open() then serves them, waits for the answer and opens the
 * window, so entries are added before that call. The tests tap rows and compare the titles, the
 * marks and the parts that are visible.
 */
#include "Kelvo/screens/notices/NoticeWindows.h"
#include <future>

#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/screens/notices/NoticeEventWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

namespace Kelvo {
namespace {

struct NewsTest : ScreenTest {
  NewsTest() {
    files::setDataFolder(blankDevice.folder + "/app");
    module<TextureUpDownLoader>();
  }
  NoticeInfoScheme& add(uint64_t uid, NoticeType type, int viewOrder, uint32_t end, Text contents = "text") {
    auto& notice = *list.add(make<NoticeInfoScheme>());
    notice.uid = uid;
    notice.type = type;
    notice.viewOrder = viewOrder;
    // Counts from close to the top of the 32-bit range, so that entries stay current: an `end` of
    // 100 gives 4294966395. Above 1000 the sum would wrap around to a tiny time.
    notice.endTime = ~0u - 1000 + end;
    notice.title = std::to_string(uid);
    notice.contents = std::move(contents);
    return notice;
  }
  NoticeEventWindow& open() {
    server.on<GetNoticeList>([this](auto&) {
      auto reply = make<GetNoticeList::Result>();
      reply->infolist = list;
      return reply;
    });
    bool answered = false;
    notices.reqNoticesList([&] { answered = true; });
    EXPECT_TRUE(wait([&] { return answered; }));
    auto& window = ScreenTest::open<NoticeEventWindow>("ui/windows/NoticeEventWindow.template");
    for (int i = 0; i < 5; ++i) frame();  // until the list has its size
    return window;
  }
  // Returns the titles in the list, with a star for new ones.
  static std::string rows(NoticeEventWindow& window) {
    std::string text;
    for (auto& row : window.gridBtns->Objs())
      if (row->active())
        text += row->getBelow<PlainLabel>(true).front()->text().str() +
                (row->get<NoticeEventBtn>()->newMark->active() ? "* " : " ");
    return text;
  }
  List<Ref<NoticeInfoScheme>> list = empty;
  NoticeDataManager& notices = module<NoticeDataManager>();
};

TEST_F(NewsTest, AreSortedAndMarkedUntilTheyAreRead) {
  using enum NoticeType;
  add(1, Event, 5, 100);
  add(2, Event, 0, 300);
  add(3, Event, 9, 100);
  add(4, Event, 0, 200);
  add(5, Event, 7, 100).endTime = 1;  // is over
  auto& window = open();
  EXPECT_TRUE(window.Tab_Event->selected()) << "the first tab is empty, so the second one must be selected";
  // Entry 3 has the highest viewOrder and is selected on opening, so its star is gone. Entries 4
  // and 2 share viewOrder 0, and the earlier end, 200 before 300, goes first.
  EXPECT_EQ(rows(window), "3 1* 4* 2* ");
  tap(*window.gridBtns->Objs()[2]);
  EXPECT_EQ(rows(window), "3 1* 4 2* ");
  auto withdrawn = make<Notice_DeleteMsg>();
  withdrawn->uid = 1;
  notices.OnMsg(withdrawn);
  window.InvalidateNow();
  EXPECT_EQ(rows(window), "3 4 2* ");
  tap(window.Tab_Notice->node());
  EXPECT_EQ(window.selectedId(), 0u);
  EXPECT_TRUE(window.noDataMsg->node().active());
  EXPECT_FALSE(window.noticeMsg->node().active());
}

TEST_F(NewsTest, OnlyTheImageOfTheSelectedEntryIsShown) {
  using enum NoticeType;
  std::promise<void> sends;
  TestServer web([&, sent = sends.get_future().share()](auto&) -> TestServer::Response {
    // Holds the picture back until `sends` is set, so that the test can choose the other entry
    // while the download is still running.
    sent.wait();
    return {TestServer::ok(textOf(make<Texture>(4, 2)->toPng()))};
  });
  add(1, Notice, 2, 0, web.url("picture"));
  add(2, Notice, 1, 0, "a text");
  auto& window = open();
  auto choose = [&](int place) { tap(*window.gridBtns->Objs()[place]); };
  EXPECT_TRUE(window.loadingMark->active());
  // Place 0 is the picture, with viewOrder 2, and place 1 is the text.
  choose(1);
  sends.set_value();
  EXPECT_TRUE(wait([this] { return files::exists(blankDevice.folder + "/DownTextures/ND_1.tmp"); }));
  // The finished download must not replace the text that is selected by now.
  EXPECT_TRUE(window.noticeMsg->node().active());
  EXPECT_FALSE(window.noticeImg->node().active());
  choose(0);
  ASSERT_TRUE(wait([&] { return window.noticeImg->node().active(); }));
  EXPECT_FALSE(window.loadingMark->active());
  auto size = window.noticeImg->content->size();
  EXPECT_FLOAT_EQ(size.x, Rect::of(window.noticeImg->node()).size().x);
  // The texture is 4 by 2, so the height must be half of the width, which fills the view.
  EXPECT_FLOAT_EQ(size.x, 2 * size.y);
}

TEST_F(NewsTest, NoticeRemainsUntilItIsClosed) {
  std::string closed;
  using enum NoticeWindow::NoticeType;
  NoticeWindow::Show("first", [&] { closed += "first "; }, Error);
  NoticeWindow::ShowLarge("second", [&] { closed += "second "; }, Reward);
  auto window = NoticeWindow::instance();
  auto text = [&] { return window->node().findBelow("Notice_Label")->get<PlainLabel>()->text(); };
  EXPECT_EQ(text(), "first");
  frame();
  tap(window->node().getBelow<Button>(true).front()->node());
  EXPECT_EQ(closed, "first ");
  EXPECT_FALSE(window->IsActive());
  NoticeWindow::Show("third", Info);
  EXPECT_EQ(text(), "third");
  window->Close();
  // Show without a callback stored an empty one, so closing "third" doesn't run the callback of
  // "first" again.
  EXPECT_EQ(closed, "first ");
}

}  // namespace
}  // namespace Kelvo
