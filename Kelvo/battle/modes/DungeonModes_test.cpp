/*
 * Drives the battle modes with hand-made server messages and checks what the player then sees and
 * owns: windows, timers, camera, points and tickets. A test lays down the field data with
 * `inField`, starts a mode with `begin`, lets fighters appear with `enter`, and then hands
 * messages to the controller or moves the time on. Five dungeons run through one typed suite,
 * while the others have tests of their own, and the free-for-all battles start in the constructor
 * of their fixture. Rewards count as soon as a result is handled, but result windows open after a
 * delay, so the tests let 9 seconds pass before they look for one.
 */
#include "Kelvo/battle/modes/DungeonModes.h"

#include "engine/ui/Label.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/modes/DuelModes.h"
#include "Kelvo/battle/modes/InfTowerBattleSceneParam.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DuelUIs.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/battle/widgets/InfTowerUI.h"
#include "Kelvo/battle/widgets/WorldBossUI.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/screens/arena/ArenaResultWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleResultWindow.h"
#include "Kelvo/screens/dungeons/NormalDungeonResult.h"
#include "Kelvo/screens/tower/WorldBossResult.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/people/DatingMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

// Plays nothing and writes down the id of each requested sound, followed by a space. A single
// sound thus reads "pvp_lose ", and an empty string means that none was requested.
struct Sounds : SilentPlayer {
  Live<SfxHandle> PlaySfx(const Text& id, bool) override {
    heard += id.str() + " ";
    return nullptr;
  }
  std::string heard;
};

// Builds the messages that several tests share. A `result` carries the flag of the winning team
// and 10 gold, so an unexpected change of the points can be traced to it.
struct DungeonModesTest : ModeTest {
  // Fits any message type with `winTeamFlag` and `reward`. In the dungeons flag 0 is a victory of
  // the players and flag 1 a defeat.
  template <class Result>
  Ref<Result> result(int winner) {
    auto push = make<Result>();
    push->winTeamFlag = winner;
    push->reward = make<RewardInfo>();
    push->reward->points->Add(RewardType::Gold, 10);
    return push;
  }
  // Puts the player on the blue side and team 7 on the red one. The arena tests rely on this: blue
  // has flag 1, so there the player wins with flag 1 and not with 0.
  static Ref<ArenaBattleParam> duel() {
    auto param = make<ArenaBattleParam>();
    param->redInfo = make<ArenaOpponentInfo>();
    param->blueInfo = make<ArenaOpponentInfo>();
    param->redInfo->teamId = 7;
    param->blueInfo->teamId = me;
    // Walks over pointers to both members, so that neither fighter is left unset. Both use the
    // same unit, and the sides differ only in their teams.
    for (auto* fighter : {&param->redMonster, &param->blueMonster}) *fighter = Battle::infoOf("Crusader");
    return param;
  }
};

// --- dungeons with the shared result window

template <class M, class D, class P, class R, BattleType battleType>
struct Kind {
  using Mode = M;
  using Data = D;
  using Param = P;
  using Result = R;
  // A value and not a type, so that a test can pass it on as `TypeParam::type`.
  static constexpr auto type = battleType;
};
using Boss = Kind<BossDungeonBattleSceneParam, BossDungeonData, BossDungeonBattleParam, BossDungeon_Result,
                  BattleType::BossDungeon>;
using Chaos = Kind<ChaosDungeonBattleSceneParam, ChaosDungeonData, ChaosDungeonBattleParam, ChaosDungeon_Result::Result,
                   BattleType::ChaosDungeon>;
using Exp = Kind<ExpDungeonBattleSceneParam, ExpDungeonData, ExpDungeonBattleParam, ExpDungeon_Result::Result,
                 BattleType::ExpDungeon>;
using Daily = Kind<DailyDungeonBattleSceneParam, DailyDungeonData, DailyDungeonBattleParam, DailyDungeon_Result::Result,
                   BattleType::DailyDungeon>;
using Dating = Kind<DatingDungeonBattleSceneParam, DatingDungeonData, DatingDungeonBattleParam, DatingDungeon_Result,
                    BattleType::DatingDungeon>;

