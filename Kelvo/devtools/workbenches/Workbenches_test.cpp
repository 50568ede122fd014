/*
 * Tests the workbenches at three levels. Flight and CameraOrbit get made-up inputs without any
 * scene, components such as LifeCycleLogger and SyncTestor run on nodes that the test steps or
 * waits for, and BenchTest opens whole scenes with a server. There, open() sets the arguments
 * before loading, since the scenes read them while they start, and makeCharacter() has to come
 * first where a field is to be entered by signing in.
 */
#include "Kelvo/devtools/workbenches/Workbenches.h"

#include <gmock/gmock.h>

#include "engine/net/TestServer.h"
#include "engine/platform/Device.h"
#include "engine/ui/Label.h"
#include "engine/view/Screen.h"
#include "engine/view/Window.h"
#include "host/HostChecks.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/devtools/TestSelectWindow.h"
#include "Kelvo/devtools/workbenches/CameraClick.h"
#include "Kelvo/devtools/workbenches/CameraOrbit.h"
#include "Kelvo/devtools/workbenches/CharacterTester.h"
#include "Kelvo/devtools/workbenches/LifeCycleLogger.h"
#include "Kelvo/devtools/workbenches/ModelLoadTest.h"
#include "Kelvo/devtools/workbenches/ModelView.h"
#include "Kelvo/devtools/workbenches/SampleControl.h"
#include "Kelvo/devtools/workbenches/SyncTestor.h"
#include "Kelvo/devtools/workbenches/TestConnectWindow.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/models/ModelChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;

// --- cameras

constexpr ButtonState down{true, true, false}, held{true, false, false}, up{false, false, true};

// Rotations leave rounding errors, so positions and directions are compared with a tolerance.
bool isAt(const Vector3& a, const Vector3& b) { return Vector3::Distance(a, b) < 1e-3f; }

TEST(SampleControl, TheGroundFollowsTheMouse) {
  SampleControl::Flight flight;
  flight.begin({0, 10, 0}, Quaternion::Euler(60, 90, 0));  // looks east and down
  flight.step({.mouse = {100, 100}, .left = down});
  // Moved by (10, 20) at a rate of 0.1: 2 along frontVec (1, 0, 0) and 1 along rightVec (0, 0, -1)
  // are subtracted, which gives (-2, 10, 1). The height stays.
  flight.step({.mouse = {110, 120}, .left = held});
  EXPECT_TRUE(isAt(flight.pos, {-2, 10, 1})) << toText(flight.pos);
  flight.step({.mouse = {200, 200}, .left = up});
  flight.step({.mouse = {300, 300}});
  EXPECT_TRUE(isAt(flight.pos, {-2, 10, 1}));

  flight.step({.mouse = {0, 0}, .right = down});
  // -450 pixels at 0.2 degrees each turn the view by -90 degrees, from east to north.
  flight.step({.mouse = {-450, 0}, .right = held});
  EXPECT_TRUE(isAt(flight.rightVec, Vector3::back)) << "rightVec must not change before the drag ends";
  flight.step({.mouse = {-450, 0}, .right = up});
  EXPECT_TRUE(isAt(flight.rightVec, Vector3::right)) << toText(flight.rightVec);
  EXPECT_TRUE(isAt(flight.frontVec, Vector3::forward));

  flight.step({.home = down});
  EXPECT_EQ(flight.pos, Vector3(0, 10, 0));
  EXPECT_TRUE(isAt(flight.frontVec, Vector3::right));
}

TEST(SampleControl, SpeedAndZoomHaveBounds) {
  SampleControl::Flight flight;
  // 0.2 goes down one step to 0.1 and stays there, and 0.95 is cut to 1 instead of reaching 1.05.
  const struct {
    float before;
    DesktopInput input;
    float after;
  } speeds[] = {{0.2f, {.minus = down}, 0.1f}, {0.1f, {.minus = down}, 0.1f}, {0.95f, {.plus = down}, 1}};
  for (auto& row : speeds) {
    flight.moveRate = row.before;
    flight.step(row.input);
    EXPECT_FLOAT_EQ(flight.moveRate, row.after);
  }
  // The limit is checked before the step, so 1.95 still moves and 2.05 doesn't. The last row
  // starts at the far limit, where rolling forward is allowed, and a wheel value of 3 moves the
  // camera by one unit only.
  const struct {
    float before, wheel;
    Vector3 moved;
  } zooms[] = {{1.95f, 1, {0, 0, 1}}, {2.05f, 1, {}}, {-9.95f, -1, {0, 0, -1}}, {-10, -1, {}}, {-10, 3, {0, 0, 1}}};
  for (auto& row : zooms) {
    flight.begin({}, {});
    flight.zoomValue = row.before;
    flight.step({.wheel = row.wheel});
    EXPECT_TRUE(isAt(flight.pos, row.moved)) << row.before;
  }
}

