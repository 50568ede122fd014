/*
 * Checks the updater's texts, its update loop and its custom callbacks against a fixed clock. The
 * fixture supplies a label and default formats, and pass() moves clock and frames together, so the
 * expected texts follow from the seconds passed since `now`.
 */
#include "Kelvo/ui/text/UITimeUpdater.h"

#include "engine/ui/Label.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

using Updater = UITimeUpdater;

struct UITimeUpdaterTest : KelvoTest {
  ~UITimeUpdaterTest() override { TimeStringUtil::fmtStr() = formats; }
  void pass(int seconds) {
    for (int i = 0; i < seconds; ++i) {
      // The clock moves before the frame, so that an update in that frame already sees the new
      // time.
      clock.pass(1);
      frame(1);
    }
  }
  std::string text() const { return label.text().str(); }
  bool updates() const { return bool(label.node().get<Updater>()); }

  // The tests run with default formats, while the former ones wait here until the destructor puts
  // them back.
  const TimeStringUtil::FmtStr formats = std::exchange(TimeStringUtil::fmtStr(), {});
  FixedClock clock;
  // Must be declared after the clock: members are initialized in order, and this reads the time
  // the clock has fixed.
  const USec now = TimeUtil::GetCurrentUSec();
  Label& label = create("label").add<Label>();
};