// Empty, because it is a template only to fit the typed suite. The tests read the kind of dungeon
// from `TypeParam`.
template <class K>
struct SharedEnding : DungeonModesTest {};
using Kinds = testing::Types<Boss, Chaos, Exp, Daily, Dating>;
TYPED_TEST_SUITE(SharedEnding, Kinds);

// Plays two battles in a row on the same screen, first a victory and then a defeat. The second
// round therefore also checks that the end of the first one hasn't left parts of the screen
// hidden.
TYPED_TEST(SharedEnding, ShowsWhetherThePlayerHasWon) {
  for (int winner : {0, 1}) {
    // The base of the test class depends on the type parameter, so inherited members need
    // `this->`, and member templates called with explicit arguments also need the word `template`.
    this->template inField<typename TypeParam::Data>(TypeParam::type);
    this->template begin<typename TypeParam::Mode>(make<typename TypeParam::Param>());
    EXPECT_TRUE(this->mode->getUI());
    this->enter(this->me);
    auto& ui = *MainUI::instance;
    // The elements of such a list must have one type, hence the explicit `Live<Node>` around the
    // last one.
    for (auto& part : {ui.hudTextRoot, ui.hudRoot(), ui.chatBaloonRoot(), Live<Node>(ui.heroControlWidget()->node())})
      EXPECT_TRUE(part->active()) << part->name << " is still hidden after the previous battle";
    auto end = this->template result<typename TypeParam::Result>(winner);
    end->rewardMailSent = winner == 1;  // as if the bag was full
    // Only the difference counts, so gold from the round before does no harm. With winner 0 it
    // must be 10. With winner 1 the reward went out by mail, and adding it here too would pay it
    // twice.
    auto before = this->team->getPoint(RewardType::Gold);
    // The points and the window are checked after this call, as it is what hands the result to the
    // mode.
    EXPECT_EQ(this->ending(end), winner == 0 ? "won" : "lost");
    EXPECT_EQ(this->team->getPoint(RewardType::Gold) - before, end->rewardMailSent ? 0 : 10);
    EXPECT_EQ(WindowManager::get<DungeonResult>(false)->rewardMailSentObj->active(), end->rewardMailSent);
    // Otherwise the next round could find this window instead of its own.
    WindowManager::close();
  }
}

// --- individual modes

TEST_F(DungeonModesTest, ChaosGateCostsTheOpenerOneTicket) {
  constexpr auto ticket = ItemType(5603);
  // The cases run in this order on one stock of two tickets. Another's gate leaves 2, the player's
  // own gate with area -1 takes one and leaves 1, and his own gate with area 0, a battle already
  // under way, still leaves 1. Swapping the cases would change the expected counts.
  struct {
    const char* what;
    uint64_t master;
    int area, left;
  } cases[] = {{"another's gate", 7, -1, 2}, {"his own", me, -1, 1}, {"after a lost link", me, 0, 1}};
  inField<ChaosDungeonData>(BattleType::ChaosDungeon).ticketType = ticket;
  team->inventory->addMaterial(ticket, 2);
  for (auto& [what, master, area, left] : cases) {
    auto param = make<ChaosDungeonBattleParam>();
    param->masterId = master;
    param->curArea = area;
    begin<ChaosDungeonBattleSceneParam>(param);
    EXPECT_EQ(team->inventory->countMaterial(ticket), left) << what;
  }
  // Takes the last ticket, so the stock is 0 when the player opens his own gate once more. The
  // mode must still start and have its UI.
  team->inventory->removeMaterial(ticket, 1);
  begin<ChaosDungeonBattleSceneParam>([] {
    auto param = make<ChaosDungeonBattleParam>();
    param->masterId = me;
    return param;
  }());
  EXPECT_TRUE(mode->getUI());  // also without a ticket
}