TEST(CameraOrbit, CirclesItsTarget) {
  const Vector3 centre{0, 1, 0};
  const CameraOrbit::Place start{{0, 1, -5}, {}};
  CameraOrbit orbit;
  auto at = start;
  // 90 steps of 0.05 s are 4.5 s, which at 20 degrees per second make a quarter circle.
  for (int i = 0; i < 90; ++i) at = orbit.step(at, centre, {}, {}, 0.05f);
  EXPECT_TRUE(isAt(at.pos, {-5, 1, 0})) << "must rotate by 20 degrees per second, position: " << toText(at.pos);
  EXPECT_TRUE(isAt(at.rot * Vector3::forward, Vector3::right));

  at = orbit.step(start, centre, {.arrows = {-0.9f, 0}}, {}, 0.5f);
  EXPECT_TRUE(isAt(at.pos, {-5, 1, 0})) << toText(at.pos);
  // No time passes, so only the drag can move the camera. The distance of 5 must survive it.
  at = orbit.step(start, centre, {.left = held}, {0, 60}, 0);
  EXPECT_GT(std::abs(at.pos.y - 1), 1) << "a vertical drag must change the height";
  EXPECT_NEAR(Vector3::Distance(at.pos, centre), 5, 1e-3f);

  orbit.autoRotate = false;
  EXPECT_TRUE(isAt(orbit.step(start, centre, {.plus = held}, {}, 0.1f).pos, {0, 1, -4}));
  // 0.1 s brought the camera 1 nearer, so 0.46 s would leave only 0.4 of the 5. Such a step is
  // dropped whole, not shortened.
  EXPECT_TRUE(isAt(orbit.step(start, centre, {.plus = held}, {}, 0.46f).pos, start.pos))
      << "the camera must keep its least distance";
}

// --- components

struct WorkbenchTest : KelvoTest {};

TEST_F(WorkbenchTest, LogsLifecycleEvents) {
  auto& hero = create("Hero");
  // Inactive until the fields of the logger are set, so that the events come after eventsToReceive
  // is known.
  hero.setActive(false);
  auto& logger = hero.add<LifeCycleLogger>();
  logger.DebugText = "x";
  logger.eventsToReceive = "onBegin;onDisable;onDestroy";
  log.take();
  hero.setActive(true);
  frame();
  hero.setActive(false);
  destroyNow(hero);
  std::vector<std::string> lines;
  for (auto* event : {"onBegin", "onDisable", "onDestroy"})
    lines.push_back(format("[LifeCycleLogger] Hero x {0} ", event));
  // The whole log is compared, so a line for an event outside eventsToReceive would fail the test.
  EXPECT_EQ(log.take(), lines);
}

TEST_F(WorkbenchTest, AnimationRunsInRealTime) {
  ModelRows rows;
  ModelLoader::install();
  auto hero = Character::create(1, RaceType("Crusader"), {}, {});
  auto& tester = hero->model->add<CharacterTester>();
  tester.chr = hero;
  tester.Set("idle");  // a clip of two seconds
  auto time = [&] { return tester.testani->time(); };
  // Stops the game's clock, so that progress of the clip below can only come from real time.
  frameTime.timeScale = 0;
  frame(0.5f);
  EXPECT_EQ(time(), 0) << "must not advance while paused";
  tester.playing = true;
  for (int i = 0; i < 3; ++i) frame(0.5f);
  EXPECT_FLOAT_EQ(time(), 1.5f);
  // Choosing the clip that is already shown must not restart it.
  tester.Set("idle");
  EXPECT_FLOAT_EQ(time(), 1.5f);
  frameTime.timeScale = 1;
  // 1.5 + 0.5 reaches the end of the clip of two seconds, which wraps to 0 and goes on playing.
  frame(0.5f);
  EXPECT_EQ(time(), 0);
  EXPECT_TRUE(tester.playing);
  tester.wrapmode = Wrap::Once;
  // Six frames make 3 seconds, past the end: with Wrap::Once the time stays at 2 and playing is
  // cleared.
  for (int i = 0; i < 6; ++i) frame(0.5f);
  EXPECT_EQ(time(), 2);
  EXPECT_FALSE(tester.playing);
  hero->destroy();
  frame();
}

