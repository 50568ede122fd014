/*
 * Tests the push, store, vibration and web page features against a simulated platform. The tests
 * call the game's modules, run frames so that routines can continue, and then inspect what the
 * platform recorded. They also play its part by ending service tasks and raising events of the
 * push service or a web page. Settings and some static values are shared, so tests set what they
 * depend on and fixtures restore what would affect later tests.
 */
#include <atomic>

#include "engine/net/TestServer.h"
#include "engine/platform/TestDevice.h"
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TestFinger.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/platform/AppReviewMgr.h"
#include "Kelvo/platform/DeviceUtil.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/platform/NotificationSystem.h"
#include "Kelvo/PlayTest.h"

namespace Kelvo {
namespace {

// --- push notifications

struct NotificationTest : KelvoTest {
  // The server info must exist, since setTopic() writes into it. The tests set "news" but expect
  // "newsA", because the game asks getFCMTopic() for the name and doesn't use the field as it is.
  NotificationTest() {
    VersionCheckModule::testGame = true;
    module<VersionCheckModule>().serverstatus->ServerInfo = make<ServerInfoStatus>();
  }
  ~NotificationTest() override { VersionCheckModule::testGame = false; }
  static void setTopic(const Text& topic) { VersionCheckModule::Instance->serverstatus->ServerInfo->FCMTopic = topic; }
  static Text subscribed() { return settings().get("NotiPrevTopic", Text("")); }
  // Runs frames, and returns what the game requests from the service. `answers` selects how the tasks end; with None
  // they never do.
  ENUM(Answers, Good, Bad, None);
  // The default time is long enough for a service that never answers: leaving an old topic waits
  // three times for 5 seconds, which is 15 of the 30 seconds.
  List<Text> asked(Answers answers = Answers::Good, float seconds = 30) {
    List<Text> all = empty;
    for (float time = 0; time < seconds; time += 0.2f) {
      // The list is taken out before its tasks end, so requests that are added meanwhile go into a
      // new list and are handled in a later frame.
      for (auto& [what, task] : std::exchange(platform.push->requests, empty)) {
        all.add(what);
        if (answers != Answers::None) task->end(answers == Answers::Good);
      }
      frame(0.2f);
    }
    return all;
  }
  TestPlatform platform;
};

TEST_F(NotificationTest, SubscribesToTheTopicOfTheServer) {
  using enum Answers;
  // Each row gives the stored topic, the server's topic, the kind of answers, the expected
  // requests, the topic stored afterwards and the player's option. If "oldA" can't be left, it
  // stays stored and nothing is subscribed, so that the next start can try again. With the option
  // off, the start sends no requests at all.
  const struct {
    const char *before, *topic;
    Answers answers;
    List<Text> asked;
    const char* after;
    int option = 1;
  } cases[] = {
      {"", "news", Good, {"subscribe newsA"}, "newsA"},
      {"newsA", "news", Good, {}, "newsA"},
      {"oldA", "news", Good, {"delete token", "request token", "unsubscribe oldA", "subscribe newsA"}, "newsA"},
      {"oldA", "", Good, {"delete token", "request token", "unsubscribe oldA"}, ""},
      {"oldA", "news", Bad, {"delete token", "request token", "unsubscribe oldA"}, "oldA"},
      {"oldA", "news", None, {"delete token", "request token", "unsubscribe oldA"}, "oldA"},
      {"", "news", Bad, {"subscribe newsA"}, ""},
      {"oldA", "news", Good, {}, "oldA", 0},
  };
  for (auto& row : cases) {
    settings().set("notification", row.option);
    settings().set("NotiPrevTopic", Text(row.before));
    setTopic(row.topic);
    auto starting = ModuleManager::AddModule<NotificationSystem>();
    // A row with {} holds an absent list, which stands for no requests.
    EXPECT_EQ(asked(row.answers), row.asked.isAbsent() ? List<Text>(empty) : row.asked) << row.before << row.topic;
    // Holds even without answers, since each wait at the start has a time limit.
    EXPECT_TRUE(starting->done());
    EXPECT_EQ(subscribed(), row.after);
    // Released so that the next row runs Init() again with its own settings.
    ModuleManager::ReleaseModule<NotificationSystem>();
  }
}

TEST_F(NotificationTest, ReceivesTheRequestedToken) {
  settings().set("NotiPrevTopic", Text("oldA"));
  setTopic("news");
  auto starting = ModuleManager::AddModule<NotificationSystem>();
  // Init() is still busy leaving "oldA" here. The token arrives only because the handler is
  // registered before subscribe() is awaited.
  platform.push->onToken.raise("planted");
  asked();
  EXPECT_TRUE(starting->done());
  EXPECT_EQ(NotificationSystem::Instance->curPushToken().reveal(), "planted");
}

TEST_F(NotificationTest, AppliesChangesOfTheOptionOneAfterAnother) {
  setTopic("news");
  settings().set("NotiPrevTopic", Text("newsA"));
  auto& messages = module<NotificationSystem>();
  // The option is already on, so this must not cause a request.
  messages.optionControl(true);
  EXPECT_TRUE(asked().isEmpty());
  // Turning it off starts a routine that waits for the service. Turning it on again only changes
  // the wish, which the routine finds once the first request has ended. So one request is pending
  // at first, and the second follows after the answer.
  messages.optionControl(false);
  messages.optionControl(true);
  frame();
  EXPECT_EQ(platform.push->requests.size(), 1);
  EXPECT_EQ(asked(), (List<Text>{"unsubscribe newsA", "subscribe newsA"}));
  EXPECT_EQ(subscribed(), "newsA");
  messages.optionControl(false);
  EXPECT_EQ(asked(), List<Text>{"unsubscribe newsA"});
  EXPECT_EQ(subscribed(), "");
}

TEST_F(NotificationTest, DoesNotLogTheToken) {
  auto& messages = module<NotificationSystem>();
  EXPECT_TRUE(messages.curPushToken().reveal().isAbsent());
  // Discards earlier lines, so that the comparison below covers just what the token's arrival
  // logs: the names of two events, without the token that one of them receives.
  log.take();
  platform.push->onToken.raise("planted");
  EXPECT_EQ(messages.curPushToken().reveal(), "planted");
  EXPECT_EQ(log.take(), (std::vector<std::string>{"eventOpenPushNotification", "eventLinkUninstallCheck_And"}));
}

// --- store, partners and vibration

struct DeviceServicesTest : KelvoTest {
  // One of the tests replaces the build settings, which are global, so they are reset for the
  // tests that follow.
  ~DeviceServicesTest() override { KelvoBuildSetting::setInstance(nullptr); }
  TestPlatform platform;
};

TEST_F(DeviceServicesTest, AsksForARatingOnce) {
  auto& reviews = module<AppReviewMgr>();
  reviews.callAppReview();
  frame();
  // Nothing may be shown until the service has finished its preparation.
  EXPECT_FALSE(platform.review->shown);
  platform.review->prepared->end(true);
  frame();
  ASSERT_TRUE(platform.review->shown);
  // Cleared so that a second request for a rating would be noticed.
  platform.review->shown = nullptr;
  reviews.callAppReview();
  frame();
  EXPECT_FALSE(platform.review->shown);

  // Allows a rating again, so only the failed preparation can keep it from being shown.
  settings().set("alreadyappreview", 0);
  platform.review->prepared = ServiceTask::ended(false);
  reviews.callAppReview();
  frame();
  EXPECT_FALSE(platform.review->shown);
}

TEST_F(DeviceServicesTest, BuildStagesHaveTheirOwnPagesAndKeys) {
  auto editions = make<KelvoBuildSetting>();
  auto setting = editions->settings.add(make<KelvoBuildSetting::Setting>());
  setting->packageName_And = "game.kelvo";
  setting->reviewPage = "https://rate.example";
  setting->appsFlyerScheme = "kelvo";
  KelvoBuildSetting::setInstance(editions);
  PlatformUtil::OpenUpdatePage();
  PlatformUtil::OpenReviewPage();
  EXPECT_EQ(platform.device->opened, (List<Text>{"market://details?id=game.kelvo", "https://rate.example"}));
  EXPECT_EQ(AdModuleMgr::AppsFlyerScheme(), "kelvo");
  // No setting is left for the stage used before, and the expected result is an empty scheme, not
  // that of STAGE2.
  setting->runtimeStage = BuildStage::STAGE2;
  EXPECT_EQ(AdModuleMgr::AppsFlyerScheme(), "");
}

TEST_F(DeviceServicesTest, VibratesTheDevice) {
  MobileVibration::VibratePeek();
  MobileVibration::Vibrate({10, 20}, -1);
  // The first value comes from VibratePeek(), the other two from the pattern.
  EXPECT_EQ(platform.device->vibrations, (List<int64_t>{70, 10, 20}));
  MobileVibration::Cancel();
  EXPECT_TRUE(platform.device->vibrations.isEmpty());
  AppProgram::EnabledVibrate = false;
  AppProgram::DoVibrate();
  EXPECT_TRUE(platform.device->vibrations.isEmpty());
  // Also restores the static switch for later tests.
  AppProgram::EnabledVibrate = true;
  AppProgram::DoVibrate();
  EXPECT_EQ(platform.device->vibrations.size(), 1);
}

// --- web pages

struct WebWindowTest : KelvoTest {
  // The copied window registers itself as the instance when it wakes. It is closed at once,
  // because the tests expect it to be hidden until a page is shown.
  WebWindowTest() {
    create("events").add<EventSystem>();
    auto window = copy(*plainTemplate("ui/KelvoWebWindow")).get<KelvoWebWindow>();
    window->Close();
  }
  // Writes each event as a line of text, so that one comparison checks the kind, the values and
  // the order of the events.
  KelvoWebWindow::Listener listener() {
    return {.onEnd = [this](const Text& address) { events += "end " + address.str() + "\n"; },
            .onMessage = [this](const Text& message) { events += "message " + message.str() + "\n"; },
            .onError = [this](int status) { events += format("error {0}\n", status); },
            .onClose = [this] { events += "close\n"; }};
  }
  // Empties the record too, so each check sees only what happened since the last one.
  std::string takeEvents() { return std::exchange(events, {}); }
  std::string events;
  TestPlatform platform;
};

TEST_F(WebWindowTest, ReportsEventsOfThePage) {
  auto& window = *KelvoWebWindow::instance;
  EXPECT_FALSE(window.node().active());
  window.ShowWeb("https://a.example", true, listener());
  EXPECT_EQ(TestWebPage::shown->address, "https://a.example");
  // The bar with the close button takes a part of the height, but less than a fifth.
  EXPECT_LT(TestWebPage::shown->place.height, 1);
  EXPECT_GT(TestWebPage::shown->place.height, 0.8f);
  // Swapping the sides imitates a rotation. The place is corrected in the next frame by
  // onLateFrame().
  std::swap(screen.width, screen.height);
  frame();
  EXPECT_NEAR(TestWebPage::shown->place.width, 1, 0.01f) << "the page must fit the screen after a rotation";
  EXPECT_GT(TestWebPage::shown->place.height, 0.8f);
  std::swap(screen.width, screen.height);
  TestWebPage::shown->onFinished.raise(200, "https://a.example/");
  // The scheme occurs twice and must vanish in both places. Another host may send this, since the
  // listener names no allowed origin.
  TestWebPage::shown->onMessage.raise("app://close?app://1", "https://b.example");
  EXPECT_EQ(takeEvents(), "end https://a.example/\nmessage close?1\n");
  // Keeps the first page alive, so that it can still raise an event after it has been replaced.
  Ref<WebPage> old = TestWebPage::shown;

  window.ShowWeb("https://c.example", false, listener());
  old->onFinished.raise(404, "https://a.example/x");  // too late, since another page is shown
  EXPECT_EQ(takeEvents(), "");
  TestWebPage::shown->onFinished.raise(404, "https://c.example");
  EXPECT_EQ(takeEvents(), "error 404\n");
  EXPECT_FALSE(window.node().active());

  window.ShowWeb("https://d.example", true, listener());
  frame();
  tap(window.btnClose->node());
  EXPECT_FALSE(window.node().active());
  // The player's tap closes the window without a call to onClose, which is reserved for closing by
  // the page itself.
  EXPECT_EQ(takeEvents(), "");

  // The callback opens a second page while the first one is closing. closeAfter() then finds a
  // different page and must leave the window open.
  window.ShowWeb("https://e.example", false, {.onClose = [&] { window.ShowWeb("https://f.example", false); }});
  TestWebPage::shown->onClose.raise();
  EXPECT_EQ(TestWebPage::shown->address, "https://f.example");
  EXPECT_TRUE(window.node().active());
  window.Close();
  EXPECT_FALSE(TestWebPage::shown);
}

// Only the part before the path is compared, without regard to case. A longer host, a name before
// "@", another scheme or another port makes a different origin. In the last row both origins are
// empty and thus equal, yet the message is rejected, because an empty origin matches nothing.
TEST_F(WebWindowTest, AcceptsMessagesOnlyFromTheAllowedOrigin) {
  const struct {
    const char *allowedOrigin, *page;
    bool accepted;
  } cases[] = {
      {"https://a.example/api/", "https://A.example/done?x=1", true},
      {"https://a.example", "https://a.example", true},
      {"https://a.example", "https://a.example.evil.example", false},
      {"https://a.example", "https://a.example@evil.example/", false},
      {"https://a.example", "http://a.example", false},
      {"https://a.example", "https://a.example:81", false},
      {"https://a.example", "", false},
      {"", "", false},
  };
  for (auto& row : cases) {
    auto who = listener();
    who.allowedOrigin = row.allowedOrigin;
    KelvoWebWindow::instance->ShowWeb("https://start.example", false, who);
    TestWebPage::shown->onMessage.raise("app://hello", row.page);
    EXPECT_EQ(takeEvents(), row.accepted ? "message hello\n" : "") << row.allowedOrigin << " " << row.page;
  }
  KelvoWebWindow::instance->Close();
}

TEST_F(PlayTest, SignsInOnlyIfThePlatformConfirmsIt) {
  // Atomic, since the server may handle requests on another thread than the test.
  std::atomic<bool> signsIn = false;
  TestServer server([&](const std::string& request) {
    // Holds the result of the latest request, so it becomes true only when the right token
    // arrives.
    signsIn = request.ends_with("idToken=right");
    return TestServer::Response{TestServer::ok(R"({"resultCode": 1})")};
  });
  TestPlatform platform;
  KelvoBuildSetting::getSetting(BuildStage::INTERNAL)->enableAppleLogin = true;
  loadScene("LoginScene");
  for (auto* button : {"Btn_Yes", "Btn_Ok", "Btn_GotoLogin", "Btn_SelectLogin"}) press(button);
  // Set before the button is pressed, so that the login page and its allowed origin belong to the
  // test server.
  VersionCheckModule::Instance->testPlatformServer = server.url("");
  press("Btn_PlatformApple");
  ASSERT_TRUE(TestWebPage::shown);
  auto answer = [](const char* token) {
    return format("app://{{\"resultCode\": 0, \"userId\": \"7\", \"id_Token\": \"{0}\"}}", token);
  };
  TestWebPage::shown->onMessage.raise(answer("wrong"), "https://elsewhere.example/");
  // The answer from elsewhere must be ignored, which leaves the page open for the real one.
  ASSERT_TRUE(TestWebPage::shown);
  TestWebPage::shown->onMessage.raise(answer("right"), server.url("TovakPlatform/Account/AppleSignIn"));
  EXPECT_FALSE(TestWebPage::shown);
  // The page closes at once, but the request to the server takes time, so the test waits for it.
  EXPECT_TRUE(wait([&] { return signsIn.load(); }));
}

}  // namespace
}  // namespace Kelvo