// Follows one battle through dice, death and result, since each stage must leave the right state
// for the next.
TEST_F(DungeonModesTest, NormalDungeonAddsUpTheRewardsWonByDice) {
  inField<NormalDungeonData>(BattleType::NormalDungeon);
  auto& rules = begin<NormalDungeonBattleSceneParam>(make<NormalDungeonBattleParam>());
  enter(me);
  // The player wins the first and the third roll, and team 7 the second. The sum is therefore 10 +
  // 10 = 20, and 30 would mean that another's reward was counted.
  for (uint64_t winner : {me, uint64_t(7), me}) {
    auto dice = make<DiceResultNotify>();
    dice->teamId = winner;
    dice->reward = make<RewardInfo>();
    dice->reward->points = make<PointReward>();
    dice->reward->points->vals.add(make<PointElem>(RewardType::Gold, 10));
    controller->OnMsg(dice);
  }
  EXPECT_EQ(rules.accumedReward()->points->vals.sum([](auto& one) { return one->point; }), 20);
  dies(me);
  // The pop-up comes three seconds after the death, so 3.5 seconds are just enough.
  advanceTime(3.5f);
  EXPECT_TRUE(MainUI::popups.dungeonDie->isActive());
  auto end = make<NormalDungeon_Result::Result>();
  end->reward = make<RewardInfo>();
  end->reward->points->Add(RewardType::Gold, 10);
  controller->OnMsg(end);
  // The 20 gold from the dice are missing here on purpose: the mode only adds them up, and the
  // team receives the 10 of the result.
  EXPECT_EQ(team->getPoint(RewardType::Gold), 10);
  EXPECT_TRUE(MainUI::instance->hudTextRoot->active());
  // The player is still dead at the end of the battle. The result window must then take the place
  // of the pop-up and not open beside it.
  advanceTime(9);
  EXPECT_TRUE(WindowManager::isOpened<NormalDungeonResult>(false));
  EXPECT_FALSE(MainUI::popups.dungeonDie->isActive());
}

// Covers the heal between areas and the end of a climb. A unit at 10% of its health ends at 30%,
// while one at 50% keeps what it has.
TEST_F(DungeonModesTest, TowerHealsWeakUnitsAndStoresTheRecord) {
  using Rules = InfTowerBattleSceneParam;
  inField<InfTowerDungeonData>(BattleType::InfTowerDungeon);
  for (int stage : {1, 2}) battle.put<InfTowerTable>(format("{0},goal,1,1,1\n", stage));
  begin<Rules>(make<InfTowerBattleParam>());
  auto hurt = enter(me), well = enter(7);
  hurt->monster()->setCurHp(0.1f * hurt->monster()->getMaxHp());
  well->monster()->setCurHp(0.5f * well->monster()->getMaxHp());
  auto prepared = make<AreaPreparedNotify>();
  // No unit with the id 99 has entered, so the handler has to pass over positions whose unit it
  // can't find.
  for (uint64_t uid : {me, uint64_t(7), uint64_t(99)})
    prepared->positions.add(make<PosRotByTeamId>())->monsterUid = uid;
  controller->OnMsg(prepared);
  advanceTime(0.2f);
  EXPECT_FLOAT_EQ(hurt->monster()->getCurHpRatio(), 0.3f);
  EXPECT_FLOAT_EQ(well->monster()->getCurHpRatio(), 0.5f);

  // The winner is left unset in this message. The mode has to conclude the victory from the stage
  // record, which shows as flag 0 once the delay is over.
  auto end = make<InfTower_Result::Result>();
  end->stageRecord = 3;
  end->reward = make<RewardInfo>();
  end->reward->points->Add(RewardType::Gold, 10);
  controller->OnMsg(end);
  EXPECT_EQ(team->infTower->GetCleared(), 3);
  EXPECT_EQ(team->getPoint(RewardType::Gold), 10);
  advanceTime(9);
  EXPECT_EQ(mode->simul()->winTeamFlag(), 0) << "a new record is a victory";
}

