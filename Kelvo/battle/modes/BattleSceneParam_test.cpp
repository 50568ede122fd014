#include "Kelvo/battle/modes/BattleSceneParam.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/MainMenuWindow.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

namespace Kelvo {
namespace {

struct Screen : DungeonUI {
  void StartGame() override { ++games; }
  int games = 0;
};

// Keeps what a mode would send and show. Dialogs last until somebody ends them.
struct Rules : BattleSceneParam {
  BattleType battleType() const override { return type; }
  Live<DungeonUI> getUI() const override { return ui; }
  void doEnd(int winTeamFlag) override { story += format("won by {0}, ", winTeamFlag); }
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

struct Battle : WithBattle {
  Battle() {
    put<LevelDifferReduceTable>("0,1,1,1,1\n");
    field.type = BattleType::ExpDungeon;
    for (int area : {5, 6, 7}) {
      auto data = make<AreaData>();
      data->area = area;
      field.areas.add(data);
    }
    field.areas[0]->predialog = "welcome";
    field.areas[0]->postdialog = "farewell";
  }
  void TestBody() override {}
  using WithBattle::add, WithBattle::addPet, WithBattle::field, WithBattle::infoOf, WithBattle::put, WithBattle::world;
};

struct BattleSceneParamTest : KelvoTest {
  static constexpr uint64_t me = 900;

  BattleSceneParamTest() { team = signIn(me); }
  ~BattleSceneParamTest() override {
    if (controller) controller->Release(false);
    WorldProxy::instance = nullptr;
  }
  void begin(Ref<BattleParam> param) {
    rules = create("rules").add<Rules>();
    rules->ui = create("screen").add<Screen>();
    controller = create("controller").add<BattleController>();
    controller->start(controller->init(&battle.field, rules));  // no login module: it goes no further
    BattleSnapshot snapshot;
    snapshot.starttick = GameTime::getGameTick();
    snapshot.timeScale = 1;
    controller->build(&battle.field, param, snapshot);
    battle.world = &rules->simul()->world();
    rules->start();
  }
  Live<Combatant> enter(uint64_t uid, int side = 0) {
    auto info = Battle::infoOf("Crusader");
    info->Id = info->teamId = uid;
    return controller->worldProxy()->findCombatant(&battle.add(info, side));
  }
  void prepare(int area, bool needPause = false) {
    auto push = make<AreaPreparedNotify>();
    push->area = area;
    push->needPause = needPause;
    controller->OnMsg(push);
  }
  void begun(int area, int64_t startTick) {
    auto push = make<AreaStartedNotify>();
    push->area = area;
    push->startTick = startTick;
    controller->OnMsg(push);
  }
  void ended(int area, int winner) {
    auto push = make<AreaEndedNotify>();
    push->area = area;
    push->winTeamFlag = winner;
    controller->OnMsg(push);
  }
  std::string heard(int frames = 5) {
    for (int i = 0; i < frames; ++i) frame();
    return std::exchange(rules->story, {});
  }

  Battle battle;
  Ref<TeamInfo> team;
  Live<BattleController> controller;
  Live<Rules> rules;
};

TEST_F(BattleSceneParamTest, TheServerLeadsThroughTheAreas) {
  auto param = make<ExpDungeonBattleParam>();
  begin(param);
  auto& simul = *rules->simul();
  rules->talking = true;
  prepare(5, true);
  EXPECT_TRUE(simul.isPaused());
  EXPECT_EQ(heard(), "welcome, ");
  rules->talking = false;
  EXPECT_EQ(heard(), "ready, ");
  EXPECT_TRUE(simul.isPaused());
  begun(5, GameTime::getGameTick() - 1);
  EXPECT_FALSE(simul.isPaused());
  EXPECT_EQ(param->curArea, 5);
  prepare(5);  // once more: the dialog is known
  EXPECT_EQ(heard(), "ready, ");

  ended(5, 1);  // lost
  EXPECT_EQ(heard(), "");
  rules->talking = true;
  ended(5, 0);
  prepare(6);  // while the last one still ends
  EXPECT_EQ(heard(), "farewell, ready, ");
  EXPECT_FALSE(simul.isPaused());
  int64_t before = simul.getPauseUntil();
  begun(6, -1);
  EXPECT_EQ(simul.getPauseUntil(), before);
  EXPECT_EQ(param->curArea, 6);
  EXPECT_EQ(rules->ui->games, 3);
}

TEST_F(BattleSceneParamTest, ABattleWithoutAreasIsPreparedToo) {
  begin(make<GlobalFieldBattleParam>());
  prepare(0);
  EXPECT_EQ(heard(), "ready, ");
  EXPECT_EQ(rules->ui->games, 1);
}

TEST_F(BattleSceneParamTest, PlayersStandWhereAnAreaBegins) {
  begin(make<ExpDungeonBattleParam>());
  auto hero = enter(me);
  hero->monster()->setMoveDir(4);
  auto push = make<AreaPreparedNotify>();
  for (uint64_t uid : {uint64_t(77), me}) {  // the first one isn't in sight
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
}

TEST_F(BattleSceneParamTest, AnAreaWithTasksIsDoneWithThem) {
  team->quest = make<QuestTotalInfo>();
  battle.field.areas[1]->tasks = {make<QuestTask>()};
  begin(make<ExpDungeonBattleParam>());
  begun(5, -1);
  begun(6, -1);
  EXPECT_EQ(heard(), "");
  ASSERT_TRUE(team->quest->findQuest(QuestInfo::customTaskQuestId));
  team->quest->removeQuest(QuestInfo::customTaskQuestId);
  EXPECT_EQ(heard(), "area 6 done, ");
}

TEST_F(BattleSceneParamTest, WavesCountFromTheFirstArea) {
  begin(make<ExpDungeonBattleParam>());
  EXPECT_EQ(rules->getCurWaveNum(7), 3);
  battle.field.areas = empty;
  EXPECT_EQ(rules->getCurWaveNum(7), 8);
}

TEST_F(BattleSceneParamTest, AResultTakesItsTimeButNotInsideAField) {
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
    rules->type = c.type;
    rules->postDungeonDlg = "the end";
    auto hero = enter(me), wolf = enter(7, 1);
    if (c.dead) hero->dead(nullptr, true, false);
    bool done = false;
    rules->setResult(*hero, c.win, [&] { done = true; });
    EXPECT_TRUE(rules->simul()->isPaused());
    float passed = 0;
    for (; !done && passed < 20; passed += 0.1f) frame();
    EXPECT_NEAR(passed, c.seconds, 0.6f);
    EXPECT_EQ(heard(), c.story);
    EXPECT_TRUE(rules->simul()->isPaused());
    EXPECT_EQ(bool(wolf), c.inField);  // only the hero is left for the last scene
    controller->Release(false);
    for (auto* node : {&controller->node(), &rules->ui->node(), &rules->node()}) destroyNow(*node);
  }
}

TEST_F(BattleSceneParamTest, ParametersAreThoseOfTheBattleThatIsWatched) {
  auto watching = make<ObserverBattleParam>();
  watching->targetParam = make<ExpDungeonBattleParam>();
  begin(watching);
  EXPECT_EQ(rules->getParam<ExpDungeonBattleParam>(), watching->targetParam);
  EXPECT_TRUE(rules->isValid<DungeonBattleParam>());
  EXPECT_THROW(rules->getParam<ArenaBattleParam>(), Error);
  prepare(6);
  EXPECT_EQ(rules->curArea(), 6);
}

}  // namespace
}  // namespace Kelvo
