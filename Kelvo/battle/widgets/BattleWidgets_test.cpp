#include "engine/ui/Label.h"
#include "Kelvo/battle/widgets/BattleScoreWidget.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/text/CountingWidget.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {
namespace {

struct BattleWidgets : KelvoTest {};

TEST_F(BattleWidgets, ATimerShowsSecondsThatHaventEnded) {
  auto& timer = create("timer").add<BattleTimer>();
  timer.tmp_labelTimer = create("label").add<Label>();
  struct {
    double left;
    bool secOnly;
    const char* shown;
  } cases[] = {{0.2, false, "00 : 01"}, {-5, false, "00 : 00"}, {3600, false, "60 : 00"}, {75, true, "75"}};
  for (auto& c : cases) {
    timer.secOnly = c.secOnly;
    timer.DoSetRemainSec(c.left);
    EXPECT_EQ(timer.tmp_labelTimer->text(), c.shown);
  }
  timer.SetRemainTime(20'000'000, 5'000'000, "{0} left");
  EXPECT_EQ(timer.tmp_labelTimer->text(), "2 left");
}

TEST_F(BattleWidgets, AScoreCountsUpFromNothingShown) {
  auto& score = create("score").add<BattleScoreWidget>();
  score.countingWidget = create("count").add<CountingWidget>();
  score.countingWidget->tmp_labelNumber = create("label").add<Label>();
  score.countingWidget->delay = 0;
  score.countingWidget->useSign = false;
  auto shown = [&] { return score.countingWidget->tmp_labelNumber->text(); };
  score.SetScore(5, false);
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(shown(), "5");
  score.SetScore(9, true);
  EXPECT_EQ(shown(), "9");
}

TEST_F(BattleWidgets, ReadyAndStartComeOnceAtTheirTicks) {
  auto& widget = create("readyStart").add<ReadyStart>();
  widget.ready = create("ready", &widget.node());
  widget.go = create("go", &widget.node());
  widget.node().setActive(false);
  FieldData field;
  auto simul = make<BattleSimulation>(make<FieldBattleParam>(), &field, BattleWorld::Options{});
  auto shown = [&] {
    frame();
    if (!widget.node().active()) return "gone";
    return widget.ready->active() ? "ready" : widget.go->active() ? "start" : "nothing";
  };
  int64_t start = GameTime::getGameTick() + GameTime::SecondToTicks(3);
  auto wait = [](float seconds) { GameTime::addTestLocalTick(-GameTime::secToTicks(seconds)); };
  widget.Show(simul, start);
  EXPECT_STREQ(shown(), "nothing");
  wait(1.5f);
  EXPECT_STREQ(shown(), "ready");
  wait(2);
  EXPECT_STREQ(shown(), "start");
  wait(1);
  EXPECT_STREQ(shown(), "gone");
  widget.Show(simul, start);
  EXPECT_STREQ(shown(), "gone");
  widget.ReadyStartReset();
  widget.Show(simul, start + GameTime::SecondToTicks(2));
  EXPECT_STREQ(shown(), "ready");
  GameTime::addTestLocalTick(GameTime::secToTicks(4.5f));
}

}  // namespace
}  // namespace Kelvo