TEST_F(WorkbenchTest, LoadingIsMeasured) {
  ModelRows rows;
  ModelLoader::install();
  auto& test = create("test").add<ModelLoadTest>();
  test.res = {Ref<Node>(make<Node>("box"))};
  test.races = {RaceType("Crusader")};
  frame();
  // Returns the lines logged and the number of scene roots added by one action, including the
  // frame in which it takes effect.
  auto press = [&](auto act) {
    log.take();
    size_t before = sceneRoots().size();
    act();
    frame();
    return std::pair(log.take(), sceneRoots().size() - before);
  };
  auto [one, made] = press([] { input().fingerDown(0, {}); });
  EXPECT_THAT(one, ElementsAre(MatchesRegex("box [0-9]+"), MatchesRegex("Crusader [0-9]+")));
  EXPECT_EQ(made, 2u);
  // Expects one line for the whole hundred and no Crusader, since this button multiplies only the
  // nodes in res.
  auto [many, madeMany] = press([] { input().keyDown(rightMouseButton); });
  EXPECT_THAT(many, ElementsAre(MatchesRegex("box [0-9]+")));
  EXPECT_EQ(madeMany, 100u);
}

struct SyncTestorTest : ServerTest {};

TEST_F(SyncTestorTest, MarkerFollowsThePositionOnTheServer) {
  server.on<GetMoveState>([](auto& request) {
    auto reply = make<GetMoveState::Result>();
    // The uid comes back as x, so the position of the marker shows which request was answered.
    reply->pos = {float(request.monsterUid), 0, 5};
    return reply;
  });
  auto& marker = create("marker").add<SyncTestor>();
  marker.monsterUid = 7;
  marker.refreshDelay = 0.1f;
  EXPECT_TRUE(wait([&] { return marker.node().worldPos() == Vector3(7, 0, 5); }));
  marker.monsterUid = 8;
  EXPECT_TRUE(wait([&] { return marker.node().worldPos().x == 8; }));

  // From here on the server gives no reply. The requests recorded so far are dropped, so that the
  // two awaited below are new ones.
  server.on<GetMoveState>([](auto&) { return nullptr; });
  server.take<GetMoveState>();
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(sent<GetMoveState>()) << "must send the next request without a reply";
}

// --- whole scenes

struct BenchTest : PlayTest {
  using PlayTest::PlayTest;
  // Creates a character for the guest account of this device.
  void makeCharacter() {
    Auth who;
    // This has to be the account that the guest login of the device will use, so its number is
    // derived from the same device id.
    who.userNid = uint64_t(int64_t(Uid::getDeterministicHashCode(GameClient::deviceId().reveal())));
    who.packetver = SerializerHelper::version;
    AuthToGameServer come;
    come.userNid = who.userNid;
    // Signing in takes two steps: the login port gives an otp, and the game server exchanges it
    // for the authKey that the client needs to create a team.
    come.otp = host::PlainClient("127.0.0.1:" + std::to_string(server->loginPort)).ask(who)->otp;
    host::PlainClient client(server->gameAddress.str());
    client.authKey = client.ask(come)->authKey.reveal();
    CreateTeam wish;
    wish.teamname = "Ann";
    wish.raceType = RaceType("Crusader");
    ASSERT_EQ(client.ask(wish)->teamlist.size(), 1);
  }
  void open(const char* scene, List<Text> arguments) {
    Workbenches::arguments = std::move(arguments);
    ASSERT_TRUE(loadScene(scene));
    engine.step(fingerFrame);
  }
};