TEST_F(DungeonModesTest, TowerShowsItsStageAndTheTimeLeft) {
  inField<InfTowerDungeonData>(BattleType::InfTowerDungeon).limitTime = 90;
  battle.put<InfTowerTable>("1,goal,1,1,1\n2,goal,1,1,1\n");
  // The cast to a reference throws if the mode has made another kind of UI, so the test fails here
  // and not later on a wrong object.
  auto& ui = dynamic_cast<InfTowerUI&>(*begin<InfTowerBattleSceneParam>(make<InfTowerBattleParam>()).getUI());
  ui.tmp_curStage = create("stage").add<Label>();  // without a text template, the label shows only the parameter
  // The timer writes its label during a frame. The limit of 90 seconds then reads as one minute
  // and 30 seconds.
  frame();
  EXPECT_EQ(ui.timer->tmp_labelTimer->text(), "01 : 30");
  auto news = make<InfTower_StageNotify>();
  news->stage = 7;
  controller->OnMsg(news);
  EXPECT_EQ(ui.tmp_curStage->text(), "7");

  enter(me);
  // The same area ends twice, first with team 1 as the winner and then with team 0. Only the
  // second may show the effect.
  areaEnds(1, 1);
  EXPECT_FALSE(ui.clearEff->active()) << "the players have lost";
  areaEnds(1, 0);
  EXPECT_TRUE(ui.clearEff->active());
}

// The camera follows the last living player of the list.
TEST_F(DungeonModesTest, DeadPlayerWatchesALivingOneUntilRevived) {
  auto& camera = create("camera").add<BattleCamera>();
  // The modes reach the camera through this pointer, so it has to be set before the first battle
  // begins.
  BattleCamera::instance = camera;
  // Runs once for each of the two modes. Player 8 comes last in the list but is dead, so the
  // camera must skip him and take 7. The hero is returned for the check after the revival.
  auto die = [&] {
    auto hero = enter(me), ally = enter(7);
    enter(8)->monster()->setCurHp(0);
    EXPECT_EQ(camera.mainTarget(), hero);
    dies(me);
    EXPECT_FALSE(MainUI::heroControlWidget()->node().active());
    // The controls vanish at once, but the camera stays with the dead hero for a while before it
    // moves on.
    advanceTime(4.5f);
    EXPECT_EQ(camera.mainTarget(), ally);
    return hero;
  };
  inField<BossDungeonData>(BattleType::BossDungeon);
  begin<BossDungeonBattleSceneParam>(make<BossDungeonBattleParam>());
  die();
  inField<InfTowerDungeonData>(BattleType::InfTowerDungeon);
  battle.put<InfTowerTable>("1,goal,1,1,1\n");
  begin<InfTowerBattleSceneParam>(make<InfTowerBattleParam>());
  // The tower round goes on to the revival, after which both the camera and the controls must come
  // back to the hero.
  auto hero = die();
  revives(me);
  advanceTime(1.5f);
  EXPECT_EQ(camera.mainTarget(), hero);
  EXPECT_TRUE(MainUI::heroControlWidget()->node().active());
}

// The reward of 10 gold is due in defeat as well as in victory. Only the part of the window that
// is shown depends on the winner.
TEST_F(DungeonModesTest, WorldBossShowsTheResultAndGivesTheReward) {
  for (int winner : {0, 1}) {
    inField<WorldBossData>(BattleType::WorldBoss);
    begin<WorldBossBattleSceneParam>(make<WorldBossBattleParam>());
    enter(me);
    auto before = team->getPoint(RewardType::Gold);
    controller->OnMsg(result<WorldBoss_Result>(winner));
    EXPECT_EQ(team->getPoint(RewardType::Gold), before + 10);
    advanceTime(9);
    auto window = WindowManager::get<WorldBossResult>(false);
    // An assertion that stops the test, because the next lines would otherwise use a null window.
    ASSERT_TRUE(window && window->isActive());
    EXPECT_EQ(window->success->active(), winner == 0);
    EXPECT_EQ(window->fail->active(), winner == 1);
    WindowManager::close();
  }
}