TEST_F(UITimeUpdaterTest, DurationsShowTheirLargestUnits) {
  struct Case {
    int seconds;
    const char *text, *shorten;
  };
  // At most two units are shown. 3'725 seconds are 1H 2M 5S, and the seconds are dropped. 90'600
  // seconds are a day and 1 hour 10 minutes, which rounds up to 1D 2H.
  const Case cases[] = {
      {1, "1S", "1S"},        {45, "45S", "45S"},         {60, "1M", "1M"},
      {90, "1M 30S", "1M"},   {120, "2M", "2M"},          {3'600, "1H", "1H"},
      {3'725, "1H 2M", "1H"}, {23 * 3'600, "23H", "23H"}, {23 * 3'600 + 1'800, "1D", "1D"},  // the hours are rounded up
      {86'399, "1D", "1D"},   {90'000, "1D 1H", "1D"},    {90'600, "1D 2H", "1D"},
  };
  for (auto& [seconds, expected, shorten] : cases) {
    Updater::SetRemainTime(label, now + seconds);
    EXPECT_EQ(text(), expected);
    Updater::SetRemainTime(label, now + seconds, true);
    EXPECT_EQ(text(), shorten);
    Updater::SetElapsedTime(label, now - seconds);
    EXPECT_EQ(text(), expected);
    Updater::SetElapsedTimeForChat(label, now - seconds);
    EXPECT_EQ(text(), shorten);
  }
}

// Each set gets a different pattern, so the text reveals which one a function used. The 600
// seconds appear as 10 and the 60 seconds as 1, since the default formats put no unit after the
// minutes here.
TEST_F(UITimeUpdaterTest, EachFunctionHasItsOwnTexts) {
  auto& sets = TimeStringUtil::fmtStr();
  sets.plain.mstr = "{0}";
  sets.remain.mstr = "{0} left";
  sets.before.mstr = "opens in {0}";
  sets.deadline.mstr = "until {0}";
  sets.elapsed.mstr = "{0} ago";
  sets.remainToStart.mstr = "starts in {0}";
  sets.remainToEnd.mstr = "ends in {0}";
  sets.remainToExpirePeriod.mstr = "expires in {0}";
  sets.remainToExpireTemp.mstr = "lost in {0}";

  USec later = now + 600;
  PeriodOfDay period;
  struct Case {
    std::function<void()> set;
    const char* text;
  };
  // Without a period the 600 seconds to the start count, with one the 60 seconds to the end.
  const Case cases[] = {
      {[&] { Updater::SetRemainTimePlane(label, later); }, "10"},
      {[&] { Updater::SetRemainTime(label, later); }, "10 left"},
      {[&] { Updater::SetRefreshMsg(label, later); }, "10 left"},
      {[&] { Updater::SetRemainTimeToEnd(label, later); }, "ends in 10"},
      {[&] { Updater::SetBeforeEntryTime(label, later); }, "opens in 10"},
      {[&] { Updater::SetDeadlineTime(label, later); }, "until 10"},
      {[&] { Updater::SetElapsedTime(label, now - 600); }, "10 ago"},
      {[&] { Updater::SetItemExpireTime(label, later, true); }, "expires in 10"},
      {[&] { Updater::SetItemExpireTime(label, later, false); }, "lost in 10"},
      {[&] { Updater::SetBeforeEntryTime(label, nullptr, 600, 60); }, "opens in 10"},
      {[&] { Updater::SetBeforeEntryTime(label, &period, 600, 60); }, "ends in 1"},
      {[&] { Updater::SetContentTime(label, nullptr, 600, 60); }, "starts in 10"},
      {[&] { Updater::SetContentTime(label, &period, 600, 60); }, "ends in 1"},
  };
  for (auto& [set, expected] : cases) {
    set();
    EXPECT_EQ(text(), expected);
  }
}

TEST_F(UITimeUpdaterTest, UpdatesEverySecondWhileTheLabelIsActive) {
  Updater::SetRemainTime(label, now + 3);
  pass(1);
  EXPECT_EQ(text(), "2S");
  // Four seconds have now passed, one more than the three that were set.
  pass(3);
  EXPECT_EQ(text(), "");
  // The loop goes on after the time has expired, so it replaces a text written from elsewhere.
  label.setText("by hand");
  pass(1);
  EXPECT_EQ(text(), "") << "the label must stay empty after the time has expired";

  // Five seconds have passed since `now`, so 60 of the 65 remain.
  Updater::SetRemainTime(label, now + 65);
  EXPECT_EQ(text(), "1M");
  label.node().setActive(false);
  pass(5);
  EXPECT_EQ(text(), "1M");
  // Ten seconds have passed by now, five of them while the label was inactive. The new text still
  // appears at once, as begin() refreshes an inactive label directly.
  Updater::SetRemainTime(label, now + 60);
  EXPECT_EQ(text(), "50S");
  label.node().setActive(true);
  pass(2);
  EXPECT_EQ(text(), "48S");

  Updater::Stop(label);
  // The text stays at 48S because Stop() has removed the component that would change it.
  pass(2);
  EXPECT_EQ(text(), "48S");
  Updater::SetRemainTime(label, now + 60);
  Updater::Clear(label);
  pass(1);
  EXPECT_EQ(text(), "");

  Updater::SetRemainTime(label, now + 60);
  // A time of 0 also removes the updater, and the next call with a real time adds one again.
  Updater::SetRemainTime(label, 0);
  EXPECT_EQ(text(), "-");
  EXPECT_FALSE(updates());
  Updater::SetRemainTime(label, now + 60);
  EXPECT_TRUE(updates());
  // A null label must be ignored without a crash.
  Updater::SetRemainTime(nullptr, now);
}

// Counts its calls in the text, so the label tells how often the updater has asked for it.
struct Shop : Component {
  int asked = 0;
  Live<Label> price;
  void show() { price->setText(std::to_string(++asked)); }
};

TEST_F(UITimeUpdaterTest, CustomUpdaterWritesTheText) {
  auto& shop = create("shop").add<Shop>();
  shop.price = label;
  Updater::SetCustomUpdater(label, shop, &Shop::show);
  EXPECT_EQ(text(), "1");
  // One call came from the setter and two from the seconds that passed.
  pass(2);
  EXPECT_EQ(text(), "3");
  // Two seconds have passed, and one more follows, which leaves 59 of 62. The time has to displace
  // the callback here.
  Updater::SetRemainTime(label, now + 62);
  pass(1);
  EXPECT_EQ(text(), "59S");
  // Setting the callback again makes the fourth call. After the shop is destroyed it must not be
  // called any more, so the text stays at 4.
  Updater::SetCustomUpdater(label, shop, &Shop::show);
  destroy(shop.node());
  pass(2);
  EXPECT_EQ(text(), "4");
}

}  // namespace
}  // namespace Kelvo
