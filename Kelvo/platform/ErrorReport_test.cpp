/*
 * Follows error reports from the logger or the form up to the HTTP request, and checks what a
 * server receives. The fixture points the report URL at an Inbox, a local server that keeps raw
 * requests, and read() turns those into maps of parts. Uploads need frames and other threads, so
 * the tests drive the game with wait() until enough reports are there. The manager form, the issue
 * tracker and a whole game session have tests of their own. Since the device id, the screen
 * capture and testGame are global, the fixture's destructor puts them back.
 */
#include <chrono>
#include <map>
#include <mutex>

#include "engine/net/TestServer.h"
#include "engine/platform/TestDevice.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/login/LoginMappingKey.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/platform/ErrorLineChecker.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/platform/ErrorReportUI.h"
#include "Kelvo/platform/LogWriter.h"
#include "Kelvo/platform/MaskSecrets.h"
#include "Kelvo/platform/RedmineReporter.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/windows/Toast.h"

namespace Kelvo {
namespace {

// The parts of an uploaded report, by name. Archives are replaced by the text in them.
using Report = std::map<std::string, std::string>;

// Expects a multipart request. The header names the boundary, and in the body it has two more
// dashes in front, so the first match is the start of the first part. A part's content lies
// between the blank line after its headers and the line break before the next boundary.
Report read(const std::string& request) {
  Report report;
  auto at = request.find("boundary=") + 9;
  auto boundary = "--" + request.substr(at, request.find("\r\n", at) - at);
  for (at = request.find(boundary, at); at != request.npos;) {
    auto name = request.find("name=\"", at), body = request.find("\r\n\r\n", at),
         end = request.find("\r\n" + boundary, at + 1);
    // The closing boundary has no other after it, so the search for end fails there and the loop
    // stops.
    if (end == request.npos || name > body) break;
    name += 6;
    auto key = request.substr(name, request.find('"', name) - name);
    auto content = request.substr(body + 4, end - body - 4);
    // Only the first entry is read, and its name replaces the archive's: the part deepLog.zip gets
    // the key deepLog.txt.
    if (key.ends_with(".zip")) {
      ZipReader zip(Bytes(content.begin(), content.end()));
      auto text = zip.read(0);
      key = zip.entries()[0].name.str();
      content.assign(text.begin(), text.end());
    }
    report[key] = content;
    at = end + 2;
  }
  return report;
}

// A server that collects uploads.
struct Inbox {
  std::vector<std::string> take() {
    std::lock_guard lock(guard);
    return std::exchange(requests, {});
  }
  std::mutex guard;
  std::vector<std::string> requests;
  std::string answer = TestServer::ok("");
  // Declared last, so the server starts after the members its handler uses, and ends before them.
  TestServer server{[this](const std::string& request) {
    std::lock_guard lock(guard);
    requests.push_back(request);
    return TestServer::Response{answer};
  }};
};

Ref<Texture> greyScreen() {
  auto pixels = List<uint8_t>::filled(8 * 8 * 4, 128);
  return make<Texture>(8, 8, Bytes(pixels.begin(), pixels.end()));
}

// Passes the log to the game, as outside of tests.
struct Console {
  Console() { Logger::add(console); }
  ~Console() { Logger::remove(console); }
  std::shared_ptr<Logger::Output> console = std::make_shared<Logger::ConsoleOutput>();
};

struct ErrorReportTest : KelvoTest {
  ErrorReportTest() {
    GameClient::setDeviceId(Text("test-device"));
    setScreenCapture(greyScreen);
    VersionCheckModule::testGame = true;
    auto& info = module<VersionCheckModule>().serverstatus->ServerInfo;
    info = make<ServerInfoStatus>();
    info->CrashReport = make<CrashReport>();
    info->CrashReport->URL = "there is one";
    info->ErrorReportUrl = inbox.server.url("errors");
    module<ErrorReportModule>();
    module<LogWriter>();
  }
  ~ErrorReportTest() override {
    VersionCheckModule::testGame = false;
    setScreenCapture(nullptr);
    GameClient::setDeviceId({});
  }
  // Sleeps at least 1 ms for 0.01 s of game time, so the 60 s limit of an upload, 6000 frames,
  // leaves the server at least 6 s of real time to answer. Returns false when its own limit, 60 s
  // of real time, is over.
  bool wait(const std::function<bool()>& isSo) {
    for (auto end = Clock::now() + std::chrono::seconds(60); Clock::now() < end;) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // or the time limit of a report could expire
      frame(0.01f);
      if (isSo()) return true;
    }
    return false;
  }
  // Waits for the next reports, and returns them in order.
  std::vector<Report> reports(size_t count) {
    // Can return fewer reports after the time limit, or more if several arrive together, so tests
    // compare the size before they use an index.
    std::vector<Report> got;
    wait([&] {
      for (auto& request : inbox.take()) got.push_back(read(request));
      return got.size() >= count;
    });
    return got;
  }
  std::vector<std::string> subjects(size_t count) {
    std::vector<std::string> found;
    for (auto& report : reports(count)) found.push_back(report["subject"]);
    return found;
  }
  using Clock = std::chrono::steady_clock;
  using Subjects = std::vector<std::string>;
  TestPlatform platform;
  Inbox inbox;
  Console console;
};

// Nine calls give two reports. Plain log lines, warnings, the [DONTSEND] mark and the title
// not_manager lead to none, and a repeated title counts once even with another stack. ReportAuto()
// would tell stack 1 and stack 2 apart, so that last rule is kept before it, in LogWriter.
TEST_F(ErrorReportTest, ReportsEachErrorOnceByItsTitle) {
  Logger::log("before");
  Logger::error("[DONTSEND]known already");
  Logger::warning("no error");
  Logger::error("not_manager");
  for (int i = 0; i < 2; ++i) Logger::error("broken");
  LogWriter::Instance->sendLog("told directly", "stack 1");
  LogWriter::Instance->sendLog("told directly", "stack 2");
  LogWriter::Instance->sendLog("not_manager", "");
  auto got = reports(2);
  ASSERT_EQ(got.size(), 2u);
  EXPECT_EQ(got[0]["subject"], "broken");
  EXPECT_EQ(got[0]["reporter"], "NotLoggedIn");
  EXPECT_EQ(got[0]["isManager"], "False");
  EXPECT_EQ(got[0]["stage"], "INTERNAL");
  EXPECT_TRUE(Texture::decode(bytesOf(got[0]["screenshot.jpg"])));
  for (auto* line : {"Log\tbefore", "Error\t[DONTSEND]known already", "Warning\tno error", "Error\tbroken"})
    EXPECT_NE(got[0]["deepLog.txt"].find(line), std::string::npos) << line;
  EXPECT_EQ(got[1]["subject"], "told directly");
  EXPECT_TRUE(got[1]["desc"].starts_with("stack 1\n\nStacktrace")) << got[1]["desc"];

  // Without a URL the log isn't kept, but explicit reports are still sent.
  LogWriter::Instance->SetReportUrl("");
  auto kept = LogWriter::Instance->GetDeepLog();
  Logger::error("unheard");
  LogWriter::Instance->sendLog("heard", "");
  // Uploads come in order, so a report wrongly queued above would show up here before this one.
  EXPECT_EQ(subjects(1), Subjects{"heard"});
  EXPECT_EQ(LogWriter::Instance->GetDeepLog(), kept);
}

TEST_F(ErrorReportTest, PicturesShowNoTransferCode) {
  auto& node = create("code");
  node.setActive(false);
  // isTransferCodeShown() looks at instance alone, so the test sets it by hand on a node that
  // stays inactive. An empty picture leaves out the whole part.
  LoginMappingKeyDisplayPopUp::instance = node.add<LoginMappingKeyDisplayPopUp>();
  Logger::error("while the code is shown");
  auto got = reports(1);
  ASSERT_EQ(got.size(), 1u);
  EXPECT_FALSE(got[0].contains("screenshot.jpg"));
}

// An error in each frame must not fill the queue or the memory.
TEST_F(ErrorReportTest, SendsReportsOneAfterAnother) {
  int pictures = 0;
  // The lambda captures nothing and reaches the local counter through this static pointer, which
  // is set anew in each run.
  static int* taken;
  taken = &pictures;
  setScreenCapture([] { return ++*taken, greyScreen(); });
  // No frame passes in this loop, so nothing leaves the queue: the texts 0 to 9 fill it and the
  // other 40 are dropped.
  for (int i = 0; i < 50; ++i) ErrorReportModule::Instance->ReportAuto("count", std::to_string(i));
  ReportDocument byHand;
  byHand.subject = "by hand";
  ErrorReportModule::Instance->DoReport(byHand);
  // Ten from the queue and the one by hand, which bypasses it and takes no picture of its own.
  auto got = subjects(11);
  EXPECT_EQ(std::ranges::count(got, "count"), 10);
  EXPECT_EQ(std::ranges::count(got, "by hand"), 1);
  EXPECT_EQ(pictures, 10);
  ErrorReportModule::Instance->ReportAuto("later", "");
  EXPECT_EQ(subjects(1), Subjects{"later"});
}

// The hall fails twice in the same way and gives one report, with the last point passed to
// Check(). In the cellar, key and lamp are missing and give one each, while the lock exists.
TEST_F(ErrorReportTest, CheckerReportsMissingObjectsAndUnfinishedRuns) {
  auto run = [](bool fails) {
    ErrorLineChecker checker("Door", "open", "hall");
    checker.Check(3);
    if (fails) throw Error("stuck");
    checker.Complete();
  };
  run(false);
  EXPECT_THROW(run(true), Error);
  EXPECT_THROW(run(true), Error);
  try {
    ErrorLineChecker checker("Door", "open", "cellar");
    checker.Check("key", Ref<Record>());
    checker.Check("lamp", Ref<Record>());
    checker.Check("lock", make<ServerState>());
    throw Error("dark");
  } catch (const Error&) {
  }
  std::vector<std::string> messages;
  for (auto& report : reports(3))
    messages.push_back(report["subject"] + ": " + report["desc"].substr(0, report["desc"].find('\n')));
  EXPECT_EQ(messages, (Subjects{"Door.open hall: unhandled exception  checkpoint : 3",
                                "Door.open cellar: obj is null: key", "Door.open cellar: obj is null: lamp"}));
}

TEST_F(ErrorReportTest, KeepsTheLatestPartOfTheLog) {
  auto& log = *LogWriter::Instance;
  // Writes 30 entries of a little over 20,000 bytes, some 600,000 in all. With at most 400,000
  // kept, the last entry must be there and entry 1 gone.
  for (int i = 0; i < 30; ++i) Logger::log(format("{0}:{1}", i, std::string(20'000, 'x')));
  auto kept = log.GetDeepLog();
  EXPECT_GE(kept.byteCount(), 200'000);
  EXPECT_LE(kept.byteCount(), 400'000);
  EXPECT_NE(kept.view().find("\t29:x"), std::string_view::npos);
  // The tab before the number keeps 1:x from matching 11:x or 21:x.
  EXPECT_EQ(kept.view().find("\t1:x"), std::string_view::npos);
}

TEST_F(ErrorReportTest, MasksSecrets) {
  // The cases cover JSON, also with escaped quotes and nested lists, query strings, coupon links
  // and the device id set by the fixture. The last two must stay as they are: words that merely
  // look like pairs, and a key without a value.
  const struct {
    const char *text, *masked;
  } cases[] = {
      {"{\"idToken\": \"ab,c\", \"level\": 7}", "{\"idToken\": \"***\", \"level\": 7}"},
      {R"({\"userOtp\":\"a\",\"n\":1})", R"({\"userOtp\":\"***\",\"n\":1})"},
      {"authKey=812&name=Ann", "authKey=***&name=Ann"},
      {R"({"encKey":[1,[2],"]"],"n":1})", R"({"encKey":[***],"n":1})"},
      {"a?b?key:abc", "a?b?key:***"},
      {"GET https://shop.example/a?user=7&sign=x failed", "GET https://shop.example/a?*** failed"},
      {"https://shop.example/coupon/X7F2 is gone", "https://shop.example/coupon/*** is gone"},
      {"\"Coupon\":\"https://shop.example\"", "\"Coupon\":\"***\""},
      {"the device test-device left", "the device *** left"},
      {"field: camp, wolves = 3? yes", "field: camp, wolves = 3? yes"},
      {"password: ", "password: "},
  };
  for (auto& [text, masked] : cases) EXPECT_EQ(maskSecrets(text), masked);
  auto facts = LogWriter::Instance->GetEnvString();
  EXPECT_EQ(facts.get("devicemodel"), "Test phone");
  EXPECT_EQ(facts.get("accounttype"), "-1");
  // The device id test-device has 11 characters, so a text of more than 20 can't be the id itself.
  EXPECT_GT(facts.get("deviceid").byteCount(), 20);
  EXPECT_EQ(LogWriter::Instance->envText().view().find("test-device"), std::string_view::npos);
}

// --- reports by managers

struct ReportFormTest : ErrorReportTest {
  // ErrorReportUI::Show() needs an AssetLoader, and the team name is what ReporterName() returns
  // while names can't be edited.
  ReportFormTest() {
    create("events").add<EventSystem>();
    module<AssetLoader>();
    withTexts({{"toasts", "bugreported", "arrived"}, {"toasts", "bugreport.failed", "lost"}});
    signIn()->team->teamName = "Ann";
  }
  // Fingers get the ids from 0 up, all at one place. The frames afterwards let onFrame() see them.
  void touch(int fingers, bool down) {
    for (int i = 0; i < fingers; ++i) down ? input().fingerDown(i, {10, 10}) : input().fingerUp(i, {10, 10});
    for (int i = 0; i < 5; ++i) frame();
  }
  // Returns the text of the last toast.
  static Text toast() {
    auto toast = find<Toast>();
    return toast ? toast->tmp_msg->text() : "";
  }
};

TEST_F(ReportFormTest, ManagerCanWriteAReport) {
  touch(4, true);
  touch(4, false);
  EXPECT_FALSE(ErrorReportUI::instance);
  Session::SetManager(true);
  touch(3, true);
  touch(3, false);
  EXPECT_FALSE(ErrorReportUI::instance);
  touch(4, true);
  ASSERT_TRUE(wait([] { return bool(ErrorReportUI::instance); }));
  touch(4, false);
  // The fingers were down for many frames, yet a single form has opened.
  EXPECT_EQ(findAll<ErrorReportUI>().size(), 1u);

  auto& form = *ErrorReportUI::instance;
  EXPECT_EQ(form.reporterName->text(), "Ann");
  EXPECT_FALSE(form.reporterName->interactable);
  tap(form.Btn_Report->node());  // refused without a subject
  EXPECT_TRUE(ErrorReportUI::instance);
  form.subject->setText("The door is stuck");
  form.desc->setText("I pushed.");
  frame(2);  // the field has stopped shaking
  tap(form.Btn_Report->node());
  EXPECT_FALSE(ErrorReportUI::instance);
  auto got = reports(1);
  ASSERT_EQ(got.size(), 1u);
  EXPECT_EQ(got[0]["isManager"], "True");
  EXPECT_EQ(got[0]["reporter"], "Ann");
  EXPECT_EQ(got[0]["subject"], "The door is stuck");
  EXPECT_TRUE(got[0]["desc"].starts_with("I pushed. \n\n {\n")) << got[0]["desc"];
  EXPECT_TRUE(got[0].contains("deepLog.txt") && got[0].contains("screenshot.jpg"));
  EXPECT_TRUE(wait([] { return toast() == "arrived"; })) << toast().str();

  // From here on the server refuses uploads, so the callback gets an error and the other toast
  // appears.
  inbox.answer = "HTTP/1.1 500 Full\r\nContent-Length: 0\r\n\r\n";
  ErrorReportModule::Instance->ShowReportUI();
  ASSERT_TRUE(wait([] { return bool(ErrorReportUI::instance); }));
  ErrorReportUI::instance->subject->setText("Again");
  frame();
  tap(ErrorReportUI::instance->Btn_Report->node());
  EXPECT_TRUE(wait([] { return toast() == "lost"; })) << toast().str();
}

// --- issue tracker

TEST_F(ErrorReportTest, IssueListsTheUploadedFiles) {
  // The server gets three requests: the screenshot, which it refuses, the zipped attachment and
  // the issue. A refused file doesn't stop the issue, but is missing from its list of uploads.
  std::vector<std::string> asked;
  std::mutex guard;
  TestServer tracker([&](const std::string& request) {
    std::lock_guard lock(guard);
    asked.push_back(request);
    auto path = TestServer::pathOf(request);
    if (path.ends_with("screenshot.jpg")) return TestServer::Response{"HTTP/1.1 500 Full\r\nContent-Length: 0\r\n\r\n"};
    return TestServer::Response{TestServer::ok(R"({"upload": {"id": 1, "token": "1.a"}})")};
  });
  auto setting = make<ErrorReportSetting>();
  setting->uploadUrl = tracker.url("issues.json");
  setting->uploadFileUrlFmt = tracker.url("uploads.json").str() + "?filename={0}";
  setting->apikey = Text("planted");
  setting->projectId = "7";
  ReportDocument doc;
  doc.subject = "Crash";
  doc.reporterName = "Tester";
  doc.screenShot = greyScreen()->toJpeg(25);
  doc.attachments = {{"what I did.txt", "I pushed."}};
  std::optional<bool> filed;
  ErrorReportModule::Instance->start(
      RedmineReporter::DoReportRoutine(setting, doc, [&](bool arrived) { filed = arrived; }));
  ASSERT_TRUE(wait([&] { return filed.has_value(); }));
  EXPECT_TRUE(*filed);
  std::lock_guard lock(guard);
  ASSERT_EQ(asked.size(), 3u);
  EXPECT_TRUE(TestServer::pathOf(asked[1]).ends_with("?filename=what%20I%20did.zip")) << asked[1];
  auto& issue = asked[2];
  EXPECT_NE(issue.find("X-Redmine-API-Key: planted\r\n"), issue.npos);
  // The description was never set in doc, hence null.
  EXPECT_EQ(issue.substr(issue.find("\r\n\r\n") + 4),
            R"({"issue":{"project_id":"7","subject":"Crash - Tester","description":null,"priority_id":1,)"
            R"("uploads":[{"token":"1.a","filename":"what I did.zip","content_type":"application/zip"}]}})");
  for (auto& line : log.take()) EXPECT_EQ(line.find("planted"), line.npos) << line;
}

// --- in the game

TEST_F(PlayTest, ErrorIsReportedWithoutSecrets) {
  Inbox inbox;
  Console console;
  setScreenCapture(greyScreen);
  status.crashReportUrl = status.errorReportUrl = inbox.server.url("errors");
  status.write();
  enter();
  auto id = GameClient::deviceId().reveal().str();
  // The device id of this run and a planted key go into the log, which the report carries along.
  Logger::log("signed in as " + id + R"( with {"guestKey": "planted"})");
  Logger::error("A wolf is stuck, token=planted");
  Logger::error("A wolf is stuck, token=planted");
  std::vector<Report> got;
  auto isIt = [](Report& report) { return report["subject"].starts_with("A wolf is stuck"); };
  EXPECT_TRUE(wait([&] {
    for (auto& request : inbox.take()) got.push_back(read(request));
    return std::ranges::any_of(got, isIt);
  }));
  // Gives a second report of the repeated error half a second to arrive before the count.
  wait([] { return false; }, 0.5f);
  for (auto& request : inbox.take()) got.push_back(read(request));
  EXPECT_EQ(std::ranges::count_if(got, isIt), 1);
  for (auto& report : got) {
    EXPECT_TRUE(isIt(report)) << "another error: " << report["subject"] << report["desc"];
    EXPECT_EQ(report["reporter"], "Ann");
    EXPECT_NE(report["deepLog.txt"].find("signed in as ***"), std::string::npos);
    EXPECT_FALSE(report["screenshot.jpg"].empty());
    for (auto& [name, content] : report)
      for (auto& secret : {id, std::string("planted")}) EXPECT_EQ(content.find(secret), content.npos) << name;
  }
  setScreenCapture(nullptr);
}

}  // namespace
}  // namespace Kelvo