TEST_F(BenchTest, ShowsAFieldWithoutABattle) {
  open("FieldView", {"forest"});
  // Makes a condition for wait(). The loading canvas has to be gone as well, so that the input
  // below comes after loading.
  auto isShown = [](const char* field) {
    return
        [field] { return BattleStage::instance && BattleStage::instance->fieldId == field && !seen("LoadingCanvas"); };
  };
  ASSERT_TRUE(wait(isShown("forest"))) << lastLines(80);
  auto control = find<SampleControl>();
  auto start = control->flight.pos;
  drag({640, 360}, {740, 360});
  // The ground goes right with the mouse, so the camera itself goes left.
  EXPECT_LT(control->flight.pos.x, start.x);
  wheel.turn(-1);
  engine.step(fingerFrame);
  // The camera looks down at a slant, so moving back also lifts it.
  EXPECT_GT(control->flight.pos.y, start.y);

  press("fieldId");
  type("camp");
  EXPECT_EQ(control->nextSceneIndex, 0);
  press("Btn_Go");
  ASSERT_TRUE(wait(isShown("camp"))) << lastLines(80);
  for (auto key : {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit2}) type(key);
  EXPECT_EQ(control->nextSceneIndex, 32);
  type(Key::R);  // ignored, since there are fewer scenes
  EXPECT_TRUE(equalsIgnoreCase(activeScene(), "camp"));
  // 32 already has two digits, so 2 replaces it and R opens ModelView.
  type(Key::Digit2);
  type(Key::R);
  EXPECT_TRUE(wait([] { return activeScene() == Workbenches::names()[2]; }));
}

TEST_F(BenchTest, ModelViewShowsAnimationsAndTakesScreenshots) {
  Window window(engine, {.headless = true});
  open("ModelView", {"Crusader", "run"});
  auto view = find<ModelView>();
  ASSERT_TRUE(wait([&] { return bool(view->model()); })) << lastLines(80);
  auto tester = view->model()->model->get<CharacterTester>();
  EXPECT_EQ(tester->testani->name, "run");
  press("Btn_Step");
  EXPECT_FALSE(tester->playing);
  // Item_00 is the first clip of the model, which must differ from run, or the choice would prove
  // nothing.
  press("Btn_Animation");
  press("TestSelectWindow(Clone)/Item_00");
  EXPECT_EQ(tester->testani->name, view->model()->GetAllAnimClips()[0]);
  EXPECT_NE(tester->testani->name, "run");
  press("Btn_Photo");
  engine.step(fingerFrame);
  auto folder = files::dataFolder() + "/ScreenShot";
  auto photos = files::list(folder);
  ASSERT_EQ(photos.size(), 1);
  auto photo = Texture::decode(files::read(folder + "/" + photos[0].str()));
  EXPECT_EQ(photo->width(), screen.width);
}

TEST_F(BenchTest, FieldStartEntersTheFieldDirectly) {
  makeCharacter();
  open("FieldStart", {"forest"});
  ASSERT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  // Release must have removed the window and its cover, while the session and the selected team
  // stay for reconnecting.
  EXPECT_FALSE(find<TestConnectWindow>());
  EXPECT_FALSE(LogInWindow::instance);
  EXPECT_TRUE(TestConnectWindow::CheckReconnectable());

  auto& marker = create("marker").add<SyncTestor>();
  marker.monsterUid = hero()->getUid();
  marker.refreshDelay = 0;
  EXPECT_TRUE(wait([&] { return Vector3::Distance(marker.node().worldPos(), hero()->getPos()) < 0.1f; }));
}

TEST_F(BenchTest, FieldStartAsksForTheDifficultyOfADailyDungeon) {
  makeCharacter();
  server->loop.post([this] { server->accounts.character("Ann")->team->level = 30; });
  // Takes the dungeon of the current weekday, on a Monday watch_monday, so that the test doesn't
  // depend on the day it runs.
  auto today = "watch_" + lower(toText(DayOfWeek(TimeUtil::getSecsOfDay().second)));
  open("FieldStart", {today});
  press("TestSelectWindow(Clone)/Item_02");
  EXPECT_TRUE(wait([&] { return isIn(today.c_str()) && !find<TestConnectWindow>(); })) << lastLines(80);
}

struct ManagersBench : BenchTest {
  ManagersBench() : BenchTest({.managers = true}) {}
};