TEST_F(DungeonModesTest, WorldBossCountsDownToItsStartAndThenToItsEnd) {
  inField<WorldBossData>(BattleType::WorldBoss);
  auto param = make<WorldBossBattleParam>();
  // The start lies 90 seconds ahead, so the first timer shows one full minute and some seconds.
  param->battleStartTick = TimeUtil::NowTicks() + GameTime::secToTicks(90);
  auto& ui = dynamic_cast<WorldBossUI&>(*begin<WorldBossBattleSceneParam>(param).getUI());
  // Takes just the two digits of the minutes. The seconds may change between the start and the
  // check, as the test runs on the real clock.
  auto minutes = [](const BattleTimer& timer) { return timer.tmp_labelTimer->text().str().substr(0, 2); };
  EXPECT_EQ(minutes(*ui.readyTimer), "01");
  EXPECT_FALSE(ui.playTimer->node().active());
  // The first area replaces the countdown to the start by the one to the end, so the two timers
  // are never checked as visible together.
  prepare(0);
  frame();
  EXPECT_FALSE(ui.readyTimer->node().active());
  EXPECT_TRUE(ui.playTimer->node().active());
  EXPECT_EQ(minutes(*ui.playTimer), "21");
  controller->OnMsg(result<WorldBoss_Result>(0));
  EXPECT_FALSE(ui.playTimer->node().active());
}

// Areas count from 0 and the label from 1: the spawn points use areas 0, 1 and 2, which makes
// three waves, and area 1 is shown as wave 2 of 3.
TEST_F(DungeonModesTest, WavesAreCountedForThePlayer) {
  auto& data = inField<ExpDungeonData>(BattleType::ExpDungeon);
  for (int area : {0, 1, 2}) asMutable(data.spawns.add(make<SpawnPointData>())).area = area;
  // The template names both parameters, so one label proves the current wave and the total. It has
  // to be in place before the UI is made.
  withTexts({{"dungeonui", "wave", "{0} of {1}"}});
  LocalData::onNationChanged.raise(LanguageType::Spanish);  // applies the new texts
  auto& ui = *begin<ExpDungeonBattleSceneParam>(make<ExpDungeonBattleParam>()).getUI();
  EXPECT_EQ(ui.tmp_wave->labelTxt(), "1 of 3") << "before the first area has started";
  prepare(0);
  EXPECT_EQ(ui.tmp_wave->labelTxt(), "1 of 3");
  prepare(1);
  EXPECT_EQ(ui.tmp_wave->labelTxt(), "2 of 3");
  EXPECT_TRUE(ui.wavePanel->active());
}

TEST_F(DungeonModesTest, MineOffersToReviveTheHeroAndTellsWhyNothingIsFound) {
  inField<ResourceDungeonData>(BattleType::ResourceDungeon);
  begin<ResourceDungeonBattleSceneParam>(make<ResourceDungeonBattleParam>());
  enter(me);
  controller->OnMsg(make<ResourceDungeon_AcquireDenialNotify>());
  // The expected text is the table and the key themselves, so the check tells which message was
  // chosen, whatever its wording.
  EXPECT_EQ(find<Toast>()->tmp_msg->text(), "<<toasts>>#resourcedungeon.limit");
  dies(me);
  advanceTime(3.5f);
  // This mode opens `die`, whereas the normal dungeon opens `dungeonDie`.
  EXPECT_TRUE(MainUI::popups.die->isActive());
}

TEST_F(DungeonModesTest, ArenaShowsAndStoresTheResultOfThePlayer) {
  // The player has flag 1, so winner 0 is his defeat. Each case names the part of the window to be
  // shown by a pointer to the member, the new rating, starting from 1000, and the sound, which
  // only a defeat has.
  const struct {
    int winner;
    Live<Node> ArenaResultWindow::* shown;
    int rating;
    const char* sound;
  } cases[] = {{0, &ArenaResultWindow::lose, 985, "pvp_lose "},
               {1, &ArenaResultWindow::win, 1020, ""},
               {MonsterTeamFlagType::Draw, &ArenaResultWindow::draw, 1000, ""}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.winner);
    inField<ArenaFieldData>(BattleType::Arena);
    team->arena = make<ArenaTeamSchema>(me);
    team->arena->rating = 1000;
    begin<ArenaBattleSceneParam>(duel());
    enter(me, 1);
    EXPECT_EQ(mode->myTeamFlag(), 1);
    // A new recorder for each round starts with an empty string. It must be installed before the
    // result arrives, or the sound of a defeat would be missed.
    auto& sounds = create("sounds").add<Sounds>();
    SoundPlayer::Instance = sounds;
    auto end = make<Arena_EndBattle::Result>();
    end->winTeamFlag = c.winner;
    // The player's record is in the winner's place only if team 1 has won. After a defeat or a
    // draw it is in the loser's place, so the mode has to look for it on both sides.
    end->winnerArenaTeam = make<ArenaTeamSchema>(c.winner == 1 ? me : 7);
    end->loserArenaTeam = make<ArenaTeamSchema>(c.winner == 1 ? 7 : me);
    (c.winner == 1 ? end->winnerArenaTeam : end->loserArenaTeam)->rating = c.rating;
    end->points = {make<PointElem>(RewardType::Gold, 10)};
    auto before = team->getPoint(RewardType::Gold);
    controller->OnMsg(end);
    EXPECT_EQ(team->arena->rating, c.rating);
    EXPECT_EQ(team->getPoint(RewardType::Gold), before + 10);
    EXPECT_EQ(sounds.heard, c.sound);
    advanceTime(9);
    auto window = WindowManager::get<ArenaResultWindow>(false);
    ASSERT_TRUE(window && window->isActive());
    // Compares each part with the expected one, which also proves that the other two are hidden.
    for (auto part : {&ArenaResultWindow::win, &ArenaResultWindow::lose, &ArenaResultWindow::draw})
      EXPECT_EQ(((*window).*part)->active(), part == c.shown);
    WindowManager::close();
  }
}

