/*
 * Tests several battle widgets with the few parts they need, such as a label, a field or a silent
 * sound player. Time passes through frame() or, for ReadyStart, by shifting the game clock. Game
 * time and some instances are static, so tests that change the clock or create a world proxy put
 * them back at the end.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/BattleScoreWidget.h"
#include "Kelvo/battle/widgets/BattleStageAreaEffect.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/BossWarningPopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/screens/options/OptionWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/text/CountingWidget.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {
namespace {

struct BattleWidgets : KelvoTest {};

TEST_F(BattleWidgets, TimerRoundsUpToWholeSeconds) {
  auto& timer = create("timer").add<BattleTimer>();
  timer.tmp_labelTimer = create("label").add<Label>();
  // Covers a fraction that is rounded up, a time that has run out, a full hour shown in minutes,
  // and seconds that aren't split at 60.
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
  // secOnly is still true from the last case, so {0} receives the seconds. The 15,000,000 ticks
  // left are 1.5 seconds, rounded up to 2.
  timer.SetRemainTime(20'000'000, 5'000'000, "{0} left");
  EXPECT_EQ(timer.tmp_labelTimer->text(), "2 left");
}

TEST_F(BattleWidgets, ScoreCountsUp) {
  auto& score = create("score").add<BattleScoreWidget>();
  score.countingWidget = create("count").add<CountingWidget>();
  score.countingWidget->tmp_labelNumber = create("label").add<Label>();
  score.countingWidget->delay = 0;
  score.countingWidget->useSign = false;
  auto shown = [&] { return score.countingWidget->tmp_labelNumber->text(); };
  score.SetScore(5, false);
  // Ten frames are enough for the count, which takes half a second by default. The forced score
  // below has to appear without a frame in between.
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(shown(), "5");
  score.SetScore(9, true);
  EXPECT_EQ(shown(), "9");
}

TEST_F(BattleWidgets, ReadyAndStartAppearOnceAtTheirTimes) {
  auto& widget = create("readyStart").add<ReadyStart>();
  widget.ready = create("ready", &widget.node());
  widget.go = create("go", &widget.node());
  widget.node().setActive(false);
  FieldData field;
  auto simul = make<BattleSimulation>(make<FieldBattleParam>(), &field, BattleWorld::Options{});
  // Checks the widget itself first, since its children may keep their own active flags while it is
  // hidden.
  auto shown = [&] {
    frame();
    if (!widget.node().active()) return "gone";
    return widget.ready->active() ? "ready" : widget.go->active() ? "start" : "nothing";
  };
  // With the start 3 seconds away, the checks fall 3 and 1.5 seconds before it, then 0.5 and 1.5
  // seconds after it.
  int64_t start = GameTime::getGameTick() + GameTime::SecondToTicks(3);
  // The shift is negative because lowering the local tick moves the game time forward.
  auto wait = [](float seconds) { GameTime::addTestLocalTick(-GameTime::secToTicks(seconds)); };
  widget.Show(simul, start);
  EXPECT_STREQ(shown(), "nothing");
  wait(1.5f);
  EXPECT_STREQ(shown(), "ready");
  wait(2);
  EXPECT_STREQ(shown(), "start");
  wait(1);
  EXPECT_STREQ(shown(), "gone");
  // The same start must not be announced again until ReadyStartReset() is called.
  widget.Show(simul, start);
  EXPECT_STREQ(shown(), "gone");
  widget.ReadyStartReset();
  // 4.5 seconds have passed and the new start is at 5, so "ready" is due at once.
  widget.Show(simul, start + GameTime::SecondToTicks(2));
  EXPECT_STREQ(shown(), "ready");
  // Undoes the three waits of 1.5, 2 and 1 seconds, so that later tests see the normal time.
  GameTime::addTestLocalTick(GameTime::secToTicks(4.5f));
}

TEST_F(BattleWidgets, BossWarningEndsWithItsSound) {
  // A sound that exists as a component until it is stopped, so find<Siren>() tells whether it is
  // still playing. It never ends by itself, so its absence after 60 frames shows that Stop() was
  // called.
  struct Siren : SfxHandle {
    void Stop(bool) override { destroy(*this); }
  };
  struct Sounds : SilentPlayer {
    Live<SfxHandle> PlaySfx(const Text&, bool) override { return node().add<Siren>(); }
  };
  SoundPlayer::Instance = create("sounds").add<Sounds>();
  auto& warning = create("warning").add<BossWarningPopUp>();
  warning.Show(RaceType("Wolf"));
  frame();
  EXPECT_TRUE(warning.isActive() && find<Siren>());
  for (int i = 0; i < 60; ++i) frame();
  EXPECT_FALSE(warning.isActive() || find<Siren>());
}

TEST_F(BattleWidgets, ResultWindowStaysUntilThePlayerReturns) {
  module<AssetLoader>();
  withTexts();
  module<MainUIModule>();
  signIn();
  FieldData field;
  field.type = BattleType::Field;
  ModuleManager::OnBattleStageInit(&field);
  frame();
  auto reward = make<RewardInfo>();
  reward->exp->gainExp = 1200;
  reward->points->Add(RewardType::Gold, 500);
  // Another window is open when the result arrives. The result has to wait and appears once this
  // one is closed.
  auto& other = *WindowManager::open<OptionWindow>(true);
  other.showCloseBtn = true;
  BattleSceneParam::openResultWindow<DungeonResult>(
      [&](DungeonResult& window) { window.Set(false, false, reward, {}); });
  for (int i = 0; i < 10; ++i) frame();
  auto window = WindowManager::get<DungeonResult>(false);
  // While it waits, the result window may be missing or merely inactive; both are accepted.
  EXPECT_FALSE(window && window->isActive());
  other.Close();
  for (int i = 0; i < 10; ++i) frame();
  window = WindowManager::get<DungeonResult>(false);
  ASSERT_TRUE(window && window->isActive());
  EXPECT_TRUE(window->fail->active());
  EXPECT_FALSE(window->success->active());
  std::string shown;
  // Inactive cells are skipped, because the grid may hold cells that show no reward. The
  // experience comes first, then the gold.
  for (auto& cell : window->grid->Objs())
    if (cell->active()) shown += cell->get<ItemIconWidget>()->tmp_num->text().str() + " ";
  EXPECT_EQ(shown, "1,200 500 ");
  // The general close button must leave the result open; the window's own return button closes it
  // below.
  CloseBtn::instance()->DoClick();
  EXPECT_TRUE(window->isActive());

  auto simul = make<BattleSimulation>(make<FieldBattleParam>(), &field, BattleWorld::Options{});
  auto proxy = make<WorldProxy>(WorldProxy::Setup{.simul = simul});
  window->Btn_ReturnSuccess->onClick.raise();
  EXPECT_FALSE(window->isActive());
  // The pointer is static and would otherwise carry over into later tests.
  WorldProxy::instance = nullptr;
}

TEST_F(BattleWidgets, BoundaryIsShownWhenTheHeroIsNear) {
  // An empty template is enough, as the test looks only at whether the copied node is active.
  auto archive = pack({{"assets/data/effect/battlestageareaeffect.template", "{}"}});
  module<AssetLoader>();
  FieldData field;
  field.type = BattleType::ExpDungeon;
  field.sizex = field.sizez = 20;
  auto world = make<BattleWorld>(&field, 1, BattleWorld::Options{});
  std::optional<Vector3> hero;
  BattleStageAreaEffect::Set(world, [&] { return hero; });
  // The field is centred on 0, so its 20 columns start at x = -10. -5.5 lies in column 4 and 5.5
  // in column 15, both just within the edge. z stays in the middle, so the column alone decides.
  auto isSeen = [&](float x) {
    hero = Vector3{x, 0, 0};
    frame();
    return BattleStageAreaEffect::instance->node().child(0).active();
  };
  EXPECT_FALSE(isSeen(0));
  EXPECT_FALSE(isSeen(-4.5f));  // in the sixth column
  EXPECT_TRUE(isSeen(-5.5f));
  EXPECT_TRUE(isSeen(5.5f));
  // The world refers to this same field, so Set() now sees an open field: it removes the old
  // effect and creates none.
  field.type = BattleType::Field;
  BattleStageAreaEffect::Set(world, {});
  EXPECT_FALSE(BattleStageAreaEffect::instance);
}

}  // namespace
}  // namespace Kelvo