TEST_F(ManagersBench, FieldStartBeginsAFlagBattle) {
  makeCharacter();
  open("FieldStart", {"bannerfield"});
  ASSERT_TRUE(wait([] { return isIn("bannerfield") && !find<TestConnectWindow>(); })) << lastLines(80);
  // Ends the battle by a cheat, so that the test needn't play it; the hero must then be back in
  // the camp.
  auto command = make<CheatServerCommand>();
  command->cmd = "guildpvp.endbattle";
  NetMsgExtension::Request(command);
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines(80);
}

struct ClosedField : BenchTest, testing::WithParamInterface<const char*> {};

TEST_P(ClosedField, ShowsAMessage) {
  makeCharacter();
  open("FieldStart", {GetParam()});
  ASSERT_TRUE(wait([] { return MessageWindow::isMessageWindowActive(); })) << lastLines(80);
  // The window goes while its message stays, so the player can still read and close it.
  EXPECT_TRUE(wait([] { return !find<TestConnectWindow>(); }));
  press("Btn_Ok");
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());
}
// The level of the hero is too low, or an opponent is missing.
INSTANTIATE_TEST_SUITE_P(Bench, ClosedField, testing::Values("lair_thursday", "vault", "arena"));

TEST_F(BenchTest, FailedSignInShowsAMessage) {
  // Answers each request with a result code that the sign-in has to take as a failure.
  TestServer refuses([](auto&) { return TestServer::Response{TestServer::ok(R"({"resultCode": 1})")}; });
  ModuleManager::AddModule<VersionCheckModule>();
  // The server can only be replaced once the module is there. Show keeps modules that already run,
  // so the window then signs in at this one.
  ASSERT_TRUE(wait([] { return VersionCheckModule::Instance->Initialized(); }));
  VersionCheckModule::Instance->testPlatformServer = refuses.url("");
  auto window = TestConnectWindow::Show(nullptr);
  auto isMessageShown = [] {
    auto message = MessageWindow::GetMessageWindow();
    return message && message->tmp_msg->text() == LocalStringMgr::getString("messagewindow", "platformserver failed");
  };
  ASSERT_TRUE(wait(isMessageShown)) << lastLines(80);
  press("Btn_Ok");
  EXPECT_FALSE(isMessageShown());
  // The cover of the failed sign-in is still open, which makes Show return null.
  EXPECT_FALSE(TestConnectWindow::Show(nullptr)) << "must not open twice";

  // An empty server list leads to the same message, here without asking a server.
  LoginModule::Instance->SetStep(make<LoginStep::User>());  // a user without any game server
  window->SelectGameServer();
  EXPECT_TRUE(isMessageShown());
}

TEST_F(BenchTest, OpensTheCreateWindowIfThereIsNoCharacter) {
  // There is no makeCharacter() here, so SelectTeam finds no last team, releases the window and
  // loads the create scene.
  EXPECT_TRUE(TestConnectWindow::Show(nullptr));
  EXPECT_TRUE(wait([] { return bool(seen("CreateWindow")); })) << lastLines(80);
  EXPECT_FALSE(find<TestConnectWindow>());
}

TEST_F(BenchTest, UnknownArgumentQuitsWithAMessage) {
  for (auto* scene : {"FieldView", "FieldStart", "ModelView", "ModelLoad"}) {
    // The same program goes on to the next scene, so the reason and the quitting flag are reset
    // for each one.
    Workbenches::quitReason.clear();
    open(scene, {"nowhere"});
    EXPECT_TRUE(wait([] { return application().quitting; })) << lastLines(80);
    EXPECT_THAT(Workbenches::quitReason, HasSubstr("nowhere")) << scene;
    application().quitting = false;
  }
}

struct NewcomerTest : BenchTest {
  NewcomerTest() : BenchTest({}, false) {}
};

TEST_F(NewcomerTest, AutoTesterReachesTheSecondQuest) {
  open("AutoTest", {});
  auto hasSecondQuest = [] {
    // The team and the quest manager may not exist until the tester has signed in, so both are
    // checked before use.
    auto team = Session::getTeamInfo();
    auto quest = QuestManager::instance ? QuestManager::instance->activeQuest() : nullptr;
    return team && quest && team->quest->mainQuestId() > 1;
  };
  EXPECT_TRUE(wait(hasSecondQuest, 150)) << lastLines(80);
}

}  // namespace
}  // namespace Kelvo