TEST_F(DungeonModesTest, OpponentsAreShownUntilShortlyBeforeTheDuel) {
  inField<ArenaFieldData>(BattleType::Arena);
  auto& ui = dynamic_cast<ArenaUI&>(*begin<ArenaBattleSceneParam>(duel()).getUI());
  enter(me);
  // Two seconds more than the ready phase are left, so the window with the opponents has time to
  // open.
  areaBegins(0, GameTime::getGameTick() + GameTime::secToTicks(ui.readyDuration + 2));
  advanceTime(0.3f);
  EXPECT_TRUE(ui.vsWindowOpened());
  // Brings the start two seconds nearer. No more than `readyDuration` is then left, which is when
  // the window has to close and the ready phase takes over.
  GameTime::addTestLocalTick(-GameTime::secToTicks(2));
  advanceTime(0.3f);
  EXPECT_FALSE(ui.vsWindowOpened());
  EXPECT_TRUE(ui.playing->active());
  // The shift is shared by the whole program, so it is taken back before it can reach other tests.
  GameTime::addTestLocalTick(GameTime::secToTicks(2));

  auto cancelled = make<Arena_EndBattle::Result>();
  // A duel that ends with -1 has neither a winner nor a draw. The player is sent back to the
  // field, and no result window may open even after the usual delay.
  cancelled->winTeamFlag = -1;
  controller->OnMsg(cancelled);
  EXPECT_TRUE(UnifiedSceneManager::postLoadCallback) << "the player must return to the field";
  // The callback is static and would otherwise remain for the next test.
  UnifiedSceneManager::postLoadCallback = {};
  advanceTime(9);
  EXPECT_FALSE(WindowManager::isOpened<ArenaResultWindow>(false));
}

// Time passes only through `clock.pass`, and the steps add up: after 0 and 15 seconds 60 and 45
// are left, and after 65 the label stops at zero instead of going below it.
TEST_F(DungeonModesTest, DuelLastsAMinute) {
  FixedClock clock;
  inField<ArenaFieldData>(BattleType::Arena);
  auto& ui = dynamic_cast<ArenaUI&>(*begin<ArenaBattleSceneParam>(duel()).getUI());
  ui.setPlaying(true);
  // The order matters: the simulation takes in the new time, then the frame draws the label, and
  // only then is it read.
  auto timeLeft = [&](double passed) {
    clock.pass(passed);
    mode->simul()->update(1);
    frame();
    return ui.timer->tmp_labelTimer->text().str();
  };
  EXPECT_EQ(timeLeft(0), "01 : 00");
  EXPECT_EQ(timeLeft(15), "00 : 45");
  EXPECT_EQ(timeLeft(50), "00 : 00");
}

// --- free-for-all battles

