/*
 * Runs a mode through its areas and its result scene, and checks what it sends and shows, in
 * order. Rules appends each request, dialog and result to `story`; heard() lets half a second
 * pass, then returns and empties that text, so an expectation covers just what was added since the
 * previous call. Each test calls begin() before it uses `rules`.
 */
#include "Kelvo/battle/modes/BattleSceneParam.h"

#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {
namespace {

struct Screen : DungeonUI {
  void StartGame() override { ++games; }
  int games = 0;
};

// Records what a mode sends and shows. Dialogs last while `talking` is true.
struct Rules : BattleSceneParam {
  BattleType battleType() const override { return type; }
  Live<DungeonUI> getUI() const override { return ui; }
  void doEnd(int winTeamFlag) override { story += format("won by {0}, ", winTeamFlag); }
  // Any request other than these two is recorded as "ready", so the text doesn't prove its type.
  void send(const Ref<NetMsgBase>& request) override {
    auto area = request.as<EndAreaRequest>();
    story += area                                  ? format("area {0} done, ", area->area)
             : request->typeCode() == Revive::Code ? "revive, "
                                                   : "ready, ";
  }
  Routine playDialog(Text dialogId) override {
    story += dialogId.str() + ", ";
    co_await until([this] { return !talking; });
  }
  BattleType type = BattleType::ExpDungeon;
  Live<Screen> ui;
  std::string story;
  bool talking = false;
};

struct BattleSceneParamTest : ModeTest {
  BattleSceneParamTest() {
    field->id = "cave";
    field->type = BattleType::ExpDungeon;
    field->sizex = field->sizez = 20;
    // The areas are numbered 5 to 7 but stored from index 0, so areas[1] is area 6.
    for (int area : {5, 6, 7}) asMutable(field->areas.add(make<AreaData>())).area = area;
    asMutable(field->areas[0]).predialog = "welcome";
    asMutable(field->areas[0]).postdialog = "farewell";
  }
  void begin(Ref<BattleParam> param) {
    rules = ModeTest::begin<Rules>(param);
    // Assigned after the mode has begun, so getUI() returns an empty handle until then.
    rules->ui = create("screen", &rules->node()).add<Screen>();
  }
  std::string heard() {
    advanceTime(0.5f);
    return std::exchange(rules->story, {});
  }
  Live<Rules> rules;
};

TEST_F(BattleSceneParamTest, ServerControlsTheAreas) {
  auto param = make<ExpDungeonBattleParam>();
  begin(param);
  auto& simul = *rules->simul();
  rules->talking = true;
  prepare(5, true);
  EXPECT_TRUE(simul.isPaused());
  // The request to the server is held back while the opening dialog lasts, so "ready" is missing
  // here.
  EXPECT_EQ(heard(), "welcome, ");
  rules->talking = false;
  EXPECT_EQ(heard(), "ready, ");
  // Being ready isn't enough: the simulation stays paused until the server starts the area.
  EXPECT_TRUE(simul.isPaused());
  // The start time has already passed, so the simulation runs at once.
  areaBegins(5, GameTime::getGameTick() - 1);
  EXPECT_FALSE(simul.isPaused());
  EXPECT_EQ(param->curArea, 5);
  prepare(5);  // prepared again; the dialog isn't repeated
  EXPECT_EQ(heard(), "ready, ");

  // The hero's team is 0. A win by team 1 plays no closing dialog, while the win by team 0 below
  // does.
  areaEnds(5, 1);  // lost
  EXPECT_EQ(heard(), "");
  rules->talking = true;
  areaEnds(5, 0);
  prepare(6);  // while the previous area is still ending
  // The closing dialog of area 5 is still open, yet area 6 reports ready, so the two routines
  // don't wait for each other.
  EXPECT_EQ(heard(), "farewell, ready, ");
  EXPECT_FALSE(simul.isPaused());
  int64_t before = simul.getPauseUntil();
  areaBegins(6);
  // The simulation was already running, so starting area 6 must not move the end of the pause.
  EXPECT_EQ(simul.getPauseUntil(), before);
  EXPECT_EQ(param->curArea, 6);
  // One call for each of the three preparations, including the repeated one for area 5.
  EXPECT_EQ(rules->ui->games, 3);
}

TEST_F(BattleSceneParamTest, PreparesABattleWithoutAreas) {
  begin(make<GlobalFieldBattleParam>());
  prepare(0);
  EXPECT_EQ(heard(), "ready, ");
  EXPECT_EQ(rules->ui->games, 1);
}

TEST_F(BattleSceneParamTest, PlacesThePlayersWhenAnAreaIsPrepared) {
  begin(make<ExpDungeonBattleParam>());
  auto hero = enter(me);
  hero->monster()->setMoveDir(4);
  auto push = make<AreaPreparedNotify>();
  // The unknown unit comes first, so the test fails if it keeps later entries from being placed.
  for (uint64_t uid : {uint64_t(77), me}) {  // the first one doesn't exist on the client
    auto place = make<PosRotByTeamId>();
    place->monsterUid = uid;
    place->pos = {{3, 0, 4}, 90};
    push->positions.add(place);
  }
  controller->OnMsg(push);
  heard();
  EXPECT_EQ(hero->monster()->getPos(), Vector3(3, 0, 4));
  EXPECT_FLOAT_EQ(hero->monster()->getRot(), 90);
  EXPECT_LT((hero->getPos() - Vector3{3, 0, 4}).magnitude(), 0.01f);
  EXPECT_FALSE(hero->monster()->isMovingDesired());
}

TEST_F(BattleSceneParamTest, UnitsStopWhenTheAreaEnds) {
  begin(make<ExpDungeonBattleParam>());
  // Without this movement the final check would pass even if nothing stopped the unit.
  auto& wolf = *enter(7, 1)->monster();
  wolf.setMoveDir(4);
  areaEnds(5, 1);
  EXPECT_FALSE(wolf.isMovingDesired());
}

TEST_F(BattleSceneParamTest, AreaEndsWhenItsTasksAreDone) {
  team->quest = make<QuestTotalInfo>();
  // Area 6 has the task, so starting area 5 has nothing to finish.
  asMutable(field->areas[1]).tasks = {make<QuestTask>()};
  begin(make<ExpDungeonBattleParam>());
  areaBegins(5);
  areaBegins(6);
  EXPECT_EQ(heard(), "");
  ASSERT_TRUE(team->quest->findQuest(QuestInfo::customTaskQuestId));
  // Removing the quest stands for completing it, and the mode then asks the server to end area 6.
  team->quest->removeQuest(QuestInfo::customTaskQuestId);
  EXPECT_EQ(heard(), "area 6 done, ");
}

TEST_F(BattleSceneParamTest, WavesCountFromTheFirstArea) {
  begin(make<ExpDungeonBattleParam>());
  // 7 - 5 + 1 = 3. Without areas there is no first number to subtract, so the wave is 7 + 1 = 8.
  EXPECT_EQ(rules->getCurWaveNum(7), 3);
  field->areas = empty;
  EXPECT_EQ(rules->getCurWaveNum(7), 8);
}

TEST_F(BattleSceneParamTest, ResultIsDelayedExceptInFieldDungeons) {
  struct {
    BattleType type;
    bool inField, win, dead;
    const char* story;
    float seconds;
  } cases[] = {
      {BattleType::ExpDungeon, false, true, false, "won by 0, the end, ", 6},
      {BattleType::ExpDungeon, true, true, false, "won by 0, the end, ", 0},
      {BattleType::BossDungeon, false, false, true, "won by 1, ", 6},
      {BattleType::BossDungeon, false, true, true, "revive, won by 0, the end, ", 6},
      {BattleType::ExpDungeon, false, true, true, "won by 0, the end, ", 6},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.story);
    auto param = make<ExpDungeonBattleParam>();
    param->isFieldDungeon = c.inField;
    begin(param);
    // Set after begin(), which creates a new Rules for each case.
    rules->type = c.type;
    rules->postDungeonDlg = "the end";
    auto hero = enter(me), wolf = enter(7, 1);
    if (c.dead) hero->dead(nullptr, true, false);
    bool done = false;
    rules->setResult(*hero, c.win, [&] { done = true; });
    EXPECT_TRUE(rules->simul()->isPaused());
    float passed = 0;
    // Counts 0.1 seconds a frame and gives up at 20, so a callback that never comes fails the
    // check below instead of hanging.
    for (; !done && passed < 20; passed += 0.1f) frame();
    EXPECT_NEAR(passed, c.seconds, 0.6f);
    // The closing dialog is set in every case but missing after a defeat. Of the two dead winners,
    // only the one in the boss dungeon asks to be revived.
    EXPECT_EQ(heard(), c.story);
    EXPECT_TRUE(rules->simul()->isPaused());
    EXPECT_EQ(bool(wolf), c.inField);  // only the hero remains for the victory scene
    if (!c.inField) EXPECT_EQ(hero->character()->idleSeq(), c.win ? "victory_loop" : "defeat_loop");
  }
}

TEST_F(BattleSceneParamTest, ObserversUseTheParametersOfTheWatchedBattle) {
  auto watching = make<ObserverBattleParam>();
  watching->targetParam = make<ExpDungeonBattleParam>();
  begin(watching);
  EXPECT_EQ(rules->getParam<ExpDungeonBattleParam>(), watching->targetParam);
  // A base type matches as well: the watched parameters are those of an exp dungeon.
  EXPECT_TRUE(rules->isValid<DungeonBattleParam>());
  EXPECT_THROW(rules->getParam<ArenaBattleParam>(), Error);
  prepare(6);
  // curArea() reads the observer's own parameters, so preparing an area must update those too.
  EXPECT_EQ(rules->curArea(), 6);
}

}  // namespace
}  // namespace Kelvo