struct ShowdownTest : DungeonModesTest {
  // `param` is declared further down but already exists here, since member initializers run before
  // the body. Three members take part, but only the player has a fighter on the field.
  ShowdownTest() {
    inField<ShowDownSingleData>(BattleType::ShowDown_Single);
    for (uint64_t id : {me, uint64_t(7), uint64_t(8)})
      param->members.add(make<ShowDownSingleBattleParam::Member>())->showdown = make<ShowDownSingleTeamSchema>(id);
    begin<ShowDownSingleBattleSceneParam>(param);
    hero = enter(me);
  }
  // Reports that `who` has left the battle in the given place. Killer 0 means that no player did
  // it: the storm, or nobody in the case of the winner. The 10 gold are in each message, so the
  // tests can see whether the reward of another is wrongly taken.
  void isOut(uint64_t who, uint64_t killer, uint32_t position, int rating = 0) {
    auto push = make<ShowDownSingle_Result>();
    push->killerId = killer;
    push->position = position;
    push->season = 3;
    push->newInfo = make<ShowDownSingleTeamSchema>(who);
    push->newInfo->claimedSeason = 3;
    // The tests read this entry back as the rating of season 3, the claimed one.
    push->newInfo->ratings[0] = rating;
    push->reward = make<RewardInfo>();
    push->reward->points->Add(RewardType::Gold, 10);
    controller->OnMsg(push);
  }
  Ref<ShowDownSingleBattleParam> param = make<ShowDownSingleBattleParam>();
  Live<Combatant> hero;
};

// First another player leaves, which must only be announced, and then the hero himself, which ends
// the battle.
TEST_F(ShowdownTest, OnlyTheOwnResultEndsTheBattle) {
  auto& ui = dynamic_cast<ShowDownSingleUI&>(*mode->getUI());
  auto notices = [&] { return ui.node().getBelow<ShowDownSingleKillPopUp>(false).size(); };
  ui.setPlaying(true);
  // Looks at the newest notice, so it may be called only after someone has left.
  auto isByStorm = [&] { return ui.node().getBelow<ShowDownSingleKillPopUp>(false).back()->storm->active(); };
  // Team 7 takes the third of three places, killed by the player. That raises his count to 1 and
  // leaves two players, himself included.
  isOut(7, me, 3);
  EXPECT_EQ(notices(), 1);
  EXPECT_FALSE(isByStorm());
  EXPECT_EQ(param->FindMember(me)->killCount, 1);
  ui.remainPlayer = create("remaining").add<Label>();  // without a text template, the label shows only the parameter
  frame();
  EXPECT_EQ(ui.remainPlayer->text(), "2");
  EXPECT_EQ(team->getPoint(RewardType::Gold), 0);
  // The same wait is enough for the own result below to open its window, so here it proves that
  // nothing was set going.
  advanceTime(9);
  EXPECT_FALSE(mode->simul()->isGameOver());

  isOut(me, 0, 1, 50);
  EXPECT_EQ(param->FindMember(me)->killCount, 1) << "the winner wasn't killed";
  EXPECT_EQ(team->getPoint(RewardType::Gold), 10);
  EXPECT_EQ(team->showDownSingle->GetRating(3), 50);
  advanceTime(9);
  auto window = WindowManager::get<ShowDownSingleResultWindow>(false);
  ASSERT_TRUE(window && window->isActive());
  EXPECT_TRUE(window->win->active());
  EXPECT_FALSE(window->lose->active());
}

// The damage is taken off a single time: `before - 60` would mean that it was applied twice.
// `before` is read after the other player has left, so only the damage message can change it.
TEST_F(ShowdownTest, StormHurtsAPlayerOnce) {
  auto& ui = dynamic_cast<ShowDownSingleUI&>(*mode->getUI());
  ui.setPlaying(true);
  isOut(7, 0, 3);
  EXPECT_TRUE(ui.node().getBelow<ShowDownSingleKillPopUp>(false).back()->storm->active());
  auto& unit = *hero->monster();
  float before = unit.getCurHp();
  auto push = make<ShowDownSingle_StormDamage>();
  push->teamId = me;
  push->damage = 30;
  controller->OnMsg(push);
  EXPECT_EQ(unit.getCurHp(), before - 30);
}

}  // namespace
}  // namespace Kelvo
